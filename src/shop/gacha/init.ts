/*
 * Makes this folder's windows and list cells known to the UI. `init` registers the two maps, and
 * the merged interfaces take their types from the same maps, so one new entry covers both
 * registration and typing.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows } from '@/ui/index.ts';
import { UI_扭蛋机_兑换弹窗, VT_扭蛋机_兑换币 } from './coins.ts';
import { UI_扭蛋机_奖池预览, VT_扭蛋机_精灵列表 } from './pool.ts';
import { UI_扭蛋机_获得精灵 } from './reveal.ts';
import { UI_扭蛋机_主界面 } from './window.ts';

const windows = { UI_扭蛋机_主界面, UI_扭蛋机_兑换弹窗, UI_扭蛋机_奖池预览, UI_扭蛋机_获得精灵 };
const components = { '扭蛋机/扭蛋机_兑换item': VT_扭蛋机_兑换币, '扭蛋机/扭蛋机_精灵列表': VT_扭蛋机_精灵列表 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  registerWindows(windows);
}
