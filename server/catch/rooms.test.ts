/*
 * Exercises the catch rooms from the client's side: two logged-in visitors send requests to one
 * test world, and the assertions compare the replies, the messages that reach the other visitor,
 * and the server's own state. The world is opened once and shared, so the tests depend on their
 * order. The reconnect test needs the seat that 本 took in the first one, and the test about
 * keeping a seat starts from the room that 安娜 entered by following a bot.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import {
  C2S_CatchPet, C2S_EnterCatchRoom, C2S_EnterCatchRoomByFriendId, C2S_GetCatchAllPetReward, C2S_LeaveCatchRoom, C2S_LoadPlayer, C2S_PlayerMoveInCatchRoom, C2S_ReconnectCatchRoom, C2S_StartCatchPet, C2S_UseCatchSkill,
  S2C_CatchedPet, S2C_CatchPet, S2C_EnterCatchRoom, S2C_GetCatchAllPetReward, S2C_LeaveCatchRoom, S2C_LoadPlayerDone, S2C_PlayerMoveInCatchRoom, S2C_ReconnectCatchRoom, S2C_ReconnectCatchRoomInfo, S2C_StartCatchPet,
  S2C_SyncCatchRoomPlayerInfo, S2C_SyncPlayerMoveInCatchRoom, S2C_SyncStartCatchPet, S2C_SyncUseCatchSkill, S2C_UseCatchSkill,
} from '@proto';
import { GetNormalPetGroupTable } from '@/config/index.ts';
import { getMapCfg } from '@/config/queries/catching.ts';
import { CatchPlayerStatus } from '@/data/enums.ts';
import { createSeededRandom } from '../dice.ts';
import { getBots } from '../people/people.ts';
import { openNewWorld } from '../test-world.ts';
import type { Visitor } from '../visitor.ts';
import { recordCatch } from './caught-species.ts';
import { CatchErrorCode } from './codes.ts';
import { getRooms } from './rooms.ts';

const BALL = 201001, FREEZE = 1101;
/** Replaces all random numbers while a test sets it. */
let fixedRandom: number | null = null;
const random = createSeededRandom();
/**
 * The callback reads `fixedRandom` at every draw, so a test can pin the numbers midway and release
 * them again. Because of `??`, a pinned 0 counts as a value and only null falls back to the seeded
 * generator.
 */
const { server, visitors: [anna, ben] } = await openNewWorld(['安娜', '本'], { random: () => fixedRandom ?? random() });

beforeEach(() => {
  for (const way of ['log', 'error'] as const) vi.spyOn(console, way).mockImplementation(() => {});
});

const character = (name: string) => [...server.world.online.values()].find((who) => who.player.Name === name)!;
for (const name of ['安娜', '本']) server.world.run('give', character(name), [BALL, 20]);
const enter = (who: Visitor, fields = {}) => who.request(C2S_EnterCatchRoom.create({ MapId: 9001, ...fields }), S2C_EnterCatchRoom);

