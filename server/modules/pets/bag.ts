/*
 * Answers requests that extend the bag, merge fragments, release or reset pets, dismantle
 * equipment and melt fragments. The handlers check the request first, then take the price or the
 * used-up things, and only then give something, so a refused request costs nothing. A preview
 * works out its rewards in the same way as the real request, but neither takes nor gives. Rewards
 * travel as `CostEntry` lists, which `toRewardItems` turns into the reply of a preview and
 * `toStacks` into the input of `give`. Resets count against an allowance, and `newDay` clears the
 * counter.
 */
import { Item, Pet, type RewardItem, S2C_ItemList, S2C_PetList } from '@proto';
import { GetEquipmentTable, GetItemTable, GetKivadexTable, GetMergeTable, GetPetrarityTable, GetPetTable } from '@/config/index.ts';
import { combineCost, type CostEntry, getNextBagExtendInfo, getPetResetCost } from '@/config/queries/costs.ts';
import { getEquipLvUpTotolCost, getEquipStarCost } from '@/config/queries/pets/equipment.ts';
import { creatRewardItem, getItemTypeById, getMergeId, getRarityId } from '@/config/queries/items.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, isWorn, itemOf, pay, pushItems, toStacks } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { getInitialValues, removeSavedCosts, getTotalCosts } from '../../character/investment.ts';
import { newPet, updatePet } from '../../character/pets.ts';
import { findFreePets, consumePets } from './used-pets.ts';
import { getPrivilege } from '../../character/progress.ts';
import { setNumber } from '../../character/variables.ts';

const MAX_MERGE_COUNT = 9999;
const FORGE_STONE = 204011;
/** Share of the fragments put into the furnace that comes out again. */
const SMELT_YIELD = 0.8;
const MIN_SMELTED = 5;

export function newDay(me: Character): void {
  setNumber(me, PlayerVariableId.重置精灵次数, 0);
}

// --- release and reset --------------------------------------------------------------------------------------------

/** What players get for released pets: everything spent on them, a gift by rarity, and some fragments of the species. */
function getReleaseRewards(me: Character, pets: readonly Pet[]): CostEntry[] {
  const gifts = pets.flatMap((pet) => {
    // Without a row for the rarity both gifts are left out, and without a fragment id only the
    // fragments are.
    const thanks = GetPetrarityTable().Get(pet.Rarity), Pieceid = GetPetTable().Get(pet.ConfigId)?.Pieceid;
    return [...getTotalCosts(me, pet), ...(thanks ? [{ id: thanks.Itemid, num: thanks.Throwbackratio }] : []), ...(thanks && Pieceid ? [{ id: Pieceid, num: thanks.Branchpiece }] : [])];
  });
  return combineCost(gifts);
}
/**
 * With an allowance of 5 and a counter at 3, 2 more pets pass and 3 don't. A request is judged as
 * a whole, so it isn't carried out for only some of its pets.
 */
const canReset = (me: Character, count: number) => count <= getPrivilege(me, 'PetReset') - (me.state.numbers[PlayerVariableId.重置精灵次数] ?? 0);

// --- equipment and fragments --------------------------------------------------------------------------------------

/** What players get for dismantled equipment: some forging stones, and everything spent on its levels and stars. */
function getDismantleRewards(equips: readonly Item[]): CostEntry[] {
  return combineCost(equips.flatMap(({ Id, Level, Star }) => {
    const rarity = getRarityId(Id) ?? 1;
    // A piece with 2 stars refunds the price of star 1 and that of star 2.
    const stars = Array.from({ length: Star }, (_, i) => getEquipStarCost(i + 1, rarity)).flat();
    // Levels are refunded from level 1, and `Math.min` makes the range 0 to 0 for a piece of level
    // 0. A piece of rarity 3 gives 5 * 3 = 15 stones. Entries with nothing in them are dropped.
    return [{ id: FORGE_STONE, num: 5 * rarity }, ...getEquipLvUpTotolCost(Math.min(1, Level), Level, Id), ...stars].filter(({ num }) => num > 0);
  }));
}

