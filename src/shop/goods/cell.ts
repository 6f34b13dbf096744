import type { ShopItem } from '@proto';
import { playerState } from '@/config/above.ts';
import { unitConversion } from '@/config/queries/formats.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getItemInfo } from '@/config/queries/items.ts';
import { getShopItemInfo } from '@/config/queries/shop.ts';
import { isShopGoodsLimited } from '@/config/queries/shop.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { parts, UIButton } from '@/platform/ui/index.ts';

/** Goods of a shop: what one purchase gives, its price, and whether any are left. */
export class VT_商店_物品 extends UIButton {
  isLimit = false;
  private isSoldOut = false;
  private readonly ui = parts(this, '通用/VT_商城_物品');

  init({ ShopId, BuyNum }: ShopItem): void {
    const goods = getShopItemInfo(ShopId), { ctrl, num, label_limit, label_special } = this.ui;
    if (!goods) return;
    const item = getItemInfo(goods.Itemid);
    this.icon = getIconUrlById(goods.Itemid);
    num.text = unitConversion(goods.Itemnum);
    ctrl.rarity.turn(item?.Rarity ?? 0);
    ctrl.isPet.turn(item?.Classify === ItemClassify.PET ? 1 : 0);
    this.isLimit = isShopGoodsLimited(goods);
    label_limit.visible = this.isLimit;
    label_special.visible = goods.Discount > 0;
    this.isSoldOut = this.isLimit && goods.Mingara - BuyNum <= 0;
    ctrl.soldOut.turn(this.isSoldOut ? 1 : 0);
    this.showPrice(goods.Buytype[0] ?? 0, goods.Buynum[0] ?? 0);
  }
  private showPrice(item: number, price: number): void {
    const { btn_cost } = this.ui;
    btn_cost.icon = getIconUrlById(item);
    btn_cost.title = unitConversion(price);
    parts(btn_cost).ctrl.textColor.turn(playerState.itemAmount(item) >= price ? '白' : '红');
  }
  checkIsCanBuy(): boolean {
    return !this.isSoldOut;
  }
  /** The bag covers its price. */
  get isAffordable(): boolean {
    return parts(this.ui.btn_cost).ctrl.textColor.selectedPage === '白';
  }
  showName(name: string): void {
    this.title = name;
  }
  showBottom(on: boolean): void {
    this.ui.btn_cost.visible = on;
  }
}
