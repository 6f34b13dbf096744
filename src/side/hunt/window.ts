/*
 * Shows the treasure-hunt tasks and handles what a player can do with them: send a party, speed
 * up, claim, cancel or use a task book. The tasks live in the shared searchData. Actions send a
 * request, change searchData after the answer, and the window redraws from there. Between redraws
 * a timer updates the bars, which can also change a row's state and thereby the effect of its
 * button.
 */
import {
  C2S_AccelerateCompleteTreasureHunt, C2S_CancelTreasureHunt, C2S_GetTreasureHuntReward, C2S_MakeTreasureHuntItem, S2C_AccelerateCompleteTreasureHunt, S2C_CancelTreasureHunt,
  S2C_GetTreasureHuntReward, S2C_MakeTreasureHuntItem, type TreasureHunt,
} from '@proto';
import { AdType } from '@/config/enums.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemId } from '@/framework/ids.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { systemTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { ADMgr } from '@/systems/ad-mgr.ts';
import { showTimeLeft } from '@/ui/countdown.ts';
import { FullWin, openWindow, UIMgr, Win } from '@/ui/index.ts';
import { TreasureTaskState, type VT_寻宝队_任务 } from './rows.ts';

const getHuntData = () => data().searchData;

/** The tasks of the treasure-hunt team. */
export class UI_寻宝队_主界面 extends Win('寻宝队/寻宝队_主界面', FullWin, { loader_bg: UrlConst.BigPic_寻宝队背景 }) {
  override configRes = ['treasureConfig', 'completeTasksWithDiamonds', 'treasureTasks'];

  override onAwake(): void {
    super.onAwake();
    const { list_task, btn_normal, btn_rare } = this.ui;
    list_task.setVirtual();
    this.labelListShowAdd(false);
    btn_normal.onClick(this, () => this.useTaskBook(ItemId.普通任务书));
    btn_rare.onClick(this, () => this.useTaskBook(ItemId.稀有任务书));
  }
  override getExplainKey = () => '寻宝队';
  override onShow(): void {
    getHuntData().getSearchData(() => {
      // The window may have been closed before the data arrived.
      if (!this.view) return;
      this.follow(this.draw);
      // Comes after the first draw, because the index is checked against the number of rows in the
      // list.
      this.scrollToSelectedTask();
    });
    this.follow(this.showBooks);
    systemTimer.loop(1000, this, this.tick);
  }
  private scrollToSelectedTask(): void {
    const { selectedIndex } = getHuntData(), { list_task } = this.ui;
    // An index of -1 means that no task was selected. The upper bound matters when tasks have been
    // removed since.
    if (selectedIndex < 0 || selectedIndex >= list_task.numItems) return;
    list_task.selectedIndex = selectedIndex;
    list_task.scrollToView(selectedIndex);
  }
  private draw(): void {
    const tasks = getHuntData().taskArr;
    // Before the first answer there is no task list, which is different from an empty one: only
    // the latter shows the empty page.
    if (!tasks) return;
    this.ui.ctrl.isEmpty.setPage(!tasks.length);
    this.ui.list_task.fill(tasks, (row, task, i) => {
      row.init(task);
      const { btn_task, btn_info, btn_delete, btn_speedUp, btn_ad } = row.ui;
      // The handler gets the row and not its state, so a tap sees the state of that moment. A task
      // that finished since the last draw is claimed and not sped up.
      btn_task.setClick(() => this.runTaskAction(row, task, i));
      btn_info.setClick(() => openWindow('UI_寻宝队_任务详情', task));
      btn_delete.setClick(() => this.cancel(task));
      btn_speedUp.setClick(() => this.speedUp(task));
      btn_ad.setClick(() => this.watchAd(task));
    });
    this.showTimes();
  }
  private tick(): void {
    // Goes through the row objects that the list holds at the moment and doesn't fill the list
    // again.
    for (const row of this.ui.list_task.children) row.updateBar();
  }
  private showBooks(): void {
    const { own_normal, own_rare } = this.ui;
    this.initLabel(own_normal, ItemId.普通任务书);
    this.initLabel(own_rare, ItemId.稀有任务书);
  }
  private showTimes(): void {
    // The times fall back to 0 as long as there is no data.
    const { NormalBookNextUpdateTime = 0, RareBookNextUpdateTime = 0 } = getHuntData().taskData ?? {}, { nTime, rTime } = parts(this.ui.text_time);
    showTimeLeft(nTime, NormalBookNextUpdateTime);
    showTimeLeft(rTime, RareBookNextUpdateTime);
  }

  private runTaskAction(row: VT_寻宝队_任务, task: TreasureHunt, index: number): void {
    if (row.state === TreasureTaskState.可加速) return this.speedUp(task);
    if (row.state === TreasureTaskState.完成) return this.claimReward(row, task);
    // Remembers the task, so that the list can scroll back to it when this window is shown again.
    // The two remaining states, 可派遣 and 不满足条件, both get here.
    getHuntData().selectedIndex = index;
    openWindow('UI_寻宝队_派遣精灵', task);
  }
  private useTaskBook(book: number): void {
    // Draws before scrolling, so that the new task already has its row.
    const showNewTask = () => {
      this.draw();
      this.scrollToSelectedTask();
    };
    ask(this, C2S_MakeTreasureHuntItem.create({ ItemId: book, ItemNum: 1 }), S2C_MakeTreasureHuntItem, showNewTask, {
      keep: ({ TaskList }) => getHuntData().addTask(TaskList),
      // Without a book of this kind, the player sees the details of the item.
      notEnough: () => UIMgr.getInstance().open物品详情(book),
    });
  }
  private speedUp({ TreasureGuid }: TreasureHunt): void {
    // Free and paid speed-ups send the same request. Nothing in it says which one applies.
    ask(getHuntData(), C2S_AccelerateCompleteTreasureHunt.create({ TreasureGuid }), S2C_AccelerateCompleteTreasureHunt, () => getHuntData().speedUpTask(TreasureGuid));
  }
  private watchAd({ TreasureGuid }: TreasureHunt): void {
    ADMgr.getInstance().SendWatchAD(AdType.寻宝队立即完, TreasureGuid, ({ Code, RewardList }) => {
      if (Code !== ErrorCode.Sucess) return UIMgr.getInstance().showErrorCode(Code);
      // An ad has the same effect on the task as a speed-up, but its answer also brings rewards to
      // show.
      getHuntData().speedUpTask(TreasureGuid);
      UIMgr.getInstance().showRewardItemsPopup(RewardList);
    });
  }
  private claimReward(row: VT_寻宝队_任务, { TreasureGuid }: TreasureHunt): void {
    ask(getHuntData(), C2S_GetTreasureHuntReward.create({ TreasureGuid }), S2C_GetTreasureHuntReward, ({ Reward }) => {
      // The animation starts at the label of this row, so it has to begin before deleteTask takes
      // the task out of the list.
      UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(row.ui.label_rewards, Reward);
      getHuntData().deleteTask(TreasureGuid);
    });
  }
  private cancel({ TreasureGuid }: TreasureHunt): void {
    const [title, text, no] = ['寻宝队', '寻宝队删除任务', '再考虑考虑'].map((key) => ConfigHelper.getClientTip(key)) as [string, string, string];
    // Deleting needs a confirmation. The popup is returned by the call, which allows its cancel
    // button to get a title of its own.
    UIMgr.getInstance().showPopupTipWindow2Btn(title, text, null, () => {
      ask(getHuntData(), C2S_CancelTreasureHunt.create({ TreasureGuid }), S2C_CancelTreasureHunt, () => getHuntData().deleteTask(TreasureGuid));
    }).btn_cancel.title = no;
  }

  override onDestroy(): void {
    // The selection lives in shared data and would outlast the window, so the next opening would
    // scroll to an old task.
    getHuntData().selectedIndex = -1;
    super.onDestroy();
  }
}