/** Turns fragments into fewer fragments of other pets of the same rarity. */
function smelt(me: Character, fragments: ReadonlyMap<number, number>): CostEntry[] {
  const kinds = GetMergeTable().all().filter(({ Id }) => getItemTypeById(Id) === ItemClassify.PET);
  const rarityOf = (fragment: number) => getRarityId(getMergeId(fragment) ?? 0);
  const found: CostEntry[] = [];
  // Each rarity is melted separately, so fragments of one rarity can't turn into those of another.
  for (const rarity of new Set([...fragments.keys()].map(rarityOf))) {
    const given = [...fragments].filter(([id]) => rarityOf(id) === rarity);
    // Leave out the kinds that were put in, so that the player doesn't get the same fragments
    // back. If that leaves none of this rarity, the next line allows all of them again.
    const others = kinds.filter(({ Id, Consumeid }) => getRarityId(Id) === rarity && !fragments.has(Consumeid));
    const all = others.length ? others : kinds.filter(({ Id }) => getRarityId(Id) === rarity);
    // 7 fragments give 5.6, which is rounded up to 6.
    let left = Math.ceil(SMELT_YIELD * given.reduce((sum, [, count]) => sum + count, 0));
    // Splits the yield into at most three portions. From 8, the draws may be 3 and then 2, and the
    // last round takes the remaining 3, so the portions add up to the yield. A draw that takes
    // everything ends the loop early, and the same kind may be picked more than once.
    for (let kind = 2; left > 0; kind--) {
      const num = kind > 0 ? me.world.randomBetween(1, left) : left;
      found.push({ id: me.world.pick(all).Consumeid, num });
      left -= num;
    }
  }
  return combineCost(found);
}

export const handlers: Handlers = {
  C2S_AddBagLimit(me, { BagType }) {
    // Check the type first: any other number added to `背包格数` would be the id of another player variable.
    const isBag = BagType >= ItemClassify.PET && BagType <= ItemClassify.CULTIVATE;
    // `step` is empty for a wrong type and also when there is no further extension, and both get
    // the same answer.
    const step = isBag && getNextBagExtendInfo(me.state.numbers[PlayerVariableId.背包格数 + BagType] ?? 0);
    if (!step) return ErrorCode.Err_Param;
    const paid = pay(me, [[step.ItemID, step.ItemCount]]);
    // `Limited` is the new total number of slots, not the number added.
    if (paid === ErrorCode.Sucess) setNumber(me, PlayerVariableId.背包格数 + BagType, step.Limited);
    return paid;
  },
  C2S_MergeShard(me, { MergeItemId, MergeItemNum }) {
    const recipe = GetMergeTable().Get(MergeItemId);
    // Written as `!(… > 0)`, the check refuses NaN as well as zero and negative numbers.
    if (!recipe || !(MergeItemNum > 0) || MergeItemNum > MAX_MERGE_COUNT) return ErrorCode.Err_Param;
    // Each merged pet needs a slot, so this is checked before the payment: with 100 slots and 98
    // pets, merging 3 is refused.
    const room = (me.state.numbers[PlayerVariableId.背包格数 + ItemClassify.PET] ?? 0) - me.state.pets.length;
    if (getItemTypeById(MergeItemId) === ItemClassify.PET && MergeItemNum > room) return ErrorCode.Err_Bag_Full;
    const paid = pay(me, [[recipe.Consumeid, recipe.Consumenum * MergeItemNum]]);
    if (paid === ErrorCode.Sucess) give(me, [[MergeItemId, MergeItemNum]]);
    return paid;
  },

  C2S_ReleasePetPreview(me, { PetGuidList }) {
    // The result is either the pets or, if one of them can't be used, the error code to answer
    // with.
    const pets = findFreePets(me, PetGuidList);
    return typeof pets === 'number' ? pets : { List: toRewardItems(getReleaseRewards(me, pets)) };
  },
  C2S_ReleasePet(me, { PetGuidList }) {
    const pets = findFreePets(me, PetGuidList);
    if (typeof pets === 'number') return pets;
    // Work out the gifts while the pets still belong to the player, because they depend on what
    // was spent on each pet.
    const gifts = getReleaseRewards(me, pets);
    consumePets(me, pets);
    return { List: give(me, toStacks(gifts)) };
  },

  C2S_ResetPetPreview(me, { PetGuidList }) {
    const pets = findFreePets(me, PetGuidList);
    if (typeof pets === 'number') return pets;
    if (!canReset(me, pets.length)) return ErrorCode.Err_Max_Time;
    // The copy shows the pet as it would be after the reset and leaves the real one as it is.
    const petList = pets.map((pet) => Pet.create({ ...pet, ...getInitialValues(me, pet) }));
    return { ResList: toRewardItems(combineCost(pets.flatMap((pet) => getTotalCosts(me, pet)))), petList };
  },
  C2S_ResetPet(me, { PetGuidList }) {
    const pets = findFreePets(me, PetGuidList);
    if (typeof pets === 'number') return pets;
    if (!canReset(me, pets.length)) return ErrorCode.Err_Max_Time;
    const paid = pay(me, toStacks([getPetResetCost(pets.map((pet) => pet.Level))]));
    if (paid !== ErrorCode.Sucess) return paid;
    // Add up the refund before the loop, because the loop puts the pets back to their initial
    // values and removes the saved costs.
    const spent = combineCost(pets.flatMap((pet) => getTotalCosts(me, pet)));
    for (const pet of pets) {
      Object.assign(pet, getInitialValues(me, pet));
      removeSavedCosts(me, pet);
      updatePet(me, pet);
    }
    // Pets are counted, not requests: resetting 3 at once uses up 3 of the allowance.
    setNumber(me, PlayerVariableId.重置精灵次数, (me.state.numbers[PlayerVariableId.重置精灵次数] ?? 0) + pets.length);
    return { ResList: give(me, toStacks(spent)), petList: pets };
  },

  C2S_DecomposeEquip(me, { EquipGuid, IsPreview }) {
    // Repeated and unknown ids make this list shorter than the request, which is refused below.
    // The same id sent twice, for example, gives 1 < 2.
    const equips = [...new Set(EquipGuid)].flatMap((guid) => itemOf(me, guid) ?? []);
    const isFree = (item: Item) => getItemTypeById(item.Id) === ItemClassify.EQUIPMENT && !isWorn(item);
    if (!equips.length) return ErrorCode.Err_No_Choice;
    if (equips.length < EquipGuid.length || !equips.every(isFree)) return ErrorCode.Err_Param;
    const found = getDismantleRewards(equips);
    if (IsPreview) return { RewardList: toRewardItems(found) };
    // `pushItems` takes a piece with a count of 0 out of the bag, so it can't be dismantled a
    // second time.
    for (const equip of equips) equip.Count = 0;
    pushItems(me, equips);
    return { RewardList: give(me, toStacks(found)) };
  },
  C2S_PieceMachine(me, { UseItemIdList, UseItemNumList }) {
    // A map keeps one entry per id, so a repeated id makes it smaller than the list, and the
    // request is refused. An id without a number counts as 0, which is refused too.
    const fragments = new Map(UseItemIdList.map((id, i) => [id, UseItemNumList[i] ?? 0]));
    const isFragment = (id: number) => getItemTypeById(id) === ItemClassify.PIECES && getItemTypeById(getMergeId(id) ?? 0) === ItemClassify.PET;
    const total = [...fragments.values()].reduce((sum, count) => sum + count, 0);
    if (fragments.size < UseItemIdList.length || total < MIN_SMELTED || ![...fragments].every(([id, count]) => isFragment(id) && count > 0)) return ErrorCode.Err_Param;
    // Whether the player really has this many fragments is found out here, by the payment.
    const paid = pay(me, [...fragments]);
    return paid === ErrorCode.Sucess ? { RewardList: give(me, toStacks(smelt(me, fragments))) } : paid;
  },
};

