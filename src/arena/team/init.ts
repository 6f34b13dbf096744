/*
 * Registers the windows and row classes of the team-up mode by name, together with its red point.
 * The red point is worked out from the team data in `pvpData`, and the function passed last to
 * `registerRedPoints` requests that data.
 */
import { GetTeamTreasureTable } from '@/config/index.ts';
import { FeatureRedPointIndex } from '@/data/enums.ts';
import { data } from '@/data/index.ts';
import { MathUtil } from '@/framework/math.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, RedPointConst, registerRedPoints, registerWindows } from '@/ui/index.ts';
import { UIQueueName } from '@/ui/windows/ui-queues.ts';
import { UI_军团_创建队伍, UI_军团_招募, UI_通用_邀请列表 } from './gathering.ts';
import { UI_新竞技场_组队_胜利奖励, VT_组队战_累计胜利奖励item } from './rewards.ts';
import { VT_组队战_队伍, VT_组队战_队员 } from './rows.ts';
import { UI_新竞技场_组队 } from './window.ts';

const windows = { UI_新竞技场_组队, UI_新竞技场_组队_胜利奖励, UI_军团_创建队伍, UI_军团_招募, UI_通用_邀请列表 };
const components = { '军团对战/组队_队伍': VT_组队战_队伍, '军团对战/组队_队员': VT_组队战_队员, '军团对战/组队_累计奖励': VT_组队战_累计胜利奖励item } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

function hasRewardOrInvitation(): boolean {
  const { pvpTeamInfo: info, pvpTeamBeInvitedList: invitations } = data().pvpData;
  // Without team info no box is ready. The 1 is the state that `BoxState` in `rewards.ts` calls
  // `ready`.
  const isReady = (i: number) => !!info && MathUtil.checkRewardBoxGetState(info.RewardProgress, info.RewardCanGetProgress, i) === 1;
  // Players who already have a team can't accept invitations.
  const isWanted = !info?.State && !!invitations?.length;
  // `i` is the box's position in the table, the same index that is sent when a reward is claimed.
  // An empty table gives false.
  return isWanted || GetTeamTreasureTable().all().some((_, i) => isReady(i));
}

export function init(): void {
  // Only the main window is assigned to a queue; the others are registered without one.
  registerWindows(windows, { UI_新竞技场_组队: UIQueueName.PVP });
  bindComponents(components);
  registerRedPoints({
    [RedPointConst.PVP_TEAM]: () => data().activity.isFeatureRed(FeatureRedPointIndex.PVP, hasRewardOrInvitation),
  }, () => data().pvpData.getPvpTeamUpData(null, false));
}
