/*
 * Sends real requests as one new player and checks both the replies and that player's state on the
 * server. `visitor` makes the requests, while `me` is the same player's character, which the tests
 * read and change directly. The tests share this character, so they set the amounts they depend on
 * themselves, often by first paying away everything the player has of an item.
 */
import { expect, test } from 'vitest';
import {
  C2S_AddBagLimit, C2S_DecomposeEquip, C2S_PieceMachine, C2S_ReleasePet, C2S_ResetPet, C2S_ResetPetPreview, type Pet, S2C_AddBagLimit, S2C_DecomposeEquip,
  S2C_PieceMachine, S2C_ReleasePet, S2C_ResetPet, S2C_ResetPetPreview,
} from '@proto';
import { getPetResetCost } from '@/config/queries/costs.ts';
import { getLvCost } from '@/config/queries/pets/pet-costs.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { amount, give, pay, getShortageCode, toStacks } from '../../character/bag.ts';
import { getOwnTeams } from '../../arena/own-teams.ts';
import { pushPet } from '../../character/pets.ts';
import { enterNewWorld } from '../../test-world.ts';

const [CRYSTAL, CANDY, SPECIES, FRAGMENT, EQUIPMENT] = [2, 204007, 101005, 301005, 401001];
const { visitor, me, meet } = await enterNewWorld('keeper');

const addTestPet = (fields: Partial<Pet>) => meet(SPECIES, fields);

test("resetting a pet refunds its upgrades for a price, and pets that are in use can't be released", async () => {
  const pet = addTestPet({ Level: 5 });
  expect(pet.IsReset).toBe(false);
  pet.Level = 9;
  pushPet(me, pet);
  // The pet was met at level 5, so being at level 9 leaves something to refund, and `IsReset` must
  // show that once the pet has been pushed.
  expect(pet.IsReset).toBe(true);
  const ask = { PetGuidList: [pet.Guid], ResetPercentId: 7 };
  const { ResList } = await visitor.request(C2S_ResetPetPreview.create(ask), S2C_ResetPetPreview);
  expect(ResList.map(({ ItemId, ItemNum }) => [ItemId, ItemNum])).toEqual(toStacks(getLvCost(5, 9)));
  pay(me, [[CRYSTAL, amount(me, CRYSTAL)]]);
  expect((await visitor.request(C2S_ResetPet.create(ask), S2C_ResetPet)).Code).toBe(getShortageCode(CRYSTAL));
  give(me, toStacks([getPetResetCost([9])]));
  const before = amount(me, CANDY);
  expect((await visitor.request(C2S_ResetPet.create(ask), S2C_ResetPet)).petList[0]).toMatchObject({ Level: 5, IsReset: false });
  expect(amount(me, CANDY)).toBeGreaterThan(before);
  const release = (...PetGuidList: string[]) => visitor.request(C2S_ReleasePet.create({ PetGuidList }), S2C_ReleasePet);
  const [born] = me.state.pets, defender = addTestPet({});
  getOwnTeams(me).league = [defender.Guid];
  // Refused are an empty list, the first pet in the player's list, a pet in an arena team, the
  // same pet twice, and a list with one unknown id.
  for (const guids of [[], [born!.Guid], [defender.Guid], [pet.Guid, pet.Guid], [pet.Guid, 'nobody']]) expect((await release(...guids)).Code).not.toBe(1);
  expect((await release(pet.Guid)).Code).toBe(1);
  expect(me.state.pets).not.toContain(pet);
});

test('the furnace melts only fragments that the player has, and equipment can be dismantled only once', async () => {
  pay(me, [[FRAGMENT, amount(me, FRAGMENT)]]);
  give(me, [[FRAGMENT, 10], [EQUIPMENT, 1]]);
  const smelt = (UseItemNumList: number[], UseItemIdList = [FRAGMENT]) => visitor.request(C2S_PieceMachine.create({ UseItemIdList, UseItemNumList }), S2C_PieceMachine);
  // 4 fragments are too few, and 11 are more than the player has. -5 and 10 add up to 5 but name
  // the same fragment twice, and candy is no fragment.
  for (const [counts, ids] of [[[4]], [[11]], [[-5, 10], [FRAGMENT, FRAGMENT]], [[5], [CANDY]]] as [number[], number[]?][]) expect((await smelt(counts, ids)).Code).not.toBe(1);
  const { RewardList } = await smelt([10]);
  // Of 10 fragments, 0.8 * 10 = 8 come back, but as fragments of other pets, so the amount of the
  // kind put in is 0.
  expect([amount(me, FRAGMENT), RewardList.reduce((sum, { ItemNum }) => sum + ItemNum, 0)]).toEqual([0, 8]);
  const { Guid } = me.state.items.find(({ Id }) => Id === EQUIPMENT)!;
  const decompose = (IsPreview: number) => visitor.request(C2S_DecomposeEquip.create({ EquipGuid: [Guid], IsPreview }), S2C_DecomposeEquip);
  const preview = await decompose(1);
  // The elements run in order: the first call takes the equipment and pays what the preview
  // promised, and the second finds no such item.
  expect([(await decompose(0)).RewardList, (await decompose(0)).Code]).toEqual([preview.RewardList, ErrorCode.Err_No_Choice]);
});

test('buying pet slots in the bag costs crystals and works up to the limit of 4000 slots', async () => {
  const buy = async (BagType: number = ItemClassify.PET) => (await visitor.request(C2S_AddBagLimit.create({ BagType }), S2C_AddBagLimit)).Code;
  pay(me, [[CRYSTAL, amount(me, CRYSTAL)]]);
  expect(await buy()).toBe(getShortageCode(CRYSTAL));
  give(me, [[CRYSTAL, 1e6]]);
  expect(await buy(ItemClassify.PROP)).toBe(ErrorCode.Err_Param);
  // Buys until a request is refused. Running out of crystals would end the loop too, but then the
  // check below would find fewer than 4000 slots.
  while ((await buy()) === 1);
  expect(me.state.numbers[PlayerVariableId.背包格数 + ItemClassify.PET]).toBe(4000);
});
