/*
 * Registers the windows for past battles and the class of their detail rows, and adds the same
 * names to the UI's types, so that both can be used by name.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows } from '@/ui/index.ts';
import { UI_对战详情, VT_对战_记录详情 } from './details.ts';
import { UI_对战记录, UI_组队战记录 } from './lists.ts';

const windows = { UI_对战记录, UI_组队战记录, UI_对战详情 };
const components = { '军团对战/listitem_对战_记录详情': VT_对战_记录详情 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  registerWindows(windows);
  bindComponents(components);
}
