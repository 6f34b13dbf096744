/*
 * Checks catch rooms on one running server whose clock and random numbers the tests control. A
 * test takes a seat with `enter`, then lets time go by with `pass` or throws balls with `hit`, and
 * looks at the room, the character or the recorded messages. Character, bag, clock and random
 * sequence carry over from test to test, so amounts are compared with values noted shortly before.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CatchRandomEvent, C2S_CatchPet, C2S_StartCatchPet, S2C_CatchedPet, S2C_SyncPlayerMoveInCatchRoom, S2C_SyncStartCatchPet, S2C_SyncUpdatePet, typeOf, type MessageType } from '@proto';
import { GetCatchMapTable, GetCatchRandomEventGroupTable, GetLegendPetGroupTable } from '@/config/index.ts';
import { CatchRoomType } from '@/data/enums.ts';
import { amount, give } from '../character/bag.ts';
import type { Character } from '../character/character.ts';
import { progress } from '../character/progress.ts';
import type { Link } from '../link.ts';
import { createCharacter } from '../character/create.ts';
import { type RunningServer, startServer } from '../start.ts';
import { isOpen } from './field.ts';
import { visitOf } from './kinds/excellence.ts';
import type { Room, RoomPet } from './room.ts';
import { getRooms } from './rooms.ts';
import type { Seat } from './seat.ts';
import { handleHit, startThrow } from './throws.ts';

const folder = mkdtempSync(join(tmpdir(), 'pellorin-'));
/**
 * Date counts months from 0, so this is 3 June, a Wednesday, at noon local time. The tests move
 * the clock on by less than nine minutes altogether, so `isDay` stays true and the visits don't
 * change to another day.
 */
const MAP = 9001, VISITED = 9002, BALL = 201001, GREAT = 201002, NOON = new Date(2026, 5, 3, 12).getTime();
/** `luck` replaces all random numbers while a test sets it. */
let server: RunningServer, me: Character, now = NOON, luck: number | null = null, seed = 3;
let receivedMessages: object[] = [];

beforeAll(async () => {
  // The seed is multiplied and reduced by a prime, so it never becomes 0, and the same calls get
  // the same numbers in each run. `??` lets a `luck` of 0 count, and the seed stands still while
  // `luck` is set.
  server = await startServer({ folder, clock: () => now, random: () => luck ?? (seed = (seed * 16_807) % 2_147_483_647) / 2_147_483_647 });
  me = server.world.character(createCharacter(server.world, 'account', 3, '阿明', 1))!;
  me.link = { send: (message: object) => void receivedMessages.push(message), push: () => {} } as unknown as Link;
  give(me, [[BALL, 50], [GREAT, 50]]);
});
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

function enter(type: number, map = MAP): { room: Room; seat: Seat } {
  // If no other player is left, leaving closes the old room. The list is emptied afterwards, so it
  // holds nothing from that room.
  getRooms(server.world).findSeat(me)?.room.leave(me);
  receivedMessages = [];
  const room = getRooms(server.world).findOrCreate(map, type);
  return { room, seat: room.sit(me, 0) };
}
function pass(seconds: number, each = () => {}): void {
  // A turn lasts 500 ms, like a step of the room, so `pass(4.5)` makes nine turns. `each` sees the
  // room after the tick.
  for (let i = 0; i < 2 * seconds; i++) {
    now += 500;
    server.world.tick();
    each();
  }
}
const all = <T extends object>(type: MessageType<T>) => receivedMessages.filter((m): m is T => typeOf(m) === type);

/** Throws a ball that hits the pet. `lucky`: whether it catches the pet. */
function hit(room: Room, seat: Seat, { info }: RoomPet, BallId: number, lucky = true) {
  // `isTrackNear` compares the target with all cells of all tracks, so the first cell will do
  // wherever the pet is now. The message carries scene coordinates times 100: 3.5 becomes 350.
  const { x, z } = room.field.petArea.colRowToScenePosition(info.TrackList[0]!.Track[0]!.X, info.TrackList[0]!.Track[0]!.Z);
  expect(startThrow(room, seat, C2S_StartCatchPet.create({ BallId, EndPoint: { X: 100 * x, Y: 0, Z: 100 * z } }))).toBe(1);
  luck = lucky ? 0 : 0.999;
  const response = handleHit(room, seat, C2S_CatchPet.create({ BallId, PetIndex: info.PetIndex }));
  luck = null;
  return response;
}

