/*
 * Makes the activity windows, the row classes and the pop-up queue known to the UI. Two tables map
 * names to classes, and `init` hands them over, the components before the windows, then adds one
 * shared `ActPop`. The same tables feed the view types, so a new window or row needs just one
 * entry.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows, UIMgr } from '@/ui/index.ts';
import { UI_特权卡_购买月卡, UI_特权卡_主界面, VT_特权卡_卡面 } from './cards.ts';
import { UI_嘉年华_主界面, VT_嘉年华累计任务_listitem } from './carnival.ts';
import { UI_活动中心_主界面 } from './center.ts';
import { VT_活动_列表对象 } from './gift-row.ts';
import { UI_每日登陆_主界面, UI_投球有礼_主界面 } from './lists.ts';
import { UI_每月签到_主界面, VT_额外奖励, VT_每月签到_listitem } from './month.ts';
import { UI_成长基金_主界面, UI_开服礼包_主界面, UI_一元购_主界面 } from './offers.ts';
import { UI_在线奖励_主界面, VT_活动_在线奖励 } from './online.ts';
import { ActPop, UI_通用_活动_开服狂欢 } from './popup.ts';
import { UI_7天签到_主界面, VT_7天签到_listitem } from './week.ts';
import { UI_命运之轮_主界面 } from './wheel.ts';

/**
 * The shorthand keys turn each class name into the string that other code uses for the window,
 * such as `page` in lists.ts. Renaming a class therefore renames that string too.
 */
const windows = {
  UI_活动中心_主界面, UI_每日登陆_主界面, UI_投球有礼_主界面, UI_每月签到_主界面, UI_7天签到_主界面, UI_嘉年华_主界面, UI_一元购_主界面, UI_成长基金_主界面, UI_开服礼包_主界面,
  UI_特权卡_主界面, UI_特权卡_购买月卡, UI_命运之轮_主界面, UI_在线奖励_主界面, UI_通用_活动_开服狂欢,
};
const components = {
  '活动/listitem_每日登陆': VT_活动_列表对象,
  '活动/每月签到_listitem': VT_每月签到_listitem,
  '活动/额外奖励_listitem': VT_额外奖励,
  '活动/listitem_7天签到': VT_7天签到_listitem,
  '活动/活动_嘉年华累计任务_listitem': VT_嘉年华累计任务_listitem,
  '活动/特权卡_卡面': VT_特权卡_卡面,
  '活动/listitem_在线奖励': VT_活动_在线奖励,
} as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  registerWindows(windows);
  UIMgr.add({ actPop: new ActPop() });
}