test('two players in one catch room see each other walk, throw, catch and freeze the pets', async () => {
  const first = await enter(anna!);
  expect(first).toMatchObject({ Code: 1, MapId: 9001, RoomType: 0 });
  expect(first.PetList.length).toBeGreaterThanOrEqual(10);
  // Waiting begins before the request that causes the message, so that it can't arrive unobserved.
  const met = anna!.waitForMessage(S2C_SyncCatchRoomPlayerInfo);
  const second = await enter(ben!);
  expect((await met).PlayerInfo).toMatchObject({ PlayerName: '本' });
  expect(second.RoomId).toBe(first.RoomId);
  expect(second.PetList.slice(0, 5)).toEqual(first.PetList.slice(0, 5));

  const seen = ben!.waitForMessage(S2C_SyncPlayerMoveInCatchRoom);
  expect((await anna!.request(C2S_PlayerMoveInCatchRoom.create({ Track: [{ X: 105, Z: 15 }] }), S2C_PlayerMoveInCatchRoom)).Code).toBe(1);
  expect((await seen).Track).toMatchObject([{ X: 105 }]);

  const [pet] = first.PetList, { X, Z } = pet!.TrackList[0]!.Track[0]!;
  // Converts the start of the pet's track into a throw target in hundredths of a unit. A track
  // point of X 10, Z 30 gives 450 and 450, which `registerThrow` divides back to 4.5 and 4.5
  // before `handleHit` compares the target with the pet's track.
  const EndPoint = { X: 100 * (X - 5.5), Y: 0, Z: 100 * (Z - 25.5) };
  const thrown = ben!.waitForMessage(S2C_SyncStartCatchPet), gone = ben!.waitForMessage(S2C_CatchedPet);
  const hit = C2S_CatchPet.create({ BallId: BALL, PetIndex: pet!.PetIndex, PetId: pet!.PetId, BallIndex: 4 });
  // Without a ball in the air nothing is caught.
  expect((await anna!.request(hit, S2C_CatchPet)).Code).not.toBe(1);
  // An accepted throw adds an entry to `thrownBalls`, and the next hit report uses it up. That is
  // why the same `hit` is refused before this line and accepted after it.
  expect((await anna!.request(C2S_StartCatchPet.create({ BallId: BALL, EndPoint }), S2C_StartCatchPet)).Code).toBe(1);
  expect(await thrown).toMatchObject({ PlayerId: character('安娜').id, EndPoint });
  const pets = character('安娜').state.pets.length;
  // `handleHit` catches the pet if the random number is below the chance, so 0 succeeds with any
  // positive chance. The pin affects the whole world and is therefore released right after the
  // reply.
  fixedRandom = 0;
  expect(await anna!.request(hit, S2C_CatchPet)).toMatchObject({ Code: 1, IsSucc: 1, BallIndex: 4, PetId: pet!.PetId });
  fixedRandom = null;
  expect(await gone).toMatchObject({ PetIndex: pet!.PetIndex, CatchPetPlayerId: character('安娜').id });
  expect(character('安娜').state.pets).toHaveLength(pets + 1);

  const frozen = ben!.waitForMessage(S2C_SyncUseCatchSkill);
  const freeze = () => anna!.request(C2S_UseCatchSkill.create({ SkillId: FREEZE }), S2C_UseCatchSkill);
  // Array elements are evaluated in order, so the first use succeeds and the second, made
  // immediately afterwards, is refused.
  expect([(await freeze()).Code, (await freeze()).Code, (await frozen).SkillId]).toEqual([1, -78, FREEZE]);
});

test('a disconnected player keeps the seat in the catch room for a minute, even after reloading the page', async () => {
  const me = character('本'), seat = () => getRooms(server.world).findSeat(me);
  const offer = ben!.waitForMessage(S2C_ReconnectCatchRoom);
  me.link!.close(true);
  // The link is cleared some time after `close`, and a seat counts as abandoned only once the
  // character no longer has that link.
  await vi.waitFor(() => expect(me.link).toBeNull());
  await ben!.connect();
  await ben!.login();
  await ben!.request(C2S_LoadPlayer.create({ IsAll: 1 }), S2C_LoadPlayerDone);
  expect((await offer).RoomType).toBe(0);
  expect((await enter(ben!)).Code).toBe(CatchErrorCode.seatKept);
  const back = await ben!.request(C2S_ReconnectCatchRoom.create({ IsReconnect: true }), S2C_ReconnectCatchRoomInfo);
  // Checks only this player among the catchers, because bots come and go meanwhile.
  expect([back.Code, back.Catcher.some(({ PlayerId }) => PlayerId === me.id), back.SkillList.length]).toEqual([1, true, 1]);

  me.link!.close(true);
  await vi.waitFor(() => expect(me.link).toBeNull());
  // `checkTimeout` counts from its first call after the connection is lost, not from the loss
  // itself, so a short jump comes before the long one. Together they make 51 seconds, still within
  // the limit of 60.
  server.world.jump(1);
  server.world.jump(50);
  expect(seat()).not.toBeNull();
  // Brings the total to 62 seconds. Even if the loss was noted only after the first jump, 61
  // seconds have passed, which is more than the 60 that `checkTimeout` allows.
  server.world.jump(11);
  server.world.jump(1);
  expect(seat()).toBeNull();
});

