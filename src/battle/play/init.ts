/*
 * Connects the battle screens to the rest of the program. It registers the component for lines of
 * the battle log, hands the functions that end a battle to the data layer through `battleExit`,
 * and listens for the moments when a battle has to be shown or suspended.
 */
import type { S2C_SendAllBattleRoundRecord } from '@proto';
import { battleExit } from '@/data/index.ts';
import { GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetId } from '@/net/net-regist.ts';
import { systemTimer } from '@/platform/timer.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents } from '@/ui/windows/components.ts';
import { leaveBattle, OnBattleEndFromRecord, suspendBattle, showPendingBattle } from './leave-battle.ts';
import { VT_通用_战报 } from './report-line.ts';

const components = { '通用/通用_列表对象_战报': VT_通用_战报 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface UiClasses extends InstancesOf<typeof components> {}
}

const owner = {};

export function init(): void {
  bindComponents(components);
  // A forced end has no record of a last round, so null is passed and no result window opens.
  Object.assign(battleExit, { OnBattleEndFromRecord, OnBattleEndForce: (type, resume) => leaveBattle(type, null, resume) } satisfies typeof battleExit);
  // Shows a battle that the server has restored.
  NetMgr.getInstance().Listen(NetId.S2C_SendAllBattleRoundRecord, owner, ({ IsEnd }: S2C_SendAllBattleRoundRecord) => IsEnd && systemTimer.callLater(owner, showPendingBattle));
  // Runs on every scene change; `suspendBattle` itself checks whether a battle is shown.
  ListenerMgr.inst.on(ListenerType.SceneChange, owner, suspendBattle);
  // Put off until the event has been handled. Whether a battle needs the screen is checked only
  // then.
  ListenerMgr.inst.on(GameEventType.ToHomeScene, owner, () => systemTimer.callLater(owner, showPendingBattle));
}
