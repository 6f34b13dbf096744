import { ItemId } from '@/framework/ids.ts';
import { GetGlobalTable, GetMainLevelTable } from '../tables/index.ts';
import type { List } from '../table.ts';
import type { CostEntry } from './costs.ts';

/** A little less than a sixtieth: the income of a minute, by the second. */
const PER_SECOND = 0.0166;

export const getMainLevel = (level: number) => GetMainLevelTable().Get_levelId(level)?.[0];
/** The level behind it; nothing behind the last. */
export const getNextMainLevel = (level: number) => GetMainLevelTable().Get((getMainLevel(level)?.Id ?? -1) + 1);

/** What the victory over a level's boss brings. */
export function getPassReward(level: number): CostEntry[] {
  const row = getMainLevel(level);
  if (!row) return [];
  const fixed = [{ id: ItemId.角色经验, num: row.PassExp }, { id: ItemId.金币, num: row.PassGolden }, { id: ItemId.精灵糖果, num: row.PassSpiritExp }];
  return [...fixed, ...pairs(row.PassExtendReward, row.PassExtendRewardNum)];
}

/** What a team that idles at the level for so many seconds earns for certain. */
export function getIdleIncome(level: number, seconds: number): CostEntry[] {
  const row = getMainLevel(level);
  if (!row) return [];
  const rates = [[ItemId.金币, row.HookGolden], [ItemId.角色经验, row.HookExp], [ItemId.精灵糖果, row.HookSpiritExp]] as const;
  return rates.map(([id, rate]) => ({ id, num: Math.floor(seconds * PER_SECOND * rate) })).filter(({ num }) => num > 0);
}

/** What is found at the level: now and then while idling, all of it by a quick battle. */
export function getIdleDrops(level: number): CostEntry[] {
  const row = getMainLevel(level);
  return row ? pairs(row.HangupRandReward, row.HangupRandRewardNum) : [];
}

export function getFastFightCost(): CostEntry | undefined {
  const [id, num] = GetGlobalTable().Get_key('FastFightUseItem')?.[0]?.Param ?? [];
  return id && num ? { id, num } : undefined;
}

/** Keys of the week's record of quick fights, beside those of its boxes: how many there were, and the second at which it begins anew. */
export const QuickWeek = { fought: 0, ends: -1 } as const;

const pairs = (ids: List, counts: List): CostEntry[] => ids.slice(0, counts.length).map((id, i) => ({ id, num: counts[i]! }));
