/*
 * Lists the gifts for reaching certain levels and shows the three leading players. `refresh` asks
 * for the list and `show` stores and draws it; after a successful claim, `claim` goes through
 * `refresh` again instead of changing the row itself. `hasClaimed` carries the claim over to that
 * next `show`.
 */
import { type BackActCommItem, C2S_BackActCommGetAward, type S2C_BackActCommGetInfo, S2C_BackActCommGetAward } from '@proto';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { ActBackType, GameDataMgr } from '@/data/index.ts';
import { LoadGruopInfo } from '@/framework/load-group.ts';
import { LoadType } from '@/framework/res-info.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { parts } from '@/platform/ui/index.ts';
import { openWindow, UIMgr, Win } from '@/ui/index.ts';
import { hub } from '../seams.ts';

const TYPE = ActBackType.Act_Back_Type_通关奖励;
const BANNER = 'res/bigpic/tongguanjiangli.png';
const STATE = { ahead: 0, waits: 1, taken: 2 } as const;

/** One gift for each of some levels, and who has come furthest. */
export class UI_战斗_通关奖励 extends Win('战斗/战斗_通关奖励') {
  override otherPreloadUrls = new LoadGruopInfo().add(BANNER, LoadType.IMAGE);
  /** The main window's button tells the next gift: it looks again once the new list is here. */
  private hasClaimed = false;

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.loader_bg.icon = BANNER;
    ui.list_item.setVirtual();
    ui.btn_rank.onClick(this, () => openWindow('UI_战斗_通关奖励_排行榜'));
    ui.btn_reward.onClick(this, () => openWindow('UI_战斗_通关奖励_排行榜奖励'));
  }
  override onShow(): void {
    this.refresh();
    GameDataMgr.getInstance().rankData.getMainPassRankData(({ PlayerList }) => {
      if (!this.view) return;
      const { first, second, third, ctrl } = this.ui;
      // The page is the number of leaders, at most 3. With two players it is page 2, and the third
      // head isn't filled.
      ctrl.rank.turn(Math.min(3, PlayerList.length));
      [first, second, third].forEach((head, i) => PlayerList[i] && head.RefreshByNetPlayer(PlayerList[i]));
    });
  }

  private refresh(): void {
    GameDataMgr.getInstance().activity.getActDetailByType(TYPE, (detail) => this.view && this.show(detail), true);
  }
  private show(detail: S2C_BackActCommGetInfo): void {
    if (detail.Code !== ErrorCode.Sucess || detail.ActType !== TYPE) return;
    const { activity, hangupData } = GameDataMgr.getInstance();
    activity.updateActDetail(detail);
    // Gifts not yet taken come first, then lower levels before higher ones. `toSorted` makes a new
    // array, so the order in the stored detail stays as the server sent it.
    const rows = detail.Items.toSorted((a, b) => a.Isget - b.Isget || a.Condition - b.Condition);
    this.ui.list_item.fill(rows, (row, gift) => {
      const { ctrl, txt_addr, list_item, btn_get } = parts(row);
      // The comparison is strict: a gift with `Condition` 100 is still `ahead` while the player's
      // furthest level is 100, and `waits` from 101 on.
      ctrl.state.turn(gift.Isget ? STATE.taken : gift.Condition < hangupData.realCurBattleMaxLevelId ? STATE.waits : STATE.ahead);
      txt_addr.setVars({ addr: getMainLevel(gift.Condition)?.MapName ?? '' });
      list_item.fill(gift.Items, (cell, item) => cell.Init(item));
      btn_get.setClick(() => this.claim(gift));
    });
    // Must follow `updateActDetail`, so that the button reads the new list. An answer turned away
    // at the top leaves the flag set for the next one.
    if (this.hasClaimed) hub.refreshMainPassBtn();
    this.hasClaimed = false;
  }
  private claim({ Idx }: BackActCommItem): void {
    // Sends the gift's own `Idx`, because the position in the sorted list says nothing about it.
    ask(this, C2S_BackActCommGetAward.create({ ActType: TYPE, Idx }), S2C_BackActCommGetAward, ({ Items }) => {
      UIMgr.getInstance().showRewardItemsPopup(Items);
      this.hasClaimed = true;
      this.refresh();
    });
  }
}
