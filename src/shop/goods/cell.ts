import type { BackActCommItem, ShopItem } from '@proto';
import type { CostEntry } from '@/config/queries/costs.ts';
import { unitConversion } from '@/config/queries/formats.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getItemInfo } from '@/config/queries/items.ts';
import { getEquipmentInfo } from '@/config/queries/pets/equipment.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { type Parts, parts, UIButton } from '@/platform/ui/index.ts';
import { setEquipmentStars } from '@/ui/presenters/equipment.ts';
import { type Goods, getMarketGoods, getShopGoods, isAffordable, isSoldOut } from './goods.ts';

/** Shows a price, in red if the player can't pay it. */
export function showPrice(button: Parts<'通用/VT_商城_物品'>['btn_cost'], price: CostEntry): void {
  button.icon = getIconUrlById(price.id);
  button.title = unitConversion(price.num);
  parts(button).ctrl.textColor.setPage(isAffordable({ price }) ? '白' : '红');
}

/** Goods of a shop or of the market: what one purchase gives, its price, and whether any are left. */
export class VT_商店_物品 extends UIButton {
  private goods: Goods | undefined;
  private readonly ui = parts(this, '通用/VT_商城_物品');

  init(entry: ShopItem): void {
    this.show(getShopGoods(entry));
  }
  initActItem(entry: BackActCommItem): void {
    this.show(getMarketGoods(entry));
  }
  private show(goods: Goods | undefined): void {
    const { ctrl, num, label_limit, label_special, btn_cost } = this.ui, [first] = goods?.items ?? [];
    this.goods = goods;
    if (!goods || !first) return;
    const item = getItemInfo(first.id);
    this.icon = getIconUrlById(first.id);
    num.text = unitConversion(first.num);
    ctrl.rarity.setPage(item?.Rarity ?? 0);
    ctrl.isPet.setPage(item?.Classify === ItemClassify.PET ? 1 : 0);
    setEquipmentStars(this, getEquipmentInfo(first.id)?.Star_number ?? 0);
    label_limit.visible = this.isLimit;
    label_special.visible = goods.isSpecial;
    ctrl.soldOut.setPage(isSoldOut(goods) ? 1 : 0);
    showPrice(btn_cost, goods.price);
  }
  get isLimit(): boolean {
    return this.goods?.left !== undefined;
  }
  /** Returns whether any goods are left. The player may still lack the money. */
  checkIsCanBuy(): boolean {
    return !!this.goods && !isSoldOut(this.goods);
  }
  showName(name: string): void {
    this.title = name;
  }
  /** Shows or hides the price. */
  showBottom(on: boolean): void {
    this.ui.btn_cost.visible = on;
  }
}
