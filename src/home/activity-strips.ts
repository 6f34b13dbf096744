import type { S2C_PushGiftInfo } from '@proto';
import { getActivity, getActivityName } from '@/config/queries/activities.ts';
import { ActBackType, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { type Parts, parts } from '@/platform/ui/index.ts';
import { showTimeLeft } from '@/ui/countdown.ts';
import { showRedPoint } from '@/ui/index.ts';
import { openWindow } from '@/ui/navigation/navigate.ts';
import type { UI_主城_主界面 } from './main-window.ts';

/** Activities with a window of their own that opens without arguments. Key: activity type. */
const WINDOW_BY_ACTIVITY: Record<number, string> = {
  [ActBackType.Act_Back_Type_7天签到]: 'UI_7天签到_主界面',
  [ActBackType.Act_Back_Type_自选礼包]: 'UI_自选礼包_主界面',
  [ActBackType.Act_Back_Type_直购礼包]: 'UI_直购礼包_主界面',
};
type Ui = Parts<'主城/主城_主界面'>;
type Strip = Ui['list_1'];

const ONE_ROW_HEIGHT = 80;
const TWO_ROWS_HEIGHT = 157;

/** Name of the window that an activity's button opens. Most activities are pages of the activity centre. */
function getWindowName(type: number): string {
  if (type === ActBackType.Act_Back_Type_首充) return 'UI_新首充_主界面';
  return type === ActBackType.Act_Back_Type_开服礼包 ? 'UI_新特惠礼包_主界面' : (WINDOW_BY_ACTIVITY[type] ?? 'UI_活动中心_主界面');
}

/** The two strips of activity buttons below the player's bar. */
export class ActivityStrips {
  /** Page of the controller `list_count`: 0 no strip, 1 the first strip, 2 also the second with one row, 3 also the second with two rows. */
  ctrl_listCountIdx = 0;
  /** Whether the button of the first recharge is shown. A refresh keeps it until the server has answered. */
  private hasFirstRecharge = false;

  constructor(private readonly window: UI_主城_主界面) {}
  private get activity() {
    return data().activity;
  }

  fill(): void {
    const { ui } = this.window, { activity } = this;
    const home = activity.getAllHomeSceneData().map((state) => state.ActType).sort((a, b) => getActivity(a)!.Display - getActivity(b)!.Display);
    const firstStrip = [home.shift(), ActBackType.Act_Back_Type_特权卡, home.shift()];
    this.fillFirstStrip(firstStrip);
    this.fillSecondStrip(home);
    this.updateLayout();
    showRedPoint(ui.btn_activity, activity.getAllActivityCenterData().some((state) => activity.getActIsRed(state.ActType)));
    if (CopyrightMgr.getInstance().isCopyright) return;
    activity.getActDetailByType(ActBackType.Act_Back_Type_首充, (detail) => {
      if (!this.window.view) return;
      if (detail.Code === ErrorCode.Sucess) activity.updateActDetail(detail);
      this.hasFirstRecharge = detail.Code === ErrorCode.Sucess && detail.Items.some((item) => item.Isget === 0);
      this.fillFirstStrip(firstStrip);
      this.updateLayout();
    }, true, false);
  }

  private fillFirstStrip(types: readonly (number | undefined)[]): void {
    const { list_1 } = this.window.ui;
    list_1.removeChildrenToPool();
    if (this.hasFirstRecharge) this.addButton(list_1, ActBackType.Act_Back_Type_首充, 'ui://主城/图标_首充');
    for (const type of types) if (type !== undefined) this.addButton(list_1, type);
  }

  private fillSecondStrip(types: readonly number[]): void {
    const { list_2 } = this.window.ui;
    list_2.removeChildrenToPool();
    if (types.length) {
      const { list } = parts(list_2.addItemFromPool());
      list.removeChildrenToPool();
      for (const type of types) this.addButton(list, type);
    }
    list_2.height = ONE_ROW_HEIGHT;
    const offer = data().pushGiftData.data?.[0];
    if (offer) this.addOffer(list_2, offer);
  }

  private addButton(list: Strip, type: number, icon = this.activity.getIconByType(type), offer?: S2C_PushGiftInfo) {
    const button = list.addItemFromPool();
    parts(button).ctrl.limit.setSelectedIndex(0);
    button.title = getActivityName(type) ?? '';
    button.icon = icon;
    showRedPoint(button, this.activity.getActIsRed(type));
    button.setClick(() => openWindow(getWindowName(type), ...(WINDOW_BY_ACTIVITY[type] ? [] : [offer ?? type])));
    return button;
  }

  private addOffer(strip: Ui['list_2'], offer: S2C_PushGiftInfo): void {
    const { list } = parts(strip.addItemFromPool());
    list.removeChildrenToPool();
    const button = this.addButton(list, ActBackType.Act_Back_Type_开服礼包, 'ui://主城/图标_特惠礼包', offer);
    button.title = ConfigHelper.getClientTip('特惠礼包');
    showRedPoint(button, data().pushGiftData.hasNewData);
    const { ctrl, time } = parts(button);
    ctrl.limit.setPage(offer.PushEffectTime ? 1 : 0);
    strip.height = TWO_ROWS_HEIGHT;
    showTimeLeft(time, offer.PushEffectTime);
  }

  private updateLayout(): void {
    const { list_1, list_2, btn_toggle, arrow, ctrl } = this.window.ui;
    const rows = list_2.numItems;
    this.ctrl_listCountIdx = rows > 1 ? 3 : rows === 1 ? 2 : list_1.numItems ? 1 : 0;
    for (const part of [btn_toggle, arrow]) part.visible = this.ctrl_listCountIdx > 0 && !CopyrightMgr.getInstance().isCopyright;
    // If the player has hidden the strips, they stay hidden.
    ctrl.list_count.selectedIndex = ctrl.showAct.selectedPage === 'true' ? this.ctrl_listCountIdx : 0;
  }
  toggle(): void {
    const { showAct, list_count } = this.window.ui.ctrl;
    const show = showAct.selectedPage !== 'true' && this.ctrl_listCountIdx > 0;
    showAct.selectedPage = show ? 'true' : 'false';
    list_count.selectedIndex = show ? this.ctrl_listCountIdx : 0;
  }
}
