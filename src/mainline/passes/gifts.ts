/*
 * Fills the window with the gifts for passed levels and with the heads of the leading players. The
 * two halves load independently: the gift list is drawn once the activity data has been requested
 * and received, the heads when the ranking arrives. A claim sends the gift's `Idx`, shows the
 * items received and then refreshes the activity.
 */
import type { BackActCommItem } from '@proto';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { ActBackType, data } from '@/data/index.ts';
import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { LoadType } from '@/framework/resources/res-info.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts } from '@/platform/ui/index.ts';
import { requestActivity, claimGift, refreshActivity } from '@/ui/activities.ts';
import { openWindow, UIMgr, Win } from '@/ui/index.ts';

const ACTIVITY_TYPE = ActBackType.Act_Back_Type_通关奖励;
const TOP_PLAYER_COUNT = 3;

/** Gifts for passed levels, and the three players who have come furthest. */
export class UI_战斗_通关奖励 extends Win('战斗/战斗_通关奖励') {
  override otherPreloadUrls = new LoadGruopInfo().add(UrlConst.BigPic_tongguan, LoadType.IMAGE);

  override onAwake(): void {
    super.onAwake();
    const { loader_bg, btn_rank, btn_reward, list_item } = this.ui;
    list_item.setVirtual();
    loader_bg.url = UrlConst.BigPic_tongguan;
    btn_rank.onClick(this, () => openWindow('UI_战斗_通关奖励_排行榜'));
    btn_reward.onClick(this, () => openWindow('UI_战斗_通关奖励_排行榜奖励'));
  }
  override onShow(): void {
    requestActivity(this, ACTIVITY_TYPE, () => this.follow(this.showGifts));
    const { ctrl, first, second, third } = this.ui;
    data().rankData.getMainPassRankData(({ PlayerList }) => {
      // The ranking may arrive after the view has gone.
      if (!this.view) return;
      ctrl.rank.setPage(Math.min(TOP_PLAYER_COUNT, PlayerList.length));
      // With fewer than three ranked players, the remaining heads are given `undefined`.
      [first, second, third].forEach((head, i) => head.RefreshByRankPlayerInfo(PlayerList[i], true));
    });
  }

  private showGifts(): void {
    const gifts = data().activity.getDetail(ACTIVITY_TYPE)?.Items ?? [];
    // Unclaimed gifts come first, then lower levels. Gifts (claimed, level 5), (open, 20), (open,
    // 10) are listed as 10, 20, 5. `toSorted` leaves the array in the shared data in its own
    // order.
    this.ui.list_item.fill(gifts.toSorted((a, b) => a.Isget - b.Isget || a.Condition - b.Condition), (row, gift) => {
      const { ctrl, txt_addr, list_item, btn_get } = parts(row);
      // 2 is claimed, 1 is passed and ready to claim, 0 is not passed yet.
      ctrl.state.setPage(gift.Isget ? 2 : data().hangupData.hasPassed(gift.Condition) ? 1 : 0);
      txt_addr.setVars({ addr: getMainLevel(gift.Condition)?.MapName ?? '' });
      list_item.fill(gift.Items, (cell, item) => cell.Init(item));
      btn_get.setClick(() => this.claim(gift));
    });
  }
  private claim({ Idx }: BackActCommItem): void {
    claimGift(this, ACTIVITY_TYPE, Idx, (items) => {
      UIMgr.getInstance().showRewardItemsPopup(items);
      refreshActivity(ACTIVITY_TYPE);
    });
  }
}
