/*
 * Plays through the garden and the treasure hunt with requests of two connected players, and looks
 * into the server's world where an answer doesn't tell enough. Both tests share that world, so
 * what the first one does to the characters remains for the second. Within a test the order of
 * steps matters, because later ones build on the state left by earlier ones. A negative `Code`
 * means that a request was refused.
 */
import { expect, test } from 'vitest';
import {
  C2S_AccelerateCompleteTreasureHunt, C2S_CancelTreasureHunt, C2S_GetAllFriendPlantation, C2S_GetFriendPlantation, C2S_GetFruit, C2S_GetPlantation, C2S_GetPlantationDiary, C2S_GetTreasureHunt,
  C2S_GetTreasureHuntReward, C2S_HelpFriendWatering, C2S_MakeTreasureHuntItem, C2S_OpenNewGround, C2S_SendFriendSeed, C2S_Sown, C2S_StartTreasureHuntTask, C2S_StealFriendFruit, C2S_WatchAD, C2S_WateringGround,
  type MessageType, S2C_AccelerateCompleteTreasureHunt, S2C_CancelTreasureHunt, S2C_GetAllFriendPlantation, S2C_GetFriendPlantation, S2C_GetFruit, S2C_GetPlantation, S2C_GetPlantationDiary, S2C_GetTreasureHunt,
  S2C_GetTreasureHuntReward, S2C_HelpFriendWatering, S2C_MakeTreasureHuntItem, S2C_OpenNewGround, S2C_SendFriendSeed, S2C_Sown, S2C_StartTreasureHuntTask, S2C_StealFriendFruit, S2C_WatchAD, S2C_WateringGround,
} from '@proto';
import { AdType } from '@/config/index.ts';
import { getSpeedUpCostByStar } from '@/config/queries/costs.ts';
import { getCrop } from '@/config/queries/modes/plantation.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { meetsCondition } from '@/config/queries/modes/hunt.ts';
import { getTreasureInfo } from '@/config/queries/modes/modes.ts';
import { ItemId, PlayerVariableId } from '@/framework/ids.ts';
import { amount, give } from '../../character/bag.ts';
import { getSocialState } from '../social/friends.ts';
import { getHuntingPetGuids } from './hunt.ts';
import { openNewWorld } from '../../test-world.ts';
import { findFreePets } from '../pets/used-pets.ts';

const SEED = 207001;
const { server, visitors: [first, second] } = await openNewWorld(['gardener', 'friend']);
/**
 * Relies on `world.online` listing the characters in the order of the visitors, so that `first`
 * controls `me` and `second` controls `friend`.
 */
const { world } = server, [me, friend] = [...world.online.values()] as [import('../../character/character.ts').Character, import('../../character/character.ts').Character];
const passTime = (seconds: number) => world.jump(seconds);
const requestGrounds = async () => (await first!.request(C2S_GetPlantation.create(), S2C_GetPlantation)).GroundList;

test('a crop ripens sooner with water and an ad, is harvested once, and a friend may steal some of it', async () => {
  // The garden is still closed here; the `resetStage` command below opens it.
  expect((await first!.request(C2S_GetPlantation.create(), S2C_GetPlantation)).Code).toBeLessThan(0);
  for (const who of [me, friend]) world.command(who, 'resetStage', 900310);
  // Set on both sides, because a request checks just the list of the player who sends it: stealing
  // needs `friend`'s list and the gift needs `me`'s.
  for (const [who, other] of [[me, friend], [friend, me]] as const) getSocialState(who).friends = [other.id];
  give(me, [[SEED, 3], [ItemId.金币, 100_000]]);
  const size = (await requestGrounds()).length, seeds = amount(me, SEED), { fruit, seconds, count } = getCrop(SEED);
  expect((await first!.request(C2S_OpenNewGround.create(), S2C_OpenNewGround)).GroundId).toBe(size + 1);
  const sow = (GroundId: number) => first!.request(C2S_Sown.create({ GroundId, SeedId: SEED }), S2C_Sown);
  expect((await sow(1)).MatureCostTime).toBe(seconds);
  // Ground 1 is already sown and ground 99 doesn't exist. The count of seeds below shows that
  // neither attempt was paid.
  for (const wrong of [1, 99]) expect((await sow(wrong)).Code).toBeLessThan(0);
  expect(amount(me, SEED)).toBe(seeds - 1);

  const water = () => first!.request(C2S_WateringGround.create({ GroundId: 1, WateringRation: 2 }), S2C_WateringGround);
  expect((await water()).WateringShortenTime).toBeGreaterThan(0);
  // Right after watering the ground isn't dry, so a second time is refused.
  expect((await water()).Code).toBeLessThan(0);
  const help = () => second!.request(C2S_HelpFriendWatering.create({ FriendId: me.id, GroundId: 1, WateringRation: 0 }), S2C_HelpFriendWatering);
  expect((await help()).WateringReward).toHaveLength(1);
  expect((await help()).Code).toBeLessThan(0);
  const pick = () => first!.request(C2S_GetFruit.create({ IsAll: 1 }), S2C_GetFruit);
  expect((await pick()).Code).toBeLessThan(0);
  // The clock isn't moved in this test: the two waterings and the hour from the ad have to be
  // enough to ripen the crop.
  expect((await first!.request(C2S_WatchAD.create({ AdType: AdType.种植园时长 }), S2C_WatchAD)).Param).toBe(3600);

  // 1 stands for fruit to steal. There is no 2, because a ripe crop doesn't need water.
  expect((await second!.request(C2S_GetAllFriendPlantation.create(), S2C_GetAllFriendPlantation)).List).toEqual([{ FriendId: me.id, Status: [1] }]);
  const steal = (StealCount: number) => second!.request(C2S_StealFriendFruit.create({ FriendId: me.id, GroundId: 1, StealCount }), S2C_StealFriendFruit);
  expect((await steal(50)).Code).toBeLessThan(0);
  expect((await steal(2)).StealCount).toBe(2);
  // Counts thefts, not fruit, so taking two at once makes 1.
  expect((await second!.request(C2S_GetFriendPlantation.create({ FriendId: me.id }), S2C_GetFriendPlantation)).FriendStealTimes).toBe(1);
  expect((await pick()).Fruit[0]).toMatchObject({ ItemId: fruit, ItemNum: count - 2 });
  expect((await pick()).Code).toBeLessThan(0);

  const gift = () => first!.request(C2S_SendFriendSeed.create({ FriendId: friend.id, SeedId: SEED }), S2C_SendFriendSeed);
  expect([(await gift()).Code, (await gift()).Code < 0]).toEqual([1, true]);
  const diary = async (visitor: typeof first) => (await visitor!.request(C2S_GetPlantationDiary.create(), S2C_GetPlantationDiary)).DiaryList.map(({ Status, FriendBaseInfo }) => [Status, FriendBaseInfo!.PlayerId]);
  // Oldest first: watered by the player and then by the friend, stolen by the friend, harvested.
  // The friend's diary just holds the seed received.
  expect(await diary(first)).toEqual([[2, me.id], [2, friend.id], [1, friend.id], [4, me.id]]);
  expect(await diary(second)).toEqual([[3, me.id]]);
});

