/*
 * Registers the furnace window and its two selection windows at start. The `Windows` type is
 * extended from the same object, so a new entry reaches both.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { registerWindows } from '@/ui/index.ts';
import { UI_熔炼机_主界面 } from './main.ts';
import { UI_熔炼机_碎片选择 } from './picker.ts';
import { UI_熔炼机_快速选择 } from './quick.ts';

const windows = { UI_熔炼机_主界面, UI_熔炼机_碎片选择, UI_熔炼机_快速选择 };
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
}
export function init(): void {
  registerWindows(windows);
}
