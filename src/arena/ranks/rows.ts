import type { GlobalRankPlayerInfo, RankPlayerInfo, TeamUpBattleRankInfo } from '@proto';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { fillTemplate, parts, UIComponent } from '@/platform/ui/index.ts';
import { showMemberPortraits } from './members.ts';
import { getLeagueSection, showSection } from './sections.ts';

/** A player in a ranking of this server or of all servers. */
export type RankedPlayer = RankPlayerInfo | GlobalRankPlayerInfo;

/** Row of a ranking by points. Shows the player's league section if the ranking has sections. */
export class VT_排行榜_竞技场 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_排行榜竞技场');

  refreshRankItem(record: RankedPlayer, hasSection: boolean): void {
    const { rank, playerIcon, rankIcon, score, ctrl } = this.ui;
    rank.SetRank(record.Rank);
    playerIcon.RefreshByGlobalRankPlayerInfo(record);
    showSection(rankIcon, getLeagueSection(record.Value));
    score.setVars({ score: record.Value });
    ctrl.showRank.setPage(hasSection);
  }
  setBgColor(page: number): void {
    this.ui.ctrl.bgcolor.setPage(page);
  }
}

export class VT_排行榜_军团 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_排行榜军团');

  refreshRankItem(record: RankedPlayer): void {
    const { rank, playerIcon, score } = this.ui;
    rank.SetRank(record.Rank);
    playerIcon.RefreshByGlobalRankPlayerInfo(record);
    score.setVars({ score: record.Value });
  }
  setBgColor(page: number): void {
    this.ui.ctrl.bgcolor.setPage(page);
  }
}

/** Row of the team-up ranking: a team with its players. */
export class VT_排行榜_组队战 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_排行榜组队战');

  refreshRankItem({ Rank, TeamScore, TeamInfo }: TeamUpBattleRankInfo): void {
    const { rank, score, teamName, player0, player1, player2 } = this.ui;
    rank.SetRank(Rank);
    score.setVars({ score: TeamScore });
    teamName.text = TeamInfo?.TeamName ?? '';
    showMemberPortraits([player0, player1, player2], TeamInfo);
  }
  setBgColor(page: number): void {
    this.ui.ctrl.bgcolor.setPage(page);
  }
}

/** Row for one rank and all players who share it. If the player has this rank too, they are shown beside the others. */
export class VT_排行榜_玩法 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_通用_排行榜');

  refreshRankItem(ownRank: number, groupRank: number, value: number, records: readonly RankedPlayer[]): void {
    const { rank, level, desc, player, other1, other2, other3, ctrl } = this.ui, { playerData } = data();
    const isOwn = ownRank === groupRank, others = records.filter((record) => record.PlayerId !== playerData.id);
    rank.SetRank(groupRank);
    level.text = String(value);
    ctrl.playerSelf.setPage(isOwn);
    if (isOwn) player.RefreshByNetPlayer(playerData.info.Player);
    const heads = [other1, other2, other3];
    ctrl.playerNum.setPage(Math.min(heads.length, others.length));
    others.slice(0, heads.length).forEach((record, i) => heads[i]!.RefreshByGlobalRankPlayerInfo(record));
    const count = records[0]?.RankPlayerCount ?? 0, text = !isOwn ? '排行榜提示1' : count ? '排行榜提示2' : '排行榜提示3';
    desc.text = fillTemplate(ConfigHelper.getClientTip(text), { count });
  }
  setBgColor(page: number): void {
    this.ui.ctrl.bgcolor.setPage(page);
  }
}
