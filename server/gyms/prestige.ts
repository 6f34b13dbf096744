import { GetGymUpdateTable } from '@/config/index.ts';
import { gymRow, highestLevel } from '@/config/queries/modes/gyms.ts';
import type { Gym } from './war.ts';

const mostOf = (gym: Gym): number => highestLevel(gymRow(gym.id)!.Type);
const stepOf = (level: number): number => GetGymUpdateTable().Get(level)!.TotalPrestige;

/** Adds prestige. When a level's prestige is full, the gym rises to the next level, up to the highest of its tier. */
export function gain(gym: Gym, prestige: number): void {
  gym.prestige += prestige;
  while (gym.level < mostOf(gym) && gym.prestige >= stepOf(gym.level)) gym.prestige -= stepOf(gym.level++);
  if (gym.level >= mostOf(gym)) gym.prestige = Math.min(gym.prestige, stepOf(gym.level));
}
/** Removes prestige, which may lower the gym's level. Returns false if the gym had less prestige than that. */
export function lose(gym: Gym, prestige: number): boolean {
  gym.prestige -= prestige;
  while (gym.prestige < 0 && gym.level > 1) gym.prestige += stepOf(--gym.level);
  return gym.prestige >= 0;
}
