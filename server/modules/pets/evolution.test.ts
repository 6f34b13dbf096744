/*
 * Takes one player through fusing, evolving, wearing mega stones, awakening and resetting, with
 * requests as a client sends them. The large amounts of gold and crystals given at the start cover
 * those prices, so the shortages expected below are of the stones under test. The tests share one
 * bag and need their order: the third gives no evolution stones and evolves its pet with those
 * left from the second.
 */
import { expect, test } from 'vitest';
import {
  C2S_Awake, C2S_PetEquipStone, C2S_PetEvolution, C2S_PetMixGrowth, C2S_ReleasePet, C2S_ResetPet, type Pet, S2C_Awake, S2C_PetEquipStone, S2C_PetEvolution,
  S2C_PetMixGrowth, S2C_ReleasePet, S2C_ResetPet,
} from '@proto';
import { PetPropertyIndex, PetPropertyType } from '@/config/index.ts';
import { getStarUpCost } from '@/config/queries/pets/pet-costs.ts';
import { amount, give, itemOf, getShortageCode, pay } from '../../character/bag.ts';
import { petOf, getStatRow } from '../../character/pets.ts';
import { enterNewWorld } from '../../test-world.ts';

const [GOLD, CRYSTAL, EVOLUTION_STONE, AWAKE_STONE, MEGA_STONE] = [1, 2, 204009, 206001, 201102];
/** A fire pet in its three forms, and a caterpillar of another family. */
const [SMALL, MIDDLE, GROWN, CATERPILLAR] = [101005, 101006, 101007, 101014];
const { visitor, me, meet } = await enterNewWorld('breeder');
give(me, [[GOLD, 1e8], [CRYSTAL, 1e6]]);

test('a fusion accepts only suitable, unlocked pets and raises only the chosen stats', async () => {
  const pet = meet(SMALL), [one, other, stranger, locked] = [meet(MIDDLE), meet(MIDDLE), meet(CATERPILLAR), meet(MIDDLE, { Lock: 1 })];
  const fuse = async (...list: [kind: number, guid: string][]) =>
    (await visitor.request(C2S_PetMixGrowth.create({ PetGuid: pet.Guid, List: list.map(([Index, PetGuid]) => ({ Index, PetGuid })) }), S2C_PetMixGrowth)).Code;
  const { Hp, Atk } = PetPropertyType;
  const { length } = me.state.pets;
  // In order: no pets, one pet for two stats, two pets for one stat, the pet itself, a pet of
  // another family, a locked pet next to a suitable one, and a stat that can't be chosen.
  const refused: [number, string][][] = [
    [], [[Hp, one.Guid], [Atk, one.Guid]], [[Hp, one.Guid], [Hp, other.Guid]], [[Hp, pet.Guid]], [[Hp, stranger.Guid]], [[Hp, one.Guid], [Atk, locked.Guid]], [[9, one.Guid]],
  ];
  for (const list of refused) expect(await fuse(...list)).not.toBe(1);
  // The suitable pets named in refused requests must still be there.
  expect(me.state.pets.length).toBe(length);
  // Copy the row, so that the old values survive even if the fusion changes the same object.
  const before = { ...getStatRow(pet, PetPropertyIndex.growth) };
  expect(await fuse([Hp, one.Guid], [Atk, other.Guid])).toBe(1);
  const after = getStatRow(pet, PetPropertyIndex.growth);
  expect([after.Hp > before.Hp, after.Atk > before.Atk, after.Def === before.Def, me.state.pets.length]).toEqual([true, true, true, length - 2]);
});

