/*
 * Shows the privilege cards, sells them and claims their daily rewards. The main window looks up
 * each card's row in the recharge table, hands it to a card face and wires the buttons; the face
 * works out from player data whether the card is owned and ready to pay. The timed card comes in
 * two lengths, so its buy button opens a second window to choose one, while the lifetime card is
 * purchased directly.
 */
import { C2S_CardRewardGet, S2C_CardRewardGet } from '@proto';
import { RechargeType } from '@/config/enums.ts';
import { GetCardRewardInfo } from '@/config/queries/vip.ts';
import { GetTovani_rechargeTable, type Tovani_rechargeConfig } from '@/config/tables/index.ts';
import { getCardDaysLeft } from '@/data/shop/activity-data.ts';
import { data } from '@/data/index.ts';
import { PayMgr } from '@/data/shop/pay.ts';
import { LayerName } from '@/framework/constants.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { BaseUI, BaseWin, closeUI, openWindow, UIMgr, Win } from '@/ui/index.ts';

/**
 * Wares are found by their Chinese names in the table, so these strings must match it exactly.
 * Undefined if no row has the name.
 */
const getWareByName = (name: string) => GetTovani_rechargeTable().Get_goodName(name)?.[0];

/** The two privilege cards, with what each contains and whether its daily reward can be claimed. */
export class UI_特权卡_主界面 extends Win('活动/特权卡_主界面', BaseUI) {
  override configRes = ['tovani_recharge', 'card_reward'];

  override onShow(): void {
    this.follow(this.showCards);
  }
  private showCards(): void {
    const { week, whole } = this.ui, [timed, lasting] = [getWareByName('周卡'), getWareByName('永久卡')], choose = () => openWindow('UI_特权卡_购买月卡');
    if (timed) week.init(timed);
    if (lasting) whole.init(lasting);
    // Pairs each face with the type to claim and the action of its buy button. If the lifetime
    // ware is missing from the table, its button does nothing.
    for (const [card, type, buy] of [[week, RechargeType.普通月卡, choose], [whole, RechargeType.VP月卡, () => lasting && this.buy(lasting)]] as const) {
      const { btn_buy, btn_continue, btn_get } = parts(card);
      btn_buy.setClick(buy);
      btn_continue.setClick(choose);
      btn_get.setClick(() => this.claim(type));
    }
  }
  private buy({ Wares_id }: Tovani_rechargeConfig): void {
    PayMgr.getInstance().purchase(Wares_id, ({ WaresId }) => console.log(`充值结果返回${WaresId}`));
  }
  private claim(CardType: number): void {
    ask(this, C2S_CardRewardGet.create({ CardType }), S2C_CardRewardGet, ({ ItemList }) => UIMgr.getInstance().showRewardItemsPopup(ItemList));
  }
}

/**
 * Face of one card, used for both kinds; the recharge type in the row passed to `init` decides
 * which.
 */
export class VT_特权卡_卡面 extends UIComponent {
  private readonly ui = parts(this, '活动/特权卡_卡面');

  init({ Recharge_type, Rmb, Des }: Tovani_rechargeConfig): void {
    const { ui } = this, { activity, playerData } = data(), isTimed = Recharge_type === RechargeType.普通月卡;
    ui.loader_bg.url = UrlConst.BigPic_特权卡背景;
    ui.loader_week.url = UrlConst.BigPic_特权卡周卡;
    ui.loader_month.url = UrlConst.BigPic_特权卡月卡;
    ui.loader_wholelife.url = UrlConst.BigPic_特权卡终身;
    ui.ctrl.type.setPage(isTimed ? 0 : 1);
    // The timed card is owned while days are left, the lifetime card once its player variable is
    // 1.
    const days = getCardDaysLeft(), isOwned = isTimed ? days > 0 : playerData.getVariable(PlayerVariableId.永久卡标识) === 1;
    if (isTimed && isOwned) ui.txt_leftTime.setVars({ day: days });
    const isReady = isTimed ? activity.checkIsGetWeekCardReward() : activity.checkIsGetForeverCardReward();
    // Page 0: not owned; 1: reward ready; 2: owned, but nothing to claim now. A timed card with 3
    // days left whose reward was taken today gets page 2. Ownership is tested first, so a card
    // that isn't owned can't show as ready.
    ui.ctrl.isGet.setPage(!isOwned ? 0 : isReady ? 1 : 2);
    // 起 marks a starting price, because the purchase window also offers the month card.
    ui.btn_buy.title = isTimed ? `¥ ${Rmb}起` : `¥${Rmb}`;
    // `Des` holds the privileges separated by `|`: "a|b" fills two rows.
    ui.list_privilege.fill(Des.split('|'), (row, text) => (row.title = text));
    ui.txt_gem.setVars({ num: String(GetCardRewardInfo(Recharge_type)?.Daily_num ?? '') });
  }
}

/** Sells the timed card for a week or a month. */
export class UI_特权卡_购买月卡 extends Win('活动/特权卡_购买月卡', BaseWin, {
  loader_bg1: UrlConst.BigPic_特权卡蓝底, loader_bg2: UrlConst.BigPic_特权卡紫底, loader_week: UrlConst.BigPic_特权卡周卡, loader_month: UrlConst.BigPic_特权卡月卡,
  loader_price_week: UrlConst.BigPic_特权卡6元, loader_price_month: UrlConst.BigPic_特权卡18元,
}) {
  override layerName = LayerName.PopUp;
  override configRes = ['tovani_recharge'];

  override onAwake(): void {
    super.onAwake();
    // The last argument lists what `buy` receives, so both buttons share one handler and differ
    // only in the ware's name.
    this.ui.btn_buy.onClick(this, this.buy, ['周卡']);
    this.ui.btn_buy_month.onClick(this, this.buy, ['月卡']);
  }
  private buy(name: string): void {
    const ware = getWareByName(name);
    if (!ware) return;
    // The window closes in the purchase callback, not on the tap, so it stays open until the
    // purchase reports back.
    PayMgr.getInstance().purchase(ware.Wares_id, ({ WaresId }) => {
      console.log(`充值结果返回${WaresId}`);
      closeUI(UI_特权卡_购买月卡);
    });
  }
}
