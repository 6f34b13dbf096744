/*
 * Shows the offline earnings kept in `hangupData.offlineFixReward` and claims them, either plainly
 * through `onGetNormal` or doubled through an ad. Both ways meet in `finish`, which starts the
 * reward animation and closes the window. `isClaimed` links the claim to `onDestroy`: a window
 * that closes after a claim drops the stored earnings and wakes the guide, the hangup listeners
 * and the next popup.
 */
import { C2S_GetOfflineFixReward, type RewardItem, S2C_GetOfflineFixReward, type S2C_OfflineFixReward } from '@proto';
import { AdType, RechargeType } from '@/config/enums.ts';
import { GetCardRewardInfo, getVipPrivilege } from '@/config/queries/vip.ts';
import { ActBackType, data, guide } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { systemTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { ADMgr } from '@/systems/ad-mgr.ts';
import { BaseUI, closeUIInstance, LayerName, openWindow, UIMgr, Win } from '@/ui/index.ts';
import { autoPopups } from '@/ui/navigation/auto-popups.ts';

/** Hours of offline earnings that every player gets, even without a card or VIP level. */
const BASE_HOURS = 8;

/** Splits a time into hours and minutes, rounded up to whole minutes. */
export function toHoursAndMinutes(seconds: number): { hour: number; min: number } {
  // Rounding comes before the split, so the minutes never reach 60: 3570 seconds are 59.5 minutes,
  // rounded to 60, which gives 1 hour and 0 minutes. Negative times count as 0.
  const minutes = Math.ceil(Math.max(0, seconds) / 60);
  return { hour: Math.floor(minutes / 60), min: minutes % 60 };
}

/** Shows what the team has earned while the player was offline. Watching an ad doubles it. */
export class UI_战斗_离线挂机奖励 extends Win('战斗/战斗_离线挂机奖励', BaseUI) {
  override layerName = LayerName.Fixed;
  override configRes = ['card_reward', 'advertising'];
  /** Whether the player has asked the server for the earnings. */
  private isClaimed = false;

  private get player() {
    return data().playerData;
  }

  override onAwake(): void {
    const { ui } = this;
    ui.loader_bg.icon = UrlConst.BigPic_挂机产出背景;
    ui.loader_title.icon = UrlConst.BigPic_挂机产出文字;
    // A tap on the background or the close button does the same as OK, so leaving the window by
    // hand leads to a claim as well.
    for (const part of [ui.block, ui.btn_close, ui.btn_ok]) part.onClick(this, this.onOK);
    ui.btn_ad.onClick(this, this.onClickAd);
    // The activity window opens one frame after `finish` has closed this one, also when the server
    // refused the claim. The timer gets `null` as its owner because this window is on its way out
    // by then. During a guide nothing opens.
    ui.btn_vip.onClick(this, () => this.onGetNormal(() => {
      systemTimer.frameOnce(1, null, () => guide.isGuiding() || openWindow('UI_活动中心_主界面', ActBackType.Act_Back_Type_特权卡));
    }));
  }

  override onShow(): void {
    const { ui } = this;
    ui.txt_title.setVars({ time: BASE_HOURS });
    this.follow(this.draw);
    ui.party.play({ title: ui.loader_title, cells: ui.list_item.children, sound: UrlConst.Audio_弹奖励界面 });
    ui.eff2.setPlaySettings(0, -1, 1, -1);
    ui.eff2.playing = true;
  }
  private draw(): void {
    const { ui } = this, reward: S2C_OfflineFixReward | null = data().hangupData.offlineFixReward;
    ui.ctrl.showAd.setPage(this.player.canWatchAD(AdType.挂机双倍));
    ui.txt_time.setVars(toHoursAndMinutes(reward?.OfflineTime ?? 0));
    this.showItems(reward?.HangupFixReward ?? []);
    this.showHourBonuses();
  }
  private showItems(items: readonly RewardItem[]): void {
    this.ui.list_item.fill(items, (cell, item) => cell.Init(item));
  }
  private showHourBonuses(): void {
    const { addon1, addon2, addon3 } = this.ui, ends = this.player.getVariable(PlayerVariableId.月卡周卡时间戳);
    // A card that ends in this very second still counts as running, while an end time of 0 means
    // that there is none. The permanent card below is a flag, not a time.
    const isRunning = ends > 0 && ends >= GameTimeMgr.getInstance().secondTime;
    const rows = [[addon1, RechargeType.普通月卡, isRunning], [addon2, RechargeType.VP月卡, this.player.getVariable(PlayerVariableId.永久卡标识) === 1]] as const;
    for (const [row, card, isOwned] of rows) {
      const info = GetCardRewardInfo(card);
      row.setVars({ h: info?.Hungup_time ?? 0, p: info?.Hungup_other_up_num ?? 0 });
      parts(row).ctrl.unlock.setPage(isOwned);
    }
    // Without a VIP level, the row shows its default text: what the first level would bring.
    if (!this.player.vip) return addon3.flushVars();
    const hours = getVipPrivilege('MainBattleFixRewardOffLineTime');
    // The privilege includes the base hours, so the row shows the difference: 10 hours give an
    // unlocked row with 2, and 8 hours give a locked row with 0.
    addon3.setVars({ h: hours - BASE_HOURS });
    parts(addon3).ctrl.unlock.setPage(hours > BASE_HOURS);
  }

  private onOK(): void {
    // The page is compared by its name as text. If the layout named it differently, the question
    // would be skipped and the single reward claimed at once.
    if (this.ui.ctrl.showAd.selectedPage !== 'true') return this.onGetNormal();
    const question = UIMgr.getInstance().showPopupTipWindow2Btn('免费收益', '训练师，确认跳过广告收益？(O_O)?', () => this.onGetNormal(), () => this.onClickAd());
    question.btn_cancel.title = '正常获取';
    question.btn_confirm.title = '双倍获取';
  }
  private onGetNormal(then?: () => void): void {
    // Set before the answer, so that a change of scene during the request doesn't bring the
    // earnings back. Only a lost connection takes it back; a refusal leaves it set, and closing
    // then drops the earnings.
    this.isClaimed = true;
    ask(this, C2S_GetOfflineFixReward.create(), S2C_GetOfflineFixReward, () => this.finish(ErrorCode.Sucess, then), { fail: (code) => this.finish(code, then), lost: () => (this.isClaimed = false) });
  }
  private onClickAd(): void {
    ADMgr.getInstance().SendWatchAD(AdType.挂机双倍, 0, ({ Code, RewardList }) => {
      this.isClaimed = true;
      // The window was closed while the ad ran, so `onDestroy` may have kept the earnings as
      // unclaimed. They are dropped here, or they would be offered again.
      if (!this.view) return void (data().hangupData.offlineFixReward = null);
      // Shows the doubled rewards in the list, because they fly to the bag from there.
      if (RewardList.length) this.showItems(RewardList);
      this.finish(Code);
    });
  }
  private finish(code: number, then?: () => void): void {
    if (code === ErrorCode.Sucess) UIMgr.getInstance().PlayUIRewardListItemFly(this.ui.list_item);
    else UIMgr.getInstance().showErrorCode(code);
    // Closing comes after the animation call, which needs the list as its starting point, and
    // before `then`, which may open another window.
    closeUIInstance(this);
    then?.();
  }
  override onDestroy(): void {
    // Stands before the early return, because the pictures have to be released whether or not the
    // earnings were claimed.
    for (const picture of [UrlConst.BigPic_挂机横条, UrlConst.BigPic_挂机产出背景, UrlConst.BigPic_挂机产出文字]) ResMgr.getInstance().clearBigTexture(picture);
    // A change of scene has closed the window: the next scene shows it again.
    if (!this.isClaimed) return;
    // Cleared first, so that the listeners and the popup check below no longer find earnings
    // waiting.
    data().hangupData.offlineFixReward = null;
    ListenerMgr.inst.event(GameEventType.CHECK_GUIDE_EXECUTE);
    ListenerMgr.inst.event(GameEventType.HangupExecuteEvent);
    autoPopups.openPopupWindowEndOfGuide();
  }
}
