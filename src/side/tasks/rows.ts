import { C2S_TaskReward, S2C_TaskReward, type Task } from '@proto';
import { getTaskInfo } from '@/config/queries/modes/modes.ts';
import type { AchievementTotalRewardsConfig } from '@/config/tables/index.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { data, TaskStatus } from '@/data/index.ts';
import { ask } from '@/net/ask.ts';
import { parts, UIComponent, type UIList, uiRoot } from '@/platform/ui/index.ts';
import { ClaimButton } from '@/ui/common/claim-button.ts';
import { BaseVT, type VT_背包_道具 } from '@/ui/cells/item-cell.ts';
import { RewardPreviewKind } from '@/ui/common/reward-preview.ts';
import { openWindow, UIMgr } from '@/ui/index.ts';

/** Shows items as cells: `counts[i]` belongs to `ids[i]`. */
export function showItems(list: UIList<VT_背包_道具>, ids: readonly number[], counts: readonly number[]): void {
  list.fill(ids, (cell, id, i) => cell.initByIdNum(id, counts[i] ?? 1));
}
/** After a claim, taps on the same place are ignored for this long. */
const TAP_COOLDOWN_MS = 700;
/** Claims a task's reward. Shows the items of the response, because the row may show another task by then. */
export function claimTask(from: UIComponent, { Id }: Task): void {
  ask(data(), C2S_TaskReward.create({ Id }), S2C_TaskReward, ({ AwardList }) => UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(from, AwardList));
}
export const hasProgress = (condition: number): boolean => condition !== TaskConditionType.地图章节;

/** Button of a task: brings the player to the task, or claims its reward once it is finished. */
export class TaskButton extends ClaimButton {
  override get hasReward(): boolean {
    return parts(this, '任务/任务_按钮').ctrl.state.selectedPage === '3';
  }
}

/** Row for one task: progress, rewards, and a button. */
export class VT_任务_listitem extends UIComponent {
  private readonly ui = parts(this, '任务/VT_任务_listitem');
  /** Id of the task whose reward the player has claimed in this row. The row then shows the next task. */
  private claimedTaskId = 0;

  show(task: Task, onLeave: () => void): void {
    const { title, bar, list, btn, ctrl } = this.ui, row = getTaskInfo(task.Id);
    this.visible = !!row;
    if (!row) return console.error(`$无法读取该任务的数据 id = ${task.Id}`);
    title.text = row.Target;
    bar.visible = hasProgress(row.Completeid);
    bar.max = row.Completepar[0] ?? 1;
    bar.value = Math.min(task.Param[0] ?? 0, bar.max);
    showItems(list, row.Finishreward, row.Finishrewnum);
    ctrl.showType.setPage(row.Finishreward.length > 1 ? 1 : 0);
    if (this.claimedTaskId && this.claimedTaskId !== task.Id) {
      // Players who claim several rewards keep tapping the same spot. Without this pause, the next tap would start the task that has moved into this row.
      if (task.Status === TaskStatus.未完成) uiRoot.ignoreTapsOn(btn, TAP_COOLDOWN_MS);
      this.claimedTaskId = 0;
    }
    for (const controller of [ctrl.state, parts(btn).ctrl.state]) controller.setPage(task.Status - TaskStatus.未完成);
    btn.setClick(() => {
      if (task.Status === TaskStatus.完成未领奖) {
        this.claimedTaskId = task.Id;
        claimTask(list, task);
      } else if (UIMgr.getInstance().StartAutoTask(task.Id)) onLeave();
    });
  }
}

/** Reward chest for a number of finished tasks. */
export class VT_任务_宝箱icon extends BaseVT {
  private readonly ui = parts(this, '任务/任务_VT_宝箱icon');

  show(row: AchievementTotalRewardsConfig): void {
    const { taskData } = data(), { TaskType: type, AchieveAmount: needed } = row, done = taskData.countFinished(type), state = taskData.checkBox(needed, type, done);
    this.title = `${done}/${needed}`;
    this.ui.ctrl.state.setPage(state);
    this.setClick(() => {
      if (done < needed) return openWindow('UI_任务_累计完成奖励', RewardPreviewKind.任务收集奖励, row, done, type);
      taskData.claimBox(type, needed, (items) => UIMgr.getInstance().showRewardItemsPopup(items));
    });
  }
}
