/*
 * Improves a pet's growth stats by fusing other pets into it, with a chance of failure. One
 * command pays to raise the chance, which is kept on the pet. The other uses up the materials,
 * rolls against that chance and then clears it, so a raise lasts for one fusion.
 */
import type { Pet } from '@proto';
import { PetPropertyIndex, PetPropertyType, StatDisplayOrder } from '@/config/index.ts';
import { arr2Cost } from '@/config/queries/costs.ts';
import { getMixGrowthRarity, getMixGainRange, getMixRateInfo, getPetGrouthMax, isIntersection } from '@/config/queries/pets/growth.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { pay, toStacks } from '../../character/bag.ts';
import type { Handlers } from '../../module.ts';
import { updatePet, petOf, pushPet, getStatRow, setStatRow } from '../../character/pets.ts';
import { findFreePets, consumePets } from './used-pets.ts';

const FULL_RATE = 10_000;

/**
 * The rate depends on the fusions made so far, so prices and chances can change after each one.
 */
const rateOf = (pet: Pet) => getMixRateInfo(pet.Rarity, pet.MixGrowthNum);

export const handlers: Handlers = {
  C2S_PetMixGrowthUp(me, { PetGuid }) {
    const pet = petOf(me, PetGuid), rate = pet && rateOf(pet);
    if (!pet || !rate) return ErrorCode.Err_Param;
    // 0 stands for a chance that was never raised. With a default of 3000 and a PlusPercent of
    // 500, the first raise stores 3500.
    const percent = pet.CurMixGrowthPercent || rate.DefaultPercent;
    if (percent >= FULL_RATE) return ErrorCode.Err_Max_Time;
    const paid = pay(me, [[rate.ItemID, rate.ItemCount]]);
    if (paid !== ErrorCode.Sucess) return paid;
    pet.CurMixGrowthPercent = Math.min(FULL_RATE, percent + rate.PlusPercent);
    pushPet(me, pet);
    return { Percent: pet.CurMixGrowthPercent };
  },

  /** The materials are used up even if the fusion fails. */
  C2S_PetMixGrowth(me, { PetGuid, List }) {
    const pet = petOf(me, PetGuid), rate = pet && rateOf(pet), used = findFreePets(me, List.map((entry) => entry.PetGuid));
    if (!pet || !rate) return ErrorCode.Err_Param;
    if (typeof used === 'number') return used;
    // Works on a copy, so the pet's own row changes only if the fusion succeeds. Without a known
    // maximum, no stat passes the check below.
    const growth = { ...getStatRow(pet, PetPropertyIndex.growth) }, most = getPetGrouthMax(pet.Rarity) ?? 0;
    const stats = List.map(({ Index }) => StatDisplayOrder.find((stat) => PetPropertyType[stat] === Index && growth[stat] < most));
    const rarities = getMixGrowthRarity(pet.Rarity);
    const fits = (other: Pet) => other !== pet && rarities.includes(other.Rarity) && isIntersection(other.PetRaceType, pet.PetRaceType);
    // Each material must raise a different stat, and none that is already at its maximum.
    if (new Set(stats).size < List.length || stats.includes(undefined) || !used.every(fits)) return ErrorCode.Err_Param;
    // The price is per material: three pets at 2 items each cost 6.
    const paid = pay(me, toStacks(arr2Cost(rate.ExItemID, rate.ExItemCount) ?? []).map(([id, count]) => [id, count * used.length]));
    if (paid !== ErrorCode.Sucess) return paid;
    // A chance of 2500 wins on rolls below 0.25; at 10,000 each roll below 1 wins.
    if (me.world.random() * FULL_RATE < (pet.CurMixGrowthPercent || rate.DefaultPercent)) {
      used.forEach((other, i) => {
        // Material i raises the stat of entry i, so `used` must be in the order of List.
        const stat = stats[i]!, range = getMixGainRange({ rarity: pet.Rarity, aptitude: growth[stat] }, { rarity: other.Rarity, aptitude: getStatRow(other, PetPropertyIndex.growth)[stat] });
        growth[stat] += me.world.randomBetween(range[0] ?? 0, range.at(-1) ?? 0);
      });
      setStatRow(pet, PetPropertyIndex.growth, (stat) => growth[stat]);
    }
    // Counts failed fusions as well.
    pet.MixGrowthNum++;
    pet.CurMixGrowthPercent = 0;
    consumePets(me, used);
    updatePet(me, pet);
  },
};
