import { S2C_NotifyLandChange } from '@proto';
import { getGymSetting, getLandMergeOrder } from '@/config/queries/modes/gyms.ts';
import type { Character } from '../character/character.ts';
import type { World } from '../world.ts';

const LAND_COUNT = 8;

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

const getMergeInterval = () => getGymSetting('mergeIslandTime')!;
/** A season lasts until all lands are merged into one, plus the time for the last fights. */
const newSeason = (number: number, now: number): Season => ({ number, stage: 1, merges: now + getMergeInterval(), ends: now + Math.log2(LAND_COUNT) * getMergeInterval() + getGymSetting('lastFightTime')!, reopens: 0 });

export const getSeason = (world: World): Season => world.getSaved('gymSeason', () => newSeason(1, world.second));
export const isOpen = (world: World): boolean => !getSeason(world).reopens;

/** Lands that the player can visit now, their own first. None until the player has chosen a camp. */
export const getAccessibleLands = (who: Character): number[] => getLandMergeOrder(who.player.DefaultLand).slice(0, getSeason(who.world).stage);
/** Id of the player's merged land: the lowest id of the lands in it. */
export const landOf = (who: Character): number => Math.min(...getAccessibleLands(who));

/** Merges lands in pairs. */
export function mergeLands(world: World): void {
  const now = getSeason(world);
  if (now.stage >= LAND_COUNT) return;
  now.stage *= 2;
  now.merges = now.stage < LAND_COUNT ? now.merges + getMergeInterval() : 0;
  world.store.scheduleSave();
  for (const who of world.allCharacters) {
    if (!who.player.DefaultLand) continue;
    who.player.Land = landOf(who);
    who.push(S2C_NotifyLandChange.create({ MergeLand: getAccessibleLands(who), NextMergeTime: now.merges }));
  }
}

/** Ends the season. The gyms stay closed until the next one begins. */
export function endSeason(world: World): void {
  Object.assign(getSeason(world), { ends: world.second, reopens: world.second + getGymSetting('openTime')! });
  world.store.scheduleSave();
}
export function startNextSeason(world: World): void {
  Object.assign(getSeason(world), newSeason(getSeason(world).number + 1, world.second));
  world.store.scheduleSave();
}
