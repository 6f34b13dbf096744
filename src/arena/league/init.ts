import { BattleType } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows } from '@/ui/index.ts';
import { afterFightHandlers } from '@/ui/navigation/fight.ts';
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
  // The new score arrived before the fight was over, so the window only has to redraw.
  afterFightHandlers[BattleType.竞技场] = () => ListenerMgr.inst.event(GameEventType.PVP_UpdatePvpLeagueEnemyList);
}
