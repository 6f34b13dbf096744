/*
 * Makes the league window known to the UI system, in the queue for PVP windows, and binds its
 * opponent button; the interface declarations let both be looked up by name with their types.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows } from '@/ui/index.ts';
import { UIQueueName } from '@/ui/windows/ui-queues.ts';
import { VT_联赛_对手 } from './opponent.ts';
import { UI_新竞技场_联赛 } from './window.ts';

const windows = { UI_新竞技场_联赛 };
const components = { '军团对战/联赛_对手': VT_联赛_对手 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  registerWindows(windows, { UI_新竞技场_联赛: UIQueueName.PVP });
  bindComponents(components);
}
