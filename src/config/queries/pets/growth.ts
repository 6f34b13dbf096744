import { ConfigHelper } from '@/framework/config-helper.ts';
import { PetPropertyIndex, type PetPropertyType } from '../../enums.ts';
import { playerState, type OwnedPet } from '../../higher-layers.ts';
import { GetPetMixGrowthTable, GetPetMixRateTable, GetRandomPetGrowthTable } from '../../tables/index.ts';

/** The most aptitude that a stat can have. */
export const getPetGrouthMax = (rarity: number) => GetRandomPetGrowthTable().Get_rarity(rarity)?.at(-1)?.MaxGrowth;
/** Aptitude from which a stat counts as good. */
export const getPetGoodScoreByRarity = (rarity: number) => GetRandomPetGrowthTable().Get_rarity(rarity)?.[0]?.GoodScore;

/** Fusion rates of a pet. `done`: how often it has been fused already. */
export function getMixRateInfo(rarity: number, done: number) {
  const rows = GetPetMixRateTable().Get_rarity(rarity);
  return rows?.find((row) => row.MixMaxTimes >= done) ?? rows?.at(-1);
}

const RARITY_COLUMNS = ['Normal', 'Rare', 'Epic', 'Legend', 'Super', 'SuperPlus'] as const;

/** Rarities that fusion accepts as material. */
export function getMixGrowthRarity(rarity: number): number[] {
  const row = GetPetMixGrowthTable().Get(rarity);
  return row ? RARITY_COLUMNS.flatMap((column, i) => (row[column] ? [i + 1] : [])) : [];
}

interface Aptitude {
  rarity: number;
  /** Aptitude in the stat that the fusion raises. */
  aptitude: number;
}

/** Aptitude that a material pet adds to the stat: one value, or the lowest and the highest. */
export function getMixGainRange(into: Aptitude, from: Aptitude): number[] {
  const row = GetPetMixGrowthTable().Get(into.rarity);
  // A stat above its cap gains 0, not a negative amount.
  const room = Math.max(0, (getPetGrouthMax(into.rarity) ?? Infinity) - into.aptitude);
  const gains = ((row && ConfigHelper.getPetMixGrowthByRarityId(row, from.rarity)) ?? []).map((gain) => Math.min(gain, room));
  if (!gains.length) return [];
  const last = gains.at(-1)!;
  // A pet of the same or a higher rarity passes on its own aptitude, up to the cap, if that raises the stat further.
  if (from.rarity >= into.rarity && from.aptitude > into.aptitude + last) return [Math.min(from.aptitude - into.aptitude, room)];
  return gains[0] === last ? [last] : gains;
}

/** The aptitude that the pet chosen in the bag gains from a material pet, as a text. */
export function getMixValue(material: OwnedPet, stat: PetPropertyType): string {
  const receiver = playerState.selectedPet();
  const aptitude = (pet: OwnedPet): Aptitude => ({ rarity: pet.rarity, aptitude: pet.getPropertyArr02(PetPropertyIndex.growth)[stat - 1] ?? 0 });
  return receiver ? getMixGainRange(aptitude(receiver), aptitude(material)).join('~') : '';
}

export const isIntersection = <T>(a: readonly T[], b: readonly T[]): boolean => a.some((value) => b.includes(value));
