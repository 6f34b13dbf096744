/*
 * Plays contests from waiting room to season prize with two clients, anna and ben, against one
 * real world whose clock the tests move by hand. The tests share that world and must run in this
 * order: the first one leaves anna the season points that the last one counts on. Requests go
 * through the clients, while scores, seats and mailboxes are set or read directly on the server's
 * characters.
 */
import { expect, test } from 'vitest';
import {
  C2S_CatchPet_Master, C2S_EnterWaitingRoom, C2S_FirstWin_GetReward, C2S_LeaveCatchRoom, C2S_ReconnectCatchRoom, C2S_StartCatchPet, C2S_WaitingRoom_StartGame, S2C_CatchPet_Master, S2C_ContestCatchEnd, S2C_EnterCatchRoom, S2C_EnterWaitingRoom,
  S2C_FirstWin_GetReward, S2C_LeaveCatchRoom, S2C_MailInfo, S2C_ReconnectCatchRoomInfo, S2C_StartCatchPet, S2C_SyncWaitingRoomPlayerInfo, S2C_WaitingRoom_Countdown, S2C_WaitingRoom_StartGame,
} from '@proto';
import { getContestMapId } from '@/config/queries/modes/contest.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give } from '../character/bag.ts';
import { getMailbox } from '../character/mail.ts';
import { openNewWorld } from '../test-world.ts';
import type { Visitor } from '../visitor.ts';
import { addBot } from './bots.ts';
import { CatchErrorCode } from './codes.ts';
import { getRooms } from './rooms.ts';
import { addScore } from './season.ts';
import { getWaitingRooms } from './waiting-room.ts';

const BALL = 201001;
const { server, visitors: [anna, ben] } = await openNewWorld(['安娜', '本']);

const character = (name: string) => [...server.world.online.values()].find((who) => who.player.Name === name)!;
const wait = (who: Visitor, RoomId = 0) => who.request(C2S_EnterWaitingRoom.create({ MapId: getContestMapId(), RoomId }), S2C_EnterWaitingRoom);
const start = async (who: Visitor) => (await who.request(C2S_WaitingRoom_StartGame.create(), S2C_WaitingRoom_StartGame)).Code;
/**
 * Moves the clock in steps of one second, so that rooms get their steps in between instead of one
 * big leap.
 */
const pass = (seconds: number) => {
  for (let i = 0; i < seconds; i++) server.world.jump(1);
};