test('a treasure hunt accepts only suitable pets, keeps them busy, and pays once when it is over', async () => {
  const make = (item: number) => first!.request(C2S_MakeTreasureHuntItem.create({ ItemId: item, ItemNum: 1 }), S2C_MakeTreasureHuntItem);
  expect((await make(SEED)).Code).toBeLessThan(0);
  give(me, [[ItemId.普通任务书, 20], [ItemId.水晶, 500]]);
  const act = (request: object, responseType: MessageType<{ Code: number }>) => first!.request(request, responseType);
  const { TaskList: [task] } = await make(ItemId.普通任务书), { NeedPetNum, TaskStar, TaskTime } = getTreasureInfo(task!.TreasureCfgId)!, { TreasureGuid } = task!;
  expect(task!.TaskCondition.length).toBeLessThanOrEqual(NeedPetNum);
  const start = (PetList: string[], guid = TreasureGuid) => act(C2S_StartTreasureHuntTask.create({ TreasureGuid: guid, PetList }), S2C_StartTreasureHuntTask);
  const reward = () => first!.request(C2S_GetTreasureHuntReward.create({ TreasureGuid }), S2C_GetTreasureHuntReward);
  // An empty list gets as far as the check of the party's size, while unknown pets already fail
  // when the guids are looked up, so the codes differ.
  expect([(await start([])).Code, (await start(Array(NeedPetNum).fill('nobody'))).Code]).toEqual([ErrorCode.Err_Hunt_Party, ErrorCode.Err_Param]);
  // Makes sure that the party is complete and meets all conditions.
  world.command(me, 'level', 40);
  while (me.state.pets.length < NeedPetNum) me.state.pets.push({ ...me.state.pets[0]!, Guid: world.newId() });
  // The task has been saved by now, so the default is ignored and this is the server's own object.
  // Changing its conditions therefore changes what the next request is checked against.
  const hunt = me.getSaved('hunt', () => ({ tasks: [task!], last: 0 })).tasks[0]!, party = me.state.pets.slice(0, NeedPetNum);
  hunt.TaskCondition = hunt.TaskCondition.filter((condition) => party.some((pet) => meetsCondition(pet, condition)));
  expect((await start(party.map(({ Guid }) => Guid))).Code).toBe(1);
  expect(getHuntingPetGuids(me)).toHaveLength(NeedPetNum);
  expect(findFreePets(me, getHuntingPetGuids(me).slice(-1))).toBeLessThan(0);
  const next = (await make(ItemId.普通任务书)).TaskList[0]!;
  // The pets are still on the first task, so they are refused for another one.
  expect((await start(party.map(({ Guid }) => Guid), next.TreasureGuid)).Code).toBe(ErrorCode.Err_Param);
  expect((await reward()).Code).toBeLessThan(0);
  const crystals = amount(me, ItemId.水晶);
  expect((await act(C2S_AccelerateCompleteTreasureHunt.create({ TreasureGuid }), S2C_AccelerateCompleteTreasureHunt)).Code).toBe(1);
  // Expects the full price, so the drawn task mustn't have a free speed-up left.
  expect(crystals - amount(me, ItemId.水晶)).toBe(getSpeedUpCostByStar(TaskStar)!.num);
  expect((await reward()).Reward).toHaveLength(1);
  expect((await reward()).Code).toBeLessThan(0);

  expect((await act(C2S_CancelTreasureHunt.create({ TreasureGuid: next.TreasureGuid }), S2C_CancelTreasureHunt)).Code).toBe(1);
  // Set by hand so that the reset on the next day can be seen. The jump lasts at least 86,400
  // seconds, one day, so the date is sure to change.
  me.state.numbers[PlayerVariableId.寻宝队免费次数] = 1;
  passTime(Math.max(TaskTime, 86_400));
  expect(me.state.numbers[PlayerVariableId.寻宝队免费次数]).toBe(0);
  expect((await first!.request(C2S_GetTreasureHunt.create(), S2C_GetTreasureHunt)).TaskList).toEqual([]);
});
