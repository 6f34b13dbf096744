/*
 * Registers the window with the city's rankings and adds its type to the shared `Windows`
 * interface.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { registerWindows } from '@/ui/index.ts';
import { UI_主城_排行榜 } from './board.ts';

const windows = { UI_主城_排行榜 };
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
}

export function init(): void {
  registerWindows(windows);
}
