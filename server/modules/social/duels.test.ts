/*
 * Plays duels between three connected players and checks the answers and notices they get. The
 * tests share one world, so the clock has to move on between two requests of the same player, and
 * who is still connected matters to the next step.
 */
import { expect, test, vi } from 'vitest';
import {
  C2S_CancelCompareFight, C2S_LoadPlayer, C2S_ReqCompareFight, C2S_ResCompareFight, S2C_CancelCompareFight, S2C_LoadPlayerDone, S2C_ReqCompareFight, S2C_ResCompareFight, S2C_SendAllBattleRoundRecord,
  S2C_SendInitBattleTeam, typeOf,
} from '@proto';
import { DuelStatus } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { openNewWorld } from '../../test-world.ts';
import { Visitor } from '../../visitor.ts';

const { server, visitors: [anna, ben, cora] } = await openNewWorld(['anna', 'ben', 'cora']), { world } = server;
/**
 * The ids have to come out in the order of the names above, so that `a` belongs to anna, `b` to
 * ben and `c` to cora.
 */
const [a, b, c] = [...world.online.values()].map((who) => who.id) as [string, string, string];

const requestDuel = async (who: typeof anna, PlayerId: string) => (await who!.request(C2S_ReqCompareFight.create({ PlayerId }), S2C_ReqCompareFight)).Code;
const accept = async (who: typeof anna, PlayerId: string) => (await who!.request(C2S_ResCompareFight.create({ PlayerId, Status: DuelStatus.accepts }), S2C_ResCompareFight)).Code;

test('accepting a cancelled duel fails, and two players who challenge each other both get their fight', async () => {
  expect(await requestDuel(anna, b)).toBe(1);
  // Cancelling empties the request's `id` but keeps the request itself, which is how ben's late
  // answer is told apart from one to a duel that has already begun.
  await anna!.request(C2S_CancelCompareFight.create(), S2C_CancelCompareFight);
  expect(await accept(ben, a)).toBe(ErrorCode.Err_Duel_Over);

  world.jump(5);
  expect([await requestDuel(anna, b), await requestDuel(ben, a)]).toEqual([1, 1]);
  const fights = [anna, ben].map((who) => who!.waitForMessage(S2C_SendInitBattleTeam));
  // Ben's answer starts the duel and deletes both requests. Anna's then finds none, which counts
  // as success and starts no second fight.
  expect([await accept(ben, a), await accept(anna, b)]).toEqual([1, 1]);
  expect((await Promise.all(fights)).map(({ TeamList }) => TeamList.length)).toEqual([2, 2]);
});

test("a duel that began after a player had closed the game doesn't appear at the next login", async () => {
  expect(await requestDuel(cora, b)).toBe(1);
  cora!.close();
  await vi.waitFor(() => expect(world.online.has(c)).toBe(false));
  expect(await accept(ben, c)).toBe(1);
  const push = vi.spyOn(world.character(c)!, 'push');
  (await Visitor.enter(server, 'cora')).close();
  expect(push.mock.calls.map(([message]) => typeOf(message))).not.toContain(S2C_SendAllBattleRoundRecord);
});

test("a duel is declined if the invited player doesn't answer or leaves, but not after a quick return", async () => {
  const push = vi.spyOn(world.character(a)!, 'push');
  const leaves = () => (ben!.close(), vi.waitFor(() => expect(world.online.has(b)).toBe(false)));
  const returns = async () => {
    await leaves();
    // Two seconds stay within the grace period of three, so the request is still open when ben
    // comes back.
    world.jump(2);
    await ben!.connect();
    await ben!.request(C2S_LoadPlayer.create({ IsAll: 0, ReConnectPid: b, Token: ben!.token, Heard: ben!.net.frameCounts }), S2C_LoadPlayerDone);
    expect(await accept(ben, a)).toBe(1);
  };
  // An unanswered request ends once it is more than 10 + 3 seconds old, so 15 steps are enough;
  // after a departure it takes more than 3, so 5 are. The case in which ben stays away must be
  // last, because players who are offline can't be asked.
  for (const [happens, seconds, Status] of [[() => {}, 15, DuelStatus.refuses], [returns, 0, DuelStatus.accepts], [leaves, 5, DuelStatus.refuses]] as const) {
    world.jump(5);
    expect(await requestDuel(anna, b)).toBe(1);
    await happens();
    for (let i = 0; i < seconds; i++) world.jump(1);
    expect(push).toHaveBeenCalledWith(expect.objectContaining({ PlayerId: b, Status }));
    // Two cases expect the same refusal, so an old notice could otherwise satisfy a later check.
    push.mockClear();
  }
});
