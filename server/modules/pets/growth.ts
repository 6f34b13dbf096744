/*
 * Raises pets in exchange for items: levels, stars, effort values, individual values and natures.
 * Handlers look up the pet, check the request against the config tables, and mostly pass a price
 * and a change to payAndChange, so that a refused payment leaves the pet as it was. Numbers live
 * in stat rows picked by PetPropertyIndex: seer holds effort points, seerMax the breakthroughs
 * that raise their limit, and individual the randomly drawn values. A new nature takes two
 * requests: the draw is paid for and saved as an offer, and a later request accepts or drops it.
 */
import { BaseProperty, Pet } from '@proto';
import { GetPetbaptizeTable, GetPetcharacterTable, GetPetseerlimitTable, PetPropertyIndex, PetPropertyType, StatDisplayOrder } from '@/config/index.ts';
import { arr2Cost, type CostEntry, getCharacterConsume } from '@/config/queries/costs.ts';
import { MAX_INDIVIDUAL_VALUE, getEffortFruit, getLvCost, getPetMaxLvByStar, getSeerBreakThroughCost, getSeerSingleMax, getStarLimit, getStarUpCost, MAX_LOCKED_STATS } from '@/config/queries/pets/pet-costs.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { amount, pay, type Stack, toStacks } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { updatePet, petOf, pushPet, refreshStats, getStatRow, setStatRow } from '../../character/pets.ts';
import { count } from '../../character/tasks.ts';

/** Runs before the pets are sent. */
export const callOrder = -20;

/** Pets saved by an older version lack some rows of their stats. */
export function load(me: Character): void {
  // A missing seerMax row marks a pet that needs its stats rebuilt; pets that have the row are
  // skipped.
  for (const pet of me.state.pets) if (!pet.Propertys.some(({ Index }) => Index === PetPropertyIndex.seerMax)) refreshStats(pet);
}

/** From this VIP level on, players can pay with crystals for new individual values and natures. */
const MIN_CRYSTAL_VIP_LEVEL = 6;

type Stat = (typeof StatDisplayOrder)[number];
/**
 * Requests name a stat by number. An unknown number gives undefined, which the handlers answer
 * with Err_Param.
 */
const statOfKind = (kind: number): Stat | undefined => StatDisplayOrder.find((stat) => PetPropertyType[stat] === kind);
const canAfford = (me: Character, cost: readonly CostEntry[]) => cost.every(({ id, num }) => amount(me, id) >= num);

/** Takes the price, changes the pet and sends it to the client. Returns the payment's result code. */
function payAndChange(me: Character, pet: Pet, cost: readonly Stack[], change: () => void): number {
  // Payment comes first: if it fails, `change` never runs and the client gets the payment's error
  // code.
  const paid = pay(me, cost);
  if (paid !== ErrorCode.Sucess) return paid;
  change();
  updatePet(me, pet);
  return paid;
}

/** Price of drawing new values or a new nature, in items or in crystals; or an error code. */
function getRerollPrice(me: Character, row: { Consumeid: readonly number[]; Consumenum: readonly number[]; Consumecrystal: number } | undefined, inCrystals: boolean): Stack[] | number {
  if (!row) return ErrorCode.Err_Config;
  // Errors are numbers and prices are arrays, so callers tell them apart with typeof.
  if (inCrystals) return me.player.VipLevel < MIN_CRYSTAL_VIP_LEVEL ? ErrorCode.Err_Vip_Level : [[ItemId.水晶, row.Consumecrystal]];
  return toStacks(arr2Cost(row.Consumeid, row.Consumenum) ?? []);
}

/** Key: pet guid. Newly drawn nature that the player has neither accepted nor refused yet. */
const getOfferedNatures = (me: Character) => me.getSaved<Record<string, number>>('natures', () => ({}));

