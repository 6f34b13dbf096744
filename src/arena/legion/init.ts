/*
 * Makes the legion window and its treasure window known to the UI system and binds the opponent
 * row, with types for lookups by name.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows } from '@/ui/index.ts';
import { UIQueueName } from '@/ui/windows/ui-queues.ts';
import { VT_军团_对手 } from './opponent.ts';
import { UI_军团_夺宝奖励 } from './treasure.ts';
import { UI_新竞技场_军团 } from './window.ts';

const windows = { UI_新竞技场_军团, UI_军团_夺宝奖励 };
const components = { '军团对战/军团_对手': VT_军团_对手 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  // Only the main window is given a queue; the treasure window, opened from it, has none.
  registerWindows(windows, { UI_新竞技场_军团: UIQueueName.PVP });
  bindComponents(components);
}
