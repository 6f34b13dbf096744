/*
 * Registers the land task window and the champion reward window, and adds their types to the
 * shared `Windows` interface.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { registerWindows } from '@/ui/index.ts';
import { UI_道馆_世界冠军奖励, UI_道馆_冠军之路 } from './windows.ts';

const windows = { UI_道馆_冠军之路, UI_道馆_世界冠军奖励 };
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
}

export function init(): void {
  registerWindows(windows);
}
