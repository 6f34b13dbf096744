import { StatDisplayOrder } from '../../enums.ts';
import { playerState } from '../../higher-layers.ts';
import type { Key } from '../../table.ts';
import { GetPetAwakeLevelTable, GetPetexperienceTable, GetPetseerlimitTable, GetPetStarLevelTable, GetPetStarUpTable } from '../../tables/index.ts';
import { arr2Cost, combineCost, type CostEntry } from '../costs.ts';

/** Highest level that any pet can reach. */
export const getMaxPetLevel = (): number => GetPetStarLevelTable().all().at(-1)?.MaxLevel ?? 0;

/** Price of reaching this level from the one below; undefined without a row. */
function getLevelCost(level: number): CostEntry[] | undefined {
  const row = GetPetexperienceTable().Get(level);
  return row && (arr2Cost(row.Lv_costId, row.Numb) ?? []);
}

export function getUpgradeOneLvCost(level: number): CostEntry[] {
  if (level >= getMaxPetLevel()) {
    console.warn('等级达到最大值');
    return [];
  }
  const cost = getLevelCost(level + 1);
  if (!cost) console.warn('没有找到该等级的消耗数据');
  return cost ?? [];
}

export function getLvCost(from: number, to: number): CostEntry[] {
  const costs: CostEntry[] = [];
  for (let level = from + 1; level <= to; level++) costs.push(...(getLevelCost(level) ?? []));
  return combineCost(costs);
}

/** The highest level up to `to` that the bag's stock pays for. */
export function getEnableLv(from: number, to: number): number {
  const left = new Map<number, number>();
  for (let level = from + 1; level <= to; level++) {
    for (const { id, num } of getLevelCost(level) ?? []) {
      const rest = (left.get(id) ?? playerState.itemAmount(id)) - num;
      if (rest < 0) return level - 1;
      left.set(id, rest);
    }
  }
  return Math.max(from, to);
}

/** Price of all levels that the bag's stock pays for. If it pays for none, the price of one level, so that the player sees what is missing. */
export function getUpgradeFullLvCost(from: number, to: number): CostEntry[] {
  if (from >= to) return [];
  const reached = getEnableLv(from, to);
  return reached === from ? getUpgradeOneLvCost(from) : getLvCost(from, reached);
}

export const getPetMaxLvByStar = (star: number) => GetPetStarLevelTable().Get(star)?.MaxLevel;

/** Row of an awakening level: its star limit, and what the next awakening needs. */
export const getAwakeRow = (rarity: number, awakeLevel: number) => GetPetAwakeLevelTable().Get_rareType_awake_level(rarity, awakeLevel)?.[0];
/** Most stars that a pet can have at an awakening level. */
export const getStarLimit = (rarity: number, awakeLevel: number): number => getAwakeRow(rarity, awakeLevel)?.StarLimited ?? 0;

/** The fewest stars that allow a level, at least 1; 0 when the level is too high for any number of stars. */
export function lv2Star(level: number): number {
  return GetPetStarLevelTable().all().find((row) => row.AwakeLevelID !== 0 && row.MaxLevel >= level)?.AwakeLevelID ?? 0;
}

/** Price of a star; empty when the pet has all its stars, null when the star is free. */
export function getStarUpCost(pet: number, rarity: number, targetStar: number): CostEntry[] | null {
  const row = GetPetStarUpTable().Get_rarity_star(rarity, targetStar)?.[0];
  if (!row) {
    console.warn(pet, rarity, targetStar, '满星了');
    return [];
  }
  const cost = arr2Cost(row.CostId, row.CostNum) ?? [];
  return cost.length === 1 && cost[0]!.id === 0 ? null : cost;
}

const getEffortRow = (stat: Key, level: Key) => GetPetseerlimitTable().Get_property_lv_num(stat, level)?.[0];
/** The most effort points that one stat may hold at an effort level. Stats as in `PetPropertyType`. */
export const getSeerSingleMax = (level: number, stat: number) => getEffortRow(stat, level)?.Singlelimit;
/** Price of raising a stat's effort level by one, and with it the limit that `getSeerSingleMax` returns. */
export const getSeerBreakThroughCost = (level: number, stat: number) => getSeerLvCost(stat, level) ?? undefined;
/** Unlike the functions above, this one takes the stat first and the level second. */
export function getSeerLvCost(stat: number, level: number): CostEntry[] | null {
  const row = getEffortRow(stat, level);
  return row ? (arr2Cost(row.Consumeid, row.Consumenum) ?? []) : null;
}

/** The fruit that raises a stat's effort value. */
export const getEffortFruit = (stat: (typeof StatDisplayOrder)[number]): number => 205010 + StatDisplayOrder.indexOf(stat);
/** Highest effort value of a stat, at any effort level. */
export const MAX_EFFORT_VALUE = 255;
/** Highest individual value of a stat, and the most stats that a player can lock while the others are rolled again. */
export const MAX_INDIVIDUAL_VALUE = 31, MAX_LOCKED_STATS = 5;
