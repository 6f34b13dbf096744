/*
 * Lets the player get a ticket either by watching an ad or by paying a currency price. onShow
 * stores the ad type and the item id of the ticket first, because the counts and both buttons read
 * them later. The answers to both requests end in showReceived, which names the received items in
 * tips. The numbers that change with use are drawn by showCounts, apart from the fixed offer.
 */
import { C2S_ExchangeItem, type RewardItem, S2C_ExchangeItem, type S2C_WatchAD } from '@proto';
import { AdType } from '@/config/enums.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getItemExchangeInfo, getItemNameById } from '@/config/queries/items.ts';
import { getVipPrivilege } from '@/config/queries/vip.ts';
import { data } from '@/data/index.ts';
import { Helper } from '@/framework/helper.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { ADMgr } from '@/systems/ad-mgr.ts';
import { LayerName, UIMgr, Win } from '@/ui/index.ts';

/** Key: type of the ad that brings a ticket; value: name of the VIP privilege that limits how many such tickets can be bought per day. */
const BUY_LIMIT_PRIVILEGES: Partial<Record<number, string>> = {
  [AdType.远征券]: 'ExpeditionBuyTimes',
  [AdType.爬塔券]: 'SkyTowerTimes',
  [AdType.道馆挑战券]: 'GymChallengeTimes',
  [AdType.道馆训练券]: 'GymTrainTimes',
  [AdType.PvP联赛]: 'PvpChallengeTimes',
};
/** Error code of an exchange whose daily limit is reached. */
const EXCHANGE_LIMIT_ERROR = 1901;
/** Height of the window when there are no ads, so that only one of the two offers is shown. */
const ONE_OFFER_HEIGHT = 268;

/** Offers a ticket for watching an ad or for crystals. */
export class UI_通用_广告购买弹窗 extends Win('通用/通用_广告购买弹窗') {
  override layerName = LayerName.PopUp;
  override configRes = ['advertising', 'exchange'];
  private kind: AdType = AdType.快速战斗;
  private ticket = 0;

  protected override get contentHeight(): number {
    return Helper.isAdOpen() ? super.contentHeight : ONE_OFFER_HEIGHT;
  }
  override onAwake(): void {
    super.onAwake();
    this.ui.btn_ad.onClick(this, this.watchAd);
    this.ui.btn_buy.onClick(this, this.buy);
  }
  override onShow(kind: AdType, ticket: number): void {
    // Fills the private fields by name. If `kind` or `ticket` is renamed, this object has to
    // change too, and the compiler would not notice a mismatch.
    Object.assign(this, { kind, ticket });
    const { ui } = this, ad = this.player.getADData(kind), price = getItemExchangeInfo(ticket)?.[0];
    // ExItemID and ExItemCount are parallel arrays, matched by index. An id without a count is
    // shown with 0, and without ad data the list stays empty.
    ui.list.fill(ad?.ExItemID ?? [], (cell, id, i) => cell.initByIdNum(id, ad!.ExItemCount[i] ?? 0));
    ui.item.initByIdNum(ticket, 1);
    ui.btn_buy.icon = getIconUrlById(price?.CurrencyID ?? 0);
    ui.btn_buy.title = String(price?.CurrencyPrice ?? '');
    ui.ctrl.ad.setPage(Helper.isAdOpen());
    this.follow(this.showCounts);
  }
  private get player() {
    return data().playerData;
  }
  private showCounts(): void {
    const { ui, player, kind } = this, ads = player.getADCount(kind) ?? 0, cap = BUY_LIMIT_PRIVILEGES[kind];
    ui.txt_ad.setVars({ num: ads });
    // The ad button disappears when no views are left as well as when ads are switched off.
    ui.btn_ad.visible = ads > 0 && Helper.isAdOpen();
    // What is left is the daily allowance minus the exchanges already made: with 3 allowed and 1
    // bought, the text shows 2.
    ui.txt_buy.setVars({ num: (cap ? getVipPrivilege(cap) : 0) - player.getExchangeNumOfVariablesMap(this.ticket) });
  }

  private watchAd(): void {
    ADMgr.getInstance().SendWatchAD(this.kind, 0, ({ Code, RewardList }: S2C_WatchAD) => {
      if (Code === ErrorCode.Sucess) this.showReceived(RewardList);
      else UIMgr.getInstance().showErrorCode(Code);
    });
  }
  private buy(): void {
    ask(this, C2S_ExchangeItem.create({ ItemId: this.ticket, ItemCount: 1 }), S2C_ExchangeItem, ({ Reward }) => this.showReceived(Reward ? [Reward] : []), {
      fail: (code) => {
        // Both codes mean that the limit is reached, so they lead to the VIP offer, which gets a
        // callback that closes this window. Other failures just show their error.
        if (code === ErrorCode.Err_Max_Time || code === EXCHANGE_LIMIT_ERROR) UIMgr.getInstance().openVipForMore('', () => this.closeWin());
        else UIMgr.getInstance().showErrorCode(code);
      },
    });
  }
  /**
   * Shows one tip per reward, such as “爬塔入场券x1”. Items without a known name are skipped, and an
   * empty list shows nothing.
   */
  private showReceived(rewards: readonly RewardItem[]): void {
    for (const { ItemId, ItemNum } of rewards) {
      const name = getItemNameById(ItemId);
      if (name) UIMgr.getInstance().showListTip(`${name}x${ItemNum}`);
    }
  }
}
