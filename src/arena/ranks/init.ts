/*
 * Makes the ranking windows and the previews of their rewards known to the UI system, and binds
 * the badge, the list rows and the player's own rows to their components.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows } from '@/ui/index.ts';
import { VT_通用_排名 } from './badge.ts';
import { UI_通用_排行榜军团, UI_通用_排行榜弹窗, UI_通用_排行榜竞技场, UI_通用_排行榜组队战 } from './boards.ts';
import { VT_排行榜_我的排名, VT_排行榜_我的排名2, VT_排行榜_我的排名3, VT_排行榜_我的排名4 } from './own-rows.ts';
import { UI_通用_排行榜奖励预览, UI_通用_排行榜奖励预览2, UI_通用_排行榜奖励预览赛季 } from './rewards.ts';
import { VT_排行榜_军团, VT_排行榜_玩法, VT_排行榜_竞技场, VT_排行榜_组队战 } from './rows.ts';

const windows = {
  UI_通用_排行榜竞技场, UI_通用_排行榜军团, UI_通用_排行榜组队战, UI_通用_排行榜弹窗,
  UI_通用_排行榜奖励预览, UI_通用_排行榜奖励预览2, UI_通用_排行榜奖励预览赛季,
};
/**
 * One badge class serves two components but looks up its parts under the path of the first, so
 * '通用/label_排名02' needs the same `rank` and `onlyNum` controllers.
 */
const components = {
  '通用/label_排名': VT_通用_排名,
  '通用/label_排名02': VT_通用_排名,
  '通用/listitem_排行榜竞技场': VT_排行榜_竞技场,
  '通用/listitem_排行榜军团': VT_排行榜_军团,
  '通用/listitem_排行榜组队战': VT_排行榜_组队战,
  '通用/listitem_通用_排行榜': VT_排行榜_玩法,
  '通用/listitem_通用_排行榜我的排名': VT_排行榜_我的排名,
  '通用/listitem_通用_排行榜我的排名2': VT_排行榜_我的排名2,
  '通用/listitem_通用_排行榜我的排名3': VT_排行榜_我的排名3,
  '通用/listitem_通用_排行榜我的排名4': VT_排行榜_我的排名4,
} as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  // These windows are registered without a queue.
  registerWindows(windows);
  bindComponents(components);
}