test('bots in a catch room walk, throw and catch, and new pets replace the caught ones', () => {
  const { room } = enter(CatchRoomType.普通捕捉);
  const sizes: number[] = [];
  pass(240, () => sizes.push(room.pets.size));
  expect([Math.min(...sizes) >= 10, Math.max(...sizes) <= 20]).toEqual([true, true]);
  for (const type of [S2C_SyncPlayerMoveInCatchRoom, S2C_SyncStartCatchPet, S2C_SyncUpdatePet, S2C_CatchedPet]) expect(all<object>(type).length).toBeGreaterThan(3);
  const cells = [...room.pets.values()].flatMap(({ info }) => info.TrackList.flatMap(({ Track }) => Track));
  expect(cells.filter(({ X, Z }) => !isOpen(room.field, { x: X, y: Z }))).toEqual([]);
});

test('pets keep coming near a player who catches one every six seconds, even at the end of the strip', () => {
  const { room, seat } = enter(CatchRoomType.普通捕捉), { strip } = room.field;
  seat.x = strip.colRowToScenePosition(strip.origin.x + 1, 0).x;
  let steps = 0, alone = 0, longest = 0;
  pass(240, () => {
    // A hidden pet has no position and counts as infinitely far away. Pet numbers start at 11
    // here, so a found one is never falsy.
    const [seen] = [...room.pets].find(([, pet]) => Math.abs((room.getPetPosition(pet)?.x ?? Infinity) - seat.x) < 8) ?? [];
    longest = Math.max(longest, (alone = seen ? 0 : alone + 0.5));
    if (seen && ++steps % 12 === 0) room.pets.delete(seen);
  });
  expect(longest).toBeLessThan(12);
});

test('pets that are frozen again during a freeze stand still until the second freeze is over', () => {
  const { room } = enter(CatchRoomType.普通捕捉);
  // The pets are held in a list of their own, so their positions can still be calculated if bots
  // catch them meanwhile.
  const pets = [...room.pets.values()].slice(0, 8), spots = () => pets.map((pet) => room.getPetPosition(pet));
  const before = spots();
  room.freeze(1101, 5000);
  pass(2);
  // The second freeze begins at 2 s and moves the end from 5 s to 7 s. At 6.5 s the pets must
  // still stand; at 9.5 s they have had 2.5 s to move.
  room.freeze(1101, 5000);
  pass(4.5);
  expect(spots()).toEqual(before);
  pass(3);
  expect(spots()).not.toEqual(before);
});

test('a ball that lands first takes nothing away from a ball that hits a pet later, even after a reconnect', () => {
  const { room, seat } = enter(CatchRoomType.普通捕捉), [pet] = room.pets.values(), { X, Z } = pet!.info.TrackList[0]!.Track[0]!;
  const { x, z } = room.field.petArea.colRowToScenePosition(X, Z);
  for (const EndPoint of [{ X: 100 * x, Y: 0, Z: 100 * z }, { X: 5000, Y: 0, Z: 0 }]) startThrow(room, seat, C2S_StartCatchPet.create({ BallId: BALL, EndPoint }));
  const report = (PetIndex: number) => handleHit(room, seat, C2S_CatchPet.create({ BallId: BALL, PetIndex }));
  luck = 0;
  expect(report(-1)).toMatchObject({ IsSucc: 0 });
  // Moves the clock without a tick, so the room takes no step and the pet can't be removed for its
  // age.
  now += 30_000;
  expect(report(pet!.info.PetIndex)).toMatchObject({ IsSucc: 1 });
  luck = null;
});

test('a reward box in a catch room can be opened only once', () => {
  const { room, seat } = enter(CatchRoomType.普通捕捉);
  const box = GetCatchRandomEventGroupTable().all().find((row) => row.EventType === 4)!;
  room.addEvent(CatchRandomEvent.create({ TableId: box.Id, EventEndTime: server.world.second + 60 }));
  const open = () => {
    // Each attempt gets a throw of its own, so the second one can't fail merely for lack of a ball
    // in flight.
    startThrow(room, seat, C2S_StartCatchPet.create({ BallId: BALL, EndPoint: {} }));
    luck = 0;
    const response = handleHit(room, seat, C2S_CatchPet.create({ BallId: BALL, PetIndex: -2, EventTableId: box.Id }));
    luck = null;
    return response;
  };
  expect([open(), open()]).toMatchObject([{ IsSucc: 1, Reward: [{ ItemId: box.Param1[0], ItemNum: box.Param2[0] }] }, { IsSucc: 0 }]);
});