export const handlers: Handlers = {
  C2S_Upgrade(me, { PetGuid, Times }) {
    const pet = petOf(me, PetGuid), cap = getPetMaxLvByStar(pet?.Star ?? 0) ?? 0;
    if (!pet || (Times !== 1 && Times !== -1)) return ErrorCode.Err_Param;
    if (pet.Level >= cap) return ErrorCode.Err_Pet_Limit;
    // Starts one level up without checking the bag. If even that is too expensive, the payment
    // below fails and reports what is short.
    let level = pet.Level + 1;
    // Compares the bag with the price of the whole span from the current level, not of the next
    // step alone. With exactly the candy for 5 to 8, the spans up to 7 and 8 pass, the one up to 9
    // fails, and level stays 8.
    while (Times < 0 && level < cap && canAfford(me, getLvCost(pet.Level, level + 1))) level++;
    return payAndChange(me, pet, toStacks(getLvCost(pet.Level, level)), () => {
      // Must run before the level is set, because the difference would be 0 afterwards. Going from
      // 5 to 8 counts as 3 upgrades.
      count(me, TaskConditionType.精灵升级x次, level - pet.Level);
      pet.Level = level;
    });
  },
  C2S_PetStarUp(me, { PetGuid, Preview }) {
    const pet = petOf(me, PetGuid);
    if (!pet) return ErrorCode.Err_Param;
    // A pet must have reached the highest level of its current stars. If the table has no such
    // level, Infinity makes this refuse the request.
    if (pet.Level < (getPetMaxLvByStar(pet.Star) ?? Infinity)) return ErrorCode.Err_Pet_Young;
    if (pet.Star >= getStarLimit(pet.Rarity, pet.AwakeLevel)) return ErrorCode.Err_Pet_Limit;
    if (!Preview) return payAndChange(me, pet, toStacks(getStarUpCost(pet.ConfigId, pet.Rarity, pet.Star + 1) ?? []), () => pet.Star++);
    // A preview costs nothing and must not touch the real pet. The list of rows is copied as well,
    // since the spread alone would share it with the original.
    const next = Pet.create({ ...pet, Star: pet.Star + 1, Propertys: [...pet.Propertys] });
    refreshStats(next);
    return { PlanBaseProperty: BaseProperty.create(getStatRow(next, PetPropertyIndex.level)) };
  },

  C2S_PetStriveAllot(me, { PetGuid, Index, ItemCount }) {
    const pet = petOf(me, PetGuid), stat = statOfKind(Index);
    // Written as a negated comparison so that NaN is refused along with zero and negative counts.
    if (!pet || !stat || !(ItemCount > 0)) return ErrorCode.Err_Param;
    const values = getStatRow(pet, PetPropertyIndex.seer), sum = StatDisplayOrder.reduce((all, k) => all + values[k], 0);
    // The limit for one stat grows with its breakthroughs, while the total over all stats is
    // fixed. A missing config row gives 0 and so refuses any points.
    const single = getSeerSingleMax(getStatRow(pet, PetPropertyIndex.seerMax)[stat], Index) ?? 0, total = GetPetseerlimitTable().Get(1)?.Sumlimit ?? 0;
    if (values[stat] + ItemCount > single || sum + ItemCount > total) return ErrorCode.Err_Pet_Limit;
    // One fruit is one point, and the kind of fruit depends on the stat.
    return payAndChange(me, pet, [[getEffortFruit(stat), ItemCount]], () => raise(pet, PetPropertyIndex.seer, stat, ItemCount));
  },
  C2S_PetStriveBreak(me, { PetGuid, Index }) {
    const pet = petOf(me, PetGuid), stat = statOfKind(Index);
    if (!pet || !stat) return ErrorCode.Err_Param;
    const level = getStatRow(pet, PetPropertyIndex.seerMax)[stat], price = getSeerBreakThroughCost(level, Index);
    // Only a stat filled exactly to its present limit can break through: with a limit of 50, a
    // value of 49 is refused.
    const reached = getStatRow(pet, PetPropertyIndex.seer)[stat] === getSeerSingleMax(level, Index);
    // Also requires a limit for the next level, so that nobody pays for a breakthrough beyond the
    // end of the table.
    if (!reached || !price || !getSeerSingleMax(level + 1, Index)) return ErrorCode.Err_Param;
    return payAndChange(me, pet, toStacks(price), () => raise(pet, PetPropertyIndex.seerMax, stat, 1));
  },

  C2S_PetIndividualLock(me, { Guid, LockIndex, Lock }) {
    const pet = petOf(me, Guid);
    // Leaving out the requested stat first means that locking it twice neither adds a duplicate
    // nor counts against the maximum. Unlocking is not subject to the maximum.
    const others = pet?.IndividualLock.filter((kind) => kind !== LockIndex) ?? [];
    if (!pet || !statOfKind(LockIndex) || (Lock && others.length >= MAX_LOCKED_STATS)) return ErrorCode.Err_Param;
    pet.IndividualLock = Lock ? [...others, LockIndex] : others;
    pushPet(me, pet);
    return { LockIndex: pet.IndividualLock };
  },
  C2S_PetIndividualUpdate(me, { PetGuid, IsUseDiamond }) {
    const pet = petOf(me, PetGuid);
    if (!pet) return ErrorCode.Err_Param;
    // The number of locked stats selects the price.
    const price = getRerollPrice(me, GetPetbaptizeTable().Get_lockcount(pet.IndividualLock.length)?.[0], IsUseDiamond);
    if (typeof price === 'number') return price;
    // Reads the old row before it is rewritten; locked stats take their values from it and the
    // others are drawn anew.
    const old = getStatRow(pet, PetPropertyIndex.individual), kept = (stat: Stat) => pet.IndividualLock.includes(PetPropertyType[stat]);
    return payAndChange(me, pet, price, () => setStatRow(pet, PetPropertyIndex.individual, (stat) => (kept(stat) ? old[stat] : me.world.randomBetween(0, MAX_INDIVIDUAL_VALUE))));
  },

  C2S_PetCharacterUpdate(me, { PetGuid, IsUseDiamond }) {
    const pet = petOf(me, PetGuid);
    if (!pet) return ErrorCode.Err_Param;
    const price = getRerollPrice(me, getCharacterConsume(pet.CharacterNum), IsUseDiamond);
    if (typeof price === 'number') return price;
    // Doesn't use payAndChange, because the draw only makes an offer and the response has to carry
    // the result.
    const paid = pay(me, price);
    if (paid !== ErrorCode.Sucess) return paid;
    // Leaves out the current nature, so that players never pay for the one they have.
    const found = me.world.draw(GetPetcharacterTable().all().filter(({ Id }) => Id !== pet.Character), ({ Probability }) => Probability)!.Id;
    // One offer is kept for each pet, so another draw replaces an offer that is still open.
    getOfferedNatures(me)[pet.Guid] = found;
    // The next draw looks up its price by this number.
    pet.CharacterNum++;
    pushPet(me, pet);
    return { PetCharacter: found, PetCharacterUpdateTimes: pet.CharacterNum };
  },
  C2S_PetCharacterChange(me, { PetGuid, IsChange }) {
    const pet = petOf(me, PetGuid), found = getOfferedNatures(me)[PetGuid];
    if (!pet || !found) return ErrorCode.Err_Param;
    // Removed before looking at IsChange: refusing ends the offer just as accepting does, and no
    // offer can be used twice.
    delete getOfferedNatures(me)[PetGuid];
    if (!IsChange) return;
    pet.Character = found;
    updatePet(me, pet);
  },
};

/**
 * Adds to one stat of a row and writes the other stats back unchanged. Serves both effort points
 * and breakthrough levels.
 */
function raise(pet: Pet, row: number, stat: Stat, by: number): void {
  const values = getStatRow(pet, row);
  setStatRow(pet, row, (k) => values[k] + (k === stat ? by : 0));
}
