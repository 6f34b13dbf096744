/*
 * Draws the rows and chips shared by the treasure-hunt windows: a task with its progress, a
 * condition, and a pet in a party. A task row keeps its own state, start time and duration after
 * init, so the windows only need to call updateBar each second. That call also moves a running
 * task to finished, and the main window reads the state to decide what the row's button does.
 */
import type { CompleteTreasureHuntCondition, TreasureHunt } from '@proto';
import { AdType } from '@/config/enums.ts';
import { getSpeedUpCostByStar } from '@/config/queries/costs.ts';
import { timeFormat } from '@/config/queries/formats.ts';
import { TreasureConditionType } from '@/config/queries/modes/hunt.ts';
import { getTreasureInfo } from '@/config/queries/modes/modes.ts';
import type { BagPet } from '@/data/bag/items.ts';
import { SearchData } from '@/data/side/search-data.ts';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { parts, UIButton, UIComponent } from '@/platform/ui/index.ts';
import { setBtnStyle01 } from '@/ui/presenters/costs.ts';

/** State of a task. The pages of its row have the same numbers. */
export const TreasureTaskState = { 可派遣: 0, 可加速: 1, 完成: 2, 不满足条件: 3 } as const;
export type TreasureTaskState = (typeof TreasureTaskState)[keyof typeof TreasureTaskState];

/**
 * Indexed by TreasureTaskState, so the order has to match: state 2 gives 领取.
 */
const ACTION_TITLES = ['派遣', '加速', '领取', '查看'];
/**
 * Index of the page 消耗 in the speedUpType controller, which showSpeedUp selects by name.
 */
const PAID_PAGE = 1;
const MIN_RARE_STARS = 4;

export class VT_寻宝队_任务 extends UIComponent {
  state: TreasureTaskState = TreasureTaskState.可派遣;
  /** In the detail window, this row has no buttons. */
  readonly ui = parts(this, '寻宝队/寻宝队_vt_任务');
  /**
   * Start in seconds on the server-time clock of GameTimeMgr. 0 means that the task hasn't been
   * started.
   */
  private StartTime = 0;
  /** Duration of the task in seconds. */
  private TaskTime = 0;

  init(task: TreasureHunt): void {
    const row = getTreasureInfo(task.TreasureCfgId), { list_star, text_define, label_rewards, ctrl } = this.ui;
    // A task without a config row is hidden, and the rest of the row is left untouched.
    this.visible = !!row;
    if (!row) return;
    this.StartTime = task.StartTime;
    this.TaskTime = row.TaskTime;
    list_star.numItems = row.TaskStar;
    text_define.text = row.TaskName;
    if (task.Reward) label_rewards.Init(task.Reward);
    ctrl.rarity.setPage(row.TaskStar >= MIN_RARE_STARS ? 1 : 0);
    // Must run before setState, which reads the speedUpType page to decide whether the ad button
    // shows.
    this.showSpeedUp(row.TaskStar);
    // True means that even the whole bag lacks the pets for this task. Pets that are away count
    // here too, and a started task skips the check.
    const lacksPets = !this.StartTime && SearchData.checkIsCanOneClick(task, data().bagData.petsData);
    this.setState(this.StartTime ? TreasureTaskState.可加速 : lacksPets ? TreasureTaskState.不满足条件 : TreasureTaskState.可派遣);
    // A started task is first set to 可加速, even if its time is over. This call then moves it on to
    // 完成.
    this.updateBar();
  }
  private showSpeedUp(stars: number): void {
    const { btn_speedUp, ctrl } = this.ui, cost = getSpeedUpCostByStar(stars), isFree = data().searchData.canFree(stars);
    ctrl.speedUpType.setPage(isFree ? '免费' : '消耗');
    // The price button is missing in some layouts, and a star level may have no cost.
    if (!btn_speedUp || !cost) return;
    setBtnStyle01(btn_speedUp, isFree ? 0 : cost.num, cost.id);
    if (!isFree) return;
    // Has to follow setBtnStyle01, since it replaces the icon and number of the price with the
    // free label.
    btn_speedUp.icon = '';
    parts(btn_speedUp).num.text = '免费加速';
  }
  private setState(state: TreasureTaskState): void {
    this.state = state;
    const { ctrl, btn_ad, btn_task } = this.ui, canWatch = data().playerData.canWatchAD(AdType.寻宝队立即完);
    ctrl.btnStyle.setPage(state);
    ctrl.showAd.setPage(canWatch);
    if (btn_task) btn_task.title = ACTION_TITLES[state]!;
    // An ad is offered only for a running task whose speed-up would cost something.
    if (btn_ad) btn_ad.visible = canWatch && state === TreasureTaskState.可加速 && ctrl.speedUpType.selectedIndex === PAID_PAGE;
  }
  updateBar(): void {
    const { bar } = this.ui, gone = this.StartTime ? GameTimeMgr.getInstance().secondTime - this.StartTime : 0;
    // Starts from 可加速 only, so the change to 完成 happens once and not with every tick.
    if (this.state === TreasureTaskState.可加速 && gone >= this.TaskTime) this.setState(TreasureTaskState.完成);
    // With a TaskTime of 3600 and 900 seconds gone, the bar stands at 25 and the title shows 2700
    // seconds left. Past the end, they stay at 100 and 0.
    bar.value = Math.min(100, (100 * gone) / this.TaskTime);
    bar.title = timeFormat(Math.max(0, this.TaskTime - gone));
  }
}

/** Page number for rarity 0. The pages of the elemental types have the same numbers as the types. */
const FIRST_RARITY_PAGE = 20;

export class VT_寻宝队_任务条件 extends UIButton {
  private readonly ui = parts(this, '寻宝队/寻宝队_vt_任务条件标签');

  init({ ConditionType, ConditionValue }: CompleteTreasureHuntCondition, isSelected: boolean): void {
    const { type, isSelected: mark } = this.ui.ctrl;
    mark.setPage(isSelected);
    if (ConditionType === TreasureConditionType.等级) {
      type.setPage('等级');
      this.title = `Lv.${ConditionValue}`;
    } else if (ConditionType === TreasureConditionType.星级) {
      type.setPage('星级');
      this.title = String(ConditionValue);
    } else {
      // Both kinds share one controller: value 3 selects page 3 for an element but page 23 for a
      // rarity.
      type.setSelectedIndex(ConditionValue + (ConditionType === TreasureConditionType.稀有度 ? FIRST_RARITY_PAGE : 0));
      // The text of the chip is the name of the selected page, so renaming a page changes what
      // players read.
      this.title = type.selectedPage;
    }
  }
}

export class VT_寻宝队_派遣的精灵 extends UIButton {
  private readonly ui = parts(this, '寻宝队/寻宝队_vt_派遣队列');

  init(pet: BagPet | null): void {
    // Null shows the slot as empty, and label_pet isn't touched then.
    this.ui.ctrl.showPet.setPage(!!pet);
    if (pet) this.ui.label_pet.init(pet, false, false);
  }
}
