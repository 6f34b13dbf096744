import {
  GetCompleteTasksWithDiamondsTable,
  GetFeaturesTable,
  GetGlobalTable,
  GetPetBagExtendTable,
  GetPetcharconsumeTable,
  GetPetresetTable,
  GetPlantationGroundUnlockTable,
  GetRenameTable,
} from '../tables/index.ts';
import type { List } from '../table.ts';
import type { RewardItem } from '@proto';
import { creatRewardItem } from './items.ts';

export interface CostEntry {
  id: number;
  num: number;
}

/** Pairs two lists by position; nothing when they differ in length. */
export function arr2Cost(ids: List, counts: List): CostEntry[] | undefined {
  return ids.length === counts.length ? ids.map((id, i) => ({ id, num: counts[i]! })) : undefined;
}

/** One entry for each item, in order of first appearance. */
export function combineCost(costs: readonly CostEntry[]): CostEntry[] {
  const sums = new Map<number, CostEntry>();
  for (const { id, num } of costs) {
    const sum = sums.get(id);
    if (sum) sum.num += num;
    else sums.set(id, { id, num });
  }
  return [...sums.values()];
}

/** What was won in several places, each item once. */
export const combineRewards = (rewards: readonly RewardItem[]): RewardItem[] =>
  combineCost(rewards.map(({ ItemId: id, ItemNum: num }) => ({ id, num }))).map(({ id, num }) => creatRewardItem(id, num));

const CRYSTAL = 2;
const PET_RESET_ROW = 7;

export function getPetRestCost(): CostEntry | undefined {
  const row = GetPetresetTable().Get(PET_RESET_ROW);
  return row && { id: CRYSTAL, num: row.Crystalcost };
}

/** Of taking so many pets back to their first level; whoever is higher costs more. */
export function getPetResetCost(levels: readonly number[]): CostEntry {
  const setting = (key: string, place: number) => GetGlobalTable().Get_key(key)?.[0]?.Param[place] ?? 0;
  const ratio = setting('petResetCousumeRatio', 1);
  const sum = levels.reduce((total, level) => total + 10 * Math.round((ratio * level) / 10), 0);
  return { id: CRYSTAL, num: Math.max(sum, setting('petResetMinConsume', 0)) };
}

export function getRenameCost(): CostEntry | undefined {
  const row = GetRenameTable().Get(1);
  return row && { id: row.Renameitemtype, num: row.Num };
}

/** Of the next plantation plot. */
export function getReclaimCost(owned: number): CostEntry | undefined {
  const row = GetPlantationGroundUnlockTable().Get(owned + 1);
  return row && { id: row.Consume, num: row.Count };
}

export const getFreeSpeedUpInfo = (star: number) => GetCompleteTasksWithDiamondsTable().Get(star);
/** Of finishing a treasure-hunt task at once. */
export function getSpeedUpCostByStar(star: number): CostEntry | undefined {
  const row = getFreeSpeedUpInfo(star);
  return row && { id: row.CostItemID, num: row.ItemCount };
}

export function getFeatureCostInfo(feature: number): CostEntry[] | undefined {
  const row = GetFeaturesTable().Get(feature);
  return row && arr2Cost(row.Consumeid, row.Consumenum);
}

const LAST_CHARACTER_ROW = 12;
/** From the twelfth change on, every change of a pet's nature costs the same. */
export const getCharacterConsume = (changesDone: number) => GetPetcharconsumeTable().Get(Math.min(changesDone + 1, LAST_CHARACTER_ROW));

/** The extension after the one that gave the current limit. */
export function getNextBagExtendInfo(limit: number) {
  const table = GetPetBagExtendTable();
  const current = table.Get_limited(limit)?.[0];
  return current && table.Get(current.Id + 1);
}
