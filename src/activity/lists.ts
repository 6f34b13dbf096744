/*
 * Shows the activities that are plain lists of gifts, using two windows for eight activity types.
 * A table gives each type its window, its banner and the test for a reached gift, so an activity
 * of this kind differs from the others only in its entry there. The windows set the type in
 * `onShow`, and once the answer has arrived `showGifts` passes their parts to the shared `fill`.
 * The row states and the red point rest on the same claimable test, so they can't disagree.
 */
import type { BackActCommItem, S2C_BackActCommGetInfo } from '@proto';
import { getActivity } from '@/config/queries/activities.ts';
import { getExplain } from '@/config/queries/texts.ts';
import { ActBackType, data } from '@/data/index.ts';
import { GameEventType } from '@/framework/events.ts';
import { UrlConst } from '@/framework/url-const.ts';
import type { Controller, Parts } from '@/platform/ui/index.ts';
import { UIQueueName, Win } from '@/ui/index.ts';
import { openWindowInQueue } from '@/ui/navigation/navigate.ts';
import { TierState } from './gift-row.ts';
import { ActivityPage } from './page.ts';

interface GiftList {
  /** `UI_投球有礼_主界面` also has a sentence that explains how to earn the gifts. */
  page: 'UI_每日登陆_主界面' | 'UI_投球有礼_主界面';
  banner: string;
  /**
   * Tells only whether the condition is met. A claimed gift can still count as reached, so
   * `isClaimable` checks `Isget` as well.
   */
  isReached(gift: BackActCommItem, activity: S2C_BackActCommGetInfo): boolean;
  /** Whether gifts that aren't reached yet have a button that leads to buying crystals. */
  sells?: boolean;
}
const hasEnoughProgress = ({ Progress, Condition }: BackActCommItem) => Progress >= Condition;
const player = () => data().playerData;

const giftLists: Record<number, GiftList> = {
  [ActBackType.Act_Back_Type_DailySign]: { page: 'UI_每日登陆_主界面', banner: UrlConst.BigPic_每日登陆banner, isReached: ({ Idx }, { Param }) => Idx === Number(Param) },
  [ActBackType.Act_Back_Type_等级礼包]: { page: 'UI_每日登陆_主界面', banner: UrlConst.BigPic_等级礼包banner, isReached: ({ Condition }) => player().Lv >= Condition },
  [ActBackType.Act_Back_Type_OneRechage]: { page: 'UI_每日登陆_主界面', banner: UrlConst.BigPic_单笔充值banner, isReached: ({ Progress }) => Progress > 0, sells: true },
  [ActBackType.Act_Back_Type_TotalRecharge]: { page: 'UI_每日登陆_主界面', banner: UrlConst.BigPic_累计充值banner, isReached: hasEnoughProgress, sells: true },
  [ActBackType.Act_Back_Type_累计消耗]: { page: 'UI_每日登陆_主界面', banner: UrlConst.BigPic_累计消耗banner, isReached: hasEnoughProgress },
  [ActBackType.Act_Back_Type_通关奖励]: { page: 'UI_投球有礼_主界面', banner: UrlConst.BigPic_通关奖励banner, isReached: ({ Condition }) => data().hangupData.hasPassed(Condition) },
  [ActBackType.Act_Back_Type_投球有礼]: { page: 'UI_投球有礼_主界面', banner: UrlConst.BigPic_捕捉消耗banner, isReached: hasEnoughProgress },
  [ActBackType.Act_Back_Type_十连福利]: { page: 'UI_投球有礼_主界面', banner: UrlConst.BigPic_十连福利banner, isReached: hasEnoughProgress },
};
export const giftListPages = Object.fromEntries(Object.entries(giftLists).map(([type, { page }]) => [type, page]));
export const giftListBanners = Object.values(giftLists).map(({ banner }) => banner);

