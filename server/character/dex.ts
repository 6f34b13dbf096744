import { type ItemCollectInfo, S2C_ItemCollectInfo } from '@proto';
import { GetKivadexTable, type KivadexConfig } from '@/config/index.ts';
import type { Character } from './character.ts';

/** Value of `Category` for pets. The pet index shows no other category. */
export const PET_CATEGORY = 1;

interface DexState {
  /** Species that the player has held at any time. */
  species: number[];
  /** Of `species`: those that the player has looked at (`seen`) and has claimed the reward for (`paid`). */
  seen: number[];
  paid: number[];
  /** The claimed rewards for collecting species, each as the number of species that it requires. Key: generation. */
  boxes: Record<number, number[]>;
}
export const getDexState = (me: Character): DexState => {
  const mine = me.getSaved('collection', (): Partial<DexState> => ({}));
  return Object.assign(mine, { species: mine.species ?? [], seen: mine.seen ?? [], paid: mine.paid ?? [], boxes: mine.boxes ?? {} });
};

export const getDexEntries = (generation?: number): KivadexConfig[] => GetKivadexTable().all().filter((row) => row.Category === PET_CATEGORY && (generation === undefined || row.Sub_type === generation));
export const getCollectedEntries = (me: Character, generation?: number): KivadexConfig[] => getDexEntries(generation).filter((row) => getDexState(me).species.includes(row.Item_id));

/** Share of all species that the player has ever held. */
export function getDexCompletion(me: Character): number {
  return getCollectedEntries(me).length / Math.max(1, getDexEntries().length);
}

/**
 * Returns the index data of one generation with some of its entries. The claimed rewards are always complete, because the client
 * replaces its whole list.
 */
export function createDexRecord(me: Character, generation: number, rows: readonly KivadexConfig[]): ItemCollectInfo {
  const { seen, paid, boxes } = getDexState(me);
  return {
    CategoryType: PET_CATEGORY,
    SubType: generation,
    CollectItemList: rows.map(({ Item_id: ItemId }) => ({ ItemId, IsNew: Number(!seen.includes(ItemId)), IsGet: Number(paid.includes(ItemId)) })),
    CollectRewardGet: (boxes[generation] ?? []).map((Num) => ({ Num })),
  };
}
export const sendDexEntries = (me: Character, generation: number, rows: readonly KivadexConfig[]): void => me.push(S2C_ItemCollectInfo.create({ IsUpdate: 1, CollectList: [createDexRecord(me, generation, rows)] }));

/** Adds a species to the pet index when the player gets it for the first time. */
export function addToDex(me: Character, species: number): void {
  const { species: collected } = getDexState(me);
  if (collected.includes(species)) return;
  collected.push(species);
  const row = getDexEntries().find(({ Item_id }) => Item_id === species);
  if (row) sendDexEntries(me, row.Sub_type, [row]);
}