test("a player who follows a bot enters the bot's catch room", async () => {
  // Picks a bot without a seat, so the request can succeed only if the bot gets a place in a room
  // too.
  const FriendId = getBots(server.world).find((who) => !getRooms(server.world).findSeat(who))!.id;
  const follow = (PlayerStatus: number) => anna!.request(C2S_EnterCatchRoomByFriendId.create({ FriendId, PlayerStatus }), S2C_EnterCatchRoom);
  const { Code, Catcher, RoomId } = await follow(CatchPlayerStatus.围观);
  expect([Code, Catcher.some(({ PlayerId }) => PlayerId === FriendId)]).toEqual([1, true]);
  expect(await follow(CatchPlayerStatus.捕捉)).toMatchObject({ Code: 1, RoomId });
  expect(getRooms(server.world).findSeat(character('安娜'))?.room.id).toBe(RoomId);
});

test('a player keeps the seat in the current catch room until another room lets them in', async () => {
  const friend = getBots(server.world).find((who) => !getRooms(server.world).findSeat(who))!, there = getRooms(server.world).create(9001, 0);
  there.sit(friend, CatchPlayerStatus.捕捉);
  const follow = (PlayerStatus = 0) => anna!.request(C2S_EnterCatchRoomByFriendId.create({ FriendId: friend.id, PlayerStatus }), S2C_EnterCatchRoom);
  // Mocks the getter on this one room, which then reports itself full with a single bot in it.
  // `room` is captured now, so `isHere` keeps asking about the old room even after the player has
  // moved.
  const isFull = vi.spyOn(there, 'isFull', 'get').mockReturnValue(true), { room } = getRooms(server.world).findSeat(character('安娜'))!, isHere = () => room.seats.has(character('安娜').id);
  // `isHere()` is evaluated last, after all three refusals, and so proves that none of them cost
  // the player the seat.
  expect([(await enter(anna!, { MapId: 9003 })).Code, (await enter(anna!, { MapId: 5 })).Code, (await follow()).Code, isHere()]).toEqual([CatchErrorCode.closed, -40, CatchErrorCode.full, true]);
  // Watchers are let in even if the room is full.
  expect((await follow(CatchPlayerStatus.围观)).Code).toBe(1);
  isFull.mockReturnValue(false);
  expect([(await follow()).RoomId, isHere()]).toEqual([there.id, false]);
});

test('throws by watchers, throws of master balls and throws of other items are refused', async () => {
  await anna!.request(C2S_LeaveCatchRoom.create(), S2C_LeaveCatchRoom);
  const watched = await enter(anna!, { PlayerStatus: 1 });
  expect([watched.Watcher.map((w) => w.PlayerName), watched.Catcher.some((c) => c.PlayerName === '安娜')]).toEqual([['安娜'], false]);
  // An empty `EndPoint` has zero coordinates and passes the distance check, so the refusal comes
  // from watching.
  expect((await anna!.request(C2S_StartCatchPet.create({ BallId: BALL, EndPoint: {} }), S2C_StartCatchPet)).Code).toBe(-40);
  await enter(anna!);
  // The player is catching again, so only the `BallId` can cause the refusal.
  for (const BallId of [1, 201004]) expect((await anna!.request(C2S_StartCatchPet.create({ BallId, EndPoint: {} }), S2C_StartCatchPet)).Code).toBe(-40);
});

test('catching every species of a land earns its reward once', async () => {
  const claim = async () => (await anna!.request(C2S_GetCatchAllPetReward.create({ MapId: 9001 }), S2C_GetCatchAllPetReward)).Code;
  expect(await claim()).toBeLessThan(0);
  // Records the species directly instead of throwing balls, taking them from the pet group of the
  // same map whose reward is claimed.
  for (const { Monsterid } of GetNormalPetGroupTable().Get_group(getMapCfg(9001)!.Group)!) recordCatch(character('安娜'), 9001, Monsterid, BALL);
  expect([await claim(), await claim()]).toEqual([1, CatchErrorCode.rewardTaken]);
});
