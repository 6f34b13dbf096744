import type { ShopItem } from '@proto';
import { getShopItemInfo } from '@/config/queries/shop.ts';
import { ItemId } from '@/framework/ids.ts';
import { UIMgr } from '@/ui/index.ts';
import { openWindowInQueue } from '@/ui/navigation/navigate.ts';
import { getShopGoods, isAffordable } from './goods.ts';

/** Opens the dialog that buys goods. If they cost crystals and the player has too few, offers to buy crystals instead. */
export function openBuyDialog(entry: ShopItem, queue: string | null): void {
  const goods = getShopGoods(entry);
  if (!goods) return;
  if (getShopItemInfo(entry.ShopId)!.Buytype.includes(ItemId.水晶) && !isAffordable(goods)) UIMgr.getInstance().open是否充值();
  else openWindowInQueue('UI_商店_购买', queue, entry);
}
