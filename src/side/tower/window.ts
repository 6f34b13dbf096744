/*
 * Lists the visible floors and leads to the ranking, the shop, the treasure boxes and the purchase
 * of tickets. `onShow` follows the data with three separate methods, for floors, ticket time and
 * red dot. `getVisibleFloors` decides which floors appear and where the list should stand, while
 * each row works out its own look.
 */
import { GetSkyTowerRankingTable, GetSkyTowerTable } from '@/config/index.ts';
import { AdType, ShopType } from '@/config/enums.ts';
import { data } from '@/data/index.ts';
import { FeatureRedPointIndex } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { FullWin, openWindow, RedPointConst, RedPointSystem, Win } from '@/ui/index.ts';
import { showTimeLeft } from '@/ui/countdown.ts';
import { getVisibleFloors } from './floors.ts';
import { fetchBoxes } from './red-points.ts';

/** The floors of the sky tower, the highest on top. */
export class UI_爬塔_主界面 extends Win('爬塔/爬塔_主界面', FullWin, { bg: UrlConst.BigPic_爬塔 }) {
  override dependencies = ['item', 'comm'];
  override configRes = ['item', 'pet', 'pettype', 'skyTower', 'boxListUnlock', 'openBoxWithDiamond', 'skyTowerMonsters', 'skyTowerConfig', 'skyTowerRanking'];
  /** The floor to which the list has scrolled by itself. */
  private topFloor = 0;

  override onAwake(): void {
    super.onAwake();
    const { list, btn_rank, btn_mibao, btn_shop } = this.ui;
    list.setVirtual();
    const showPrizes = () => openWindow('UI_通用_排行榜奖励预览', GetSkyTowerRankingTable().Get_serverRange(0) ?? []);
    // The ranking opens once its data has arrived, and gets `showPrizes` as the action for its
    // reward preview.
    btn_rank.onClick(this, () => data().rankData.getSkyTowerSingleRankData((board) => openWindow('UI_通用_排行榜弹窗', board, showPrizes)));
    btn_shop.onClick(this, () => openWindow('UI_商店_主界面', ShopType.爬塔商店));
    // The window for boxes shows nothing without its data, so it is opened from the callback of
    // the request.
    btn_mibao.onClick(this, () => data().skyTowerData.getSkyTowerBoxData(() => openWindow('UI_爬塔_秘宝')));
    this.labelListShowAdd(true, () => openWindow('UI_通用_广告购买弹窗', AdType.爬塔券, ItemId.爬塔入场券));
    data().activity.removeRedPoint(FeatureRedPointIndex.TOWER);
  }
  override getExplainKey = () => '天空之塔';

  override onShow(): void {
    // No floor has the number 0, so the first `showFloors` after opening finds a difference and
    // scrolls.
    this.topFloor = 0;
    this.follow(this.showFloors);
    this.follow(this.showTicketTime);
    this.follow(this.showBoxRedPoint);
    // Requests fresh box data, on which the red dot of the box button depends.
    fetchBoxes();
  }
  private showFloors(): void {
    const info = data().skyTowerData.skyTowerInfo, { list } = this.ui;
    if (!info) return;
    const { rowCount, firstLockedFloor, nextBossFloor, topFloor } = getVisibleFloors(info, GetSkyTowerTable().all());
    // Counts down, so that the highest floor comes first. With 23 rows, floor 23 has index 0 and
    // floor 14 has index 9, which is the same `rowCount - floor` that the scrolling below uses.
    list.fill(Array.from({ length: rowCount }, (_, i) => rowCount - i), (row, floor) => row.refreshBySkyLevel(floor, firstLockedFloor, nextBossFloor));
    // Scrolls when the window opens and after each victory. Otherwise the list stays where the player has scrolled to.
    if (topFloor !== this.topFloor) list.scrollToView(rowCount - topFloor, false, true);
    this.topFloor = topFloor;
  }
  private showBoxRedPoint(): void {
    RedPointSystem.setRedPoint(this.ui.btn_mibao, RedPointConst.TOWER_BTN);
  }
  /** Players who have reached the top need no more tickets. */
  private showTicketTime(): void {
    // The defaults cover the time before the tower data is loaded: no floor passed and no ticket
    // on its way.
    const { txt_top, txt_timeCount } = this.ui, { CurPassFloor = 0, TicketNextUpdateTime = 0 } = data().skyTowerData.skyTowerInfo ?? {};
    // Compares a floor number with the number of rows, which relies on floors being numbered from
    // 1 without gaps.
    txt_top.visible = CurPassFloor >= GetSkyTowerTable().all().length;
    // At the top, 0 is passed in place of the time of the next ticket.
    showTimeLeft(txt_timeCount, txt_top.visible ? 0 : TicketNextUpdateTime);
  }
}
