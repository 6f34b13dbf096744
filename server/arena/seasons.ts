import { isOpenAt } from '@/config/queries/modes/opening-hours.ts';
import type { World } from '../world.ts';

const DAY_SECONDS = 86_400;

export interface Season {
  count: number;
  /** `start` and `end` are server times in seconds. */
  start: number;
  end: number;
}
interface SeasonalMode {
  days(): number;
  /** Gives the players their rewards for the season and resets their progress. */
  end(world: World, season: Season): void;
}
const modes = new Map<string, SeasonalMode>();

/** Registers a mode that runs in seasons. Its module calls this while it loads. */
export const registerSeasons = (name: string, mode: SeasonalMode): void => void modes.set(name, mode);

export const getSeason = (world: World, name: string): Season =>
  world.getSaved(`season.${name}`, () => ({ count: 1, start: world.getMidnight(0), end: world.getMidnight(0) + modes.get(name)!.days() * DAY_SECONDS }));

/** Call this when a fight begins, and the returned function when it ends: that function returns whether the same season is still running. */
export function createSeasonCheck(world: World, name: string): () => boolean {
  const { count } = getSeason(world, name);
  return () => getSeason(world, name).count === count;
}

/** How much of the season has passed, from 0 to 1. */
export function getSeasonProgress(world: World, name: string): number {
  const { start, end } = getSeason(world, name);
  return Math.min(1, (world.second - start) / (end - start));
}

/** Ends the seasons that are over. If several seasons have passed since the last check, only the first one gives rewards; the others are just counted. */
export function endDueSeasons(world: World): void {
  for (const [name, mode] of modes) {
    const season = getSeason(world, name), length = season.end - season.start, endedSeasons = Math.floor((world.second - season.start) / length);
    if (endedSeasons < 1) continue;
    mode.end(world, { ...season });
    Object.assign(season, { count: season.count + endedSeasons, start: season.start + endedSeasons * length, end: season.end + endedSeasons * length });
    world.store.scheduleSave();
  }
}

/** Whether a mode is open now, by the days and hours in its settings. */
export function isOpenNow(world: World, setting: (key: string) => readonly number[] | undefined): boolean {
  const now = new Date(world.now), [days, open, close] = ['openDay', 'openTime', 'closeTime'].map((key) => setting(key) ?? []);
  return isOpenAt({ day: now.getDay() || 7, hour: now.getHours(), min: now.getMinutes() }, days!, open!, close!);
}
