/*
 * Shows the achievements and the rewards for reaching a number of them. The window counts the
 * finished ones, fills both lists from the shared task data and scrolls to the last reward
 * reached. The two row classes turn one record each into texts, bar and state, and pass claims on
 * through claimTask or claimBox. Rows keep no record of their own, so showing another one replaces
 * the click handler too.
 */
import type { Task } from '@proto';
import { TaskType } from '@/config/enums.ts';
import { CP } from '@/config/queries/formats.ts';
import { getAchievementTotalRewards, getTaskInfo } from '@/config/queries/modes/modes.ts';
import type { AchievementTotalRewardsConfig } from '@/config/tables/index.ts';
import { data, TaskStatus } from '@/data/index.ts';
import { TaskBoxState } from '@/data/side/task-data.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { parts, UIButton, UIComponent } from '@/platform/ui/index.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { claimTask, hasProgress, showItems } from './rows.ts';

const tasks = () => data().taskData;
const formatAmount = (value: number) => CP(value, 0, false);

/** Row for one achievement. */
export class VT_通用_成就条 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_通用_成就条');

  show(task: Task, i: number): void {
    const { name, target, bar, list, get, ctrl } = this.ui, row = getTaskInfo(task.Id);
    this.visible = !!row;
    if (!row) return console.error(`成就读取不到任务描述:${task.Id}`);
    name.text = row.Name;
    target.text = row.Target;
    // Caps the progress at the goal: 12 of 10 is shown as 10/10. A missing parameter counts as 0
    // and a missing goal as 1.
    const goal = row.Completepar[0] ?? 1, reached = Math.min(task.Param[0] ?? 0, goal);
    bar.max = goal;
    bar.value = reached;
    parts(bar).title.text = `${formatAmount(reached)}/${formatAmount(goal)}`;
    showItems(list, row.Finishreward, row.Finishrewnum);
    // An unfinished task gives page 0, or 1 if hasProgress is true; each status value above that
    // moves one page on, so the next one gives 2.
    ctrl.state.setPage(hasProgress(row.Completeid) || task.Status !== TaskStatus.未完成 ? task.Status - TaskStatus.未完成 + 1 : 0);
    ctrl.color.setPage(i % 2);
    get.setClick(() => claimTask(list, task));
  }
}

/** Reward for a number of achievements. */
export class VT_通用_成就物品 extends UIButton {
  private readonly ui = parts(this, '通用/listitem_通用_成就物品');

  show({ AchieveAmount: needed, ItemID, ItemCount }: AchievementTotalRewardsConfig, before: number | undefined, done: number): void {
    const { bar, item, ctrl } = this.ui, from = before ?? 0;
    item.initByIdNum(ItemID[0]!, ItemCount[0] ?? 1);
    item.ShowInfo(false);
    this.title = String(needed);
    const state = tasks().checkBox(needed, TaskType.成就, done);
    ctrl.state.setPage(state);
    parts(item).ctrl.isGet.setPage(state === TaskBoxState.claimed ? 1 : 0);
    bar.visible = before !== undefined;
    // Progress from the previous reward to this one: with 10 before and 20 needed, 15 done gives
    // 50, and 25 is capped at 100. The first reward has no predecessor, so its bar is hidden.
    bar.value = 100 * Math.max(0, Math.min(1, (done - from) / (needed - from)));
    this.setClick(() => tasks().claimBox(TaskType.成就, needed, (items) => UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(this, items)));
  }
}

export class UI_通用_成就堂 extends Win('通用/通用_成就堂') {
  override dependencies = ['comm', 'item'];
  override configRes = ['task', 'achievementTotalRewards'];

  override onAwake(): void {
    super.onAwake();
    this.ui.list.setVirtual();
  }
  override onShow(): void {
    // Index of the last reward reached, which relies on the rewards being sorted by amount. For
    // 10, 20 and 30 with 25 done it is 1; with none reached it is -1, which Math.max turns into 0
    // below.
    const { title, list_reward } = parts(this.ui.total), done = tasks().getCompelectTasks().length, reached = getAchievementTotalRewards()?.findLastIndex((row) => row.AchieveAmount <= done) ?? 0;
    title.text = ConfigHelper.getClientTip('成就个数');
    this.follow(this.refresh);
    list_reward.scrollToView(Math.max(0, reached), true);
  }

  private refresh(): void {
    const { title, list_reward } = parts(this.ui.total), done = tasks().getCompelectTasks().length, boxes = getAchievementTotalRewards() ?? [];
    title.setVars({ count: done });
    this.ui.list.fill(tasks().getAllAchievementTasks(), (row, task, i) => row.show(task, i));
    list_reward.fill(boxes, (cell, row, i) => cell.show(row, boxes[i - 1]?.AchieveAmount, done));
  }
}
