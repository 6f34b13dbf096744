import { GetLegionTreasureSharePercentTable } from '../../tables/index.ts';
import type { CostEntry } from '../costs.ts';

/** Players who fight side by side in the team-up battle. */
export const TEAM_SIZE = 3;
/** Legion battle: number of teams with which a player defends or attacks, and the most pets in each. */
export const LEGION_SIZE = { teams: 3, pets: 6 } as const;

interface RefreshRow {
  Id: number;
  TimesStart: number;
  TimesEnd: number;
  ItemID: number;
  ItemCount: number;
}

/** Price of a new list of opponents. `num` is 0 if it is free; undefined if no refresh is left today. `done`: refreshes that the player has used. */
export function getRefreshPrice(rows: readonly RefreshRow[], done: number): CostEntry | undefined {
  const row = rows.find(({ TimesStart, TimesEnd }) => TimesStart <= done + 1 && done + 1 <= TimesEnd);
  return row && { id: row.ItemID, num: row.ItemCount };
}

interface TreasureShare {
  first: number;
  last: number;
  percent: number;
  /** Amount for each player of these ranks. */
  amount: number;
}
/** Shares the legions' treasure among `players` by rank. The shares of table rows whose ranks nobody holds are spread evenly over the other rows. */
export function splitTreasure(treasure: number, players: number): TreasureShare[] {
  const rows = GetLegionTreasureSharePercentTable().all(), shown = rows.filter((row) => row.RankingStart <= players);
  const rest = rows.reduce((sum, row) => (row.RankingStart <= players ? sum : sum + row.SharePercent), 0), more = shown.length ? Math.floor(rest / shown.length) : 0;
  return shown.map(({ RankingStart: first, RankingEnd: last, SharePercent }) => {
    const share = SharePercent + more;
    return { first, last, percent: share / 100, amount: Math.floor(Number(((treasure * share * 0.01 * 0.01) / (last - first + 1)).toFixed(2))) };
  });
}
