import { C2S_TaskReward, S2C_TaskReward, type Task } from '@proto';
import { getTaskInfo } from '@/config/queries/modes/modes.ts';
import type { AchievementTotalRewardsConfig } from '@/config/tables/index.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { data, TaskStatus } from '@/data/index.ts';
import { TaskBox } from '@/data/side/task-data.ts';
import { ask } from '@/net/ask.ts';
import { parts, UIComponent, type UIList, uiRoot } from '@/platform/ui/index.ts';
import { ClaimButton } from '@/ui/common/claim-button.ts';
import { BaseVT, type VT_背包_道具 } from '@/ui/cells/item-cell.ts';
import { RewardPreviewKind } from '@/ui/common/reward-preview.ts';
import { openWindow, UIMgr } from '@/ui/index.ts';

/** Two paired columns of a table as cells. */
export function showItems(list: UIList<VT_背包_道具>, ids: readonly number[], counts: readonly number[]): void {
  list.fill(ids, (cell, id, i) => cell.initByIdNum(id, counts[i] ?? 1));
}
/** By then a quick finger has stopped. */
const STOPS_MS = 700;
/** The server's list flies: the row may show another task when the answer comes. */
export function claimTask(from: UIComponent, { Id }: Task): void {
  ask(data(), C2S_TaskReward.create({ Id }), S2C_TaskReward, ({ AwardList }) => UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(from, AwardList));
}
export const hasCount = (condition: number): boolean => condition !== TaskConditionType.地图章节;

/** Leads to a task, then gives its reward. */
export class TaskButton extends ClaimButton {
  override get waits(): boolean {
    return parts(this, '任务/任务_按钮').ctrl.state.selectedPage === '3';
  }
}

/** One task: how far it is, what it brings, the way to it. */
export class VT_任务_listitem extends UIComponent {
  private readonly ui = parts(this, '任务/VT_任务_listitem');
  /** Whose reward the player has taken here; another task follows in its place. */
  private claimed = 0;

  show(task: Task, leave: () => void): void {
    const { title, bar, list, btn, ctrl } = this.ui, row = getTaskInfo(task.Id);
    this.visible = !!row;
    if (!row) return console.error(`$无法读取该任务的数据 id = ${task.Id}`);
    title.text = row.Target;
    bar.visible = hasCount(row.Completeid);
    bar.max = row.Completepar[0] ?? 1;
    bar.value = Math.min(task.Param[0] ?? 0, bar.max);
    showItems(list, row.Finishreward, row.Finishrewnum);
    if (this.claimed && this.claimed !== task.Id) {
      // Who claims one task after the other taps on at the same place, and doesn't mean the way to the next.
      if (task.Status === TaskStatus.未完成) uiRoot.rest(btn, STOPS_MS);
      this.claimed = 0;
    }
    for (const controller of [ctrl.state, parts(btn).ctrl.state]) controller.turn(task.Status - TaskStatus.未完成);
    btn.setClick(() => {
      if (task.Status === TaskStatus.完成未领奖) {
        this.claimed = task.Id;
        claimTask(list, task);
      } else if (UIMgr.getInstance().StartAutoTask(task.Id)) leave();
    });
  }
}

/** A chest for so many finished tasks. */
export class VT_任务_宝箱icon extends BaseVT {
  private readonly ui = parts(this, '任务/任务_VT_宝箱icon');

  show(row: AchievementTotalRewardsConfig): void {
    const { taskData } = data(), { TaskType: type, AchieveAmount: needed } = row, done = taskData.finished(type), state = taskData.checkBox(needed, type, done);
    this.title = `${done}/${needed}`;
    // The server may tell of boxes that are still far off.
    this.ui.ctrl.state.turn(state === TaskBox.claimable && done < needed ? TaskBox.locked : state);
    this.setClick(() => {
      if (done < needed) return openWindow('UI_任务_累计完成奖励', RewardPreviewKind.任务收集奖励, row, done, type);
      taskData.claimBox(type, needed, (items) => UIMgr.getInstance().showRewardItemsPopup(items));
    });
  }
}
