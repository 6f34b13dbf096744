import { getItemInfo, getMergeId } from '@/config/queries/items.ts';
import { type BaseItem, data } from '@/data/index.ts';
import { ItemClassify } from '@/framework/constants.ts';

/** Fewest fragments that can be smelted. */
export const MIN_FRAGMENTS = 5;
export const TOO_FEW_TIP = '至少放入5片碎片';

/** Rarity of the pet that the fragments make; undefined for fragments of anything else. */
function getPetRarity(fragment: number): number | undefined {
  const whole = getItemInfo(getMergeId(fragment) ?? 0);
  return whole?.Classify === ItemClassify.PET ? whole.Rarity : undefined;
}
export const getFragments = (rarity: number): BaseItem[] => data().bagData.piecesData.filter(({ id }) => getPetRarity(id) === rarity);
export const countFragments = (entries: readonly BaseItem[]): number => entries.reduce((sum, { count }) => sum + count, 0);
