/*
 * Makes the two gym list windows and their row classes known to the UI layer, at runtime through
 * `init` and to the type checker through the merged interfaces. It also adds an operation to the
 * UI manager that opens the window of the player's own gyms.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { data } from '@/data/index.ts';
import { bindComponents, registerWindows, showUIAsync, UIMgr } from '@/ui/index.ts';
import { VT_我的道馆, VT_阵营_动态, VT_阵营道馆 } from './rows.ts';
import { UI_道馆_我的道馆, UI_道馆_我的阵营 } from './windows.ts';

const windows = { UI_道馆_我的道馆, UI_道馆_我的阵营 };
const components = { '道馆/listitem_我的道馆': VT_我的道馆, '道馆/listitem_阵营道馆': VT_阵营道馆, '道馆/listitem_阵营状态': VT_阵营_动态 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

const operations = {
  Open我的道馆(): void {
    const { gymData } = data();
    // The second request starts in the callback of the first, so the window opens after both have
    // called back.
    gymData.getMyGymData(() => gymData.getMyCampData(() => showUIAsync(UI_道馆_我的道馆)));
  },
};
type Operations = typeof operations;
declare module '@/ui/UIMgr.ts' {
  interface Facade extends Operations {}
}

export function init(): void {
  UIMgr.add(operations);
  registerWindows(windows);
  bindComponents(components);
}
