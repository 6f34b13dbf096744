/*
 * Checks the room's calculations without opening a `CatchRoomScene`: pet timelines, freezes,
 * random events, walking and the flight of balls. Time is passed in as numbers or as small steps,
 * so the results don't depend on the clock. `walkFor` and `fly` run a figure or a ball for some
 * seconds and return what the tests compare. Each test gets new room data, while the skill table
 * is filled once for all.
 */
import { Vector3 } from 'three';
import { beforeEach, expect, test } from 'vitest';
import { CatchRoomData } from '@/data/catch/catch-room-data.ts';
import { CatchPetState } from '@/data/index.ts';
import { Tilemap } from '@/data/catch/tilemap.ts';
import { CatchRandomEvent, CatchRoomPetInfo, CatchRoomSkill, PetTrack, S2C_EnterCatchRoom, Vertex3 } from '@proto';
import { CharacterDirection } from '@/ui/figures/index.ts';
import { useTables } from '../../../tools/tables/sample.ts';
import { CatchBall, CatchBallState } from './throws/ball.ts';
import { parabola } from './throws/flight.ts';
import { CatchPlayerState, StripWalk } from './figures/strip-walk.ts';
import { Timeline, type TrackPosition } from './figures/timeline.ts';

/**
 * Seconds; the same 25 ms with which the room's fixed loop moves players and balls.
 */
const STEP = 0.025;
const cells = (...columns: number[]) => PetTrack.create({ Track: columns.map((X) => Vertex3.create({ X, Z: 3 })) });
/**
 * One row of 31 cells that begins at x = -5, so the centre of the first cell is at -4.5.
 */
const strip = new Tilemap({ origin: { x: -5, y: 0, z: 1 }, width: 31, height: 1, tile1: [0, 30], tile2: [], tile3: [], tile4: [], tile5: [] });

// A use of this skill freezes for 3 seconds, on which the times expected below are based.
useTables({ catchAuxiliarySkill: [{ AuxSkillID: 1101, AuxSkillTimes: 3, AuxSkillCD: 30 }] });
let room: CatchRoomData;
beforeEach(() => void (room = new CatchRoomData()));

test("a pet's position is calculated from its tracks, the server time and the freezes", () => {
  const T = 100_000, pet = new Timeline(CatchRoomPetInfo.create({ StartMoveTime: T, MoveInterval: 1000, TrackList: [cells(1, 2, 3), cells(7)] }));
  const place: TrackPosition = { i: 0, j: 0, progress: 0, wait: 0, state: CatchPetState.preg };
  const at = (time: number) => pet.locate(time - pet.startTime, place) && [place.state, place.i, place.j, place.progress, place.wait];
  const { star, walk, end } = CatchPetState;
  // The last number counts up from the start of a pause. The first pause begins at T - 3000, so
  // 2000 ms have passed at T - 1000. The walk over three cells takes from T to T + 2000, and
  // pauses of 3000 ms follow at its end and before the next track. After T + 11,000 both tracks
  // are over and `locate` returns false.
  expect([at(T - 1000), at(T + 1500), at(T + 2000), at(T + 5001), at(T + 11_000), at(T + 11_001)]).toEqual([
    [star, 0, 0, 0, 2000], [walk, 0, 1, 500, 0], [end, 0, 2, 0, 0], [star, 1, 0, 0, 1], [end, 1, 0, 0, 3000], false,
  ]);
  // A freeze that began before the pet appeared doesn't count. A freeze that is still running counts until now.
  const freezes = [{ skillId: 1, starT: T - 4000, endT: T }, { skillId: 1, starT: T - 2000, endT: T - 1000 }, { skillId: 1, starT: T + 500, endT: T + 3500 }];
  // The second freeze counts 1000 ms and the third 1000 ms, from T + 500 until now. The first adds
  // nothing.
  expect(pet.getFrozenMs(freezes, T + 1500)).toBe(2000);
  // This freeze also began too early, but it was repeated at T - 2000, when the pet was there. It
  // counts from the repeat until now.
  expect(pet.getFrozenMs([{ skillId: 1, starT: T - 4000, endT: T + 1000, repeats: [T - 2000] }], T)).toBe(2000);
});

test('overlapping freezes are merged into one', () => {
  const SkillList = [10_000, 11_000, 20_000].map((StarTime) => CatchRoomSkill.create({ SkillId: 1101, StarTime }));
  room.init(S2C_EnterCatchRoom.create({ SkillList, NowTime: 21_000 }), 0);
  room.useSkill(1101, 40_000);
  room.useSkill(1101, 42_000);
  // The uses at 10,000 and 11,000 last until 13,000 and 14,000, so they become one freeze. The one
  // at 20,000 begins after that and stays separate.
  expect(room.SkillLifeTime.map((w) => [w.starT, w.endT])).toEqual([[10_000, 14_000], [20_000, 23_000], [40_000, 45_000]]);
  expect(room.Skills).toMatchObject([{ SkillId: 1101, LastUseTime: 21_000 }]);
});

