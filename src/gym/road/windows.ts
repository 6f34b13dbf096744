/*
 * Shows the gym tasks of each land with their progress, and lets the player claim rewards or go to
 * the gym of a task. Opening the task window first loads the tasks of all lands; after that,
 * drawing derives everything from the stored task statuses and the selected land. Both windows
 * claim through `claimTaskReward`, which also updates the stored status. The selected land is an
 * index into the merge order, not a land id.
 */
import { C2S_TaskReward, S2C_TaskReward } from '@proto';
import type { TaskConfig } from '@/config/index.ts';
import { getTaskGym, getLandName, getLandMergeOrder, getLandTasks, getPrerequisiteTasks } from '@/config/queries/modes/gyms.ts';
import { data, TaskStatus } from '@/data/index.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { parts } from '@/platform/ui/index.ts';
import type { ClaimOptions, ClaimState } from '@/ui/common/claim.ts';
import { BaseWin, showRedPoint, UIMgr, Win } from '@/ui/index.ts';
import { goToGym } from '../halls/head.ts';
import { hasClaimableReward } from './rewards.ts';

const LEVEL_GROUPS = [1, 2, 3];
/**
 * Pairs ids with amounts by position. Ids [5, 6] with amounts [10] give 10 of item 5 and 0 of item
 * 6.
 */
const getTaskRewards = ({ Finishreward, Finishrewnum }: TaskConfig) => Finishreward.map((id, i) => ({ id, num: Finishrewnum[i] ?? 0 }));

function claimTaskReward(window: BaseWin, Id: number): void {
  // `keep` writes the claimed status into the stored task, from which both windows derive their
  // state, so the tasks needn't be loaded again.
  ask(window, C2S_TaskReward.create({ Id }), S2C_TaskReward, ({ AwardList }) => UIMgr.getInstance().showRewardItemsPopup(AwardList), { keep() {
    const task = data().taskData.getTaskById(Id);
    if (task) task.Status = TaskStatus.完成已领奖;
  } });
}

/** The gym tasks of each land, from the first leader to the champion. */
export class UI_道馆_冠军之路 extends Win('道馆/道馆_冠军之路', BaseWin, { banner: UrlConst.BigPic_道馆冠军任务banner }) {
  override configRes = ['task', 'gymMaps'];
  /** Index of the shown land in the order in which the lands merge. */
  private landIndex = 0;

  override onAwake(): void {
    super.onAwake();
    const { list_prob, tasks } = this.ui;
    tasks.setVirtual();
    list_prob.onClickItem(this, () => this.choose(list_prob.selectedIndex));
  }
  override onShow(at = 0): void {
    const { lands } = this;
    this.landIndex = at;
    // Asks for the tasks of every land, not just the shown one, because the red points on the
    // other tabs depend on them as well.
    data().taskData.getTaskByIds(lands.flatMap((land) => getLandTasks(land).map((task) => task.Id)), () => {
      if (!this.view) return;
      // Drawing and scrolling wait for the answer, since the state of each row comes from its
      // task.
      this.follow(this.draw);
      this.scrollToReward();
      this.ui.list_prob.scrollToView(at, true);
    });
  }
  private get lands(): readonly number[] {
    return getLandMergeOrder(data().gymData.getDefaultLandId());
  }
  private choose(at: number): void {
    // Accessible lands are taken as the first ones in merge order: with 3 accessible lands,
    // indexes 0 to 2 are open and 3 is refused.
    const isOpen = at < data().gymData.accessibleLandIds.length;
    if (isOpen) this.landIndex = at;
    else UIMgr.getInstance().showListTip('地区未合并');
    // Needed after a refusal too: the click has already moved the selection of the list, and
    // `draw` sets it back to `landIndex`.
    this.draw();
    if (isOpen) this.scrollToReward();
  }
  private get tasks(): readonly TaskConfig[] {
    return getLandTasks(this.lands[this.landIndex]!);
  }
  /** Scrolls to the first reward that can be claimed. */
  private scrollToReward(): void {
    // `findIndex` gives -1 if nothing can be claimed, which `Math.max` turns into the top of the
    // list.
    this.ui.tasks.scrollToView(Math.max(0, this.tasks.findIndex((row) => this.createClaim(row).state === 'get')), false, true);
  }

  private draw(): void {
    const { ui, tasks: rows } = this, open = data().gymData.accessibleLandIds.length;
    ui.list_prob.fill(this.lands, (tab, land, i) => {
      tab.title = getLandName(land);
      tab.grayed = i >= open;
      // A land that isn't open gets no red point, even if one of its tasks has a reward waiting.
      showRedPoint(tab, i < open && hasClaimableReward(land));
    });
    ui.list_prob.selectedIndex = this.landIndex;
    for (const [i, step] of [ui.step0, ui.step1, ui.step2].entries()) {
      // Each step stands for one level group of the land. With 3 of 5 tasks finished it shows
      // "3/5"; a group without tasks shows "0/0" and counts as complete.
      const all = rows.filter((row) => row.Level_group === LEVEL_GROUPS[i]), done = all.filter((row) => data().taskData.checkIsFinish(row.Id)).length;
      parts(step).num.text = `${done}/${all.length}`;
      parts(step).ctrl.state.setPage(done === all.length ? 1 : 0);
    }
    ui.tasks.fill(rows, (row, task) => row.show(this.createClaim(task)));
  }
  private createClaim(row: TaskConfig): ClaimOptions {
    const { taskData } = data(), task = taskData.getTaskById(row.Id);
    // A function, so that prerequisites are looked up only for tasks that aren't finished. A task
    // without prerequisites is open, because `every` is true for an empty list.
    const isOpen = () => getPrerequisiteTasks(row).every((id) => taskData.checkIsFinish(id));
    // The order matters: a claimed or claimable reward wins over the prerequisites. An unfinished
    // or unloaded task becomes 'go' if all its prerequisites are finished, otherwise 'wait'.
    const state: ClaimState = task?.Status === TaskStatus.完成已领奖 ? 'done' : task?.Status === TaskStatus.完成未领奖 ? 'get' : isOpen() ? 'go' : 'wait';
    const go = () => {
      this.closeWin();
      goToGym(getTaskGym(row));
    };
    return { title: row.Target, rewards: getTaskRewards(row), state, go, get: () => claimTaskReward(this, row.Id) };
  }
}

/** Reward for players who have beaten the champions of all lands. */
export class UI_道馆_世界冠军奖励 extends Win('道馆/道馆_世界冠军奖励预览') {
  /**
   * Id of the shown task, kept for `draw`, which gets no arguments.
   */
  private id = 0;

  override onShow(row: TaskConfig): void {
    const { rewards, get } = this.ui;
    this.id = row.Id;
    rewards.fill(getTaskRewards(row), (cell, { id, num }) => cell.initByIdNum(id, num));
    get.setClick(() => claimTaskReward(this, row.Id));
    this.follow(this.draw);
  }
  private draw(): void {
    // The button works solely while the reward is waiting. After a claim the stored status
    // differs, so the next draw disables it.
    this.ui.get.enabled = data().taskData.getTaskById(this.id)?.Status === TaskStatus.完成未领奖;
  }
}
