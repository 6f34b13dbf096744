import { GetGymUpdateTable } from '@/config/index.ts';
import { getGymRow, getMaxGymLevel } from '@/config/queries/modes/gyms.ts';
import type { Gym } from './gym-state.ts';

const getMaxLevel = (gym: Gym): number => getMaxGymLevel(getGymRow(gym.id)!.Type);
const getLevelPrestige = (level: number): number => GetGymUpdateTable().Get(level)!.TotalPrestige;

/** Adds prestige. When a level's prestige is full, the gym rises to the next level, up to the highest of its tier. */
export function addPrestige(gym: Gym, prestige: number): void {
  gym.prestige += prestige;
  while (gym.level < getMaxLevel(gym) && gym.prestige >= getLevelPrestige(gym.level)) gym.prestige -= getLevelPrestige(gym.level++);
  if (gym.level >= getMaxLevel(gym)) gym.prestige = Math.min(gym.prestige, getLevelPrestige(gym.level));
}
/** Removes prestige, which may lower the gym's level. Returns false if the gym had less prestige than that. */
export function removePrestige(gym: Gym, prestige: number): boolean {
  gym.prestige -= prestige;
  while (gym.prestige < 0 && gym.level > 1) gym.prestige += getLevelPrestige(--gym.level);
  return gym.prestige >= 0;
}
