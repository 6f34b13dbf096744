import { ItemClassify } from '@/framework/constants.ts';
import { RewardItem } from '@proto';
import { GiftType, OtherSubClassify, PropSubClassify } from '../enums.ts';
import { GetDropTable, GetExchangeTable, GetItemTable, GetKivarondropTable, GetMergeTable, GetPetrarityTable } from '../tables/index.ts';
import type { CostEntry } from './costs.ts';

export const getItemInfo = (item: number) => GetItemTable().Get(item);
export const getName = (item: number) => getItemInfo(item)?.Name;
export const getItemNameById = getName;
export const getDesc = (item: number) => getItemInfo(item)?.Desc;
export const getRarityId = (item: number) => getItemInfo(item)?.Rarity;
export const getItemTypeById = (item: number) => getItemInfo(item)?.Classify;
export const getGiftType = (item: number) => getItemInfo(item)?.BagType;

/** Returns the id of the item whose picture is shown for an item. In most cases that is the item itself. */
export function getIconId(item: number): number {
  const icon = getItemInfo(item)?.Icon ?? 0;
  return icon > 0 ? icon : item;
}

/** Name of the item's rarity. */
export const getRarity = (item: number): string => GetPetrarityTable().Get(getRarityId(item))?.Petrarity ?? '';

/** Returns the ordinary form of a pet: a shiny pet is an item of its own. */
export const getTrueItem = (item: number): number => getItemInfo(item)?.True_item || item;
export const isShiny = (item: number): boolean => getTrueItem(item) !== item;
/** The shiny form of an ordinary pet; nothing when it has none. */
export const getShinyForm = (item: number): number | undefined => GetItemTable().Get_true_item(item)?.find((row) => row.Id !== item)?.Id;

/** Rows of the items that a gift contains, with their chances; empty for other items. */
export function getGiftDrops(item: number) {
  const row = getItemInfo(item);
  if (!row || row.BagType === GiftType.非礼包类道具) return [];
  const table = row.SubClassify === OtherSubClassify.随机获得章节精灵碎片礼包 ? GetKivarondropTable() : GetDropTable();
  return table.Get_Order(item) ?? [];
}
export const getGiftItems = (item: number): CostEntry[] => getGiftDrops(item).map((drop) => ({ id: drop.ItemId, num: drop.DropCount }));

/** Number of bag cells that `count` of an item take. */
export function getRewardsGrid(item: number, count: number): number {
  const row = getItemInfo(item);
  if (!row) {
    console.warn('未找到配置', item);
    return Infinity;
  }
  if (row.Classify === ItemClassify.NOTINBAG) return 0;
  return row.MaxCount > 0 ? Math.ceil(count / row.MaxCount) : 1;
}

export const getItemExchangeInfo = (item: number) => GetExchangeTable().Get_itemID(item);
export const getSeedInfos = () => GetItemTable().Get_classify_subClassify(ItemClassify.PROP, PropSubClassify.SEED);

const PERCENT = 100;
/** Probability, from 0 to 1, that a thrown ball catches a pet. `chance`: the pet's chance with an ordinary ball, in ten thousandths. */
export const getCatchChance = (chance: number, ball: number): number => Math.min(1, (chance / 10_000) * ((getItemInfo(ball)?.Para1 ?? 0) / PERCENT));

export const getMergeInfoByPiecesId = (piece: number) => GetMergeTable().Get_consumeid(piece);
/** The item that the pieces are merged into. */
export const getMergeId = (piece: number) => getMergeInfoByPiecesId(piece)?.[0]?.Id;
/** How many merges the held pieces allow. */
export function getPiecesMax(piece: number, held: number): number {
  const needed = getMergeInfoByPiecesId(piece)?.[0]?.Consumenum;
  return needed ? Math.floor(held / needed) : 0;
}

export const creatRewardItem = (item: number, count: number): RewardItem => RewardItem.create({ ItemId: item, ItemNum: count });
