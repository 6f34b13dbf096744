/*
 * Connects the recharge windows and the ware row to the UI. `init` binds the row class, registers
 * the windows by class name and adds the VIP red point.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerRedPoints, registerWindows, RedPointConst } from '@/ui/index.ts';
import { ActBackType, data } from '@/data/index.ts';
import { UI_通用_充值界面, VT_充值信息 } from './recharge.ts';
import { UI_通用_广告购买弹窗 } from './tickets.ts';
import { UI_vip礼包_主界面 } from './vip.ts';

const windows = { UI_通用_充值界面, UI_通用_广告购买弹窗, UI_vip礼包_主界面 };
const components = { '通用/通用_VT_充值信息': VT_充值信息 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  registerWindows(windows);
  // Passed as a function, so the activity's state is read when asked for, not at registration.
  registerRedPoints({ [RedPointConst.VIP]: () => data().activity.getActIsRed(ActBackType.Act_Back_Type_会员礼包) });
}
