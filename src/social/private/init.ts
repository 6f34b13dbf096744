/*
 * Registers the private chat with the UI: its window with a queue, its message component, and the
 * red dot, whose state is asked from `chatData` through a callback.
 */
import { data } from '@/data/index.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, RedPointConst, registerRedPoints, registerWindows, UIQueueName } from '@/ui/index.ts';
import { VT_私聊_聊天框 } from './bubble.ts';
import { UI_私聊_主界面 } from './window.ts';

const windows = { UI_私聊_主界面 };
/**
 * Messages of both sides share one class. `initFriend` and `initMine` make the difference.
 */
const components = { '私聊/私聊_好友对话框': VT_私聊_聊天框, '私聊/私聊_玩家对话框': VT_私聊_聊天框 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  registerWindows(windows, { UI_私聊_主界面: UIQueueName.私聊 });
  registerRedPoints({ [RedPointConst.PRIVATE_CHAT]: () => data().chatData.IsShowRedPoint });
}
