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

export interface CostEntry {
  id: number;
  num: number;
}

/** Pairs item ids with counts by position. Returns undefined when the lists differ in length. */
export function arr2Cost(ids: List, counts: List): CostEntry[] | undefined {
  return ids.length === counts.length ? ids.map((id, i) => ({ id, num: counts[i]! })) : undefined;
}

/** Adds up the costs of the same item. Items keep the order of their first appearance. */
export function combineCost(costs: readonly CostEntry[]): CostEntry[] {
  const sums = new Map<number, CostEntry>();
  for (const { id, num } of costs) {
    const sum = sums.get(id);
    if (sum) sum.num += num;
    else sums.set(id, { id, num });
  }
  return [...sums.values()];
}

const CRYSTAL_ITEM_ID = 2;
const PET_RESET_ROW_ID = 7;

/** A fixed price for resetting a pet. The game charges `getPetResetCost` instead. */
export function getPetRestCost(): CostEntry | undefined {
  const row = GetPetresetTable().Get(PET_RESET_ROW_ID);
  return row && { id: CRYSTAL_ITEM_ID, num: row.Crystalcost };
}

/** Price of resetting pets of these levels to level 1. Higher levels cost more. */
export function getPetResetCost(levels: readonly number[]): CostEntry {
  const setting = (key: string, index: number) => GetGlobalTable().Get_key(key)?.[0]?.Param[index] ?? 0;
  const ratio = setting('petResetCousumeRatio', 1);
  const sum = levels.reduce((total, level) => total + 10 * Math.round((ratio * level) / 10), 0);
  return { id: CRYSTAL_ITEM_ID, num: Math.max(sum, setting('petResetMinConsume', 0)) };
}

export function getRenameCost(): CostEntry | undefined {
  const row = GetRenameTable().Get(1);
  return row && { id: row.Renameitemtype, num: row.Num };
}

/** Price of the next plantation plot. */
export function getReclaimCost(owned: number): CostEntry | undefined {
  const row = GetPlantationGroundUnlockTable().Get(owned + 1);
  return row && { id: row.Consume, num: row.Count };
}

/** Row for finishing a treasure-hunt task at once: the price, and how often per day it is free. `star`: the task's stars. */
export const getFreeSpeedUpInfo = (star: number) => GetCompleteTasksWithDiamondsTable().Get(star);
/** Price of finishing a treasure-hunt task at once. */
export function getSpeedUpCostByStar(star: number): CostEntry | undefined {
  const row = getFreeSpeedUpInfo(star);
  return row && { id: row.CostItemID, num: row.ItemCount };
}

export function getFeatureCostInfo(feature: number): CostEntry[] | undefined {
  const row = GetFeaturesTable().Get(feature);
  return row && arr2Cost(row.Consumeid, row.Consumenum);
}

const LAST_NATURE_COST_ROW_ID = 12;
/** Price of the next change of a pet's nature. From the twelfth change on, it stays the same. */
export const getCharacterConsume = (changesDone: number) => GetPetcharconsumeTable().Get(Math.min(changesDone + 1, LAST_NATURE_COST_ROW_ID));

/** Row of the next bag extension: the one after the extension that gave the current limit. */
export function getNextBagExtendInfo(limit: number) {
  const table = GetPetBagExtendTable();
  const current = table.Get_limited(limit)?.[0];
  return current && table.Get(current.Id + 1);
}
