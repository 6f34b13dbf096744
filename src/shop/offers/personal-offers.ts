/*
 * Shows the player's pushed offers as tabs above one shared page. `showOffers` fills the tabs and
 * picks one, and `show` draws that offer and stores it in `shownOffer`. That field links the
 * steps: `showOffers` uses it to find the tab again after a redraw, and `buy` takes its ware and
 * push data from it. Large pictures are tracked here and cleared when replaced or when the window
 * is destroyed.
 */
import type { S2C_PushGiftInfo } from '@proto';
import { getItemTypeById } from '@/config/queries/items.ts';
import { getRechargeInfo } from '@/config/queries/wares.ts';
import { GetGift_pushTable } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { PayMgr } from '@/data/shop/pay.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts } from '@/platform/ui/index.ts';
import { showTimeLeft } from '@/ui/countdown.ts';
import { closeUIInstance, LayerName, Win } from '@/ui/index.ts';

/**
 * The keys are also the names of the loaders on the page, since `onAwake` looks each one up by its
 * key.
 */
const PICTURE_URLS = {
  loader_title: UrlConst.BigPic_新超值礼包文字,
  loader_title2: UrlConst.BigPic_新培养礼包文字,
  loader_bg: UrlConst.BigPic_新特惠礼包,
  loader_rebate: UrlConst.BigPic_新特惠礼包文字,
} as const;

const getPercent = (offer: number) => GetGift_pushTable().Get(offer)?.Image ?? '';

/** Offers that the server makes only to this player, each for a limited time. */
export class UI_新特惠礼包_主界面 extends Win('活动/新特惠礼包_主界面') {
  override layerName = LayerName.Fixed;
  override configRes = ['gift_push', 'tovani_recharge'];
  override defaultSize = false;
  private shownOffer: S2C_PushGiftInfo | undefined;
  /**
   * Remembers which middle picture is loaded, so it can be cleared later; it varies with the
   * offer, unlike those in `PICTURE_URLS`.
   */
  private shownPictureUrl = '';

  override onAwake(): void {
    super.onAwake();
    const { bg, list_tab } = this.ui, page = this.page;
    for (const [name, url] of Object.entries(PICTURE_URLS)) page[name as keyof typeof PICTURE_URLS].url = url;
    for (const part of [page.btn_close, bg]) part.onClick(this, () => closeUIInstance(this));
    page.btn_buy.onClick(this, this.buy);
    list_tab.onClickItem(this, () => this.show(this.offers[list_tab.selectedIndex]));
  }
  override onShow(offer?: S2C_PushGiftInfo): void {
    // Opening the window counts as having seen the new offers. The flag must drop before the event
    // is sent, so that listeners read the new value.
    data().pushGiftData.hasNewData = false;
    // The city's button loses its red point.
    ListenerMgr.inst.event(ListenerType.StateChange);
    // Set before `showOffers` runs, because that method looks for this offer's tab. Without an
    // argument the first tab is chosen.
    this.shownOffer = offer;
    this.follow(this.showOffers);
  }
  private get page() {
    return parts(this.ui.page);
  }
  private get offers(): readonly S2C_PushGiftInfo[] {
    return data().pushGiftData.data ?? [];
  }

  /** Redraws the tabs. The server removes offers from the list when they were bought or have ended. */
  private showOffers(): void {
    // Matches by `PushId`, as the list may hold new objects or have moved. With offers 7, 8, 9 and
    // 8 shown, `at` is 1; once 8 is gone, -1 becomes 0 and offer 7 is shown.
    const { list_tab } = this.ui, { offers } = this, at = Math.max(0, offers.findIndex(({ PushId }) => PushId === this.shownOffer?.PushId));
    list_tab.fill(offers, (tab, { PushId, PushEffectTime }) => {
      const { txt_price, txt_time } = parts(tab);
      txt_price.setVars({ num: getPercent(PushId) });
      showTimeLeft(txt_time, PushEffectTime);
    });
    list_tab.selectedIndex = at;
    // A single tab would only repeat what the page says.
    list_tab.visible = offers.length > 1;
    // With an empty list the page keeps its last contents, so the button is hidden to match
    // `shownOffer` being undefined.
    this.page.btn_buy.visible = offers.length > 0;
    this.show(offers[at]);
  }
  private show(offer: S2C_PushGiftInfo | undefined): void {
    // Stored even when undefined, so `buy` can't order an offer that has left the list.
    this.shownOffer = offer;
    if (!offer) return;
    // The first pet among the items decides both the page type and the picture; an offer without
    // one gets the general picture.
    const { page } = this, pet = offer.ItemList.find(({ ItemId }) => getItemTypeById(ItemId) === ItemClassify.PET);
    page.btn_buy.title = `¥${getRechargeInfo(offer.WaresId)?.Rmb ?? ''}`;
    page.txt_percent.text = `${getPercent(offer.PushId)}%`;
    page.list.fill(offer.ItemList, (cell, item) => cell.Init(item));
    page.ctrl.type.setPage(pet ? 1 : 0);
    this.showPicture(pet ? UrlConst.BigPic_特惠礼包精灵.replace('{0}', String(pet.ItemId)) : UrlConst.BigPic_新培养礼包);
    showTimeLeft(page.txt_time, offer.PushEffectTime);
  }
  private showPicture(url: string): void {
    // A redraw of the same picture must not clear it while it is on display.
    if (this.shownPictureUrl && this.shownPictureUrl !== url) ResMgr.getInstance().clearBigTexture(this.shownPictureUrl);
    this.page.loader_middle.url = this.shownPictureUrl = url;
  }

  private buy(): void {
    const { shownOffer } = this;
    // Passes the push id and parameter along with the ware, so the order names this particular
    // offer.
    if (shownOffer) PayMgr.getInstance().purchase2(shownOffer.WaresId, shownOffer.PushId, shownOffer.PushParam);
  }
  override onDestroy(): void {
    for (const url of [...Object.values(PICTURE_URLS), this.shownPictureUrl]) ResMgr.getInstance().clearBigTexture(url);
  }
}