/** Sorts gifts: those with progress first, then those without, claimed ones last. */
export function compareByUrgency(a: BackActCommItem, b: BackActCommItem): number {
  const taken = a.Isget - b.Isget, lower = a.Condition - b.Condition;
  // Among unclaimed gifts, equal signs mean that both have progress or neither has, and the lower
  // condition goes first. With progress 0 for condition 10 and progress 4 for condition 30, the
  // signs differ and the second gift wins, because 4 - 0 puts it ahead.
  if (Math.sign(a.Progress) === Math.sign(b.Progress)) return taken || lower;
  return taken || (a.Isget ? lower : b.Progress - a.Progress);
}

/** Base of the two windows that show a plain list of gifts. `giftLists` contains the activities that use them. */
class GiftPage extends ActivityPage {
  /**
   * Looked up on each access because `type` can change whenever the window is shown. The type must
   * be a key of `giftLists`, or reading `banner` from the result throws.
   */
  private get list(): GiftList {
    return giftLists[this.type]!;
  }
  /**
   * An arrow function, so that `Items.some` can take it directly without losing `this`. It needs
   * the activity's details to be present, which holds for both callers: the base class draws and
   * checks the red point only when they are.
   */
  private readonly isClaimable = (gift: BackActCommItem): boolean => !gift.Isget && this.list.isReached(gift, this.activity!);

  protected get banner(): string {
    return this.list.banner;
  }
  protected fill({ ctrl, txt_time, list: rows }: Pick<Parts<'活动/投球有礼_主界面'>, 'txt_time' | 'list'> & { ctrl: { showTime: Controller } }): void {
    const { activity, type, list } = this;
    this.showDates(ctrl.showTime, txt_time);
    // `toSorted` returns a new array, so the stored activity keeps the order in which its gifts
    // came.
    rows.fill(activity!.Items.toSorted(compareByUrgency), (row, gift) => {
      row.init(gift.Items, type === ActBackType.Act_Back_Type_DailySign ? gift.Param1 : gift.Condition, type);
      row.setProgress(gift.Progress, gift.Condition);
      // The order of the tests matters: a claimed gift may also be reached, and a reached one may
      // belong to a selling activity. With progress 3 of 10, a gift shows `BUY` if the list sells
      // and `WAITS` otherwise.
      const state = gift.Isget ? TierState.TAKEN : this.isClaimable(gift) ? TierState.READY : list.sells ? TierState.BUY : TierState.WAITS;
      row.setState(state, () => this.claim(gift), () => openWindowInQueue('UI_通用_充值界面', UIQueueName.活动));
    });
  }
  protected override hasClaimableGift({ Items }: S2C_BackActCommGetInfo): boolean {
    return Items.some(this.isClaimable);
  }
}

export class UI_每日登陆_主界面 extends Win('活动/每日登陆_主界面', GiftPage) {
  override onAwake(): void {
    super.onAwake();
    // Some gifts are for levels of the player.
    this.listen(GameEventType.PLAYER_UPDATED_SHOW_END, () => this.onShow());
  }
  override onShow(type?: number): void {
    // Must come first, because it stores the type that `banner` and the two flags read. Without an
    // argument the current type stays.
    super.onShow(type);
    const { ui } = this, isSpending = this.type === ActBackType.Act_Back_Type_累计消耗, isSingle = this.type === ActBackType.Act_Back_Type_OneRechage;
    ui.loader_banner.url = this.banner;
    // Set on every show, in both directions, because one window serves several types and would
    // otherwise keep the picture of the type before.
    ui.loader_title.visible = isSpending;
    ui.loader_2.visible = isSingle;
    if (isSpending) ui.loader_title.url = UrlConst.BigPic_累计消耗文字;
    if (isSingle) ui.loader_2.url = UrlConst.BigPic_单笔充值文字;
  }
  protected override showGifts(): void {
    this.fill(this.ui);
  }
}

/** A list of gifts with a sentence that explains how to earn them. */
export class UI_投球有礼_主界面 extends Win('活动/投球有礼_主界面', GiftPage) {
  override configRes = ['explain', 'activity_name'];

  override onShow(type?: number): void {
    super.onShow(type);
    this.ui.loader_banner.url = this.banner;
    this.ui.txt_desc.text = getExplain(getActivity(this.type)?.Activity_name ?? '')?.[0]?.Text ?? '';
  }
  protected override showGifts(): void {
    this.fill(this.ui);
  }
}