test('during a drop event, a caught pet drops more candy the further the player is on the main line', () => {
  const { room, seat } = enter(CatchRoomType.普通捕捉), drops = GetCatchRandomEventGroupTable().all().find((row) => row.EventType === 2)!, [candy = 0] = drops.Param1;
  room.addEvent(CatchRandomEvent.create({ TableId: drops.Id, EventEndTime: server.world.second + 60 }));
  const gains = [900101, 900510].map((level) => {
    // `getFurthestMap` turns these levels into maps 9001 and 9005. The last level stays set for
    // the tests that follow.
    progress(me).CurBattleMaxLevelId = level;
    const before = amount(me, candy);
    hit(room, seat, [...room.pets.values()][0]!, BALL);
    return amount(me, candy) - before;
  });
  expect(gains[0]).toBeGreaterThan(0);
  expect(gains[1]).toBeGreaterThan(10 * gains[0]!);
});

test('rare visitors resist plain balls, give a fragment per catch, and leave after the last one', () => {
  const visit = visitOf(server.world, VISITED)!;
  const { room, seat } = enter(CatchRoomType.超越来袭, VISITED);
  pass(1);
  // `left` is a copy of the number, because the catch lowers `RemainCount` in the visit itself.
  const pet = [...room.pets.values()].find(({ info }) => info.IsExcellencePet)!, pets = me.state.pets.length, left = visit.RemainCount;
  expect([hit(room, seat, pet, BALL), hit(room, seat, pet, GREAT, false)]).toMatchObject([{ IsSucc: 0 }, { IsSucc: 0 }]);
  expect(hit(room, seat, pet, GREAT)).toMatchObject({ IsSucc: 1, IsExcellencePet: 1, Reward: [{ ItemNum: 1 }] });
  expect([me.state.pets.length, visit.RemainCount, room.pets.has(pet.info.PetIndex)]).toEqual([pets, left - 1, true]);
  visit.RemainCount = 1;
  hit(room, seat, pet, GREAT);
  pass(1);
  expect([[...room.pets.values()].some(({ info }) => info.IsExcellencePet), room.kind.getEntryError!(me, VISITED)]).toEqual([false, 1021]);
});

test('a legend disappears for the other players when the player whose radar found it leaves the room', () => {
  const { Group, PetId } = GetLegendPetGroupTable().all()[0]!, map = GetCatchMapTable().Get_group(Group)![0]!.Id;
  const { room } = enter(CatchRoomType.传说捕捉, map), finder = server.world.character(createCharacter(server.world, 'finder', 3, '小雷', 1))!;
  Object.assign(finder.getSaved('radar', () => ({})), { PetId, PetStartTime: server.world.second, found: [] });
  finder.link = me.link;
  room.sit(finder, 0);
  pass(1);
  // The pet's number is the index of its row in the map's group, so the first row gives 0.
  expect(room.pets.has(0)).toBe(true);
  room.leave(finder);
  pass(1);
  // The finder shares the link of `me`, but its seat is gone before the pet is removed, so the
  // message arrives only once.
  expect([room.pets.has(0), all(S2C_CatchedPet).map(({ PetIndex }) => PetIndex)]).toEqual([false, [0]]);
});

test("a catch in a contest gives points instead of a pet, and uses the contest's balls, not the player's", () => {
  const { room, seat } = enter(CatchRoomType.捉宠pk), balls = amount(me, BALL), pets = me.state.pets.length;
  const [pet] = room.pets.values();
  const response = hit(room, seat, pet!, BALL) as { ThisScore: number };
  expect(response.ThisScore).toBeGreaterThan(0);
  // The ball came out of the seat's own stock, so the bag is unchanged.
  expect([seat.score, seat.balls[0]!.Count, amount(me, BALL), me.state.pets.length]).toEqual([response.ThisScore, 99, balls, pets]);
});
