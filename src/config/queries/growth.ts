import { ConfigHelper } from '@/framework/config-helper.ts';
import { PetPropertyIndex, type PetPropertyType } from '../enums.ts';
import { playerState, type OwnedPet } from '../above.ts';
import { GetPetMixGrowthTable, GetPetMixRateTable, GetRandomPetGrowthTable } from '../tables/index.ts';

/** The most aptitude that a stat can have. */
export const getPetGrouthMax = (rarity: number) => GetRandomPetGrowthTable().Get_rarity(rarity)?.at(-1)?.MaxGrowth;
/** Aptitude from which a stat counts as good. */
export const getPetGoodScoreByRarity = (rarity: number) => GetRandomPetGrowthTable().Get_rarity(rarity)?.[0]?.GoodScore;

/** The fusion rates in force after so many fusions. */
export function getMixRateInfo(rarity: number, done: number) {
  const rows = GetPetMixRateTable().Get_rarity(rarity);
  return rows?.find((row) => row.MixMaxTimes >= done) ?? rows?.at(-1);
}

const BY_RARITY = ['Normal', 'Rare', 'Epic', 'Legend', 'Super', 'SuperPlus'] as const;

/** Rarities that fusion accepts as material. */
export function getMixGrowthRarity(rarity: number): number[] {
  const row = GetPetMixGrowthTable().Get(rarity);
  return row ? BY_RARITY.flatMap((column, i) => (row[column] ? [i + 1] : [])) : [];
}

/** What a material of a rarity adds to a stat: one value, or the lowest and the highest. */
function gainRange(receiver: number, material: number): number[] {
  const row = GetPetMixGrowthTable().Get(receiver);
  return (row && ConfigHelper.getPetMixGrowthByRarityId(row, material)) ?? [];
}

/** The aptitude that the pet chosen in the bag gains from a material pet, as a text. */
export function getMixValue(material: OwnedPet, stat: PetPropertyType): string {
  const receiver = playerState.selectedPet();
  if (!receiver) return '';
  const aptitude = (pet: OwnedPet) => pet.getPropertyArr02(PetPropertyIndex.growth)[stat - 1] ?? 0;
  const current = aptitude(receiver);
  // A stat above its cap gains nothing, rather than less than nothing.
  const room = Math.max(0, (getPetGrouthMax(receiver.rarity) ?? Infinity) - current);
  const gains = gainRange(receiver.rarity, material.rarity).map((gain) => Math.min(gain, room));
  if (!gains.length) return '';
  const last = gains.at(-1)!;
  // A better pet hands over its own aptitude when that is more.
  if (material.rarity >= receiver.rarity && aptitude(material) > current + last) return String(aptitude(material) - current);
  return gains[0] === last ? String(last) : `${gains[0]}~${last}`;
}

export const isIntersection = <T>(a: readonly T[], b: readonly T[]): boolean => a.some((value) => b.includes(value));
