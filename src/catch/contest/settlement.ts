import type { S2C_ContestCatchEnd } from '@proto';
import { CatchRoomMgr } from '@/catch/room/manager.ts';
import { data } from '@/data/index.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { countUp } from '@/ui/celebration.ts';
import { BaseUI, Win } from '@/ui/index.ts';
import { showTitles } from './small-components.ts';

/** Rarity that gives the celebration its colour. Index: rank; gold, silver and bronze for the first three. */
const RARITY_BY_RANK = [0, 4, 2, 3];

/** Shows the player's rank, points and rewards at the end of a contest. */
export class UI_捉宠_结算 extends Win('捉宠PK赛/捉宠_比赛结束新', BaseUI) {
  override onAwake(): void {
    this.ui.loader_bg.url = UrlConst.BigPic_捉宠PKBG;
    this.ui.confirm.onClick(this, () => CatchRoomMgr.getInstance().onClickLeaveCatchRoom());
  }
  override onShow({ Rank, Reward, UnlockTitle, CatchScore }: S2C_ContestCatchEnd): void {
    const { ui } = this;
    ui.playerIcon.RefreshByNetPlayer(data().playerData.info.Player);
    ui.txt_rank.setVars({ rank: Rank });
    ui.list_rewards.fill(Reward.filter(({ ItemNum }) => ItemNum > 0), (cell, reward) => {
      cell.Init(reward);
      cell.showName();
    });
    ui.ctrl.achi.setPage(UnlockTitle.length ? 1 : 0);
    showTitles(ui.playerAcheivement, UnlockTitle);
    countUp(ui.txt_score, 0, CatchScore || 0, (score) => ui.txt_score.setVars({ score }));
    ui.party.play({ title: ui.txt_rank, cells: ui.list_rewards.children, rarity: RARITY_BY_RANK[Rank] ?? 0, sound: UrlConst.Audio_弹奖励界面 });
  }
}
