/*
 * Hands the gym map, rules and search windows to the UI registry when init runs, and types them
 * globally from the same object.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { registerWindows } from '@/ui/index.ts';
import { UI_道馆_地图 } from './land-map.ts';
import { UI_道馆_规则说明 } from './rules.ts';
import { UI_道馆_搜索道馆 } from './search.ts';

const windows = { UI_道馆_地图, UI_道馆_规则说明, UI_道馆_搜索道馆 };
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
}

export function init(): void {
  registerWindows(windows);
}
