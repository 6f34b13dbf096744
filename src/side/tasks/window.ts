/*
 * Shows the tasks of one type at a time, with a progress total and chests for the types that have
 * a tab. Opening the window and switching the tab both go through `onShow`, which stores the type,
 * follows the data with `refresh` and scrolls to the top. `refresh` then rebuilds the red dots,
 * rows, total and refresh time from `taskData`, so the window itself remembers nothing but the
 * type.
 */
import { TaskType } from '@/config/enums.ts';
import { clientFormat, timeFormat } from '@/config/queries/formats.ts';
import { getDailyTaskTotalReward, getPvpTaskTotalReward, getWeeklyTaskTotalReward } from '@/config/queries/modes/modes.ts';
import { data } from '@/data/index.ts';
import { LayerName } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { parts } from '@/platform/ui/index.ts';
import { countDown } from '@/ui/countdown.ts';
import { RedPointConst, RedPointSystem, UIMgr, Win } from '@/ui/index.ts';
import { showItems } from './rows.ts';

/** Index: page of the window. */
const TASK_TYPES: readonly number[] = [TaskType.日常, TaskType.周常, TaskType.竞技场];
/**
 * Every type that is neither daily nor weekly gets the arena chests, so callers must rule out
 * types without a tab first. A missing table gives an empty list.
 */
const getRewardBoxes = (type: number) => (type === TaskType.日常 ? getDailyTaskTotalReward() : type === TaskType.周常 ? getWeeklyTaskTotalReward() : getPvpTaskTotalReward()) ?? [];

/** The daily, weekly and arena tasks, with their reward chests. */
export class UI_任务_主界面 extends Win('任务/任务_主界面') {
  override layerName = LayerName.Fixed;
  override dependencies = ['comm', 'item'];
  override configRes = ['task', 'achievementTotalRewards'];
  private type: number = TaskType.日常;

  override onAwake(): void {
    super.onAwake();
    CopyrightMgr.getInstance().uiCopyright(this.view);
    this.ui.list.setVirtual();
    this.ui.ctrl.type.onChange(this, () => this.onShow(TASK_TYPES[this.ui.ctrl.type.selectedIndex]));
  }

  /** Tasks of the main line have no tab of their own: they are listed under the tab that was open. */
  override onShow(type: number = TaskType.日常): void {
    // Must be set before `follow`, because `refresh` and its helpers read the type from this
    // field.
    this.type = type;
    if (TASK_TYPES.includes(type)) this.ui.ctrl.type.setPage(TASK_TYPES.indexOf(type));
    this.follow(this.refresh);
    this.ui.list.scroll?.scrollToTop();
  }

  private refresh(): void {
    const { btn_daily, btn_weekly, btn_pvp, list } = this.ui, tasks = data().taskData.getTasksByType(this.type);
    RedPointSystem.setRedPoint(btn_daily, RedPointConst.TASK_DAILY);
    RedPointSystem.setRedPoint(btn_weekly, RedPointConst.TASK_WEEKLY);
    RedPointSystem.setRedPoint(btn_pvp, RedPointConst.TASK_PVP);
    list.fill(tasks, (row, task) => row.show(task, () => this.closeWin()));
    // Without this check, a type without a tab would show the arena chests, the fallback of
    // `getRewardBoxes`.
    if (TASK_TYPES.includes(this.type)) this.showTotal();
    this.showRefreshTime();
  }

  private showTotal(): void {
    const { type } = this, { taskData } = data(), boxes = getRewardBoxes(type), done = taskData.countFinished(type);
    const { txt_done, bar, list_box, list_daily, btn_get_daily, ctrl } = parts(this.ui.total), isDaily = type === TaskType.日常;
    txt_done.setVars({ count: done });
    // Daily tasks show just their first chest, so that one sets the end of the bar. The other
    // types show all chests on one bar, which ends at the last: amounts of 3, 6 and 10 give a
    // maximum of 10.
    bar.max = boxes.at(isDaily ? 0 : -1)?.AchieveAmount ?? 1;
    bar.value = Math.min(done, bar.max);
    ctrl.type.setPage(isDaily ? 'daily' : 'boxes');
    if (!isDaily) return list_box.fill(boxes, (cell, row) => cell.show(row));
    const [row] = boxes;
    if (!row) return;
    showItems(list_daily, row.ItemID, row.ItemCount);
    ctrl.state.setPage(taskData.checkBox(row.AchieveAmount, type, done));
    btn_get_daily.setClick(() => taskData.claimBox(type, row.AchieveAmount, (items) => UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(list_daily, items)));
  }

  private showRefreshTime(): void {
    // The first task with a refresh time speaks for the whole type. If there is none, `until` is
    // 0.
    const { refreshTime } = parts(this.ui.total), until = data().taskData.getAllTasksByType(this.type).find((task) => task.RefreshTime > 0)?.RefreshTime ?? 0;
    countDown(refreshTime, until, (left) => (refreshTime.text = left ? clientFormat('任务刷新', timeFormat(left)) : ''));
  }
}
