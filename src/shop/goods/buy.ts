import { C2S_Shop_Buy, RewardItem, S2C_Shop_Buy, type ShopItem } from '@proto';
import { playerState } from '@/config/above.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getItemInfo } from '@/config/queries/items.ts';
import { getShopItemInfo } from '@/config/queries/shop.ts';
import { getShopGoodsLeft, isShopGoodsLimited } from '@/config/queries/shop.ts';
import { ask } from '@/net/ask.ts';
import { UIMgr, Win } from '@/ui/index.ts';

/** How many of some goods, and what they cost together. */
export class UI_商店_购买 extends Win('通用/通用_购买') {
  override configRes = ['kivamart', 'shopconfig'];
  private done: (() => void) | null = null;

  override onShow(entry: ShopItem, done: (() => void) | null = null): void {
    this.done = done;
    const { ui } = this, goods = getShopItemInfo(entry.ShopId);
    if (!goods) return this.closeWin();
    const item = getItemInfo(goods.Itemid), [currency = 0] = goods.Buytype, [price = 0] = goods.Buynum;
    ui.shopItem.init(entry);
    ui.shopItem.showBottom(false);
    ui.txt_name.text = item?.Name ?? '';
    ui.txt_desc.text = item?.Desc ?? '';
    this.setLabelListIds(goods.Buytype);
    ui.label_single.icon = ui.label_total.icon = getIconUrlById(currency);

    const isLimited = isShopGoodsLimited(goods), most = getShopGoodsLeft(goods, entry.BuyNum);
    const cap = isLimited || !price ? most : Math.min(most, Math.floor(playerState.itemAmount(currency) / price));
    ui.ctrl.limit.turn(isLimited ? 0 : 1);
    ui.txt_count.setVars({ num: cap });
    ui.label_single.title = String(price);
    const { chooser } = ui;
    chooser.onValueChangeCallBack = (count: number) => (ui.label_total.title = String(count * price));
    chooser.init(Math.max(1, cap), 1, 1, 0, false);
    chooser.refresh();
    ui.btn_buy.setClick(ui.shopItem.checkIsCanBuy() ? () => this.buy(goods.Shopid, goods.Shoptype, goods.Itemid) : null);
  }

  private buy(ShopId: number, ShopType: number, ItemId: number): void {
    const { chooser, shopItem } = this.ui;
    ask(this, C2S_Shop_Buy.create({ ShopId, ShopType, Num: chooser.value, ItemId }), S2C_Shop_Buy, ({ List }) => {
      UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(shopItem, List.map((item) => RewardItem.create(item)));
      this.closeWin();
    });
  }

  override onDestroy(): void {
    super.onDestroy();
    this.done?.();
    this.done = null;
  }
}
