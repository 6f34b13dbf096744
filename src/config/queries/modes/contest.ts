import { type BattleSettlementConfig, GetBattleSettlementTable, GetCatchEventConfigTable, GetCatchMapTable } from '../../tables/index.ts';
import type { CostEntry } from '../costs.ts';
import { toPeriods, toSeconds } from './opening-hours.ts';

/** Factors in the table are in ten thousandths. */
const FACTOR_SCALE = 10_000;
const CONTEST_MAP_TYPE = 2;

export const getContestSetting = (key: string): readonly number[] => GetCatchEventConfigTable().Get_key(key)?.[0]?.Value ?? [];
export const getContestMapId = (): number => GetCatchMapTable().all().find((row) => row.MapType === CONTEST_MAP_TYPE)?.Id ?? 0;
export const getMinContestants = (): number => getContestSetting('realPlayersMin')[0] ?? 2;

/** Whether the catch contest is open. The closing second still counts as open. `day`: 1, Monday, to 7, Sunday. */
export function isContestOpenAt({ day, hour, min, sec }: { day: number; hour: number; min: number; sec: number }): boolean {
  const now = toSeconds([hour, min, sec]), periods = toPeriods(getContestSetting('openTime'), getContestSetting('closeTime'));
  return getContestSetting('openDay').includes(day) && periods.some(({ from, to }) => toSeconds(from) <= now && now <= toSeconds(to));
}

/** Reward rows of a match, best rank first. */
export const getSettlementRows = (): BattleSettlementConfig[] => GetBattleSettlementTable().all().toSorted((a, b) => a.Ranking[0]! - b.Ranking[0]!);
/** Rewards of a row. The amounts depend on the number of players. */
export function getSettlementRewards(row: BattleSettlementConfig, players: number): CostEntry[] {
  const factor = row.PlayerFactorValue[row.PlayerFactorKey.indexOf(players)] ?? FACTOR_SCALE;
  return row.RewardItemID.map((id, i) => ({ id, num: Math.floor((row.RewardItemCount[i]! * factor) / FACTOR_SCALE) })).filter(({ num }) => num > 0);
}
