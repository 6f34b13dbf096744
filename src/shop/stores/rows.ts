import type { ShopItem } from '@proto';
import { getItemNameById } from '@/config/queries/items.ts';
import { parts, UIButton, UIComponent } from '@/platform/ui/index.ts';
import { showPrice } from '../goods/cell.ts';
import { getShopGoods, isSoldOut } from '../goods/goods.ts';
import { openBuyDialog } from '../goods/open-buy-dialog.ts';

const CELL_NAMES = ['goods_0', 'goods_1', 'goods_2'] as const;

/** A shelf with up to three kinds of goods. */
export class VT_新商城_一行物品 extends UIComponent {
  private readonly ui = parts(this, '商店/VT_新商城_一行物品');

  init(all: readonly ShopItem[], first: number): void {
    CELL_NAMES.forEach((place, i) => {
      const cell = this.ui[place], entry = all[first + i];
      cell.visible = !!entry;
      if (!entry) return;
      cell.init(entry);
      cell.setClick(cell.checkIsCanBuy ? () => openBuyDialog(entry, null) : null);
    });
  }
}

export class VT_新商城_物品 extends UIButton {
  /** Whether any goods are left. The player may still lack the money. */
  checkIsCanBuy = false;
  private readonly ui = parts(this, '商店/VT_新商城_物品');

  init(entry: ShopItem): void {
    const goods = getShopGoods(entry), { item, btn_cost, ctrl } = this.ui, [given] = goods?.items ?? [];
    this.checkIsCanBuy = !!goods && !isSoldOut(goods);
    this.title = (given && getItemNameById(given.id)) ?? '';
    if (!goods || !given) return item.setEmpty();
    item.initByIcost(given);
    // If the goods are sold out, a tap on the item shows its details. Otherwise the tap has to reach the shop, which opens the buy dialog.
    item.touchable = !this.checkIsCanBuy;
    ctrl.type.setPage(goods.left !== undefined ? '限购' : goods.isSpecial ? '特价' : '普通');
    ctrl.soldOut.setPage(this.checkIsCanBuy ? 0 : 1);
    showPrice(btn_cost, goods.price);
  }
}
