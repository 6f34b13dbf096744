import type { GlobalRankPlayerInfo, S2C_GlobalRank } from '@proto';
import { GameDataMgr } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';

/** The badge of the league section that a score lies in. */
const gearOf = (score: number) => Number(ConfigHelper.getPvpSectionByValue<{ Score: readonly number[]; Section_icon: string }>(score)?.Section_icon ?? 1) - 1;

/** Somebody in the ranking. */
export class VT_排行榜_竞技场 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_排行榜竞技场');

  refreshRankItem(record: GlobalRankPlayerInfo, showSection: boolean): void {
    const { rank, playerIcon, rankIcon, score, ctrl } = this.ui;
    rank.SetRank(record.Rank);
    playerIcon.RefreshByGlobalRankPlayerInfo(record);
    parts(rankIcon).ctrl.gear.turn(gearOf(record.Value));
    score.setVars({ score: record.Value });
    ctrl.showRank.turn(showSection);
  }
  setBgColor(row: number): void {
    this.ui.ctrl.bgcolor.turn(row % 2);
  }
}

/** Where the player stands. */
export class VT_排行榜_我的排名2 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_通用_排行榜我的排名2');

  RefreshByGlobalRankData({ Rank, Value }: S2C_GlobalRank, showSection: boolean): void {
    const { rank, playerIcon, rankIcon, score, ctrl } = this.ui, player = GameDataMgr.getInstance().playerData.info.Player;
    playerIcon.RefreshByNetPlayerWithFight(player, player?.MaxFight ?? 0);
    ctrl.in.turn(Rank > 0);
    if (Rank > 0) rank.SetRank(Rank);
    parts(rankIcon).ctrl.gear.turn(gearOf(Value));
    rankIcon.visible = showSection;
    score.setVars({ score: Value });
  }
}
