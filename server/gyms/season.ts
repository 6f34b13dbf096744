import { S2C_NotifyLandChange } from '@proto';
import { gymSetting, landsFrom } from '@/config/queries/modes/gyms.ts';
import type { Character } from '../character/character.ts';
import type { World } from '../world.ts';

const MOST_LANDS = 8;

export interface Season {
  number: number;
  /** Number of lands that are merged into one: 1, 2, 4 or 8. */
  stage: number;
  /** Server time in seconds of the next merge; 0 when all lands are one. */
  merges: number;
  ends: number;
  /** Server time in seconds when the next season begins; 0 while the current one runs. */
  reopens: number;
}

const merging = () => gymSetting('mergeIslandTime')!;
/** A season lasts until all lands are merged into one, plus the time for the last fights. */
const newSeason = (number: number, now: number): Season => ({ number, stage: 1, merges: now + merging(), ends: now + Math.log2(MOST_LANDS) * merging() + gymSetting('lastFightTime')!, reopens: 0 });

export const season = (world: World): Season => world.part('gymSeason', () => newSeason(1, world.second));
export const isOpen = (world: World): boolean => !season(world).reopens;

/** Lands that the player can visit now, their own first. None until the player has chosen a camp. */
export const openLands = (who: Character): number[] => landsFrom(who.player.DefaultLand).slice(0, season(who.world).stage);
/** Id of the player's merged land: the lowest id of the lands in it. */
export const landOf = (who: Character): number => Math.min(...openLands(who));

/** Merges lands in pairs. */
export function merge(world: World): void {
  const now = season(world);
  if (now.stage >= MOST_LANDS) return;
  now.stage *= 2;
  now.merges = now.stage < MOST_LANDS ? now.merges + merging() : 0;
  world.store.changed();
  for (const who of world.everybody) {
    if (!who.player.DefaultLand) continue;
    who.player.Land = landOf(who);
    who.push(S2C_NotifyLandChange.create({ MergeLand: openLands(who), NextMergeTime: now.merges }));
  }
}

/** Ends the season. The gyms stay closed until the next one begins. */
export function rest(world: World): void {
  Object.assign(season(world), { ends: world.second, reopens: world.second + gymSetting('openTime')! });
  world.store.changed();
}
export function reopen(world: World): void {
  Object.assign(season(world), newSeason(season(world).number + 1, world.second));
  world.store.changed();
}
