import { S2C_BackActCommStatus, type S2C_RedPoint } from '@proto';
import { getActivity, getActivityName } from '@/config/queries/activities.ts';
import { ActBackType as Act, data } from '@/data/index.ts';
import { GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { NetId } from '@/net/net-regist.ts';
import { parts } from '@/platform/ui/index.ts';
import { clearUIQueue, getWindow, UIQueueName, Win } from '@/ui/index.ts';
import { openWindowInQueue } from '@/ui/navigation/navigate.ts';
import { FullWin } from '@/ui/windows/full-win.ts';
import { bindArrows } from './arrows.ts';
import { giftListBanners, giftListPages } from './lists.ts';

const PRIVILEGE_CARDS = S2C_BackActCommStatus.create({ ActType: Act.Act_Back_Type_特权卡, ActName: '特权礼包' });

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
  private entries: S2C_BackActCommStatus[] = [];
  private openedType = 0;
  /** Types of the activities whose red points are hidden, because the player has opened them since the list was filled. */
  private readonly seenTypes = new Set<number>();
  private updateArrows: () => void;

  override onAwake(): void {
    super.onAwake();
    const { btn_left, btn_right, list } = this.ui;
    list.setVirtual();
    this.updateArrows = bindArrows(this, list, { back: btn_left, forward: btn_right });
    this.listen(GameEventType.Act_StatusListUpdate, this.refreshList);
    this.listen(GameEventType.Act_RedPointUpdate, this.clearRedPoint);
    this.listen(`NetIn:${NetId.S2C_RedPoint}`, this.onNewRedPoint);
  }

  override onShow(type = 0): void {
    const { list } = this.ui, typeToOpen = this.fillList(type);
    if (list.selectedIndex >= 0) list.scrollToView(list.selectedIndex);
    this.openPage(typeToOpen);
  }
  /** Lists the activities, selects the one of this type, or else the first one, and returns its type. */
  private fillList(type: number): number {
    const { activity } = data(), { list } = this.ui;
    const sortOf = ({ ActType }: S2C_BackActCommStatus) => getActivity(ActType)?.Sort ?? 0;
    this.entries = [...activity.getAllActivityCenterData().sort((a, b) => sortOf(a) - sortOf(b)), PRIVILEGE_CARDS];
    const typeToOpen = type || this.entries[0]!.ActType, chosen = this.entries.findIndex(({ ActType }) => ActType === typeToOpen);
    this.seenTypes.clear();
    this.seenTypes.add(typeToOpen);
    list.fill(this.entries, (entry, { ActType }, i) => {
      const isRed = activity.getActIsRed(ActType) || (ActType === PRIVILEGE_CARDS.ActType && activity.checkPrivilegeCardReward());
      entry.title = getActivityName(ActType) ?? '';
      entry.icon = activity.getIconByType(ActType);
      parts(parts(entry).redPoint).ctrl.ctrl_show.setPage(isRed && !this.seenTypes.has(ActType));
      entry.setClick(() => {
        list.scrollToView(i, true);
        this.clearRedPoint(ActType);
        this.openPage(ActType);
      });
    });
    list.selectedIndex = chosen;
    this.updateArrows();
    return typeToOpen;
  }

  /** Refills the list. The open page stays and refreshes itself, unless its activity has ended: a dialog or an ad may belong to it. */
  private refreshList(): void {
    const { openedType } = this, isRunning = openedType === PRIVILEGE_CARDS.ActType || !!data().activity.getActStateByType(openedType);
    if (isRunning) this.fillList(openedType);
    else this.onShow();
  }

  private openPage(type: number): void {
    this.openedType = type;
    clearUIQueue(UIQueueName.活动, true);
    const page = pages[type];
    if (page) openWindowInQueue(page, UIQueueName.活动, type);
  }
  /** Shows a red point that arrives while the window is open: on a new day, or when a purchase on one page has earned a gift on another. */
  private onNewRedPoint({ Index }: S2C_RedPoint): void {
    if (Index !== this.openedType) this.seenTypes.delete(Index);
    this.ui.list.refresh();
  }
  private clearRedPoint(type: number): void {
    this.seenTypes.add(type);
    this.ui.list.refresh();
  }

  override onDestroy(): void {
    super.onDestroy();
    clearUIQueue(UIQueueName.活动, true);
    for (const picture of pagePictures) ResMgr.getInstance().clearBigTexture(picture);
    if (getWindow('UI_主城_主界面')) ListenerMgr.inst.event(ListenerType.RefreshActBtn);
  }
}
