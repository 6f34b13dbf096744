import { type BattleSettlementConfig, GetBattleSettlementTable, GetCatchEventConfigTable, GetCatchMapTable } from '../../tables/index.ts';
import type { CostEntry } from '../costs.ts';

/** Factors in the table are in ten thousandths. */
const WHOLE = 10_000;
const CONTEST_MAP = 2;

export const contestSetting = (key: string): readonly number[] => GetCatchEventConfigTable().Get_key(key)?.[0]?.Value ?? [];
export const contestMap = (): number => GetCatchMapTable().all().find((row) => row.MapType === CONTEST_MAP)?.Id ?? 0;
export const fewestContestants = (): number => contestSetting('realPlayersMin')[0] ?? 2;

export interface DayRange {
  min: number;
  max: number;
}
/** Opening hours of the catch contest, in seconds since midnight. Both ends are included. */
export function contestHours(): DayRange[] {
  const [opens, closes] = [contestSetting('openTime'), contestSetting('closeTime')];
  const at = (time: readonly number[], i: number) => 3600 * time[i]! + 60 * time[i + 1]! + time[i + 2]!;
  return Array.from({ length: Math.ceil(opens.length / 3) }, (_, i) => ({ min: at(opens, 3 * i), max: at(closes, 3 * i) }));
}

/** Reward rows of a match, best rank first. */
export const settlementRows = (): BattleSettlementConfig[] => GetBattleSettlementTable().all().toSorted((a, b) => a.Ranking[0]! - b.Ranking[0]!);
/** Rewards of a row. The amounts depend on the number of players. */
export function settlementRewards(row: BattleSettlementConfig, players: number): CostEntry[] {
  const factor = row.PlayerFactorValue[row.PlayerFactorKey.indexOf(players)] ?? WHOLE;
  return row.RewardItemID.map((id, i) => ({ id, num: Math.floor((row.RewardItemCount[i]! * factor) / WHOLE) })).filter(({ num }) => num > 0);
}
