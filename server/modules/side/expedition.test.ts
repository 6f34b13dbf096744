/*
 * Tests the expedition through client requests: wounds that last between floors, supplies, boxes,
 * skipping floors and restarting. Commands move the player to a given floor instead of playing up
 * to it. The tests share one player and must run in order: the second one expects floor 28 as the
 * farthest, which the first one has set.
 */
import { expect, test } from 'vitest';
import {
  C2S_ChallengeExpedition, C2S_CleanExpedition, C2S_ChooseExpeditionBuff, C2S_GetExpedition, C2S_GetExpeditionBox, C2S_MarkBattle, C2S_ResCompareFight, C2S_ResetExpedition, ExpeditionData, S2C_ChallengeExpedition, S2C_CleanExpedition, S2C_ChooseExpeditionBuff,
  S2C_GetExpedition, S2C_GetExpeditionBox, S2C_MarkBattle, S2C_NoticePlayerCompareFight, S2C_ResCompareFight, S2C_ResetExpedition, S2C_SendCurFloorExpeditionData, S2C_SendNextFloorExpeditionData,
} from '@proto';
import { BattleMarkStatus } from '@/data/battle/codes.ts';
import { DuelStatus } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { Wounds } from '../../battle/wounds.ts';
import { amount } from '../../character/bag.ts';
import { updatePet } from '../../character/pets.ts';
import { enterNewWorld } from '../../test-world.ts';

const { server, visitor, me, meet } = await enterNewWorld('traveller');
const requestExpedition = () => visitor.request(C2S_GetExpedition.create(), S2C_GetExpedition);
const strongPets = Array.from({ length: 3 }, () => meet(101005, { Level: 60, Star: 6 }));
for (const pet of strongPets) updatePet(me, pet);
const challenge = (pets = strongPets) => visitor.request(C2S_ChallengeExpedition.create({ PetGuidList: pets.map(({ Guid }) => Guid) }), S2C_ChallengeExpedition);
const skipBattle = () => visitor.request(C2S_MarkBattle.create({ MarkStatus: BattleMarkStatus.跳过战斗 }), S2C_MarkBattle);
/**
 * Starts a duel and accepts it. The wait begins before the command so that the notice isn't
 * missed, and the answer needs the `PlayerId` from that notice.
 */
async function acceptDuel() {
  const asked = visitor.waitForMessage(S2C_NoticePlayerCompareFight);
  server.world.command(me, 'duel');
  await visitor.request(C2S_ResCompareFight.create({ PlayerId: (await asked).PlayerId, Status: DuelStatus.accepts }), S2C_ResCompareFight);
}

test("pets keep their wounds between expedition floors, and defeated pets can't fight again", async () => {
  server.world.command(me, 'resetStage', 80);
  server.world.command(me, 'level', 40);
  const first = await requestExpedition();
  // At the start no floor has been passed, one floor is shown, and all pets have health.
  expect([first.PassFloor, first.ExpeditionDataList.length, first.AllPetList.every((pet) => pet.BattleTempProperty!.Hp > 0)]).toEqual([0, 1, true]);
  expect((await challenge()).TeamList.length).toBe(2);
  // Has to be waiting before the skip, because the next floor is announced when the fight ends.
  const next = visitor.waitForMessage(S2C_SendNextFloorExpeditionData);
  await skipBattle();
  const { AllPetList, NextFloorExpeditionData } = await next;
  expect(NextFloorExpeditionData!.Floor).toBe(2);
  // Pets may come out unhurt, but at least their energy has changed.
  expect(AllPetList.some((pet) => pet.CurActionPoint !== first.AllPetList[0]!.CurActionPoint)).toBe(true);

  // Moves far ahead, so that the weak pet below is sure to lose its fight.
  server.world.command(me, 'expedition', 28);
  // Leaving the fight for a duel counts as a defeat too.
  for (const end of [skipBattle, acceptDuel]) {
    // Each round needs a new pet, since the one defeated in the round before may not fight again.
    const weak = meet(101001, { Level: 12 });
    expect((await challenge([weak])).Code).toBe(1);
    const still = visitor.waitForMessage(S2C_SendCurFloorExpeditionData);
    await end();
    // Finds the pet by its `Guid`, as the list also contains the player's other pets.
    expect((await still).AllPetList.find((pet) => pet.PetData!.Guid === weak.Guid)!.BattleTempProperty!.Hp).toBeLessThanOrEqual(0);
    expect((await challenge([weak])).Code).toBeLessThan(0);
  }
  // Neither defeat has moved the player forward or back.
  expect((await requestExpedition()).PassFloor).toBe(28);
});

