/*
 * Lets the player pick a quantity and buy goods from a shop or from the gold market. The shared
 * base class runs the dialog: a subclass stores its entry and calls show, which follows draw; draw
 * looks up the newest state of that entry and hands it to showGoods in the common Goods form. The
 * buy button then calls the subclass's buy with the chosen count, and a successful answer shows
 * the rewards and closes the dialog.
 */
import { type BackActCommItem, C2S_ActBallShop_Buy, C2S_Shop_Buy, RewardItem, S2C_ActBallShop_Buy, S2C_Shop_Buy, type ShopItem } from '@proto';
import { getItemInfo } from '@/config/queries/items.ts';
import { getShopItemInfo } from '@/config/queries/shop.ts';
import { ActBackType, data } from '@/data/index.ts';
import { ItemId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { refreshActivity } from '@/ui/activities.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { showPrice } from './cell.ts';
import { getContentsText, type Goods, getMarketGoods, getShopGoods, getMaxPurchaseCount, getGoodsName, isSoldOut } from './goods.ts';

/** Dialog in which the player chooses how many to buy, and sees the total price. The goods may change while it is open. */
abstract class BuyWindow extends Win('通用/通用_购买') {
  protected abstract draw(): void;
  protected abstract buy(count: number): void;

  protected show(currencies: readonly number[]): void {
    const { ui } = this;
    ui.shopItem.showBottom(false);
    this.setLabelListIds(currencies);
    // Set on opening and not in draw, so that a redraw doesn't start the player's choice again
    // from 1.
    ui.chooser.init(1, 1);
    this.follow(this.draw);
  }
  protected showGoods(goods: Goods): void {
    const { ui } = this, { chooser } = ui, { price, items } = goods, most = getMaxPurchaseCount(goods);
    ui.txt_name.text = getGoodsName(goods);
    ui.txt_desc.text = items.length > 1 ? getContentsText(goods) : (getItemInfo(items[0]?.id ?? 0)?.Desc ?? '');
    ui.ctrl.limit.setPage(goods.left === undefined ? 1 : 0);
    ui.txt_count.setVars({ num: most });
    showPrice(ui.label_single, price);
    // Replaced on every redraw and before setMax, so that a total drawn from then on uses the
    // current price. A count of 3 at a price of 4 shows 12.
    chooser.onValueChangeCallBack = (count: number) => showPrice(ui.label_total, { ...price, num: count * price.num });
    // A player who can afford none still gets a maximum of 1, so the dialog shows the price of one
    // purchase, in red.
    chooser.setMax(Math.max(1, most));
    ui.btn_buy.setClick(isSoldOut(goods) ? null : () => this.buy(chooser.value));
  }
}

export class UI_商店_购买 extends BuyWindow {
  override configRes = ['kivamart', 'shopconfig'];
  private entry: ShopItem;

  override onShow(entry: ShopItem): void {
    const row = getShopItemInfo(entry.ShopId);
    // Leaves before anything is followed. Because of this check, draw and buy can rely on the row
    // being there.
    if (!row) return this.closeWin();
    this.entry = entry;
    this.show(row.Buytype);
  }
  protected draw(): void {
    const { ShopId } = this.entry, shop = data().shopData.goods.get(getShopItemInfo(ShopId)!.Shoptype);
    // Falls back to the entry given on opening while the shop's list isn't loaded or no longer has
    // these goods.
    const entry = shop?.ItemList.find((one) => one.ShopId === ShopId) ?? this.entry;
    this.ui.shopItem.init(entry);
    this.showGoods(getShopGoods(entry)!);
  }
  protected buy(Num: number): void {
    const { ShopId } = this.entry, { Shoptype: ShopType, Itemid } = getShopItemInfo(ShopId)!;
    ask(this, C2S_Shop_Buy.create({ ShopId, ShopType, Num, ItemId: Itemid }), S2C_Shop_Buy, ({ List }) => {
      UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(this.ui.shopItem, List.map((item) => RewardItem.create(item)));
      this.closeWin();
    }, { keep: () => data().shopData.requestGoods(ShopType) });
  }
}

export class UI_集市_购买 extends BuyWindow {
  private entry: BackActCommItem;

  override onShow(entry: BackActCommItem): void {
    // Must be set before show, because draw reads it.
    this.entry = entry;
    this.show([ItemId.金币]);
  }
  protected draw(): void {
    const market = data().activity.getDetail(ActBackType.Act_Back_Type_金币集市), entry = market?.Items.find(({ Idx }) => Idx === this.entry.Idx) ?? this.entry;
    this.ui.shopItem.initActItem(entry);
    this.showGoods(getMarketGoods(entry));
  }
  protected buy(BuyNum: number): void {
    ask(this, C2S_ActBallShop_Buy.create({ BuyIdx: this.entry.Idx, BuyNum }), S2C_ActBallShop_Buy, ({ RewardList }) => {
      UIMgr.getInstance().showRewardItemsPopup(RewardList);
      this.closeWin();
      refreshActivity(ActBackType.Act_Back_Type_金币集市);
    });
  }
}
