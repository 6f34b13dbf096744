/*
 * Fills the row with the player's own standing, with one class for each kind of ranking. The rows
 * take the server's answer, while the player's portrait comes from local data and a team is passed
 * in by the window. The first class searches the list for the player; the others rely on `Rank` in
 * the answer, where 0 means unranked.
 */
import type { S2C_GlobalRank, S2C_QueRank, TeamUpBattleTeamInfo } from '@proto';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import type { VT_通用_排名 } from './badge.ts';
import { showMemberPortraits } from './members.ts';
import { getLeagueSection, showSection } from './sections.ts';

export type RankingData = S2C_QueRank | S2C_GlobalRank;

/**
 * A function, because the player's record has to be read when a row is drawn and may not be there
 * when the module loads.
 */
const getOwnPlayer = () => data().playerData.info.Player;

/** Shows the player's rank. Returns false if they aren't ranked. */
function showRank(badge: VT_通用_排名, rank: number): boolean {
  // An unranked player must not reach `SetRank`, which would turn rank 0 into page -1. The badge
  // stays as it was, and callers use the result to switch the page of `in`.
  if (rank > 0) badge.SetRank(rank);
  return rank > 0;
}

/** The player's own row in a ranking with shared ranks. Players who aren't in the list count as unranked, whatever `RankingData.Rank` says. */
export class VT_排行榜_我的排名 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_通用_排行榜我的排名');

  RefreshByGlobalRankData({ PlayerList }: RankingData): void {
    const { rank, level, desc, player, ctrl } = this.ui, me = PlayerList.find((record) => record.PlayerId === data().playerData.id);
    player.RefreshByNetPlayer(getOwnPlayer());
    if (me) rank.SetRank(me.Rank);
    // Taken from the player's record in the list, so a player who isn't listed shows 0.
    level.text = String(me?.Value ?? 0);
    desc.text = me ? '' : ConfigHelper.getClientTip('排行榜未进');
    ctrl.in.setPage(me ? 1 : 0);
  }
}

export class VT_排行榜_我的排名2 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_通用_排行榜我的排名2');

  RefreshByGlobalRankData({ Rank, Value }: RankingData): void {
    const { rank, playerIcon, rankIcon, score, ctrl } = this.ui;
    playerIcon.RefreshByNetPlayerWithFight(getOwnPlayer(), data().playerData.power);
    ctrl.in.setPage(showRank(rank, Rank));
    // Filled for every ranking of this kind; the window then calls `showSections` to hide the icon
    // where points have no sections.
    showSection(rankIcon, getLeagueSection(Value));
    score.setVars({ score: Value });
  }
  showSections(on: boolean): void {
    this.ui.rankIcon.visible = on;
  }
}

/**
 * The row for the player's team. Without a team it clears the name and switches the page, but rank
 * and score still come from the answer.
 */
export class VT_排行榜_我的排名3 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_通用_排行榜我的排名3');

  RefreshByGlobalRankData({ Rank, Value }: RankingData, team: TeamUpBattleTeamInfo | null): void {
    const { rank, score, teamName, player0, player1, player2, ctrl } = this.ui;
    ctrl.in.setPage(showRank(rank, Rank));
    score.setVars({ score: Value });
    ctrl.team.setPage(!!team);
    teamName.text = team?.TeamName ?? '';
    showMemberPortraits([player0, player1, player2], team);
  }
}

export class VT_排行榜_我的排名4 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_通用_排行榜我的排名4');

  RefreshByQueRankData({ Rank, Value }: RankingData): void {
    const { rank, playerIcon, score, ctrl } = this.ui;
    playerIcon.RefreshByNetPlayerWithFight(getOwnPlayer(), data().playerData.power);
    ctrl.in.setPage(showRank(rank, Rank));
    score.setVars({ score: Value });
  }
}
