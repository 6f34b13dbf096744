import { type ItemCollectInfo, S2C_ItemCollectInfo } from '@proto';
import { GetKivadexTable, type KivadexConfig } from '@/config/index.ts';
import type { Character } from './character.ts';

/** The index has one category that is shown. */
export const PETS = 1;

interface Known {
  /** Species that the player has held at any time. */
  species: number[];
  /** Of these: looked at, and paid for. */
  seen: number[];
  paid: number[];
  /** Numbers of species that have been rewarded, by generation. */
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

/** One generation with some of its entries. The claimed rewards are always whole: they take the place of those that the client holds. */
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

/** A species that the player holds for the first time joins the index. */
export function meetSpecies(me: Character, species: number): void {
  const { species: held } = known(me);
  if (held.includes(species)) return;
  held.push(species);
  const row = entries().find(({ Item_id }) => Item_id === species);
  if (row) tellDex(me, row.Sub_type, [row]);
}
