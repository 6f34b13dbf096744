/*
 * Plays a client that raises pets: requests go over a real test connection, and the checks read
 * the response codes as well as the pets, bag and tasks behind them. A single world and character
 * are created when the module loads and are shared by the tests, so items left in the bag by one
 * test are still there in the next. Tests therefore add their own pets, and those that check exact
 * amounts either empty the bag first or use items that the others leave alone. A code of 1 means
 * success.
 */
import { expect, test } from 'vitest';
import {
  C2S_PetCharacterChange, C2S_PetCharacterUpdate, C2S_PetEquip, C2S_PetIndividualLock, C2S_PetIndividualUpdate, C2S_PetStarUp, C2S_PetStriveAllot, C2S_PetStriveBreak,
  C2S_Upgrade, type MessageType, type Pet, S2C_PetCharacterChange, S2C_PetCharacterUpdate, S2C_PetEquip, S2C_PetIndividualLock, S2C_PetIndividualUpdate, S2C_PetStarUp,
  S2C_PetStriveAllot, S2C_PetStriveBreak, S2C_Task_Info, S2C_Upgrade,
} from '@proto';
import { GetTaskTable, PetPropertyIndex, PetPropertyType } from '@/config/index.ts';
import { getLvCost } from '@/config/queries/pets/pet-costs.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { amount, give, pay, getShortageCode, toStacks } from '../../character/bag.ts';
import { updatePet, getStatRow } from '../../character/pets.ts';
import { enterNewWorld } from '../../test-world.ts';

const [CANDY, STONE, SPECIES, BRACELET] = [204007, 204002, 101005, 401001];
const { visitor, me, meet } = await enterNewWorld('trainer');

const addTestPet = (fields: Partial<Pet> = {}) => meet(SPECIES, { Level: 5, Star: 1, ...fields });
const code = async <A extends { Code: number }>(request: object, responseType: MessageType<A>) => (await visitor.request(request, responseType)).Code;

test('upgrading a pet gains as many levels as the candy pays for, up to the limit of its stars', async () => {
  const { Guid: PetGuid } = addTestPet(), pet = () => me.state.pets.find(({ Guid }) => Guid === PetGuid)!;
  // Times is 1 for a single level, or -1 for as many levels as the candy allows.
  const up = (Times: number) => code(C2S_Upgrade.create({ PetGuid, Times }), S2C_Upgrade);
  // Removes the candy that the character already has, so that the next request can't pay for even
  // one level.
  pay(me, [[CANDY, amount(me, CANDY)]]);
  expect(await up(-1)).toBe(getShortageCode(CANDY));
  // Gives the exact price from level 5 to level 8: the pet must stop at 8 with no candy left.
  give(me, toStacks(getLvCost(5, 8)));
  expect([await up(-1), pet().Level, amount(me, CANDY)]).toEqual([1, 8, 0]);
  give(me, [[CANDY, 1e6], [1, 1e6]]);
  // With plenty of candy the pet stops at 15, the limit for one star, and one more level is then
  // refused. The array is evaluated in order, so the level is read between the two requests.
  expect([await up(-1), pet().Level, await up(1)]).toEqual([1, 15, ErrorCode.Err_Pet_Limit]);
});

test('upgrading a pet updates the tasks for upgrades and for pets of a certain level', async () => {
  const { Guid: PetGuid } = addTestPet({ Level: 9 }), { net } = visitor, updatedConditions = new Set<number>();
  // Task messages carry task ids only, so the listener looks up the condition of each updated task
  // in the task table.
  net.Listen(net.netproto!.GetIdByMsgType(S2C_Task_Info.create()), updatedConditions, ({ TaskList }: S2C_Task_Info) => TaskList.forEach(({ Id }) => updatedConditions.add(GetTaskTable().Get(Id)!.Completeid)));
  expect(await code(C2S_Upgrade.create({ PetGuid, Times: 1 }), S2C_Upgrade)).toBe(1);
  // Other tasks may be updated too; only these two conditions have to be among them.
  expect([...updatedConditions]).toEqual(expect.arrayContaining([TaskConditionType.精灵升级x次, TaskConditionType.拥有x只精灵y级]));
});