test('a catch room keeps only the newest event of each kind', () => {
  const event = (TableId: number, EventEndTime: number) => CatchRandomEvent.create({ TableId, EventEndTime });
  room.init(S2C_EnterCatchRoom.create({ EventList: [event(1, 5), event(2, 5), event(1, 9)] }), 0);
  // The newer event doesn't take the old one's place in the list but goes to the end.
  expect(room.radomEvents.map((e) => [e.TableId, e.EventEndTime])).toEqual([[2, 5], [1, 9]]);
});

const walkFor = (walk: StripWalk, seconds: number) => {
  const reached: number[] = [];
  // `step` returns true when the figure arrives at the centre of a cell, so the list holds just
  // the centres.
  for (let t = 0; t < seconds; t += STEP) if (walk.step(STEP)) reached.push(walk.x);
  return reached;
};
test("the player's own figure walks to the tapped cell and stops at the end of the strip", () => {
  const walk = new StripWalk(strip, true, 10.5, 1.5);
  // 12.9 lies in the cell from 12 to 13, so the walk ends at its centre, 12.5.
  walk.goto(12.9);
  expect([walk.facing, walk.isRunning]).toEqual([CharacterDirection.Right, false]);
  expect(walkFor(walk, 2)).toEqual([11.5, 12.5]);
  expect([walk.state, walk.facing]).toEqual([CatchPlayerState.Idle, CharacterDirection.Up]);
  // 12.6 is in the cell where the figure already stands, and 40 is beyond the strip: neither
  // starts a walk.
  for (const x of [12.6, 40]) {
    walk.goto(x);
    expect(walk.state).toBe(CatchPlayerState.Idle);
  }
  walk.move(CharacterDirection.Left);
  walkFor(walk, 0.4);
  expect(walk.isRunning).toBe(true);
  // When the finger lifts, the walk ends at the centre of the next cell; otherwise it ends at the end of the strip.
  walk.move(null);
  // The figure had already passed 11.5 when the finger lifted, so 10.5 is the next centre.
  expect(walkFor(walk, 1)).toEqual([10.5]);
  walk.move(CharacterDirection.Left);
  expect(walkFor(walk, 5).at(-1)).toBe(-4.5);
});
test("another player's figure walks the track that the server sends, and jumps to its end after a pause", () => {
  const walk = new StripWalk(strip, false, 3.5, 1.5);
  walk.followTrack([{ x: 4.5, z: 1.5 }, { x: 3.5, z: 1.5 }]);
  expect(walkFor(walk, 1)).toEqual([4.5, 3.5]);
  walk.followTrack([{ x: 4.5, z: 1.5 }, { x: 9.5, z: 1.5 }]);
  walk.jumpToLastPoint();
  expect([walk.x, walk.state]).toEqual([9.5, CatchPlayerState.Idle]);
});

const thrown = (distance: number) => {
  const ball = new CatchBall(201001);
  ball.position = new Vector3(0, 0.5, 0);
  ball.fire({ x: distance, z: 0 }, true);
  return ball;
};
/**
 * Returns the greatest height after any of the steps, which can lie a little below the true top of
 * the curve.
 */
const fly = (ball: CatchBall, seconds: number) => {
  let top = 0;
  for (let t = 0; t < seconds; t += STEP) {
    ball.update(STEP);
    top = Math.max(top, ball.position.y);
  }
  return top;
};
// The distances lie in pairs on both sides of 6, 10 and 14, where the height of the throw grows by
// one. The limit itself still belongs to the lower throw.
test.each([[6, 4], [6.1, 5], [10, 5], [10.1, 6], [14, 6], [14.1, 7]])('a throw over %d units rises to %d and comes down where it was aimed at', (distance, height) => {
  const ball = thrown(distance);
  let landed = 0;
  ball.hitGroundCallback = () => landed++;
  const top = fly(ball, 2);
  expect(height - top).toBeLessThan(0.15);
  expect([landed, Math.abs(ball.position.x - distance) < 0.5, ball.position.y]).toEqual([1, true, 0.005]);
});

test('a ball bounces off a pet, waits for the result, and can be thrown again before it has fallen', () => {
  const ball = thrown(12), told: string[] = [];
  fly(ball, 0.2);
  ball.doWait(() => told.push('top'));
  fly(ball, 1.1);
  // The ball now hangs at a height of 2 until the result is known.
  expect([told, ball.state, ball.position.y]).toEqual([['top'], CatchBallState.WAITEND, 2]);
  ball.isCatch = false;
  ball.doCatchResult(() => told.push('over'));
  fly(ball, 0.5);
  // The ball is reused for another throw before its fall has ended: nothing of the first throw may be left.
  ball.reInit();
  ball.fire({ x: 5, z: 0 });
  fly(ball, 2);
  // `over` is missing because `reInit` came before the end of the fall and dropped its callback.
  expect([told, ball.dead]).toEqual([['top'], false]);
  // A ball that is higher than the top of the hop starts at the top.
  expect(new parabola(0, 2, 2).getTime(3)).toBe(1);
});
