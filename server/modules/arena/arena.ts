import { endDueSeasons } from '../../arena/seasons.ts';
import type { Character } from '../../character/character.ts';
import type { World } from '../../world.ts';

export function start(world: World): void {
  endDueSeasons(world);
  world.every(1000, () => endDueSeasons(world));
}
/** Ends finished seasons at once, because clients request the season when a new day begins. */
export const newDay = (me: Character): void => endDueSeasons(me.world);
