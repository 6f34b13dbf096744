/*
 * Fills the windows that preview the rewards of a ranking. Rows of different config tables are
 * first mapped to one shape with `first`, `last`, `ids` and `counts`, so that one function can
 * draw the list by rank in all three windows. The team-up and league windows also look up the row
 * for the player's own rank and show its rewards apart from the list. The league window keeps rank
 * and score in fields, because a change of its page draws again without new arguments.
 */
import { GetPvpRankRewardTable, GetPvpScoresectionTable, type PvpRankRewardConfig, type SkyTowerRankingConfig, type TeamUpRankRewardConfig } from '@/config/index.ts';
import { parts, type UIComponent, type UIList } from '@/platform/ui/index.ts';
import type { VT_背包_道具 } from '@/ui/cells/item-cell.ts';
import { Win } from '@/ui/index.ts';
import { getLeagueSection, showSection } from './sections.ts';

type RankRewardRow = PvpRankRewardConfig | TeamUpRankRewardConfig;
const ROW_COMPONENTS = { sections: '通用/listitem_通用_排行榜奖励预览段位', ranks: '通用/listitem_通用_排行榜奖励预览' } as const;

/**
 * `ids` and `counts` run in parallel. An id without a count gets 0: ids [5, 6] with counts [10]
 * give ten of item 5 and 0 of item 6.
 */
function fillRewards(list: UIList<VT_背包_道具>, ids: readonly number[] = [], counts: readonly number[] = []): void {
  list.fill(ids, (cell, ItemId, i) => cell.Init({ ItemId, ItemNum: counts[i] ?? 0 }));
}
function fillRankRewards(list: UIList, ranges: readonly { first: number; last: number; ids: readonly number[]; counts: readonly number[] }[]): void {
  list.setVirtual();
  list.fill(ranges, (row: UIComponent, { first, last, ids, counts }, i) => {
    const { rank, items, ctrl } = parts(row, ROW_COMPONENTS.ranks);
    rank.SetRankRange(first, last);
    fillRewards(items, ids, counts);
    // Alternates the background: rows 0, 2 and 4 get page 0, rows 1, 3 and 5 get page 1.
    ctrl.bgcolor.setPage(i % 2);
  });
}
const toRewardRange = ({ Rank_up, Rank_down, Rewardid, Rewardnum }: RankRewardRow) => ({ first: Rank_up, last: Rank_down, ids: Rewardid, counts: Rewardnum });

/** Rewards for each rank in the sky tower's ranking. */
export class UI_通用_排行榜奖励预览 extends Win('通用/通用_排行榜奖励预览') {
  override configRes = ['item'];

  override onShow(rows: readonly SkyTowerRankingConfig[] = []): void {
    this.refreshBySkyRank(rows);
  }
  refreshBySkyRank(rows: readonly SkyTowerRankingConfig[]): void {
    // `RankRange` needs at least one number. [1] stands for rank 1 alone, as first and last are
    // then the same element; [4, 10] gives 4 and 10.
    fillRankRewards(this.ui.items, rows.map(({ RankRange, RewardId, RewardNum }) => ({ first: RankRange[0]!, last: RankRange.at(-1)!, ids: RewardId, counts: RewardNum })));
  }
}

/** Shows the player's own rank and its rewards. Players below the last rewarded rank get none. */
function fillOwnReward({ myRankIcon, myItems, ctrl }: Pick<UI_通用_排行榜奖励预览2['ui'], 'myRankIcon' | 'myItems' | 'ctrl'>, rows: readonly RankRewardRow[], rank: number): void {
  // Both limits belong to the range: a row from 4 to 10 matches ranks 4 and 10 too. Rank 0 means
  // that the player has no rank and matches no row.
  const own = rank > 0 ? rows.find((row) => row.Rank_up <= rank && rank <= row.Rank_down) : undefined;
  if (rank > 0) myRankIcon.SetRank(rank);
  ctrl.in.setPage(!!own);
  // Without a matching row both arguments are undefined, so the defaults of `fillRewards` apply
  // and the list is filled from an empty array.
  fillRewards(myItems, own?.Rewardid, own?.Rewardnum);
}

/** Rewards for each rank in the team-up ranking. */
export class UI_通用_排行榜奖励预览2 extends Win('通用/通用_排行榜奖励预览2') {
  override configRes = ['item'];

  override onShow(rows: readonly TeamUpRankRewardConfig[] = [], rank = 0): void {
    this.refreshByPvpTeamUp(rows, rank);
  }
  refreshByPvpTeamUp(rows: readonly TeamUpRankRewardConfig[], rank: number): void {
    fillRankRewards(this.ui.items, rows.map(toRewardRange));
    fillOwnReward(this.ui, rows, rank);
  }
}

/** Rewards of a league season: one page by section, one by rank. */
export class UI_通用_排行榜奖励预览赛季 extends Win('通用/通用_排行榜奖励预览赛季') {
  override configRes = ['item', 'pvpScoresection', 'pvpRankReward'];
  private rank = 0;
  private score = 0;

  override onAwake(): void {
    super.onAwake();
    const { items, ctrl } = this.ui;
    // Both pages share one list, so the row component depends on the selected page. This choice
    // must agree with the one in `showPage`, because each way of filling reads its rows as the
    // parts of one certain component.
    items.setItemProvider(this, () => `ui://${ctrl.page.selectedIndex ? ROW_COMPONENTS.ranks : ROW_COMPONENTS.sections}`);
    ctrl.page.onChange(this, this.showPage);
  }
  override onShow(rank = 0, score = 0): void {
    this.refreshByPvpLeague(rank, score);
  }
  refreshByPvpLeague(rank: number, score: number): void {
    this.rank = rank;
    this.score = score;
    this.showPage();
  }

  private showPage(): void {
    const { items, ctrl } = this.ui;
    if (!ctrl.page.selectedIndex) return this.showSections();
    const rows = GetPvpRankRewardTable().all();
    fillRankRewards(items, rows.map(toRewardRange));
    fillOwnReward(this.ui, rows, this.rank);
  }
  private showSections(): void {
    const { items, ctrl, rankIcon, myItems } = this.ui, own = getLeagueSection(this.score);
    items.setVirtual();
    // `reverse` works in place, so it gets a copy; otherwise the array that the table returns
    // would itself be turned round on each call.
    items.fill([...GetPvpScoresectionTable().all()].reverse(), (row, section, i) => {
      const cells = parts(row, ROW_COMPONENTS.sections);
      showSection(cells.rankIcon, section);
      cells.title.text = section.Section;
      const [least, most] = section.Score;
      // The highest section comes first and is shown without an upper limit.
      cells.score.text = i ? `${least} - ${most} 分` : `${least} 分以上`;
      fillRewards(cells.items, section.Rewardid, section.Rewardnum);
      cells.ctrl.bgcolor.setPage(i % 2);
    });
    ctrl.in.setPage(true);
    // `own` may be undefined. The badge is then left alone and the reward list is filled with
    // nothing.
    showSection(rankIcon, own);
    fillRewards(myItems, own?.Rewardid, own?.Rewardnum);
  }
}
