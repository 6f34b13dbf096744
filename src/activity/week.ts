/*
 * Shows the seven-day gifts as rows, with the last day's rewards displayed once more on their own,
 * and claims the day that is tapped. Opening the window requests the activity's details. Once they
 * have arrived, `showDays` is handed to `follow` and draws from the stored data. A successful
 * claim runs `onShow` again, so the request and the drawing start over. `offeredDay` outlives
 * these redraws, which keeps the day after a claimed one waiting.
 */
import type { BackActCommItem, RewardItem } from '@proto';
import { isToday } from '@/data/shop/activity-data.ts';
import { ActBackType, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType } from '@/framework/events.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts } from '@/platform/ui/index.ts';
import { requestActivity, claimGift, formatActivityDates } from '@/ui/activities.ts';
import { BaseVT } from '@/ui/cells/item-cell.ts';
import { setPetGif2Loader } from '@/ui/figures/index.ts';
import { BaseWin, UIMgr, Win } from '@/ui/index.ts';
import { quietOptions } from './month.ts';

const ACTIVITY_TYPE = ActBackType.Act_Back_Type_7天签到;
/**
 * Pages of the `isGet` controller in a row, passed on by `setState`.
 */
const [WAITS, READY, TAKEN] = [0, 1, 2];

/** Daily gifts for a new player's first seven days. */
export class UI_7天签到_主界面 extends Win('活动/7天签到_主界面', BaseWin, { loader_bg: UrlConst.BigPic_7天签到背景, loader_title: UrlConst.BigPic_7天签到标题, loader_banner: UrlConst.BigPic_7天签到banner }) {
  override defaultSize = false;
  override dependencies = ['comm', 'item'];
  /** `Idx` of the day that this window has offered. After it is claimed, the next day can't be claimed before midnight. */
  private offeredDay: number | null = null;

  override onAwake(): void {
    super.onAwake();
    this.ui.btn_close.onClick(this, this.closeWin);
    // A new status list ends the offer, so the next drawing may pick another day.
    this.listen(GameEventType.Act_StatusListUpdate, () => (this.offeredDay = null));
  }
  override onShow(): void {
    const state = data().activity.getActStateByType(ACTIVITY_TYPE);
    this.ui.txt_time.text = state?.StartTime ? formatActivityDates(state) : ConfigHelper.getClientTip('永久');
    requestActivity(this, ACTIVITY_TYPE, () => this.follow(this.showDays));
  }

  private showDays(): void {
    const { list, list_last, pet } = this.ui, { Items = [] } = data().activity.getDetail(ACTIVITY_TYPE) ?? {}, last = Items.at(-1);
    list.fill(Items, (row, day) => this.showDay(row, day));
    // With no items there is no last day, so its rewards and the pet stay as they are.
    if (!last) return;
    list_last.fill(last.Items, (cell, reward) => {
      cell.Init(reward);
      parts(cell).ctrl.isGet.setPage(last.Isget);
      cell.ShowInfo(!!last.Isget);
      // A null handler takes the click away once the gift has been claimed.
      cell.setClick(last.Isget ? null : () => this.claim(last));
    });
    if (last.Items[0]) setPetGif2Loader(pet, last.Items[0].ItemId, 2);
  }
  private showDay(row: VT_7天签到_listitem, day: BackActCommItem): void {
    row.init(day.Items[0]!, day.Condition);
    row.setClick(() => this.claim(day));
    // The first unclaimed row that gets as far as `??=` takes the offer, so the rows must be drawn
    // in order. If day 3 is offered and claimed, `offeredDay` keeps its `Idx`, day 4 doesn't match
    // and is drawn as WAITS. The `isToday` test comes first so that a day it rules out can't take
    // the offer.
    const isNext = !day.Isget && !isToday(day.Progress) && (this.offeredDay ??= day.Idx) === day.Idx;
    row.setState(day.Isget ? TAKEN : isNext ? READY : WAITS);
  }

  private claim({ Idx }: BackActCommItem): void {
    claimGift(this, ACTIVITY_TYPE, Idx, (items) => {
      UIMgr.getInstance().showRewardItemsPopup(items);
      this.onShow();
    }, { ...quietOptions, keep: () => data().activity.clearRedPoint(ACTIVITY_TYPE) });
  }
}

export class VT_7天签到_listitem extends BaseVT {
  private readonly ui = parts(this, '活动/listitem_7天签到');

  init({ ItemId, ItemNum }: RewardItem, day: number): void {
    this.ui.item.initByIdNum(ItemId, ItemNum);
    this.ui.item.ShowInfo(false);
    this.ui.day.setVars({ day });
  }
  setState(state: number): void {
    this.ui.ctrl.isGet.setPage(state);
  }
}
