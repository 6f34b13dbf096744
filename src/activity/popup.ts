import type { S2C_BackActCommGetInfo } from '@proto';
import { ActBackType as Act, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { LoadType } from '@/framework/resources/res-info.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { parts, type UIButton } from '@/platform/ui/index.ts';
import { BaseWin, closeUIInstance, openWindow, UIMgr, Win } from '@/ui/index.ts';
import { mustWait } from '@/ui/navigation/interruptions.ts';
import { isSilencedToday, silenceToday } from '@/ui/once-a-day.ts';

const getPlayerId = () => data().playerData.id;

/** Base of pop-ups that open by themselves. If the player ticks the box in it, the pop-up doesn't open again on that day. */
export class UI_活动弹窗 extends Win('活动/开服庆典_主界面', BaseWin) {
  override defaultSize = false;
  private playerId = '';

  /** Storage key that remembers whether the player has ticked the box today. */
  getKey(): string {
    return this.playerId;
  }
  override onAwake(): void {
    super.onAwake();
    this.playerId = getPlayerId();
    this.ui.show.onClick(this, this.onClickShow);
    this.ui.btn_close.onClick(this, this.onClickClose);
  }
  protected override onCloseTap(): void {
    this.onClickClose();
  }
  onClickShow(): void {
    const { select } = parts(this.ui.show).ctrl;
    select.setPage(select.selectedIndex ? 0 : 1);
  }
  onClickClose(): void {
    closeUIInstance(this);
    UIMgr.getInstance().showActPop();
  }
  override onDestroy(): void {
    if (parts(this.ui.show).ctrl.select.selectedIndex) silenceToday(this.getKey());
  }
}

const BUTTON_NUMBERS = [1, 2, 3, 4] as const;

/** Pop-up for the launch of the game, with four buttons that lead to activities. */
export class UI_通用_活动_开服狂欢 extends UI_活动弹窗 {
  static readonly Key = 'act_kfkh:';
  /** Details of the activity, to be set before the window is created. `Param` may name a picture that replaces the usual ones. */
  static actInfo: S2C_BackActCommGetInfo | null = null;
  private readonly customPicture = UI_通用_活动_开服狂欢.actInfo?.Param ? `res/bigpic/${UI_通用_活动_开服狂欢.actInfo.Param}` : '';
  private readonly pictureUrls = this.customPicture ? [this.customPicture] : [UrlConst.getCategoryUrl('font/kf_title'), ...BUTTON_NUMBERS.flatMap((n) => [UrlConst.getCategoryUrl(`font/kf_${n}`), UrlConst.getCategoryUrl(`kf_dk_${n}`)])];

  override getKey(): string {
    return UI_通用_活动_开服狂欢.Key + super.getKey();
  }
  override getOtherPreloadUrlsGroup(): LoadGruopInfo {
    return this.pictureUrls.reduce((group, url) => group.add(url, LoadType.IMAGE), new LoadGruopInfo());
  }
  override onAwake(): void {
    super.onAwake();
    const { ui } = this, buttons = [ui.btn_1, ui.btn_2, ui.btn_3, ui.btn_4];
    if (this.customPicture) {
      ui.loader_bg.url = this.customPicture;
      // The picture shows the buttons too. They only take the taps.
      for (const button of buttons) button.alpha = 0;
    } else {
      ui.loader_title.url = UrlConst.getCategoryUrl('font/kf_title');
      buttons.forEach((button, i) => {
        button.icon = UrlConst.getCategoryUrl(`font/kf_${i + 1}`);
        parts(button).loader_bg.url = UrlConst.getCategoryUrl(`kf_dk_${i + 1}`);
      });
    }
    this.bindButton(ui.btn_1, Act.Act_Back_Type_7天签到, () => openWindow('UI_7天签到_主界面'));
    this.bindButton(ui.btn_2, Act.Act_Back_Type_嘉年华, (type) => openWindow('UI_活动中心_主界面', type));
    this.bindButton(ui.btn_3, Act.Act_Back_Type_一元购, (type) => openWindow('UI_活动中心_主界面', type));
    this.bindButton(ui.btn_4, Act.Act_Back_Type_首充, (type) => this.openFirstRecharge(type));
    this.checkFirstRecharge((hasGifts) => (ui.btn_4.grayed ||= !hasGifts));
  }
  /** Sets up a button that leads to an activity. It is gray if the activity has ended. */
  private bindButton(button: UIButton, type: number, open: (type: number) => void): void {
    button.grayed = !data().activity.checkActIsActiveState(type);
    button.onClick(this, () => (data().activity.checkActIsActiveState(type) ? open(type) : this.showEndedTip()));
  }
  private showEndedTip(): void {
    UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('活动已结束'));
  }
  /** Calls `done` with whether a gift of the first recharge can still be earned or claimed. */
  private checkFirstRecharge(done: (hasGifts: boolean) => void): void {
    data().activity.getActDetailByType(Act.Act_Back_Type_首充, ({ Items }) => this.view && done(Items.some(({ Isget }) => !Isget)));
  }
  private openFirstRecharge(type: number): void {
    this.checkFirstRecharge((hasGifts) => {
      if (!hasGifts) return this.showEndedTip();
      this.view!.visible = false;
      openWindow('UI_新首充_主界面', type, () => this.view && (this.view.visible = true));
    });
  }
  override onDestroy(): void {
    super.onDestroy();
    for (const url of this.pictureUrls.splice(0)) ResMgr.getInstance().clearBigTexture(url);
  }
}

/** Opens the pop-ups of activities, each at most once while the program runs. */
export class ActPop {
  /** Names of the pop-ups that haven't opened yet. */
  list_name = ['开服狂欢'];

  readonly showNext = (): boolean => {
    if (!this.list_name.length || mustWait('dailyGreeting', this.showNext)) return false;
    const { activity } = data(), type = Act.Act_back_Type_AD;
    const name = this.list_name.shift();
    if (name !== '开服狂欢' || !activity.checkActIsActiveState(type) || isSilencedToday(UI_通用_活动_开服狂欢.Key + getPlayerId())) return this.showNext();
    activity.getActDetailByType(type, (detail) => {
      if (detail.Code !== ErrorCode.Sucess) return;
      // The player may have left the city, or a guide or another pop-up may have begun meanwhile.
      if (mustWait('dailyGreeting', this.showNext)) return void this.list_name.unshift(name);
      UI_通用_活动_开服狂欢.actInfo = detail;
      openWindow('UI_通用_活动_开服狂欢', detail);
    }, true);
    return true;
  };
}
