import { ItemId } from '@/framework/ids.ts';
import { GetGlobalTable, GetMainLevelTable } from '../tables/index.ts';
import type { List } from '../table.ts';
import type { CostEntry } from './costs.ts';

/** Converts income per minute, as in the table, to income per second. Slightly less than 1/60. */
const MINUTES_PER_SECOND = 0.0166;

export const getMainLevel = (level: number) => GetMainLevelTable().Get_levelId(level)?.[0];
/** The next level; undefined after the last one. */
export const getNextMainLevel = (level: number) => GetMainLevelTable().Get((getMainLevel(level)?.Id ?? -1) + 1);

/** Rewards for beating the boss of a level. */
export function getBossRewards(level: number): CostEntry[] {
  const row = getMainLevel(level);
  if (!row) return [];
  const fixed = [{ id: ItemId.角色经验, num: row.PassExp }, { id: ItemId.金币, num: row.PassGolden }, { id: ItemId.精灵糖果, num: row.PassSpiritExp }];
  return [...fixed, ...toCostEntries(row.PassExtendReward, row.PassExtendRewardNum)];
}

/** Guaranteed income of a team that idles at a level for `seconds`. */
export function getIdleIncome(level: number, seconds: number): CostEntry[] {
  const row = getMainLevel(level);
  if (!row) return [];
  const rates = [[ItemId.金币, row.HookGolden], [ItemId.角色经验, row.HookExp], [ItemId.精灵糖果, row.HookSpiritExp]] as const;
  return rates.map(([id, rate]) => ({ id, num: Math.floor(seconds * MINUTES_PER_SECOND * rate) })).filter(({ num }) => num > 0);
}

/** Items that a level can bring: now and then while the team idles, all at once in a quick battle. */
export function getIdleDrops(level: number): CostEntry[] {
  const row = getMainLevel(level);
  return row ? toCostEntries(row.HangupRandReward, row.HangupRandRewardNum) : [];
}

export function getQuickFightCost(): CostEntry | undefined {
  const [id, num] = GetGlobalTable().Get_key('FastFightUseItem')?.[0]?.Param ?? [];
  return id && num ? { id, num } : undefined;
}

/**
 * Keys in the player's record of the week's quick fights. `fought`: how many the player has made. `ends`: when the week ends, in seconds of
 * server time. The other keys are those of the reward boxes.
 */
export const QuickFightKey = { fought: 0, ends: -1 } as const;

const toCostEntries = (ids: List, counts: List): CostEntry[] => ids.slice(0, counts.length).map((id, i) => ({ id, num: counts[i]! }));
