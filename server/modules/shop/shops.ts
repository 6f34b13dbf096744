/*
 * Lists the goods of a shop, sells them, and refills a shop for a price. The saved state holds two
 * counts, purchases for each of the goods and refreshes for each shop, and both are compared with
 * limits from the configuration. A paid refresh deletes the purchase counts of one shop, which
 * makes its goods available again. Buying and refreshing both charge first and touch the counts
 * only after the payment has succeeded.
 */
import { getShopConfig, getShopCost, getShopGoods, getPurchasesLeft, getShopItemInfo, getShopRefreshCost, getMaxShopRefreshes } from '@/config/queries/shop.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, pay, toStacks } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { isOpen } from '../../character/progress.ts';
import { count } from '../../character/tasks.ts';

interface ShopState {
  /** Key: `Shopid` of the goods. Number bought since the shop was last refreshed. */
  bought: Record<number, number>;
  /** Key: shop type. Number of refreshes today. */
  refreshes: Record<number, number>;
}
const getShopState = (me: Character) => me.getSaved('shops', (): ShopState => ({ bought: {}, refreshes: {} }));

/**
 * Deleting a count is enough to refill the goods, because a missing entry is read as 0 everywhere.
 */
function restock(me: Character, shop: number): void {
  for (const { Shopid } of getShopGoods(shop)) delete getShopState(me).bought[Shopid];
}
/**
 * A shop without a configured maximum gets 0 and so can't be refreshed. The result may be
 * negative, which is why the query raises it to 0 before sending it.
 */
const getRefreshesLeft = (me: Character, shop: number) => (getMaxShopRefreshes(shop, me.player.VipLevel) ?? 0) - (getShopState(me).refreshes[shop] ?? 0);

function findOpenShop(me: Character, shop: number) {
  const row = getShopConfig(shop);
  // A shop without `Btn_limit` is open to everyone.
  return row && (!row.Btn_limit || isOpen(me, row.Btn_limit)) ? row : undefined;
}

/** Resets the number of refreshes, and refills the shops that are refreshed every midnight. */
export function newDay(me: Character): void {
  const my = getShopState(me);
  my.refreshes = {};
  // `Object.keys` returns a separate list, so entries can be deleted during the loop. The keys are
  // strings, hence the conversions to numbers.
  for (const goods of Object.keys(my.bought)) {
    const shop = getShopItemInfo(Number(goods))?.Shoptype ?? 0;
    if (getShopConfig(shop)?.Refresh) delete my.bought[Number(goods)];
  }
}

export const handlers: Handlers = {
  C2S_Shop_Query(me, { ShopType }) {
    if (!findOpenShop(me, ShopType)) return { Code: ErrorCode.Err_Nor_Open, ShopType };
    const ItemList = getShopGoods(ShopType).map(({ Shopid: ShopId }) => ({ ShopId, BuyNum: getShopState(me).bought[ShopId] ?? 0 }));
    return { ShopType, ItemList, RefreshNum: Math.max(0, getRefreshesLeft(me, ShopType)), RefreshTime: me.world.getMidnight() };
  },
  C2S_Shop_Buy(me, { ShopId, ShopType, Num, ItemId }) {
    const goods = getShopItemInfo(ShopId);
    // The type and item sent by the client must match the configured row. Writing the last check
    // as `!(Num > 0)` also refuses NaN, which `Num <= 0` would let through.
    if (!goods || goods.Shoptype !== ShopType || goods.Itemid !== ItemId || !(Num > 0)) return ErrorCode.Err_Param;
    if (!findOpenShop(me, ShopType)) return ErrorCode.Err_Nor_Open;
    const { bought } = getShopState(me);
    if (Num > getPurchasesLeft(goods, bought[ShopId] ?? 0)) return ErrorCode.Err_Max_Time;
    const cost = getShopCost(goods, Num);
    if (!cost) return ErrorCode.Err_Item_Not_For_Sell;
    // Must come before the count and the goods: if the player can't pay, the error code is
    // returned and nothing has changed.
    const paid = pay(me, toStacks(cost));
    if (paid !== ErrorCode.Sucess) return paid;
    bought[ShopId] = (bought[ShopId] ?? 0) + Num;
    count(me, TaskConditionType.商店购物x次);
    // `Num` counts purchases, not items: buying 3 times a row with an `Itemnum` of 10 gives 30
    // items.
    return { List: give(me, [[goods.Itemid, goods.Itemnum * Num]]) };
  },
  C2S_Shop_Refresh(me, { ShopType }) {
    const cost = getShopRefreshCost(ShopType);
    if (!cost || !findOpenShop(me, ShopType)) return ErrorCode.Err_Nor_Open;
    if (getRefreshesLeft(me, ShopType) <= 0) return ErrorCode.Err_Max_Time;
    const paid = pay(me, toStacks([cost]));
    if (paid !== ErrorCode.Sucess) return paid;
    const { refreshes } = getShopState(me);
    refreshes[ShopType] = (refreshes[ShopType] ?? 0) + 1;
    restock(me, ShopType);
  },
};
