import type { ShopItem } from '@proto';
import { getShopItemInfo } from '@/config/queries/shop.ts';
import { ItemId } from '@/framework/ids.ts';
import { UIMgr } from '@/ui/index.ts';
import { openFar } from '@/ui/roads/road.ts';
import { goodsOfShop, isAffordable } from './goods.ts';

/** Opens the dialog that buys goods. If they cost crystals and the player has too few, offers to buy crystals instead. */
export function openBuying(entry: ShopItem, queue: string | null, done?: () => void): void {
  const goods = goodsOfShop(entry);
  if (!goods) return;
  if (getShopItemInfo(entry.ShopId)!.Buytype.includes(ItemId.水晶) && !isAffordable(goods)) UIMgr.getInstance().open是否充值();
  else openFar('UI_商店_购买', queue, entry, done);
}
