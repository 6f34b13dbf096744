/*
 * Shows a row of day tabs, the tasks of the selected day and a second list of gifts for finished
 * tasks overall. Tasks and total gifts are two activities with separate details, so each is
 * requested and claimed under its own type. When details arrive, `showGifts` redraws everything
 * from them and keeps the day that the player has selected. A task's `Condition` is its day,
 * whereas a total gift's `Condition` is the number of tasks needed.
 */
import type { BackActCommItem, S2C_BackActCommGetInfo } from '@proto';
import { CARNIVAL_TASKS_PER_DAY } from '@/config/queries/activities.ts';
import { ActBackType, data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts } from '@/platform/ui/index.ts';
import { BaseVT } from '@/ui/cells/item-cell.ts';
import { Win } from '@/ui/index.ts';
import { bindArrows } from './arrows.ts';
import { TierState } from './gift-row.ts';
import { ActivityPage } from './page.ts';

const TOTAL_GIFTS_TYPE = ActBackType.Act_Back_Type_嘉年华礼包;
const DAY_MS = 86_400_000;
/**
 * For a task, any progress above 0 means finished. Total gifts need the comparison in
 * `hasClaimableGift` instead.
 */
const isClaimable = ({ Progress, Isget }: BackActCommItem) => Progress > 0 && !Isget;

/** Tasks for each of a new player's first days, and gifts for the total number of finished tasks. */
export class UI_嘉年华_主界面 extends Win('活动/嘉年华_主界面', ActivityPage) {
  /**
   * 0 until the first details are shown; `showDay` then sets it.
   */
  private selectedDay = 0;
  private updateArrows: () => void;

  override onAwake(): void {
    const { loader_banner, btn_right, list_day, list } = this.ui;
    list.setVirtual();
    loader_banner.url = UrlConst.BigPic_嘉年华banner;
    this.updateArrows = bindArrows(this, list_day, { forward: btn_right });
  }
  override onShow(type?: number): void {
    super.onShow(type);
    this.request(TOTAL_GIFTS_TYPE);
  }
  private get totalGifts(): BackActCommItem[] {
    return data().activity.getDetail(TOTAL_GIFTS_TYPE)?.Items ?? [];
  }

  /** Number of the current day, from 1 to `days`. If the carnival has begun at 10:30, each new day begins at 00:30. */
  private getCurrentDay(days: number): number {
    // `setHours(0)` keeps the minutes. With a start on 3 June at 10:30, `begin` is 00:30 that day:
    // 5 June 00:10 is still day 2, and 00:30 starts day 3. Without a known start time the result
    // is `days`, which unlocks all tabs.
    const begin = new Date((data().activity.getActStateByType(this.type)?.StartTime ?? 0) * 1000).setHours(0);
    return Math.min(days, Math.floor((GameTimeMgr.getInstance().ServerTime - begin) / DAY_MS) + 1);
  }
  protected override showGifts({ Items }: S2C_BackActCommGetInfo): void {
    // Takes the number of days from the last item, so the items must arrive with the highest day
    // at the end.
    const { list_day, ctrl: { showTime }, txt_time } = this.ui, days = Items.at(-1)?.Condition ?? 0, today = this.getCurrentDay(days);
    this.showDates(showTime, txt_time);
    this.showTotalGifts();
    list_day.fill(Array.from({ length: days }, (_, i) => i + 1), (tab, day) => {
      const { title, redPoint, ctrl } = parts(tab);
      title.setVars({ day });
      ctrl.lock.setPage(day > today);
      tab.enabled = day <= today;
      parts(redPoint).ctrl.ctrl_show.setPage(Items.some((task) => task.Condition === day && isClaimable(task)));
      tab.setClick(() => this.showDay(day, Items));
    });
    this.updateArrows();
    // Scrolls only on the first display, so that a refresh doesn't move the tabs under the
    // player's finger.
    if (!this.selectedDay) list_day.scrollToView(today - 1);
    this.showDay(this.selectedDay || today, Items);
  }

  private showDay(day: number, items: readonly BackActCommItem[]): void {
    this.selectedDay = day;
    this.ui.list_day.selectedIndex = day - 1;
    // Unclaimed tasks come first, and among them finished ones. `filter` makes a new array, so
    // sorting leaves the received items alone.
    const tasks = items.filter(({ Condition }) => Condition === day).sort((a, b) => a.Isget - b.Isget || b.Progress - a.Progress);
    this.ui.list.fill(tasks, (row, task) => {
      row.init(task.Items, day, this.type, task.Idx % CARNIVAL_TASKS_PER_DAY);
      row.setState(task.Isget ? TierState.TAKEN : task.Progress > 0 ? TierState.READY : TierState.WAITS, () => this.claim(task));
    });
  }
  private showTotalGifts(): void {
    // The last gift's `Progress` serves as the count of finished tasks for the whole list.
    const { txt_task_count, list_task_count } = this.ui, { totalGifts: gifts } = this, done = gifts.at(-1)?.Progress ?? 0;
    txt_task_count.setVars({ count: done });
    list_task_count.fill(gifts, (cell, gift) => {
      const [reward] = gift.Items;
      cell.init(reward!.ItemId, reward!.ItemNum, gift.Condition, gift.Isget, done);
      cell.setClick(() => this.claim(gift, TOTAL_GIFTS_TYPE));
    });
  }

  protected override hasClaimableGift({ Items }: S2C_BackActCommGetInfo): boolean {
    const { totalGifts } = this, done = totalGifts.at(-1)?.Progress ?? 0;
    // Also true while the total gifts are unknown or empty. With 12 tasks done, an unclaimed gift
    // that needs 10 counts, one that needs 15 doesn't.
    return !totalGifts.length || Items.some(isClaimable) || totalGifts.some(({ Isget, Condition }) => !Isget && done >= Condition);
  }
}

export class VT_嘉年华累计任务_listitem extends BaseVT {
  private readonly ui = parts(this, '活动/活动_嘉年华累计任务_listitem');

  init(itemId: number, count: number, needed: number, isGet: number, finished: number): void {
    const { item, ctrl } = this.ui, isReady = !isGet && finished >= needed;
    item.initByIdNum(itemId, count);
    item.ShowInfo(!isReady);
    this.title = String(needed);
    // Page 2: taken; 1: ready; 0: more tasks needed. Taken wins, even though `finished` still
    // reaches `needed`.
    ctrl.isGet.setPage(isGet ? 2 : isReady ? 1 : 0);
  }
}
