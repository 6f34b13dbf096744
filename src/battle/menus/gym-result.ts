import type { GymInfo } from '@proto';
import { type GymCoordinatesConfig, GetGymUpdateTable } from '@/config/tables/index.ts';
import { GymOccupiedStatus, getGymRow } from '@/config/queries/modes/gyms.ts';
import { data } from '@/data/index.ts';

export interface GymResult {
  row: GymCoordinatesConfig;
  before: GymInfo;
  after: GymInfo;
  /** Prestige gained or lost in the fight; never negative. */
  prestige: number;
}

const getLevelPrestige = ({ Level, CurPrestige }: GymInfo) => GetGymUpdateTable().Get(Level)?.TotalPrestige ?? CurPrestige;

/** Returns how a victory has changed the gym. Null if there is nothing to show or the gym isn't known any more. */
export function getGymResult(): GymResult | null {
  const { gymData } = data(), before = gymData.preFightGymInfoClone;
  if (!before) return null;
  const after = gymData.getGymInfoExistById(before.GymGuid), row = getGymRow(before.GymGuid);
  if (!row) console.error(`道馆战斗结束获取不到老的道馆数据:${before.GymGuid}`);
  // Beating a gym's NPC leader doesn't change its prestige. If a player holds the gym by now, any difference comes from that player.
  const isTakenFromNpc = before.OccupiedStatus === GymOccupiedStatus.Npc && after?.OccupiedStatus === GymOccupiedStatus.Player;
  return row && after && !isTakenFromNpc ? { row, before, after, prestige: Math.abs(after.CurPrestige - before.CurPrestige) } : null;
}

/** A gym's prestige, and the prestige at which its level is complete. Null at the highest level of its tier. */
export function getLevelProgress(gym: GymInfo, tier: number): { value: number; max: number } | null {
  const isHighest = gym.Level >= data().gymData.getGymMaxLevelByType(tier);
  return isHighest ? null : { value: gym.CurPrestige, max: getLevelPrestige(gym) };
}