const toRewardItems = (entries: readonly CostEntry[]): RewardItem[] => entries.map(({ id, num }) => creatRewardItem(id, num));

export const commands: Commands = {
  /** Fills the bag as after years of play, to test windows with many items. */
  hoard(me, pets = 500, items = 2000) {
    const { world, state } = me;
    const species = GetKivadexTable().all().map((row) => row.Item_id), equips = GetEquipmentTable().all();
    // Fills up to `pets` in total, so a player with 20 pets gets 480 more by default. `Number`
    // lets the amounts arrive as text too.
    for (let i = state.pets.length; i < Number(pets); i++) state.pets.push(newPet(world, world.pick(species), { Level: world.randomBetween(1, 60), Star: world.randomBetween(1, 9), IsReset: true }));
    // First comes one stack of each kind of item that the player lacks, then equipment until the
    // total reaches `items`.
    const kinds = GetItemTable().all().filter(({ Id, Classify }) => Classify > ItemClassify.PET && Classify !== ItemClassify.EQUIPMENT && !state.items.some((item) => item.Id === Id));
    const added = kinds.slice(0, Number(items)).map(({ Id }) => Item.create({ Id, Guid: world.newId(), Count: world.randomBetween(1, 400), IsNew: 1 }));
    while (state.items.length + added.length < Number(items)) {
      const Level = world.randomBetween(1, 80);
      // There is one star for every ten levels begun, so level 41 gives 5 stars.
      added.push(Item.create({ Id: world.pick(equips).Id, Guid: world.newId(), Count: 1, Level, Star: Math.ceil(Level / 10), Quality: world.randomBetween(1, 9) }));
    }
    state.items.push(...added);
    me.push(S2C_PetList.create({ PetList: state.pets }));
    // Unlike the pets, which are sent as a whole list, only the new items are sent.
    me.push(S2C_ItemList.create({ BagItemList: added }));
  },
};
