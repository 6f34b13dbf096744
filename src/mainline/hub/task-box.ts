import { C2S_TaskReward, S2C_TaskReward, type Task } from '@proto';
import { TaskType } from '@/config/enums.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getTaskInfo } from '@/config/queries/modes/modes.ts';
import type { TaskConfig } from '@/config/tables/index.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { data, guide, TaskStatus } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { BaseVT } from '@/ui/cells/item-cell.ts';
import { openWindow, UIMgr } from '@/ui/index.ts';
import { showRefusal } from '@/ui/windows/window-animations.ts';

const PICTURES = [UrlConst.BigPic_前往文字, UrlConst.BigPic_完成文字];

/** Returns the guide's task to show: the first one whose reward isn't claimed yet. Finished tasks come first. */
function getTaskOnBattlePage(): Task | undefined {
  return data().taskData.getAllTasksByType(TaskType.引导).find(({ Status }) => Status !== TaskStatus.完成已领奖);
}

/** Box with the guide's current task: its reward, its progress, and a button that leads to it. */
export class Extension_战斗主线任务奖励 extends UIComponent {
  private readonly ui = parts(this, '战斗/战斗_通关奖励小窗口');
  private curTaskInfo: TaskConfig | null = null;

  override constructFromXML(): void {
    super.constructFromXML();
    const { btn_go, btn_finish } = this.ui;
    [btn_go.icon, btn_finish.icon] = PICTURES as [string, string];
    btn_go.onClick(this, this.go);
    btn_finish.onClick(this, this.finish);
    this.onDispose(() => {
      for (const picture of PICTURES) ResMgr.getInstance().clearBigTexture(picture);
    });
  }

  OnShowRefresh(): void {
    const { ui } = this, task = getTaskOnBattlePage();
    ui.ctrl.finish.setPage(task?.Status === TaskStatus.完成未领奖 ? 1 : 0);
    const row = (this.curTaskInfo = (task && getTaskInfo(task.Id)) ?? null);
    this.visible = !!row;
    if (!task || !row) return;
    ui.txt_title.text = row.Name;
    ui.icon.icon = getIconUrlById(row.Finishreward[0]!);
    ui.txt_num.setVars({ num: row.Finishrewnum[0] ?? 0 });
    const goal = row.Completepar[0] ?? 1, reached = Math.min(task.Param[0] ?? 0, goal);
    // For tasks to reach a level, both numbers are long level ids. Show 0 or 1 of 1 instead.
    const [value, max] = row.Completeid === TaskConditionType.地图章节 ? [Number(reached === goal), 1] : [reached, goal];
    ui.bar.max = max;
    ui.bar.value = value;
  }

  /** Whether the box is a narrow strip, to make room for the boss or next-level button. */
  set isStrip(on: boolean) {
    const { ui } = this, page = on ? 1 : 0;
    for (const part of [ui, parts(ui.btn_go), parts(ui.btn_finish)]) part.ctrl.strip.setPage(page);
  }

  /**
   * Starts the guide that leads to the task. If there is none, as in the review edition for the app stores' reviewers, takes the player to the task
   * and shows its text.
   */
  private go(): void {
    // If the boss is on his way, the player can't leave, because the fight begins when he arrives.
    if (data().hangupData.isCurrentWannaBeatNpcIsBoss()) return showRefusal(this.ui.btn_go);
    const { Id, Url, Target } = this.curTaskInfo!;
    if (Url && !CopyrightMgr.getInstance().isCopyright) return guide.open引导(Url);
    UIMgr.getInstance().StartAutoTask(Id);
    UIMgr.getInstance().showListTip(Target);
  }

  private finish(): void {
    const task = getTaskOnBattlePage();
    if (task?.Status !== TaskStatus.完成未领奖) return openWindow('UI_任务_主界面', TaskType.主线);
    ask(this, C2S_TaskReward.create({ Id: task.Id }), S2C_TaskReward, ({ AwardList }) => UIMgr.getInstance().showRewardItemsPopup(AwardList));
  }
}

/** Cell with a short description of a task. */
export class VT_战斗_任务描述 extends BaseVT {
  private readonly ui = parts(this, '战斗/战斗_任务描述格子');

  init({ Id, Status }: Task): void {
    const row = getTaskInfo(Id);
    if (!row) return;
    this.ui.num.text = String(row.Finishrewnum[0] ?? '');
    this.icon = getIconUrlById(row.Finishreward[0]!);
    this.title = row.Shorttarget;
    if (Status === TaskStatus.未完成 || Status === TaskStatus.完成未领奖) this.ui.ctrl.isGet.setPage(Status === TaskStatus.未完成 ? 0 : 1);
  }
}
