/*
 * Checks what becomes of a battle when its player skips it, reloads or stays away. Both tests
 * share one world and one player, and the second closes the shared connection, so requests through
 * `visitor` have to come before that.
 */
import { expect, test, vi } from 'vitest';
import { C2S_ChallengeMainBattle, C2S_MarkBattle, S2C_ChallengeMainBattle, S2C_MarkBattle, S2C_SendAllBattleRoundRecord, typeOf } from '@proto';
import { getMainLevel, getNextMainLevel } from '@/config/queries/mainline.ts';
import { BattleMarkStatus } from '@/data/battle/codes.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { refreshStats } from '../../character/pets.ts';
import { progress } from '../../character/progress.ts';
import { enterNewWorld } from '../../test-world.ts';
import { Visitor } from '../../visitor.ts';

const { server: { world }, server, visitor, me } = await enterNewWorld('fighter');

test("skipping a battle that is already over isn't refused as a forbidden text", async () => {
  expect((await visitor.request(C2S_MarkBattle.create({ MarkStatus: BattleMarkStatus.跳过战斗 }), S2C_MarkBattle)).Code).toBe(ErrorCode.Err_Param);
});

test('a boss fight continues after a page reload, and counts as won after a night offline', async () => {
  // The last expectation needs a victory, so the pets are made strong before the fight starts.
  for (const pet of me.state.pets) refreshStats(Object.assign(pet, { Level: 100 }));
  world.command(me, 'resetStage', 0, 99);
  const { CurBattleMaxLevelId: LevelId } = progress(me), { LevelId: next } = getNextMainLevel(LevelId)!;
  expect((await visitor.request(C2S_ChallengeMainBattle.create({ LevelId, NpcIndex: getMainLevel(LevelId)!.NpcId.length }), S2C_ChallengeMainBattle)).TeamList).toHaveLength(2);
  visitor.close();
  const push = vi.spyOn(me, 'push');
  // After 60 seconds the rounds are sent again and the level stays; after 8 more hours nothing is
  // sent and the next level is reached.
  for (const [seconds, goesOn, level] of [[60, true, LevelId], [8 * 3600, false, next]] as const) {
    // Closing takes effect later, so each login waits until the previous link is gone.
    await vi.waitFor(() => expect(me.link).toBeNull());
    push.mockClear();
    world.jump(seconds);
    (await Visitor.enter(server, 'fighter')).close();
    expect([push.mock.calls.some(([message]) => typeOf(message) === S2C_SendAllBattleRoundRecord), progress(me).CurBattleMaxLevelId]).toEqual([goesOn, level]);
  }
});
