/*
 * Joins the UI layer together at startup: `init` fills shared hooks, registers routes and window
 * classes, and binds component classes to their UI resources. The `windows` object serves twice,
 * as the run-time argument of `registerWindows` and as the source of the compile-time window
 * types.
 */
import { interruptions } from '@/data/higher-layers.ts';
import { bindComponent, type InstancesOf } from '@/platform/ui/index.ts';
import { bindSharedComponents } from './windows/bindings.ts';
import { UI_点击特效 } from './common/click-effect.ts';
import { CopyrightBtn, CopyrightLabel } from './common/copyright-btn.ts';
import { UI_通用_获取途径 } from './common/get-ways.ts';
import { UI_通用_邀请好友 } from './common/invite-friends.ts';
import { UI_背包_物体列表弹窗 } from './common/item-picker.ts';
import { UI_通用_跑马灯 } from './common/marquee.ts';
import { UI_任务_累计完成奖励 } from './common/reward-preview.ts';
import { UI_通用_规则说明 } from './common/rules.ts';
import { UI_通用_精灵属性克制关系 } from './common/type-chart.ts';
import { fillFacade } from './facade.ts';
import { UI_好友_交互提示 } from './notices/requests.ts';
import { UI_通用_获得物品动效 } from './notices/reward-flight.ts';
import { UI_滚动提示 } from './notices/tips.ts';
import { UI_通用_滚动获得物品 } from './notices/reward-list.ts';
import { registerWindows } from './windows/registry.ts';
import { mustWait } from './navigation/interruptions.ts';
import { registerMenuRoutes } from './navigation/menu-routes.ts';
import { registerModeRoutes } from './navigation/mode-routes.ts';

/**
 * Shorthand properties make each key the same as the imported class name, so renaming an import
 * here also changes the key under which its window is registered.
 */
const windows = {
  UI_任务_累计完成奖励, UI_点击特效, UI_通用_跑马灯, UI_通用_滚动获得物品, UI_通用_获得物品动效, UI_通用_获取途径, UI_背包_物体列表弹窗,
  UI_通用_规则说明, UI_通用_精灵属性克制关系, UI_通用_邀请好友, UI_好友_交互提示, UI_滚动提示,
};
declare module '@/platform/ui/files/views.ts' {
  // Merges into the interface of the views module, so a class added to `windows` gets its type
  // there without a second list.
  interface Windows extends InstancesOf<typeof windows> {}
}

/** Sets up what every feature builds on, so it runs before the `init` of any feature. */
export function init(): void {
  fillFacade();
  // Handed over by assignment, so that code in the data layer can call it without importing the
  // UI.
  interruptions.mustWait = mustWait;
  registerModeRoutes();
  registerMenuRoutes();
  registerWindows(windows);
  bindSharedComponents();
  for (const button of ['通用/btn_通用_精灵球市场', '捕捉/btn_捕捉_房间信息']) bindComponent(`ui://${button}`, CopyrightBtn);
  bindComponent('ui://通用/emptylist', CopyrightLabel);
}
