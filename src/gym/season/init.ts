/*
 * Registers the ranking and season windows and the ranking row. It also fills a hook through which
 * other code can open the season result without importing it from here.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { featureHooks } from '@/ui/higher-layers.ts';
import { bindComponents, registerWindows, UIQueueName } from '@/ui/index.ts';
import { UI_道馆_排行榜, UI_道馆_赛季奖励规则, VT_道馆_排行榜 } from './boards.ts';
import { UI_道馆_赛季奖励, UI_道馆_赛季奖励结算 } from './end.ts';

const windows = { UI_道馆_排行榜, UI_道馆_赛季奖励规则, UI_道馆_赛季奖励, UI_道馆_赛季奖励结算 };
const components = { '道馆/listitem_道馆排行榜': VT_道馆_排行榜 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  // The same queue that the help button of the ranking uses for the rules window.
  registerWindows(windows, { UI_道馆_排行榜: UIQueueName.道馆排行榜 });
  bindComponents(components);
  featureHooks.showGymSeason = () => UI_道馆_赛季奖励.Show();
}
