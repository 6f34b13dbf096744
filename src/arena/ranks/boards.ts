import type { S2C_GlobalRank } from '@proto';
import { data, TeamUpState } from '@/data/index.ts';
import type { Controller, UIList, UIObject } from '@/platform/ui/index.ts';
import { Win } from '@/ui/index.ts';
import type { RankingData } from './own-rows.ts';
import type { RankedPlayer } from './rows.ts';

interface StripedRow extends UIObject {
  setBgColor(page: number): void;
}
/** Fills a list with one row per record, in two alternating colours. */
function fillRanking<Row extends StripedRow, T>({ ctrl }: { ctrl: { isEmpty: Controller } }, list: UIList<Row>, records: readonly T[], show: (row: Row, record: T) => void): void {
  list.setVirtual();
  list.fill(records, (row, record, i) => {
    show(row, record);
    row.setBgColor(i % 2);
  });
  ctrl.isEmpty.setSelectedPage(String(!records.length));
}

/** Ranking by points. Used for the league, where each row also shows the player's section (division), and for the catching contest. */
export class UI_通用_排行榜竞技场 extends Win('通用/通用_排行榜竞技场') {
  override configRes = ['item', 'pvpScoresection'];

  override onShow(board: RankingData, hasSections: boolean): void {
    const { items, my } = this.ui;
    fillRanking(this.ui, items, board.PlayerList as RankedPlayer[], (row, record) => row.refreshRankItem(record, hasSections));
    my.RefreshByGlobalRankData(board);
    my.showSections(hasSections);
  }
}

export class UI_通用_排行榜军团 extends Win('通用/通用_排行榜军团之争') {
  override configRes = ['item'];

  override onShow(board: RankingData): void {
    fillRanking(this.ui, this.ui.items, board.PlayerList as RankedPlayer[], (row, record) => row.refreshRankItem(record));
    this.ui.my.RefreshByQueRankData(board);
  }
}

export class UI_通用_排行榜组队战 extends Win('通用/通用_排行榜组队战') {
  override configRes = ['item', 'pet'];

  override onShow(board: S2C_GlobalRank): void {
    const { pvpTeamInfo } = data().pvpData;
    fillRanking(this.ui, this.ui.items, board.TeamInfoList, (row, record) => row.refreshRankItem(record));
    // After the player has left a team, `TeamInfo` may still hold it.
    this.ui.my.RefreshByGlobalRankData(board, pvpTeamInfo?.State === TeamUpState.None ? null : (pvpTeamInfo?.TeamInfo ?? null));
  }
}

/** Ranking in which several players can share a rank. Each row shows one rank and all players who have it. */
export class UI_通用_排行榜弹窗 extends Win('通用/通用_排行榜弹窗') {
  override configRes = ['item'];
  /** Shows the rewards of this ranking. Passed by the feature that opens the window. */
  handlerShowRewardReview: (() => void) | null = null;

  override onAwake(): void {
    super.onAwake();
    this.ui.reward.onClick(this, () => this.handlerShowRewardReview?.());
  }
  override onShow(board: RankingData, showRewards: (() => void) | null = null): void {
    this.handlerShowRewardReview = showRewards;
    const playersByRank = new Map<number, RankedPlayer[]>();
    for (const record of board.PlayerList as RankedPlayer[]) playersByRank.set(record.Rank, [...(playersByRank.get(record.Rank) ?? []), record]);
    fillRanking(this.ui, this.ui.ranks, [...playersByRank], (row, [rank, records]) => row.refreshRankItem(board.Rank, rank, records[0]!.Value, records));
    this.ui.my.RefreshByGlobalRankData(board);
  }
}
