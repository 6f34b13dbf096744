/*
 * Makes the shop window and its two row classes known to the UI, both at run time through init and
 * to the type checker through the module declaration below.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows, UIQueueName } from '@/ui/index.ts';
import { VT_新商城_一行物品, VT_新商城_物品 } from './rows.ts';
import { UI_商店_主界面 } from './window.ts';

const windows = { UI_商店_主界面 };
const components = { '商店/VT_新商城_物品': VT_新商城_物品, '商店/VT_新商城_一行物品': VT_新商城_一行物品 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  registerWindows(windows, { UI_商店_主界面: UIQueueName.商店 });
}
