import type { BackActCommItem, ShopItem } from '@proto';
import { playerState } from '@/config/higher-layers.ts';
import type { CostEntry } from '@/config/queries/costs.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import { getShopItemInfo, isShopGoodsLimited, MAX_PURCHASE_COUNT } from '@/config/queries/shop.ts';

/** Delay after the announced refresh of a shop before its new goods are requested, because the server doesn't have them earlier. */
export const REFRESH_DELAY_MS = 2000;

/** Goods of any shop or market, in the form that cells and buy dialogs show. */
export interface Goods {
  /** What one purchase gives. */
  items: readonly CostEntry[];
  price: CostEntry;
  /** Number of purchases left; undefined if they aren't limited. */
  left?: number;
  isSpecial: boolean;
}

/** Returns undefined if the shop's table doesn't have the goods, because the server is newer. Shops leave these goods out. */
export function getShopGoods({ ShopId, BuyNum }: ShopItem): Goods | undefined {
  const row = getShopItemInfo(ShopId);
  return row && {
    items: [{ id: row.Itemid, num: row.Itemnum }],
    price: { id: row.Buytype[0] ?? 0, num: row.Buynum[0] ?? 0 },
    left: isShopGoodsLimited(row) ? Math.max(0, row.Mingara - BuyNum) : undefined,
    isSpecial: row.Discount > 0,
  };
}
/** `Param2` is the price: item, "|", amount. */
export function getMarketGoods({ Items, Condition, Progress, Param2 }: BackActCommItem): Goods {
  const [id = 0, num = 0] = Param2.split('|').map(Number);
  return { items: Items.map(({ ItemId, ItemNum }) => ({ id: ItemId, num: ItemNum })), price: { id, num }, left: Condition > 0 ? Math.max(0, Condition - Progress) : undefined, isSpecial: false };
}

const getNameById = (id = 0): string => getItemNameById(id) ?? '';
export const getGoodsName = ({ items }: Pick<Goods, 'items'>): string => (items.length > 1 ? '每日组合' : getNameById(items[0]?.id));
export const getContentsText = ({ items }: Goods): string => items.map(({ id, num }) => `${getNameById(id)}×${num}`).join('，');

export const isSoldOut = ({ left }: Goods): boolean => left === 0;
export const isAffordable = ({ price }: Pick<Goods, 'price'>): boolean => playerState.itemAmount(price.id) >= price.num;
/** Returns how many the player can buy at once. Limited goods: the remaining stock. Others: as many as they can afford, up to `MAX_PURCHASE_COUNT`. */
export const getMaxPurchaseCount = ({ left, price }: Goods): number => left ?? (price.num ? Math.min(MAX_PURCHASE_COUNT, Math.floor(playerState.itemAmount(price.id) / price.num)) : MAX_PURCHASE_COUNT);
