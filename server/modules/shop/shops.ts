import { getShopConfig, getShopCost, getShopGoods, getShopGoodsLeft, getShopItemInfo, getShopRefreshCost, getShopRefreshes } from '@/config/queries/shop.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, pay, stacks } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { isOpen } from '../../character/progress.ts';
import { count } from '../../character/tasks.ts';

interface Mine {
  /** Key: `Shopid` of the goods. Number bought since the shop was last refreshed. */
  bought: Record<number, number>;
  /** Key: shop type. Number of refreshes today. */
  refreshes: Record<number, number>;
}
const mine = (me: Character) => me.part('shops', (): Mine => ({ bought: {}, refreshes: {} }));

function refill(me: Character, shop: number): void {
  for (const { Shopid } of getShopGoods(shop)) delete mine(me).bought[Shopid];
}
const refreshesLeft = (me: Character, shop: number) => (getShopRefreshes(shop, me.player.VipLevel) ?? 0) - (mine(me).refreshes[shop] ?? 0);

function openShop(me: Character, shop: number) {
  const row = getShopConfig(shop);
  return row && (!row.Btn_limit || isOpen(me, row.Btn_limit)) ? row : undefined;
}

/** Resets the number of refreshes, and refills the shops that are refreshed every midnight. */
export function newDay(me: Character): void {
  const my = mine(me);
  my.refreshes = {};
  for (const goods of Object.keys(my.bought)) {
    const shop = getShopItemInfo(Number(goods))?.Shoptype ?? 0;
    if (getShopConfig(shop)?.Refresh) delete my.bought[Number(goods)];
  }
}

export const handlers: Handlers = {
  C2S_Shop_Query(me, { ShopType }) {
    if (!openShop(me, ShopType)) return { Code: ErrorCode.Err_Nor_Open, ShopType };
    const ItemList = getShopGoods(ShopType).map(({ Shopid: ShopId }) => ({ ShopId, BuyNum: mine(me).bought[ShopId] ?? 0 }));
    return { ShopType, ItemList, RefreshNum: Math.max(0, refreshesLeft(me, ShopType)), RefreshTime: me.world.midnight() };
  },
  C2S_Shop_Buy(me, { ShopId, ShopType, Num, ItemId }) {
    const goods = getShopItemInfo(ShopId);
    if (!goods || goods.Shoptype !== ShopType || goods.Itemid !== ItemId || !(Num > 0)) return ErrorCode.Err_Param;
    if (!openShop(me, ShopType)) return ErrorCode.Err_Nor_Open;
    const { bought } = mine(me);
    if (Num > getShopGoodsLeft(goods, bought[ShopId] ?? 0)) return ErrorCode.Err_Max_Time;
    const cost = getShopCost(goods, Num);
    if (!cost) return ErrorCode.Err_Item_Not_For_Sell;
    const paid = pay(me, stacks(cost));
    if (paid !== ErrorCode.Sucess) return paid;
    bought[ShopId] = (bought[ShopId] ?? 0) + Num;
    count(me, TaskConditionType.商店购物x次);
    return { List: give(me, [[goods.Itemid, goods.Itemnum * Num]]) };
  },
  C2S_Shop_Refresh(me, { ShopType }) {
    const cost = getShopRefreshCost(ShopType);
    if (!cost || !openShop(me, ShopType)) return ErrorCode.Err_Nor_Open;
    if (refreshesLeft(me, ShopType) <= 0) return ErrorCode.Err_Max_Time;
    const paid = pay(me, stacks([cost]));
    if (paid !== ErrorCode.Sucess) return paid;
    const { refreshes } = mine(me);
    refreshes[ShopType] = (refreshes[ShopType] ?? 0) + 1;
    refill(me, ShopType);
  },
};
