import { type BackActCommItem, C2S_ActBallShop_Buy, C2S_Shop_Buy, RewardItem, S2C_ActBallShop_Buy, S2C_Shop_Buy, type ShopItem } from '@proto';
import { getItemInfo } from '@/config/queries/items.ts';
import { getShopItemInfo } from '@/config/queries/shop.ts';
import { ActBackType, data } from '@/data/index.ts';
import { ItemId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { refreshActivity } from '@/ui/activities.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { showPrice } from './cell.ts';
import { getContentsText, type Goods, getMarketGoods, getShopGoods, getMaxPurchaseCount, getGoodsName } from './goods.ts';

/** Dialog in which the player chooses how many to buy, and sees the total price. */
abstract class BuyWindow<Entry> extends Win('通用/通用_购买') {
  private goods: Goods;
  protected abstract buy(entry: Entry, count: number): void;

  protected show(entry: Entry, goods: Goods, currencies: readonly number[]): void {
    const { ui } = this, { price, items } = goods, item = getItemInfo(items[0]?.id ?? 0);
    this.goods = goods;
    ui.shopItem.showBottom(false);
    ui.txt_name.text = getGoodsName(goods);
    ui.txt_desc.text = items.length > 1 ? getContentsText(goods) : (item?.Desc ?? '');
    this.setLabelListIds(currencies);
    ui.ctrl.limit.setPage(goods.left === undefined ? 1 : 0);
    const { chooser } = ui;
    chooser.onValueChangeCallBack = (count: number) => showPrice(ui.label_total, { ...price, num: count * price.num });
    chooser.init(1, 1);
    // The player may use the plus button to get more money and then come back to this dialog.
    this.follow(this.showPrices);
    ui.btn_buy.setClick(ui.shopItem.checkIsCanBuy() ? () => this.buy(entry, chooser.value) : null);
  }
  private showPrices(): void {
    const { ui, goods } = this, most = getMaxPurchaseCount(goods);
    ui.txt_count.setVars({ num: most });
    showPrice(ui.label_single, goods.price);
    ui.chooser.max = Math.max(1, most);
    ui.chooser.refresh();
  }
}

export class UI_商店_购买 extends BuyWindow<ShopItem> {
  override configRes = ['kivamart', 'shopconfig'];

  override onShow(entry: ShopItem): void {
    const goods = getShopGoods(entry);
    if (!goods) return this.closeWin();
    this.ui.shopItem.init(entry);
    this.show(entry, goods, getShopItemInfo(entry.ShopId)!.Buytype);
  }
  protected buy({ ShopId }: ShopItem, Num: number): void {
    const { Shoptype: ShopType, Itemid } = getShopItemInfo(ShopId)!;
    ask(this, C2S_Shop_Buy.create({ ShopId, ShopType, Num, ItemId: Itemid }), S2C_Shop_Buy, ({ List }) => {
      UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(this.ui.shopItem, List.map((item) => RewardItem.create(item)));
      this.closeWin();
    }, { keep: () => data().shopData.requestGoods(ShopType) });
  }
}

export class UI_集市_购买 extends BuyWindow<BackActCommItem> {
  override onShow(entry: BackActCommItem): void {
    this.ui.shopItem.initActItem(entry);
    this.show(entry, getMarketGoods(entry), [ItemId.金币]);
  }
  protected buy({ Idx: BuyIdx }: BackActCommItem, BuyNum: number): void {
    ask(this, C2S_ActBallShop_Buy.create({ BuyIdx, BuyNum }), S2C_ActBallShop_Buy, ({ RewardList }) => {
      UIMgr.getInstance().showRewardItemsPopup(RewardList);
      this.closeWin();
      refreshActivity(ActBackType.Act_Back_Type_金币集市);
    });
  }
}
