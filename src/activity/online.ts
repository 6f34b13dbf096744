/*
 * Shows the gifts for time spent online and counts down to the next one. The window isn't an
 * `ActivityPage`: it has one fixed activity type and requests it on each show. After a claim, and
 * when the countdown ends, it calls `onShow` again, so the cells are always drawn from a new
 * answer.
 */
import type { BackActCommItem, RewardItem, S2C_BackActCommGetInfo } from '@proto';
import { timeFormatMinSec } from '@/config/queries/formats.ts';
import { ActBackType } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts } from '@/platform/ui/index.ts';
import { requestActivity, claimGift } from '@/ui/activities.ts';
import { BaseVT } from '@/ui/cells/item-cell.ts';
import { countDown } from '@/ui/countdown.ts';
import { UIMgr, Win } from '@/ui/index.ts';

const ACTIVITY_TYPE = ActBackType.Act_Back_Type_OnlineAward;

/** Gifts for time spent in the game, one after the other. */
export class UI_在线奖励_主界面 extends Win('活动/在线奖励_主界面') {
  override onShow(): void {
    requestActivity(this, ACTIVITY_TYPE, (activity) => this.showGifts(activity));
  }
  private showGifts({ Items }: S2C_BackActCommGetInfo): void {
    // `Progress` is the number of seconds still to wait, so 0 means that the gift can be claimed.
    const { list, desc, time, ready, done } = this.ui, isClaimable = ({ Isget, Progress }: BackActCommItem) => !Isget && !Progress;
    ready.visible = Items.some(isClaimable);
    done.visible = Items.every(({ Isget }) => Isget);
    list.fill(Items, (cell, gift) => {
      const isReady = isClaimable(gift);
      cell.Init(gift.Items[0]!);
      parts(cell).ctrl.isGet.setPage(gift.Isget);
      cell.showCanGet(isReady);
      cell.ShowInfo(!isReady);
      cell.setClick(() => this.claim(gift));
    });
    // `Condition` counts minutes here. A gift whose full time is still left is preferred, for
    // example 300 seconds for condition 5; otherwise the first gift with time left is taken, such
    // as 5 seconds for condition 1.
    const next = Items.find(({ Progress, Condition }) => Progress > 0 && Progress >= 60 * Condition) ?? Items.find(({ Progress }) => Progress > 0);
    desc.visible = !!next;
    countDown(this, next ? GameTimeMgr.getInstance().secondTime + next.Progress : 0, (left) => (time.text = left ? timeFormatMinSec(left) : ''), () => this.onShow());
  }

  private claim({ Idx }: BackActCommItem): void {
    claimGift(this, ACTIVITY_TYPE, Idx, (items) => {
      // `Idx` serves as the position of the cell, which fits as long as the gifts come in the
      // order of `Idx`, starting at 0.
      UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(this.ui.list.children[Idx] ?? null, items);
      this.onShow();
    });
  }
}

/** A row with several gifts. */
export class VT_活动_在线奖励 extends BaseVT {
  private readonly ui = parts(this, '活动/listitem_在线奖励');

  init(rewards: readonly RewardItem[]): void {
    this.ui.loader_bg.url = UrlConst.BigPic_在线奖励底框;
    this.ui.list.fill(rewards, (cell, { ItemId, ItemNum }) => cell.initByIdNum(ItemId, ItemNum));
  }
}
