/*
 * Shows the goods of one shop at a time, with tabs to change the shop and a button to refresh the
 * goods by hand. The selected tab is kept in the shared shop data rather than in the window, so it
 * survives when the window is closed and reopened by its queue. switchShop settles the selection,
 * requests the goods and draws at once with what is already known. showShop draws the tabs and the
 * frame, and hands over to showGoods as soon as there are goods.
 */
import { C2S_Shop_Refresh, S2C_Shop_Query, S2C_Shop_Refresh, type ShopItem } from '@proto';
import { ShopType } from '@/config/enums.ts';
import { playerState } from '@/config/higher-layers.ts';
import { unitConversion } from '@/config/queries/formats.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getMaxShopRefreshes, getShopItemInfo, getShopRefreshCost } from '@/config/queries/shop.ts';
import { GetShopconfigTable, type ShopconfigConfig } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import { Helper } from '@/framework/helper.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { NetId } from '@/net/net-regist.ts';
import { systemTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { showTimeLeft } from '@/ui/countdown.ts';
import { setPetGif2Loader } from '@/ui/figures/index.ts';
import { FullWin, Win } from '@/ui/index.ts';
import { getShopGoods, REFRESH_DELAY_MS } from '../goods/goods.ts';

const KEEPER_PET_ID = 101025;
const COLUMN_COUNT = 3;

const TITLE_PICTURES: Partial<Record<number, string>> = {
  [ShopType.水晶商店]: UrlConst.BigPic_商店_水晶,
  [ShopType.友好商店]: UrlConst.BigPic_商店_友好,
  [ShopType.放生商店]: UrlConst.BigPic_商店_放生,
  [ShopType.爬塔商店]: UrlConst.BigPic_商店_爬塔,
  [ShopType.种植商店]: UrlConst.BigPic_商店_种植,
  [ShopType.捕虫商店]: UrlConst.BigPic_商店_捕虫,
  [ShopType.联赛商店]: UrlConst.BigPic_商店_联赛,
  [ShopType.组队商店]: UrlConst.BigPic_商店_组队,
  [ShopType.道馆商店]: UrlConst.BigPic_商店_道馆,
  [ShopType.广告商店]: UrlConst.BigPic_商店_广告,
  [ShopType.金币兑换]: UrlConst.BigPic_商店_金币,
  [ShopType.神秘商店]: UrlConst.BigPic_商店_神秘,
};

/**
 * A shop without a limit is open to everyone. With `showTip` the check also tells the player why a
 * shop is locked.
 */
const isOpen = (limit = '', showTip = false) => !limit || isFeatureUnlocked(limit, showTip);

/** All shops that have a tab, one at a time. */
export class UI_商店_主界面 extends Win('商店/商店_主界面', FullWin, { loader_bg: UrlConst.BigPic_新商店背景, loader_bottom: UrlConst.BigPic_新商店底部 }) {
  override configRes = ['kivamart', 'shopconfig'];
  private shops: ShopconfigConfig[] = [];
  /** The shop whose goods are shown. */
  private shownShop = 0;

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    setPetGif2Loader(ui.pet, KEEPER_PET_ID, 2);
    const isListed = ({ Show, Id }: ShopconfigConfig) => Show && (Id !== ShopType.广告商店 || Helper.isAdOpen());
    // Tab indexes refer to this filtered and sorted list, so `shops` must not change after the
    // tabs are filled.
    this.shops = GetShopconfigTable().all().filter(isListed).sort((a, b) => a.Sorting - b.Sorting);
    ui.list_tab.fill(this.shops, (tab, { Shopname }) => {
      tab.title = Shopname;
      tab.icon = `ui://商店/${Shopname}`;
    });
    ui.list_tab.onClickItem(this, () => this.switchShop(ui.list_tab.selectedIndex));
    ui.btn_refresh.onClick(this, () => ask(this, C2S_Shop_Refresh.create({ ShopType: this.shop }), S2C_Shop_Refresh, this.requestGoods));
    ui.list_goods.setVirtual();
    // A new VIP level allows more refreshes.
    this.listen(`NetIn:${NetId.S2C_PlayerVipLevelUp}`, this.requestGoods);
  }
  override onShow(shop = 0): void {
    const { shopData } = this, requestedIndex = this.shops.findIndex(({ Id }) => Id === shop);
    // An unknown or omitted shop gives index -1 and falls back to the last selection, or to the
    // first tab.
    this.switchShop(requestedIndex < 0 ? (shopData.selectedIndex ?? 0) : requestedIndex);
    // Scrolls to the stored index, not to the requested one, because switchShop may have refused a
    // locked shop.
    this.ui.list_tab.scrollToView(shopData.selectedIndex!);
    this.follow(this.showShop);
  }
  private get shopData() {
    return data().shopData;
  }
  private get shop(): number {
    return this.shops[this.shopData.selectedIndex ?? 0]?.Id ?? 0;
  }

  /** Shows another shop. If that is locked, tells the player why and stays at the current one. */
  private switchShop(index: number): void {
    const { shopData, ui } = this, isUnlocked = (i: number, showTip = false) => isOpen(this.shops[i]?.Btn_limit, showTip);
    // A tap on locked tab 3 while tab 1 is shown returns to 1 if that is still open. Otherwise, or
    // if the current tab itself is locked, the first tab is taken without a check.
    const before = shopData.selectedIndex ?? 0, now = isUnlocked(index, true) ? index : index !== before && isUnlocked(before) ? before : 0;
    shopData.selectedIndex = ui.list_tab.selectedIndex = now;
    // When another window of the same queue closes, this one reopens with these arguments.
    this.uiInstanceArgs = [this.shop];
    this.setLabelListIds([this.shops[now]!.Currencyid]);
    this.requestGoods();
    this.showShop();
  }
  private requestGoods(): void {
    this.shopData.requestGoods(this.shop);
  }

  private showShop(): void {
    const { ui, shop, shopData } = this, row = this.shops.find(({ Id }) => Id === shop)!, goods = shopData.goods.get(shop);
    ui.loader_title.url = TITLE_PICTURES[shop] ?? '';
    // A shop may be unlocked while the window is open, by a new level or a purchase of crystals.
    ui.list_tab.children.forEach((tab, i) => parts(tab).ctrl.locked.setPage(!isOpen(this.shops[i]!.Btn_limit)));
    ui.list_goods.visible = !!goods;
    // Until the goods have arrived, the refresh controls stay on the page for shops without a
    // refresh.
    ui.ctrl.refresh.setPage(goods ? row.Refresh : '不刷新');
    if (goods) this.showGoods(goods, row);
  }
  private showGoods({ ItemList, RefreshNum, RefreshTime }: S2C_Shop_Query, row: ShopconfigConfig): void {
    const { ui, shop, shopData } = this;
    // Needs a config row for the entry. The filter below drops entries without known goods before
    // the sort calls this.
    const groupOf = ({ ShopId }: ShopItem) => getShopItemInfo(ShopId)!.Group;
    // Goods of the same group keep the order in which the server has sent them.
    const sorted = ItemList.filter(getShopGoods).sort((a, b) => groupOf(a) - groupOf(b));
    // Each line is the index of the first goods on a shelf. 7 goods give 0, 3 and 6, and the last
    // shelf fills one of its three cells.
    const lines = Array.from({ length: Math.ceil(sorted.length / COLUMN_COUNT) }, (_, i) => i * COLUMN_COUNT);
    ui.list_goods.fill(lines, (line, first) => line.init(sorted, first));
    // The scroll position is restored only for a newly opened shop. The list must not move when it is drawn again.
    if (this.shownShop !== shop && ui.list_goods.scroll) ui.list_goods.scroll.fractionY = shopData.preListItemPosition;
    // Has to follow the comparison above. From here on, redraws of the same shop leave the scroll
    // position alone.
    this.shownShop = shop;

    // When the time is up, the new goods are requested after a short delay. requestGoods reads the
    // selection when it runs, so it asks for the shop that is selected then.
    showTimeLeft(ui.txt_time, row.Refresh && RefreshTime, () => systemTimer.once(REFRESH_DELAY_MS, this, this.requestGoods));
    ui.txt_count.setVars({ cur: RefreshNum, all: getMaxShopRefreshes(shop, data().playerData.vip) ?? 0 });
    const cost = getShopRefreshCost(shop);
    ui.btn_refresh.icon = cost ? getIconUrlById(cost.id) : '';
    ui.btn_refresh.title = unitConversion(cost?.num ?? 0);
    // Having exactly the cost is enough: 50 of 50 is white, 49 is red. A refresh without a cost is
    // white too.
    parts(ui.btn_refresh).ctrl.textColor.setPage(!cost || playerState.itemAmount(cost.id) >= cost.num ? '白' : '红');
  }

  /**
   * Closing by hand forgets the tab, so the next opening without a given shop starts at the first
   * one. Other ways of closing keep it.
   */
  protected override onCloseTap(): void {
    this.shopData.selectedIndex = null;
    super.onCloseTap();
  }
  /**
   * Saves the scroll position before the base class tears the window down, for showGoods to
   * restore.
   */
  override onDestroy(): void {
    this.shopData.preListItemPosition = this.ui.list_goods.scroll?.fractionY ?? 0;
    super.onDestroy();
  }
}
