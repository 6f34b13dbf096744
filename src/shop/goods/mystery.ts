/*
 * Shows the pedlar's goods and keeps them current while the window is open. Opening it requests
 * the goods and follows showGoods, which fills the list and starts a countdown to the next
 * refresh. When that ends, the goods are requested again, and drawing the answer starts the next
 * countdown.
 */
import { ShopType } from '@/config/enums.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import { getShopItemInfo } from '@/config/queries/shop.ts';
import { data } from '@/data/index.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { systemTimer } from '@/platform/timer.ts';
import { countDown } from '@/ui/countdown.ts';
import { BaseWin, UIQueueName, Win } from '@/ui/index.ts';
import { getShopGoods, REFRESH_DELAY_MS } from './goods.ts';
import { openBuyDialog } from './open-buy-dialog.ts';

const PICTURE_URLS = {
  loader_bg: UrlConst.BigPic_神秘商店底框,
  loader_content: UrlConst.BigPic_神秘商店内容框,
  loader_tiao: UrlConst.BigPic_神秘商店帘子,
  banner: UrlConst.BigPic_神秘商店banner,
  loader_name: UrlConst.BigPic_神秘商店文字,
} as const;

/** The pedlar's shop, opened from a random event of idle play. */
export class UI_神秘商店_主界面 extends Win('神秘商店/神秘商店_主界面', BaseWin, PICTURE_URLS) {
  override configRes = ['shopconfig', 'kivamart'];
  override defaultSize = false;

  override onAwake(): void {
    const { ui } = this;
    this.fitScreen();
    for (const part of [ui.btn_close, ui.bg]) part.onClick(this, this.closeWin);
  }
  override onShow(): void {
    this.requestGoods();
    this.follow(this.showGoods);
  }
  private requestGoods(): void {
    data().shopData.requestGoods(ShopType.神秘商店);
  }
  private showGoods(): void {
    const goods = data().shopData.goods.get(ShopType.神秘商店);
    // The first draw may come before the answer to the request; the list is then filled by a later
    // one.
    if (!goods) return;
    this.ui.list_item.fill(goods.ItemList.filter(getShopGoods), (cell, entry) => {
      cell.init(entry);
      cell.showName(getItemNameById(getShopItemInfo(entry.ShopId)?.Itemid ?? 0) ?? '');
      // Sold-out goods get no click handler. Whether the player has enough crystals is checked
      // later, in openBuyDialog.
      cell.setClick(cell.checkIsCanBuy() ? () => openBuyDialog(entry, UIQueueName.商店) : null);
    });
    countDown(this, goods.RefreshTime, () => {}, () => systemTimer.once(REFRESH_DELAY_MS, this, this.requestGoods));
  }
}
