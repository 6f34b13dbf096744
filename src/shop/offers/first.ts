/*
 * Shows purchase tiers as tabs and lets the player pay for a tier or claim its gift. `onShow`
 * requests the activity, then `showTiers` fills the tabs and `showTier` draws the selected one.
 * The selected tab index is the shared state: the `tier` getter reads it for both drawing and
 * `claimOrBuy`. Claiming and paying both end in `refreshActivity`, which asks for new tier data.
 */
import type { BackActCommItem } from '@proto';
import { getRechargeInfo } from '@/config/queries/wares.ts';
import { ActBackType, data } from '@/data/index.ts';
import { PayMgr } from '@/data/shop/pay.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { requestActivity, claimGift, refreshActivity } from '@/ui/activities.ts';
import { BaseUI, closeUIInstance, showRedPoint, UIMgr, Win } from '@/ui/index.ts';

const ACTIVITY_TYPE = ActBackType.Act_Back_Type_首充;
/**
 * The values double as page numbers of `ctrl.isGet`.
 */
const [BUY, CLAIM, GOT] = [0, 1, 2];
/** Number of title pictures. The server may have more tiers. */
const TITLE_COUNT = 3;
const insertNumber = (url: string, n: number) => url.replace('{0}', String(n));
const getPetUrl = (n: number) => insertNumber(UrlConst.BigPic_新首充精灵, n);
/**
 * `Isget` is tested first, because a claimed tier still meets its condition. With `Condition` 30,
 * a progress of 29 means BUY and 30 means CLAIM.
 */
const getTierState = ({ Isget, Progress, Condition }: BackActCommItem) => (Isget ? GOT : Progress >= Condition ? CLAIM : BUY);

/** Gifts for a player's first purchases, one for each price. */
export class UI_新首充_主界面 extends Win('活动/新首充_主界面', BaseUI, { loader_bg: UrlConst.BigPic_新首充底图, pet_1: getPetUrl(1), pet_2: getPetUrl(2), pet_3: getPetUrl(3) }) {
  override configRes = ['tovani_recharge'];
  private onClosed: (() => void) | undefined;

  override onAwake(): void {
    const { ui } = this;
    for (const part of [ui.btn_close, ui.block]) part.onClick(this, () => closeUIInstance(this));
    // Hidden until `showTier` has a tier to sell.
    ui.btn_buy.visible = false;
    ui.btn_buy.onClick(this, this.claimOrBuy);
    ui.list_type.onClickItem(this, this.showTier);
  }
  override onShow(_type: number = ACTIVITY_TYPE, onClosed?: () => void): void {
    this.onClosed = onClosed;
    requestActivity(this, ACTIVITY_TYPE, () => this.follow(this.showTiers));
  }
  private get tiers(): readonly BackActCommItem[] {
    return data().activity.getDetail(ACTIVITY_TYPE)?.Items ?? [];
  }
  private showTiers(): void {
    // On the first fill, opens the first tier not yet claimed: claimed, claimed, open gives index
    // 2, and if none is open, 0. Later fills keep the player's tab, so this must be read before
    // `fill`.
    const { tiers, ui: { list_type } } = this, chosen = list_type.numItems ? list_type.selectedIndex : Math.max(0, tiers.findIndex(({ Isget }) => !Isget));
    list_type.fill(tiers, (tab, tier) => {
      tab.title = `¥${tier.Condition}`;
      showRedPoint(tab, getTierState(tier) === CLAIM);
    });
    // Must precede `showTier`, which finds its tier through this index.
    list_type.selectedIndex = chosen;
    this.showTier();
  }

  private get tier(): BackActCommItem | undefined {
    return this.tiers[this.ui.list_type.selectedIndex];
  }
  private showTier(): void {
    // Tiers past the third reuse picture 3: index 4 gives min(5, 3) = 3.
    const { ui, tier } = this, n = Math.min(ui.list_type.selectedIndex + 1, TITLE_COUNT);
    ui.loader_title.url = insertNumber(UrlConst.BigPic_新首充标题, n);
    ui.loader_title2.url = insertNumber(UrlConst.BigPic_新首充标题2, n);
    ui.btn_buy.visible = !!tier;
    if (!tier) return;
    ui.txt_price.setVars({ price: tier.Condition });
    ui.list.fill(tier.Items, (cell, item) => cell.Init(item));
    ui.ctrl.isGet.setPage(getTierState(tier));
  }

  private claimOrBuy(): void {
    const { tier } = this, state = tier && getTierState(tier);
    if (!tier) return;
    if (state === CLAIM) {
      claimGift(this, ACTIVITY_TYPE, tier.Idx, (items) => {
        UIMgr.getInstance().showRewardItemsPopup(items);
        refreshActivity(ACTIVITY_TYPE);
      });
    }
    // Stops both a claimed tier and one whose claim was just sent, so neither leads to a payment.
    if (state !== BUY) return;
    const pay = PayMgr.getInstance();
    pay.getWaresList(() => {
      // Tiers carry a price but no ware id, so the ware is found by its equal price in yuan.
      const ware = pay.getRechargeItemList()?.find(({ WaresId }) => getRechargeInfo(WaresId)?.Rmb === tier.Condition);
      // The window may have closed while the wares were loading; then no payment starts.
      if (this.view) pay.purchase(ware?.WaresId ?? '', () => refreshActivity(ACTIVITY_TYPE));
    });
  }

  override onDestroy(): void {
    // Switching tabs loads different title pictures, so both sets are cleared for numbers 1 to 3.
    for (const url of [UrlConst.BigPic_新首充标题, UrlConst.BigPic_新首充标题2]) for (let n = 1; n <= TITLE_COUNT; n++) ResMgr.getInstance().clearBigTexture(insertNumber(url, n));
    const { onClosed } = this;
    // Cleared before the call, so the callback runs at most once per showing.
    this.onClosed = undefined;
    onClosed?.();
  }
}
