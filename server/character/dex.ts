import { type ItemCollectInfo, S2C_ItemCollectInfo } from '@proto';
import { GetKivadexTable, type KivadexConfig } from '@/config/index.ts';
import type { Character } from './character.ts';

/** `Category` of pets, the only one that the pet index shows. */
export const PETS = 1;

interface Known {
  /** Species that the player has held at any time. */
  species: number[];
  /** Of `species`: those that the player has looked at (`seen`) and has claimed the reward for (`paid`). */
  seen: number[];
  paid: number[];
  /** The claimed rewards for collecting species, each as the number of species that it requires. Key: generation. */
  boxes: Record<number, number[]>;
}
export const known = (me: Character): Known => {
  const mine = me.part('collection', (): Partial<Known> => ({}));
  return Object.assign(mine, { species: mine.species ?? [], seen: mine.seen ?? [], paid: mine.paid ?? [], boxes: mine.boxes ?? {} });
};

export const entries = (generation?: number): KivadexConfig[] => GetKivadexTable().all().filter((row) => row.Category === PETS && (generation === undefined || row.Sub_type === generation));
export const collected = (me: Character, generation?: number): KivadexConfig[] => entries(generation).filter((row) => known(me).species.includes(row.Item_id));

/** Share of all species that the player has ever held. */
export function dexPart(me: Character): number {
  return collected(me).length / Math.max(1, entries().length);
}

/**
 * Returns the index data of one generation with some of its entries. The claimed rewards are always complete, because the client
 * replaces its whole list.
 */
export function record(me: Character, generation: number, rows: readonly KivadexConfig[]): ItemCollectInfo {
  const { seen, paid, boxes } = known(me);
  return {
    CategoryType: PETS,
    SubType: generation,
    CollectItemList: rows.map(({ Item_id: ItemId }) => ({ ItemId, IsNew: Number(!seen.includes(ItemId)), IsGet: Number(paid.includes(ItemId)) })),
    CollectRewardGet: (boxes[generation] ?? []).map((Num) => ({ Num })),
  };
}
export const tellDex = (me: Character, generation: number, rows: readonly KivadexConfig[]): void => me.push(S2C_ItemCollectInfo.create({ IsUpdate: 1, CollectList: [record(me, generation, rows)] }));

/** Adds a species to the pet index when the player gets it for the first time. */
export function meetSpecies(me: Character, species: number): void {
  const { species: held } = known(me);
  if (held.includes(species)) return;
  held.push(species);
  const row = entries().find(({ Item_id }) => Item_id === species);
  if (row) tellDex(me, row.Sub_type, [row]);
}
