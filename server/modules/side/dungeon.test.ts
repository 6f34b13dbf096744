/*
 * Plays one stage through client requests: locked, won, swept, and blocked by the daily limit,
 * then again on the next day. The steps share one player and build on each other, so their order
 * matters.
 */
import { expect, test } from 'vitest';
import { C2S_ChallengeLuBo, C2S_CleanLuBo, C2S_MarkBattle, S2C_BattleRoundRecord, S2C_ChallengeLuBo, S2C_CleanLuBo, S2C_MarkBattle } from '@proto';
import { BattleMarkStatus } from '@/data/battle/codes.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { updatePet } from '../../character/pets.ts';
import { enterNewWorld } from '../../test-world.ts';

const { server, visitor, me } = await enterNewWorld('treasurer');
const GOLD = 1, pet = me.state.pets[0]!;
const challenge = (Stage: number) => visitor.request(C2S_ChallengeLuBo.create({ LuBoType: GOLD, Stage, PetLst: [pet.Guid] }), S2C_ChallengeLuBo);
const sweep = (Stage: number) => visitor.request(C2S_CleanLuBo.create({ LuBoType: GOLD, Stage }), S2C_CleanLuBo);
const skipBattle = () => visitor.request(C2S_MarkBattle.create({ MarkStatus: BattleMarkStatus.跳过战斗 }), S2C_MarkBattle);

test('a dungeon stage can be swept once it has been won, up to the daily limit', async () => {
  expect((await challenge(1)).Code).toBe(ErrorCode.Err_Nor_Open);
  // In the review edition, the client doesn't lock any stage.
  server.world.state.review = true;
  // The stage now gets past the lock, so the error changes: what is lacking is a first win.
  expect((await sweep(1)).Code).toBe(ErrorCode.Err_NoComplete);
  server.world.state.review = false;
  server.world.command(me, 'level', 30);
  expect((await sweep(1)).Code).toBe(ErrorCode.Err_NoComplete);
  Object.assign(pet, { Level: 200, Star: 12, AwakeLevel: 19 });
  updatePet(me, pet);
  expect((await challenge(1)).Code).toBe(1);
  // Starts waiting before the fight is skipped, so that the record can't arrive unnoticed.
  const last = visitor.waitForMessage(S2C_BattleRoundRecord);
  await skipBattle();
  expect((await last).Record!.RewardList.map((reward) => reward.ItemId)).toContain(ItemId.水晶);
  const { RewardList } = await sweep(1);
  // The crystals were part of the first win only, so a sweep brings just gold.
  expect(RewardList.map((reward) => reward.ItemId)).toEqual([ItemId.金币]);
  // The win and the sweep have used up both visits of the day.
  expect((await sweep(1)).Code).toBe(ErrorCode.Err_Max_Time);
  server.world.jump(86_400);
  expect((await challenge(1)).Code).toBe(1);
  // The fight started above hasn't used a visit yet, so two sweeps still fit. When it is won
  // afterwards, no visit is left and its reward list is empty.
  expect([(await sweep(1)).Code, (await sweep(1)).Code]).toEqual([1, 1]);
  const late = visitor.waitForMessage(S2C_BattleRoundRecord);
  await skipBattle();
  expect((await late).Record!.RewardList).toEqual([]);
});
