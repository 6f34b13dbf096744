/*
 * Registers the shop windows and the goods cell, and adds their types to the view interfaces so
 * that lookups by name are typed.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows, UIQueueName } from '@/ui/index.ts';
import { UI_商店_购买, UI_集市_购买 } from './buy.ts';
import { VT_商店_物品 } from './cell.ts';
import { UI_神秘商店_主界面 } from './mystery.ts';

const windows = { UI_商店_购买, UI_集市_购买, UI_神秘商店_主界面 };
const components = { '通用/VT_商城_物品': VT_商店_物品 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  // Both buy dialogs share the shop queue; the pedlar's window is given none here.
  registerWindows(windows, { UI_商店_购买: UIQueueName.商店, UI_集市_购买: UIQueueName.商店 });
}