test('invalid requests to raise a pet are refused and cost nothing', async () => {
  const { Guid: PetGuid } = addTestPet({ IndividualLock: [1, 2, 3, 4, 5] }), Guid = PetGuid;
  // Provides plenty of items before the snapshot, so that the bad parameters cause the refusals
  // and not an empty bag.
  give(me, [[CANDY, 1e6], [STONE, 100], [205010, 1000]]);
  // The copy must be deep: handlers change pets and items in place, and without a clone the state
  // would be compared with itself.
  const holdings = () => structuredClone([me.state.pets, me.state.items]), before = holdings();
  const refused: [object, MessageType<{ Code: number }>][] = [
    [C2S_Upgrade.create({ PetGuid, Times: 40 }), S2C_Upgrade],
    [C2S_Upgrade.create({ PetGuid: 'nobody', Times: 1 }), S2C_Upgrade],
    [C2S_PetStarUp.create({ PetGuid }), S2C_PetStarUp],
    ...[-5, 0, 51].map((ItemCount): [object, MessageType<{ Code: number }>] => [C2S_PetStriveAllot.create({ PetGuid, Index: 1, ItemCount }), S2C_PetStriveAllot]),
    [C2S_PetStriveAllot.create({ PetGuid, Index: 7, ItemCount: 1 }), S2C_PetStriveAllot],
    [C2S_PetStriveBreak.create({ PetGuid, Index: 1 }), S2C_PetStriveBreak],
    [C2S_PetIndividualLock.create({ Guid, LockIndex: 6, Lock: 1 }), S2C_PetIndividualLock],
    [C2S_PetIndividualUpdate.create({ PetGuid, IsUseDiamond: true }), S2C_PetIndividualUpdate],
    [C2S_PetCharacterChange.create({ PetGuid, IsChange: 1 }), S2C_PetCharacterChange],
  ];
  // Any code but 1 will do here, since the refusals have different reasons. Examples are Times of
  // 40, a pet at level 5 that is too young for a star, and an offer of a nature that was never
  // made.
  for (const [request, responseType] of refused) expect(await code(request, responseType)).not.toBe(1);
  expect(holdings()).toEqual(before);
});

test('an effort value at its limit can grow again once the limit has been raised', async () => {
  const pet = addTestPet(), ask = { PetGuid: pet.Guid, Index: PetPropertyType.Def };
  give(me, [[205012, 60], [204008, 100], [204009, 100], [204010, 100], [1, 1e6]]);
  // 50 points fill the first limit exactly, which the breakthrough requires. The 10 points after
  // it only fit because the limit has been raised.
  expect(await code(C2S_PetStriveAllot.create({ ...ask, ItemCount: 50 }), S2C_PetStriveAllot)).toBe(1);
  expect(await code(C2S_PetStriveBreak.create(ask), S2C_PetStriveBreak)).toBe(1);
  expect(await code(C2S_PetStriveAllot.create({ ...ask, ItemCount: 10 }), S2C_PetStriveAllot)).toBe(1);
  // All 60 fruits have become points. The seerMax row holds the number of breakthroughs, here 1,
  // and not the limit itself.
  expect([getStatRow(pet, PetPropertyIndex.seer).Def, getStatRow(pet, PetPropertyIndex.seerMax).Def, amount(me, 205012)]).toEqual([60, 1, 0]);
});

test('a newly rolled nature takes effect only when it is accepted, and can be accepted only once', async () => {
  const pet = addTestPet(), old = pet.Character;
  give(me, [[204004, 10]]);
  const { PetCharacter, PetCharacterUpdateTimes } = await visitor.request(C2S_PetCharacterUpdate.create({ PetGuid: pet.Guid }), S2C_PetCharacterUpdate);
  // The draw leaves the current nature in place and must offer a different one.
  expect([pet.Character, PetCharacterUpdateTimes, PetCharacter === old]).toEqual([old, 1, false]);
  const take = () => code(C2S_PetCharacterChange.create({ PetGuid: pet.Guid, IsChange: 1 }), S2C_PetCharacterChange);
  // The first acceptance uses up the offer, so the second finds none.
  expect([await take(), pet.Character, await take()]).toEqual([1, PetCharacter, ErrorCode.Err_Param]);
});

test('equipment adds to the stats of the pet that wears it, and moves to another pet that puts it on', async () => {
  const [one, other] = [addTestPet(), addTestPet()], stats = () => [one, other].map((pet) => getStatRow(pet, PetPropertyIndex.level).Atk), bare = stats();
  give(me, [[BRACELET, 1]]);
  const EquipGuid = me.state.items.find(({ Id }) => Id === BRACELET)!.Guid;
  // Status 1 puts the bracelet on and 0 takes it off.
  const wear = (pet: Pet, Status = 1) => code(C2S_PetEquip.create({ PetGuid: pet.Guid, EquipGuid, Status }), S2C_PetEquip);
  expect([await wear(one), stats()]).toEqual([1, [bare[0]! + 13, bare[1]]]);
  // The first pet loses the 13 points and its EquipConfigId returns to 0, without a separate
  // request to take the bracelet off.
  expect([await wear(other), stats(), one.EquipConfigId]).toEqual([1, [bare[0], bare[1]! + 13], 0]);
  expect([await wear(other, 0), stats()]).toEqual([1, bare]);
  const form = addTestPet({ ConfigId: 101003 }), before = getStatRow(form, PetPropertyIndex.level).Atk;
  // Sets the stone directly on the pet instead of sending a request, so updatePet has to be called
  // for the stats to follow.
  form.EquipStoneConfigId = 201101;
  updatePet(me, form);
  expect(getStatRow(form, PetPropertyIndex.level).Atk).toBeGreaterThan(before);
});
