/*
 * Registers the windows and the info strip for player profiles and level-ups with the UI
 * framework, and adds their types to its typed lookups.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows, UIQueueName } from '@/ui/index.ts';
import { UI_好友_查看他人信息 } from './card.ts';
import { VT_好友_游戏信息条 } from './card-strip.ts';
import { UI_通用_升级奖励 } from './level-up.ts';
import { 玩家信息_主界面 } from './own-info.ts';

const windows = { UI_好友_查看他人信息, UI_通用_升级奖励, 玩家信息_主界面 };
const components = { '好友/label_好友_游戏信息条': VT_好友_游戏信息条 } as const;

declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  // Only this window is given a queue; the other two are registered without one.
  registerWindows(windows, { 玩家信息_主界面: UIQueueName.玩家信息 });
}
