import { GetGymUpdateTable } from '@/config/index.ts';
import { getGymRow, getMaxGymLevel } from '@/config/queries/modes/gyms.ts';
import type { Gym } from './gym-state.ts';

const getMaxLevel = (gym: Gym): number => getMaxGymLevel(getGymRow(gym.id)!.Type);
/** Prestige that a gym needs for a level. It is counted from level 1, so a new level doesn't start again at 0. */
export const getStartPrestige = (level: number): number => GetGymUpdateTable().Get(level - 1)?.TotalPrestige ?? 0;

/** Adds prestige, which may raise the gym's level, up to the highest of its tier. */
export function addPrestige(gym: Gym, prestige: number): void {
  gym.prestige += prestige;
  while (gym.level < getMaxLevel(gym) && gym.prestige >= getStartPrestige(gym.level + 1)) gym.level++;
  if (gym.level >= getMaxLevel(gym)) gym.prestige = Math.min(gym.prestige, getStartPrestige(gym.level + 1));
}
/** Removes prestige, which may lower the gym's level. Returns false if the gym had less prestige than that. */
export function removePrestige(gym: Gym, prestige: number): boolean {
  gym.prestige -= prestige;
  while (gym.level > 1 && gym.prestige < getStartPrestige(gym.level)) gym.level--;
  return gym.prestige >= 0;
}
