/*
 * Makes these extras' windows and list cells known to the UI framework, both at run time and to
 * the type checker. `init` has to run before other code opens one of the windows by its name. It
 * also asks for the automatic popups after each successful reconnect.
 */
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows } from '@/ui/index.ts';
import { autoPopups } from '@/ui/navigation/auto-popups.ts';
import { UI_战斗_训练师证_主界面, UI_特效_获得证书, VT_战斗_星级特权 } from './certificate.ts';
import { VT_通用_事件 } from './event-row.ts';
import { UI_战斗_事件_喂食, UI_战斗_事件_猜拳, UI_战斗_事件选择 } from './event-windows.ts';
import { UI_战斗_事件_玩家, UI_随机玩家连线 } from './meeting.ts';
import { UI_战斗_离线挂机奖励 } from './offline.ts';
import { UI_战斗_快速战斗 } from './quick-fight.ts';

const windows = {
  UI_战斗_快速战斗, UI_战斗_离线挂机奖励, UI_战斗_训练师证_主界面, UI_特效_获得证书,
  UI_战斗_事件选择, UI_战斗_事件_喂食, UI_战斗_事件_猜拳, UI_随机玩家连线, UI_战斗_事件_玩家,
};
const components = {
  '通用/通用_列表对象_事件': VT_通用_事件,
  '战斗/listitem_星级特权': VT_战斗_星级特权,
} as const;
/**
 * Both interfaces are derived from the two objects above, so a new entry there is typed without a
 * change here.
 */
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  registerWindows(windows);
  // Players who have left the game open overnight see their offline earnings as soon as the connection is back.
  ListenerMgr.inst.on(ListenerType.Net_Reconnect_Succ, windows, () => autoPopups.openPopupWindowEndOfGuide());
}
