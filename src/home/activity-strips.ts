import type { S2C_PushGiftInfo } from '@proto';
import { getActivity, getActivityName } from '@/config/queries/activities.ts';
import { ActBackType, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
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
type Strip = Parts<'主城/主城_主界面'>['list_1'];

const ONE_ROW_HEIGHT = 80;
const TWO_ROWS_HEIGHT = 157;

/** Name of the window that an activity's button opens. Most activities are pages of the activity centre. */
function getWindowName(type: number): string {
  if (type === ActBackType.Act_Back_Type_首充) return 'UI_新首充_主界面';
  return type === ActBackType.Act_Back_Type_开服礼包 ? 'UI_新特惠礼包_主界面' : (WINDOW_BY_ACTIVITY[type] ?? 'UI_活动中心_主界面');
}
const getIcon = (type: number): string => (type === ActBackType.Act_Back_Type_首充 ? 'ui://主城/图标_首充' : data().activity.getIconByType(type));

function showActivity(button: Strip['children'][number], type: number): void {
  parts(button).ctrl.limit.setPage(0);
  button.title = getActivityName(type) ?? '';
  button.icon = getIcon(type);
  showRedPoint(button, data().activity.getActIsRed(type));
  button.setClick(() => openWindow(getWindowName(type), ...(WINDOW_BY_ACTIVITY[type] ? [] : [type])));
}
function showOffer(button: Strip['children'][number], offer: S2C_PushGiftInfo): void {
  const { ctrl, time } = parts(button);
  showTimeLeft(time, offer.PushEffectTime);
  // An empty badge would remain of an offer that has ended or has no end.
  ctrl.limit.setPage(time.visible ? 1 : 0);
  button.title = ConfigHelper.getClientTip('特惠礼包');
  button.icon = 'ui://主城/图标_特惠礼包';
  showRedPoint(button, data().pushGiftData.hasNewData);
  button.setClick(() => openWindow('UI_新特惠礼包_主界面', offer));
}

/** The two strips of activity buttons below the player's bar. */
export class ActivityStrips {
  /** Page of the controller `list_count`: 0 no strip, 1 the first strip, 2 also the second with one row, 3 also the second with two rows. */
  ctrl_listCountIdx = 0;

  constructor(private readonly window: UI_主城_主界面) {}

  draw(): void {
    const { list_1, list_2, btn_activity } = this.window.ui, { activity, pushGiftData } = data(), offers = pushGiftData.data?.slice(0, 1) ?? [];
    const home = activity.getAllHomeSceneData().map((state) => state.ActType).sort((a, b) => getActivity(a)!.Display - getActivity(b)!.Display);
    const canRecharge = activity.getDetail(ActBackType.Act_Back_Type_首充)?.Items.some(({ Isget }) => !Isget);
    const first = [...(canRecharge ? [ActBackType.Act_Back_Type_首充] : []), ...home.splice(0, 1), ActBackType.Act_Back_Type_特权卡, ...home.splice(0, 1)];
    list_1.fill(first, showActivity);
    const rows: readonly (readonly (number | S2C_PushGiftInfo)[])[] = [home, offers];
    list_2.fill(rows.filter(({ length }) => length), (row, entries) => {
      parts(row).list.fill(entries, (button, entry) => (typeof entry === 'number' ? showActivity(button, entry) : showOffer(button, entry)));
    });
    list_2.height = offers.length ? TWO_ROWS_HEIGHT : ONE_ROW_HEIGHT;
    this.updateLayout();
    const centre = [...activity.getAllActivityCenterData().map((state) => state.ActType), ActBackType.Act_Back_Type_特权卡];
    showRedPoint(btn_activity, centre.some((type) => activity.getActIsRed(type)));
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
