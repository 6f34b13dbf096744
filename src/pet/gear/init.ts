/*
 * Makes the gear windows and the equipment page known to the rest of the program.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { registerWindows, UIQueueName } from '@/ui/index.ts';
import { registerPages } from '../grow/pages.ts';
import { UI_背包_装备选择 } from './chooser.ts';
import { UI_通用_每日警告 } from './daily-warning.ts';
import { UI_背包_装备分解 } from './decompose.ts';
import { UI_背包_装备详情 } from './details.ts';
import { UI_背包_装备锻造_新 } from './forge.ts';
import { UI_背包_装备升品选择 } from './materials.ts';
import { PAGE_装备 } from './old-page.ts';
import { UI_背包_装备技能说明 } from './quality-effects.ts';
import { UI_背包_道具_装备 } from './wearers.ts';

/**
 * The class names become the keys under which the windows are registered; `openWindow` calls use
 * the same names.
 */
const windows = { UI_背包_装备详情, UI_背包_道具_装备, UI_背包_装备选择, UI_背包_装备技能说明, UI_背包_装备分解, UI_背包_装备锻造_新, UI_背包_装备升品选择, UI_通用_每日警告 };
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
}

export function init(): void {
  registerWindows(windows, { UI_背包_道具_装备: UIQueueName.背包_精灵培养, UI_背包_装备锻造_新: UIQueueName.背包_精灵培养 });
  // Registers a factory, because the page can be built only once its hub exists.
  registerPages({ old: { 装备: (hub) => new PAGE_装备(hub) } });
}
