/*
 * Connects the pet windows, their components and their pages to the UI framework when `init` is
 * called.
 */
import { logoutCallbacks } from '@/framework/higher-layers.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows, UIQueueName } from '@/ui/index.ts';
import { UI_背包_努力值突破 } from './effort-break.ts';
import { UI_背包_精灵 } from './hub.ts';
import { UI_背包_精灵信息 } from './info.ts';
import { UI_背包_性格说明 } from './nature-chart.ts';
import { UI_背包_精灵培养 } from './old-hub.ts';
import { UI_背包_技能珠子, UI_背包_技能盘子 } from './plate.ts';
import { registerRaisingPages } from './raising-pages.ts';
import { UI_背包_精灵升星 } from './star-up.ts';

const windows = { UI_背包_精灵, UI_背包_精灵培养, UI_背包_精灵信息, UI_背包_精灵升星, UI_背包_努力值突破, UI_背包_性格说明 };
const components = { '背包/背包_技能珠子': UI_背包_技能珠子, '背包/背包_技能盘子': UI_背包_技能盘子 } as const;
/**
 * Merges the classes into the shared interfaces, so the types follow the two objects above when an
 * entry is added.
 */
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

const queue = UIQueueName.背包_精灵培养;

export function init(): void {
  bindComponents(components);
  registerWindows(windows, { UI_背包_精灵: queue, UI_背包_精灵培养: queue, UI_背包_精灵信息: queue });
  registerRaisingPages();
  // The tab index is static and outlives the window, so without this reset it would carry over to
  // the next login.
  logoutCallbacks.push(() => void (UI_背包_精灵.tabIndex = 0));
}
