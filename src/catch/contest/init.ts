/*
 * Makes the contest's windows and components known to the UI system, both at run time and, through
 * the merged interfaces, to the type checker. `init` also starts the two message buffers.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows, UIQueueName } from '@/ui/index.ts';
import { UI_捉宠_主界面新 } from './hub.ts';
import { UI_捉宠_房间界面 } from './match.ts';
import { matchMessages, waitingRoomMessages } from './message-buffers.ts';
import { UI_捉宠_积分池 } from './pool.ts';
import { UI_捉宠_房间引导 } from './rules.ts';
import { UI_捉宠_结算 } from './settlement.ts';
import { Extension_通用赛季组件, VT_捉宠_排名, VT_捉宠_玩家匹配状态 } from './small-components.ts';
import { UI_捉宠_匹配新 } from './waiting-room.ts';

const windows = { UI_捉宠_主界面新, UI_捉宠_匹配新, UI_捉宠_房间界面, UI_捉宠_房间引导, UI_捉宠_结算, UI_捉宠_积分池 };
/**
 * The keys must match the component's package and name exactly, since they bind the class to it.
 */
const components = { '捉宠PK赛/捉宠_赛季信息': Extension_通用赛季组件, '捉宠PK赛/VT_玩家匹配状态': VT_捉宠_玩家匹配状态, '捉宠PK赛/VT_捉宠_排名': VT_捉宠_排名 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  registerWindows(windows, { UI_捉宠_主界面新: UIQueueName.捉宠, UI_捉宠_匹配新: UIQueueName.捉宠 });
  bindComponents(components);
  // The buffers must listen before a window exists, because they keep the messages that arrive
  // while it loads.
  for (const messages of [waitingRoomMessages, matchMessages]) messages.listen();
}
