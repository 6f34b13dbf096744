/*
 * Draws the monthly sign-in from a single list of gifts, in which entries with a low `Idx` are the
 * days and later ones are boxes for a total number of signed days. `showGifts` splits the list,
 * counts the claimed days and derives the state and the bar of each box from that count. A tap on
 * a day claims it, while a tap on a box either claims it or previews its contents.
 */
import type { BackActCommItem, RewardItem, S2C_BackActCommGetInfo } from '@proto';
import { SIGN_IN_CALENDAR_DAYS } from '@/config/queries/activities.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { parts } from '@/platform/ui/index.ts';
import { BaseVT } from '@/ui/cells/item-cell.ts';
import { RewardPreviewKind } from '@/ui/common/reward-preview.ts';
import { openWindow, Win } from '@/ui/index.ts';
import { ActivityPage } from './page.ts';

/** Error handling for a claim: shows no error for a day that can't be claimed now, because the day's cell shows that already. */
export const quietOptions = { isExpected: (code: number): boolean => code === ErrorCode.Err_Param };

/** The monthly sign-in: a gift for each day, and boxes for a total number of days. */
export class UI_每月签到_主界面 extends Win('活动/每月签到_主界面', ActivityPage) {
  override onAwake(): void {
    this.ui.loader_banner.url = UrlConst.BigPic_每月签到banner;
  }

  protected override showGifts({ Items, Param }: S2C_BackActCommGetInfo): void {
    // The number of signed days isn't sent separately; it is the number of day entries that are
    // already claimed.
    const { ui } = this, days = Items.filter(({ Idx }) => Idx < SIGN_IN_CALENDAR_DAYS), signedDays = days.filter(({ Isget }) => Isget).length;
    ui.list.fill(days, (row, day) => {
      row.init(day.Items[0]!, day.Condition, day.Idx === Number(Param) && !day.Isget);
      parts(row).ctrl.isGet.setPage(day.Isget);
      row.setClick(() => this.claim(day, this.type, quietOptions));
    });
    const boxes = Items.filter(({ Idx, Param1, Condition }) => Idx >= SIGN_IN_CALENDAR_DAYS && Param1 < Condition), next = boxes.find(({ Isget, Condition }) => !Isget && Condition > Number(Param));
    ui.txt_total.visible = !!next;
    if (next) ui.txt_total.setVars({ day: next.Condition });
    ui.list_box.fill(boxes, (box, gift, i) => {
      const { bar, ctrl } = parts(box), before = boxes[i - 1]?.Condition ?? 0;
      box.title = `${gift.Condition}天`;
      // A claimed box gets page 2 even though its days are reached too, so `Isget` is tested
      // first.
      ctrl.state.setPage(gift.Isget ? 2 : signedDays >= gift.Condition ? 1 : 0);
      // Each bar covers only the stretch since the box before it, which requires boxes in
      // ascending order of `Condition`. With boxes at 3 and 7 days and 5 signed days, the second
      // bar shows 2 of 4. With 2 signed days the difference is -1, and `Math.max` makes it 0.
      bar.max = gift.Condition - before;
      bar.value = Math.max(0, signedDays - before);
      box.setClick(() => this.openBox(gift, signedDays));
    });
  }
  private openBox(gift: BackActCommItem, signedDays: number): void {
    if (signedDays < gift.Condition) openWindow('UI_任务_累计完成奖励', RewardPreviewKind.每月签到奖励, gift.Items, signedDays, gift.Condition);
    else this.claim(gift);
  }

  protected override hasClaimableGift({ Items, Param }: S2C_BackActCommGetInfo): boolean {
    // The same test marks a day as claimable in `showGifts`. Keep both in step, or the red point
    // and the calendar will differ.
    return Items.some(({ Idx, Isget }) => Idx === Number(Param) && !Isget);
  }
}

export class VT_每月签到_listitem extends BaseVT {
  private readonly ui = parts(this, '活动/每月签到_listitem');

  init({ ItemId, ItemNum }: RewardItem, day: number, canGet: boolean): void {
    const { item, txt_day, ctrl } = this.ui;
    item.initByIdNum(ItemId, ItemNum);
    item.ShowInfo(!canGet);
    ctrl.canGet.setPage(canGet);
    txt_day.text = String(day);
  }
}

/** Row with the box for a certain number of days, and what is in it. */
export class VT_额外奖励 extends BaseVT {
  private readonly ui = parts(this, '活动/额外奖励_listitem');
  private readonly MAX_RANK = 3;

  init({ Items, Isget, Condition }: BackActCommItem, rank: number): void {
    const { icon, txt_day, list } = this.ui, { ctrl } = parts(icon);
    // Ranks 1 to 3 have pages of their own; rank 4 and above share page 0.
    ctrl.rank.setPage(rank > this.MAX_RANK ? 0 : rank);
    ctrl.isGet.setPage(Isget);
    list.fill(Items, (cell, reward) => cell.Init(reward));
    txt_day.setVars({ day: Condition });
  }
}
