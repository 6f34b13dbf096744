/*
 * Connects tasks and achievements to the UI: init binds the row classes to their component names,
 * registers both windows and supplies the rules for the red points. The rules are functions that
 * look into the shared task data at the time of each call, so they hold no state.
 */
import { TaskType } from '@/config/enums.ts';
import { getAchievementTotalRewards } from '@/config/queries/modes/modes.ts';
import { data, TaskStatus } from '@/data/index.ts';
import { TaskBoxState } from '@/data/side/task-data.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, RedPointConst, registerRedPoints, registerWindows, UIQueueName } from '@/ui/index.ts';
import { UI_通用_成就堂, VT_通用_成就条, VT_通用_成就物品 } from './achievements.ts';
import { TaskButton, VT_任务_listitem, VT_任务_宝箱icon } from './rows.ts';
import { UI_任务_主界面 } from './window.ts';

const windows = { UI_任务_主界面, UI_通用_成就堂 };
const components = {
  '任务/任务_按钮': TaskButton,
  '任务/VT_任务_listitem': VT_任务_listitem,
  '任务/任务_VT_宝箱icon': VT_任务_宝箱icon,
  '通用/listitem_通用_成就条': VT_通用_成就条,
  '通用/listitem_通用_成就物品': VT_通用_成就物品,
} as const;
/**
 * Adds these classes to the shared interfaces at type level only. The types follow the two objects
 * above, so a new entry there needs no change here.
 */
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

const tasks = () => data().taskData;
const countClaimable = (...types: number[]) => types.reduce((sum, type) => sum + tasks().getAllTasksByCondition(type, TaskStatus.完成未领奖).length, 0);

/**
 * Lit by a single achievement with an unclaimed reward or by a claimable reward for their number;
 * without a reward table only the first counts.
 */
function hasAchievementReward(): boolean {
  const done = tasks().getCompelectTasks().length;
  return countClaimable(TaskType.成就) > 0 || !!getAchievementTotalRewards()?.some((row) => tasks().checkBox(row.AchieveAmount, TaskType.成就, done) === TaskBoxState.claimable);
}

export function init(): void {
  bindComponents(components);
  registerWindows(windows, { UI_通用_成就堂: UIQueueName.成就堂 });
  registerRedPoints({
    [RedPointConst.TASK_DAILY]: () => countClaimable(TaskType.日常),
    [RedPointConst.TASK_WEEKLY]: () => countClaimable(TaskType.周常),
    [RedPointConst.TASK_PVP]: () => countClaimable(TaskType.竞技场),
    [RedPointConst.TASK]: () => countClaimable(TaskType.日常, TaskType.周常, TaskType.竞技场),
    [RedPointConst.MAIN_CITY_TITLE_ACHV]: hasAchievementReward,
  });
}