test('a pet evolves step by step, keeps one active skill, and can wear its mega stone', async () => {
  const pet = meet(SMALL, { Level: 9 });
  const become = async (TargetId: number) => (await visitor.request(C2S_PetEvolution.create({ PetGuid: pet.Guid, TargetId }), S2C_PetEvolution)).Code;
  // The grown form isn't a direct next form of the small one, and level 9 is too low for the
  // middle one.
  expect([await become(GROWN), await become(MIDDLE)].includes(1)).toBe(false);
  pet.Level = 60;
  expect(await become(MIDDLE)).toBe(getShortageCode(EVOLUTION_STONE));
  give(me, [[EVOLUTION_STONE, 1000]]);
  const { Hp } = getStatRow(pet, PetPropertyIndex.level);
  // The elements are awaited in turn, so the pet already has its middle form when it asks for the
  // grown one.
  expect([await become(MIDDLE), await become(GROWN)]).toEqual([1, 1]);
  expect(pet.ConfigId).toBe(GROWN);
  expect(getStatRow(pet, PetPropertyIndex.level).Hp).toBeGreaterThan(Hp);
  expect(pet.PetSkill.filter((skill) => skill.IsUse).length).toBe(1);

  // Stones of the same kind share a stack, but each pet wears a stone of its own.
  const twin = meet(GROWN);
  give(me, [[MEGA_STONE, 2]]);
  const wear = async (who: Pet, EquipStoneGuid: string, Status = 1) => (await visitor.request(C2S_PetEquipStone.create({ PetGuid: who.Guid, EquipStoneGuid, Status }), S2C_PetEquipStone)).Code;
  // Looks the stone up anew each time, because stacks are split and joined, and the free stone may
  // be another item than before.
  const free = () => me.state.items.find((item) => item.Id === MEGA_STONE && !item.UsePetId)!;
  expect(await wear(meet(CATERPILLAR), free().Guid)).not.toBe(1);
  // The first pet splits one stone off the stack of two, and the second takes the remaining one as
  // it is.
  for (const who of [pet, twin]) expect(await wear(who, free().Guid)).toBe(1);
  // Worn stones still count in `amount`, so it stays at 2.
  expect([itemOf(me, pet.EquipStone)!.UsePetId, itemOf(me, twin.EquipStone)!.UsePetId, amount(me, MEGA_STONE)]).toEqual([pet.Guid, twin.Guid, 2]);
  // If a pet changes to another stone of the same kind, its old stone is free again.
  give(me, [[MEGA_STONE, 1]]);
  // The old stone joins the free one, which makes 2, and then one is split off again: 1 is worn
  // and 1 is free.
  expect([await wear(pet, free().Guid), itemOf(me, pet.EquipStone)!.Count, free()?.Count]).toEqual([1, 1, 1]);
  // The payment takes the free stone, which leaves the two that the pets wear.
  pay(me, [[MEGA_STONE, 1]]);
  expect(getStatRow(pet, PetPropertyIndex.mega).Hp).toBeGreaterThan(0);
  expect(await wear(pet, pet.EquipStone, 0)).toBe(1);
  expect([pet.EquipStoneConfigId, getStatRow(pet, PetPropertyIndex.mega).Hp]).toEqual([0, 0]);
  expect((await visitor.request(C2S_ReleasePet.create({ PetGuidList: [twin.Guid] }), S2C_ReleasePet)).Code).toBe(1);
  // The stone of the released pet and the one taken off before are both free now.
  expect([free().UsePetId, amount(me, MEGA_STONE)]).toEqual(['', 2]);
});

test('awakening a pet consumes only the required pets, and resetting it refunds the stones', async () => {
  const pet = meet(SMALL, { Star: 1 }), [food, more, raised] = [meet(CATERPILLAR), meet(CATERPILLAR), meet(CATERPILLAR, { Star: 2 })];
  const awake = async (...ConsumeGuidList: string[]) => (await visitor.request(C2S_Awake.create({ PetGuid: pet.Guid, ConsumeGuidList }), S2C_Awake)).Code;
  expect(await awake(food.Guid)).toBe(getShortageCode(AWAKE_STONE));
  give(me, [[AWAKE_STONE, 100]]);
  // Refused are no pet at all, one with too many stars, one pet too many, the same pet twice, and
  // the pet itself.
  for (const guids of [[], [raised.Guid], [food.Guid, more.Guid], [food.Guid, food.Guid], [pet.Guid]]) expect(await awake(...guids)).not.toBe(1);
  expect(amount(me, AWAKE_STONE)).toBe(100);
  // The preview consumes nothing, and the health it plans must be what the real awakening gives.
  const { PlanBaseProperty: plan } = await visitor.request(C2S_Awake.create({ PetGuid: pet.Guid, Preview: 1 }), S2C_Awake);
  expect(await awake(food.Guid)).toBe(1);
  expect([pet.AwakeLevel, petOf(me, food.Guid), getStatRow(pet, PetPropertyIndex.level).Hp]).toEqual([1, undefined, plan!.Hp]);

  // The star is bought before the evolution, so the reset refunds the small form's price, not the higher one of the next form.
  const [stars] = getStarUpCost(SMALL, pet.Rarity, 2)!;
  // Setting the star directly skips its price, yet the reset refunds it: the refund follows from
  // the star that the pet has, not from a record of the payment.
  Object.assign(pet, { Star: 2, Level: 60 });
  await visitor.request(C2S_PetEvolution.create({ PetGuid: pet.Guid, TargetId: MIDDLE }), S2C_PetEvolution);
  const { ResList } = await visitor.request(C2S_ResetPet.create({ PetGuidList: [pet.Guid], ResetPercentId: 7 }), S2C_ResetPet);
  const back = (id: number) => ResList.find(({ ItemId }) => ItemId === id)?.ItemNum;
  expect([amount(me, AWAKE_STONE), back(stars!.id), pet.AwakeLevel, pet.Star]).toEqual([100, stars!.num, 0, 1]);
  // Awakening a rarer pet consumes a rarer pet, which must have one star.
  const rare = meet(SMALL, { Rarity: 4 }), isTaken = async (fields: Partial<Pet>) => (await visitor.request(C2S_Awake.create({ PetGuid: rare.Guid, ConsumeGuidList: [meet(CATERPILLAR, fields).Guid] }), S2C_Awake)).Code === 1;
  expect([await isTaken({ Rarity: 1, Star: 2 }), await isTaken({ Rarity: 2, Star: 1 })]).toEqual([false, true]);
});