test('the first player in the waiting room starts the contest, and players who leave early are rewarded too', async () => {
  const room = await wait(anna!);
  expect(room).toMatchObject({ Code: 1, MaxPlayerNum: 10, PlayerList: [{ PlayerName: '安娜' }] });
  expect(await start(anna!)).not.toBe(1);
  // Listeners are set up before the request that triggers the message, otherwise it could arrive
  // unnoticed.
  const comes = anna!.waitForMessage(S2C_SyncWaitingRoomPlayerInfo);
  expect((await wait(ben!, room.RoomId)).PlayerList.map((p) => p.PlayerName)).toEqual(['安娜', '本']);
  expect(await comes).toMatchObject({ Status: 0, PlayerInfo: { PlayerName: '本' } });
  pass(12);
  // Ben is refused although the wait is over, because anna entered first; her own start succeeds
  // right after.
  expect(await start(ben!)).not.toBe(1);

  const counts = ben!.waitForMessage(S2C_WaitingRoom_Countdown), [first, second] = [anna!, ben!].map((who) => who.waitForMessage(S2C_EnterCatchRoom));
  expect(await start(anna!)).toBe(1);
  await counts;
  pass(4);
  const match = (await first)!;
  expect(match).toMatchObject({ Code: 1, RoomType: 2, RoomId: (await second)!.RoomId });
  expect(match.Catcher).toHaveLength(5);
  const { room: contest } = getRooms(server.world).findSeat(character('安娜'))!;
  // Puts the last catcher, a bot, into a second contest. Its seat here must survive that, so the
  // count stays at five: two players and three bots.
  addBot(getRooms(server.world).create(contest.map, contest.type), contest.catchers.at(-1)!.who);
  expect(contest.catchers).toHaveLength(5);
  expect(match.Catcher[0]!.GiveBall).toMatchObject([{ Id: BALL, Count: 100 }, { Count: 50 }, { Count: 30 }]);

  // Only the balls of the contest can be used.
  give(character('本'), [[ItemId.大师球, 1]]);
  // The ball lies in ben's bag, but contestKind.takeBall looks only at seat.balls and answers
  // Err_Param for anything else.
  expect((await ben!.request(C2S_CatchPet_Master.create({ PetIndex: match.PetList[0]!.PetIndex }), S2C_CatchPet_Master)).Code).toBe(ErrorCode.Err_Param);
  // A player who leaves can return to the same seat and has the balls that were left.
  const EndPoint = { X: 1000, Y: 0, Z: -500 };
  // This throw takes one of the 100 balls, which is why 99 are expected after the return.
  expect((await ben!.request(C2S_StartCatchPet.create({ BallId: BALL, EndPoint }), S2C_StartCatchPet)).Code).toBe(1);
  const leave = () => ben!.request(C2S_LeaveCatchRoom.create(), S2C_LeaveCatchRoom);
  await leave();
  expect((await wait(ben!)).Code).toBe(CatchErrorCode.seatKept);
  const back = await ben!.request(C2S_ReconnectCatchRoom.create({ IsReconnect: true }), S2C_ReconnectCatchRoomInfo);
  expect(back.Catcher.find((c) => c.PlayerName === '本')!.GiveBall[0]).toMatchObject({ Id: BALL, Count: 99 });
  // Ben leaves again so that he is absent at the end and his reward has to come by mail.
  await leave();

  // Sets the score directly: enough for place one and for the first win that is claimed below.
  getRooms(server.world).findSeat(character('安娜'))!.seat.score = 5000;
  const end = anna!.waitForMessage(S2C_ContestCatchEnd), mail = ben!.waitForMessage(S2C_MailInfo);
  pass(301);
  const result = await end;
  expect(result).toMatchObject({ Rank: 1, CatchScore: 5000 });
  expect([result.Reward.length, result.UnlockTitle.length, (await mail).ItemList.length > 0]).toEqual([3, 5, true]);
  const claim = async () => (await anna!.request(C2S_FirstWin_GetReward.create({ Type: 1 }), S2C_FirstWin_GetReward)).Code;
  // The first win pays out once, so the second claim is refused.
  expect([await claim(), await claim()]).toEqual([1, -45]);
});

test('nobody joins a contest that is about to begin', async () => {
  const { RoomId } = await wait(anna!);
  pass(12);
  // No time passes after this start, so ben's request arrives while the contest hasn't opened yet.
  expect(getWaitingRooms(server.world).findByMember(character('安娜'))!.start()).toBe(true);
  expect((await wait(ben!, RoomId)).Code).toBe(CatchErrorCode.contestBegun);
});

test('the best players of a contest season get their prize by mail once, even if they are offline for weeks', async () => {
  // Both characters are looked up before ben disconnects, because the lookup searches only those
  // online. The word in the filter leaves out ben's contest reward mail, whose text doesn't
  // contain it.
  const players = ['安娜', '本'].map(character), prizes = () => players.map((who) => getMailbox(who).mails.filter(({ Context }) => Context.includes('赛季')).length);
  addScore(players[1]!, 5000);
  ben!.close();
  // The server notices the closed connection a little later, so the clock must not move before the
  // link is gone.
  await expect.poll(() => players[1]!.link).toBeNull();
  expect(prizes()).toEqual([0, 0]);
  // The second week shows that the prize isn't sent again.
  for (let week = 0; week < 2; week++) server.world.jump(7 * 86_400);
  expect(prizes()).toEqual([1, 1]);
});