test('an expedition supply and each box can be taken once, and a ticket restarts the expedition', async () => {
  server.world.command(me, 'expedition', 5);
  const { ExpeditionDataList } = await requestExpedition(), offered = ExpeditionDataList.at(-1)!;
  // The floor offers three different supplies. The set would be smaller than 3 if one of them were
  // repeated.
  expect([offered.IsExpeditionBuff, new Set(offered.BuffIdList).size]).toEqual([true, 3]);
  const choose = () => visitor.request(C2S_ChooseExpeditionBuff.create({ BuffId: offered.BuffIdList[0] }), S2C_ChooseExpeditionBuff);
  expect((await choose()).Code).toBe(1);
  expect((await choose()).Code).toBeLessThan(0);
  const box = (BoxIndex: number) => visitor.request(C2S_GetExpeditionBox.create({ BoxIndex }), S2C_GetExpeditionBox);
  // The number has one bit for each box that can be taken: 3 is binary 11, for boxes 0 and 1.
  // Taking box 0 clears its bit and leaves 2.
  expect((await requestExpedition()).PassRewardCanGetBox).toBe(3);
  expect(await box(0)).toMatchObject({ Code: 1, PassRewardCanGetBox: 2 });
  // Box 0 has been taken already, box 2 hasn't been earned, and -1 isn't a box.
  for (const wrong of [0, 2, -1]) expect((await box(wrong)).Code).toBeLessThan(0);
  // Players can skip to the farthest floor that they have ever passed.
  server.world.command(me, 'expedition', 0);
  const sweep = () => visitor.request(C2S_CleanExpedition.create(), S2C_CleanExpedition);
  expect((await sweep()).Code).toBe(ErrorCode.Err_Nor_Open);
  // The same request was just refused as not open; the higher VIP level unlocks it.
  me.player.VipLevel = 2;
  // Begins a fight on the first floor and leaves it running, so that it ends only after the floors
  // have been skipped.
  expect((await challenge()).Code).toBe(1);
  // 511 is nine set bits, so boxes 0 to 8 are all waiting.
  expect(await sweep()).toMatchObject({ Code: 1, PassFloor: 28, PassRewardCanGetBox: 511 });
  // Winning the fight that began on the first floor doesn't pass the floor after the skipped ones.
  await skipBattle();
  expect((await requestExpedition()).PassFloor).toBe(28);
  // The player already stands at the farthest floor, so there is nothing left to skip.
  expect((await sweep()).Code).toBe(ErrorCode.Err_NoComplete);
  // Read before the reset, so that the difference below shows the price of one ticket.
  const tickets = amount(me, ItemId.远征入场券);
  expect((await visitor.request(C2S_ResetExpedition.create(), S2C_ResetExpedition)).FirstFloorExpeditionData!.Floor).toBe(1);
  expect([tickets - amount(me, ItemId.远征入场券), (await requestExpedition()).PassFloor]).toEqual([1, 0]);
});

test('one expedition supply heals wounded pets, another revives defeated ones', async () => {
  const healthAfter = async (BuffId: number) => {
    server.world.command(me, 'expedition', 5);
    // Relies on getting the same saved object that the server works with: the changes below must
    // be visible to the next request. The default value matters only if nothing has been saved
    // yet.
    const way = me.getSaved('expedition', () => ({ wounds: {} as Wounds, ahead: ExpeditionData.create() }));
    // Replaces the offered supplies with the one under test, since the random offer might not
    // contain it.
    way.ahead.BuffIdList = [BuffId];
    // The position in the list serves as the health: the first pet gets 0 and counts as defeated,
    // the second gets 1 and is badly wounded.
    for (const [Hp, { Guid }] of strongPets.slice(0, 2).entries()) way.wounds[Guid] = { Hp, ActionPoint: 0 };
    await visitor.request(C2S_ChooseExpeditionBuff.create({ BuffId }), S2C_ChooseExpeditionBuff);
    // Both pets started at 1 or less, so a value above 1 means that the supply has helped this
    // pet.
    return strongPets.slice(0, 2).map(({ Guid }) => way.wounds[Guid]!.Hp > 1);
  };
  // Supply 4 helps only the wounded second pet, supply 5 only the defeated first one. The calls
  // run one after the other because each of them sets the wounds anew.
  expect([await healthAfter(4), await healthAfter(5)]).toEqual([[false, true], [true, false]]);
});
