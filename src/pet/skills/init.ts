/*
 * Registers the windows for pet skills and binds the skill cell to its layout. The two objects
 * below serve both the calls in `init` and the type declarations, so a class added to one of them
 * is registered and typed together.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows, UIQueueName } from '@/ui/index.ts';
import { UI_背包_学习机_学习 } from './learners.ts';
import { UI_背包_学习机详情 } from './machine-details.ts';
import { UI_学习机技能 } from './machines.ts';
import { VT_精灵_技能 } from './skill-cell.ts';
import { UI_背包_精灵技能提升 } from './upgrade.ts';
import { UI_背包_技能 } from './window.ts';

const windows = { UI_背包_技能, UI_背包_精灵技能提升, UI_学习机技能, UI_背包_学习机详情, UI_背包_学习机_学习 };
const components = { '背包/背包_精灵_技能描述对象04': VT_精灵_技能 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  // Only `UI_背包_技能` is assigned a queue here.
  registerWindows(windows, { UI_背包_技能: UIQueueName.背包_精灵培养 });
}
