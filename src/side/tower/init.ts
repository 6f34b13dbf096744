/*
 * Connects the sky tower to the rest of the UI: its windows, row and cell classes, red dots, and
 * the way back after a fight. Nothing is registered until `init` runs.
 */
import { FeatureRedPointIndex } from '@/data/enums.ts';
import { BattleType, data } from '@/data/index.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, RedPointConst, registerRedPoints, registerWindows } from '@/ui/index.ts';
import { afterFightHandlers, reopenWindow } from '@/ui/navigation/fight.ts';
import { VT_爬塔_开箱, VT_爬塔_秘宝好友格子, VT_爬塔_秘宝格子 } from './box-cells.ts';
import { UI_爬塔_秘宝 } from './boxes.ts';
import { UI_爬塔_秘钥信息 } from './key-info.ts';
import { fetchBoxes, hasReadyBox } from './red-points.ts';
import { VT_爬塔_层 } from './row.ts';
import { UI_通用_同层好友 } from './same-floor.ts';
import { UI_爬塔_主界面 } from './window.ts';

const windows = { UI_爬塔_主界面, UI_爬塔_秘宝, UI_爬塔_秘钥信息, UI_通用_同层好友 };
const components = {
  '爬塔/listitem_爬塔_层': VT_爬塔_层,
  '爬塔/爬塔_开箱': VT_爬塔_开箱,
  '爬塔/listitem_爬塔_秘宝': VT_爬塔_秘宝格子,
  '爬塔/listitem_爬塔_秘宝好友': VT_爬塔_秘宝好友格子,
} as const;
/**
 * Derives the types from the two tables above, so that a new entry there is also known to the type
 * checker under the same name.
 */
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  registerWindows(windows);
  // After a tower fight, the player returns to the list of floors, and the refresh brings in the
  // new progress.
  afterFightHandlers[BattleType.爬塔] = () => {
    reopenWindow('UI_爬塔_主界面');
    data().skyTowerData.refresh();
  };
  registerRedPoints({
    [RedPointConst.MAIN_CITY_TITLE_TOWER]: () => data().activity.isFeatureRed(FeatureRedPointIndex.TOWER, hasReadyBox),
    [RedPointConst.TOWER_BTN]: hasReadyBox,
  }, fetchBoxes);
}
