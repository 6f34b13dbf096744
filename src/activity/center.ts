import type { S2C_RedPoint } from '@proto';
import { getActivity, getActivityName } from '@/config/queries/activities.ts';
import { ActBackType as Act, data } from '@/data/index.ts';
import { GameEventType } from '@/framework/events.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { NetId } from '@/net/net-regist.ts';
import { parts } from '@/platform/ui/index.ts';
import { clearUIQueue, UIQueueName, Win } from '@/ui/index.ts';
import { openWindowInQueue } from '@/ui/navigation/navigate.ts';
import { FullWin } from '@/ui/windows/full-win.ts';
import { bindArrows } from './arrows.ts';
import { giftListBanners, giftListPages } from './lists.ts';

/** Key: activity type; value: window of its page. Pages lie in the centre's layer, so that windows opened from them aren't covered. */
const pages: Record<number, string> = {
  ...giftListPages,
  [Act.Act_Back_Type_每月签到]: 'UI_每月签到_主界面',
  [Act.Act_Back_Type_7天签到]: 'UI_7天签到_主界面',
  [Act.Act_Back_Type_嘉年华]: 'UI_嘉年华_主界面',
  [Act.Act_Back_Type_一元购]: 'UI_一元购_主界面',
  [Act.Act_Back_Type_成长基金]: 'UI_成长基金_主界面',
  [Act.Act_Back_Type_开服礼包]: 'UI_开服礼包_主界面',
  [Act.Act_Back_Type_特权卡]: 'UI_特权卡_主界面',
  [Act.Act_Back_Type_命运之轮]: 'UI_命运之轮_主界面',
  [Act.Act_Back_Type_OnlineAward]: 'UI_在线奖励_主界面',
  [Act.Act_Back_Type_首充]: 'UI_新首充_主界面',
};

/** Big pictures of the pages. They stay loaded while the player changes pages, and are freed when the centre closes. */
const pagePictures = [
  ...giftListBanners, UrlConst.BigPic_每月签到banner, UrlConst.BigPic_嘉年华banner, UrlConst.BigPic_一元购背景, UrlConst.BigPic_一元购精灵, UrlConst.BigPic_一元购banner, UrlConst.BigPic_成长基金banner,
  UrlConst.BigPic_成长基金文字, UrlConst.BigPic_璃囊基金, UrlConst.BigPic_开服礼包背景, UrlConst.BigPic_开服礼包文字, UrlConst.BigPic_开服礼包文字2, UrlConst.BigPic_单笔充值文字, UrlConst.BigPic_累计消耗文字, UrlConst.BigPic_活动中心,
  UrlConst.BigPic_命运之轮banner, UrlConst.BigPic_命运之轮背景, UrlConst.BigPic_命运之轮背景2, UrlConst.BigPic_命运之轮转盘背景, UrlConst.BigPic_命运之轮转盘中心,
  UrlConst.BigPic_特权卡背景, UrlConst.BigPic_特权卡周卡, UrlConst.BigPic_特权卡月卡, UrlConst.BigPic_特权卡终身,
];

/** Lists all running activities and shows the page of the chosen one. */
export class UI_活动中心_主界面 extends Win('活动/活动中心_主界面', FullWin, { loader_bg: UrlConst.BigPic_活动中心背景 }) {
  override dependencies = ['item', 'petsprites', 'comm'];
  override configRes = ['activity_name', 'drop', 'merge'];
  /** Types of the listed activities. The welcome gift ends when it is claimed, but stays in the list until the activities change. */
  private entries: readonly number[] = [];
  private openedType = 0;
  /** Types of the activities whose red points are hidden, because the player has opened them since the activities changed. */
  private readonly seenTypes = new Set<number>();
  private updateArrows: () => void;

  override onAwake(): void {
    super.onAwake();
    const { btn_left, btn_right, list } = this.ui;
    list.setVirtual();
    this.updateArrows = bindArrows(this, list, { back: btn_left, forward: btn_right });
    this.listen(GameEventType.Act_StatusListUpdate, this.onActivitiesChange);
    this.listen(`NetIn:${NetId.S2C_RedPoint}`, this.onNewRedPoint);
  }

  override onShow(type = 0): void {
    const { list } = this.ui;
    this.updateEntries();
    this.openPage(type || this.entries[0]!);
    this.follow(this.showList);
    if (list.selectedIndex >= 0) list.scrollToView(list.selectedIndex);
  }
  private updateEntries(): void {
    const { activity } = data(), sortOf = (type: number) => getActivity(type)?.Sort ?? 0;
    this.entries = [...activity.getAllActivityCenterData().map(({ ActType }) => ActType).sort((a, b) => sortOf(a) - sortOf(b)), Act.Act_Back_Type_特权卡];
  }
  private showList(): void {
    const { activity } = data(), { list } = this.ui, { entries } = this;
    list.fill(entries, (entry, type, i) => {
      entry.title = getActivityName(type) ?? '';
      entry.icon = activity.getIconByType(type);
      parts(parts(entry).redPoint).ctrl.ctrl_show.setPage(activity.getActIsRed(type) && !this.seenTypes.has(type));
      entry.setClick(() => {
        list.scrollToView(i, true);
        this.openPage(type);
        this.showList();
      });
    });
    list.selectedIndex = entries.indexOf(this.openedType);
    this.updateArrows();
  }

  /** The open page stays and refreshes itself, unless its activity has ended: a dialog or an ad may belong to it. */
  private onActivitiesChange(): void {
    this.updateEntries();
    this.seenTypes.clear();
    this.seenTypes.add(this.openedType);
    if (this.openedType !== Act.Act_Back_Type_特权卡 && !data().activity.getActStateByType(this.openedType)) this.onShow();
  }

  private openPage(type: number): void {
    this.openedType = type;
    this.seenTypes.add(type);
    clearUIQueue(UIQueueName.活动, true);
    const page = pages[type];
    if (page) openWindowInQueue(page, UIQueueName.活动, type);
  }
  /** Shows a red point that arrives while the window is open: on a new day, or when a purchase on one page has earned a gift on another. */
  private onNewRedPoint({ Index }: S2C_RedPoint): void {
    if (Index !== this.openedType) this.seenTypes.delete(Index);
  }

  override onDestroy(): void {
    super.onDestroy();
    clearUIQueue(UIQueueName.活动, true);
    for (const picture of pagePictures) ResMgr.getInstance().clearBigTexture(picture);
  }
}
