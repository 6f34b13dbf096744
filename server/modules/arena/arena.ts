import { turnSeasons } from '../../arena/seasons.ts';
import type { Character } from '../../character/character.ts';
import type { World } from '../../world.ts';

export function start(world: World): void {
  turnSeasons(world);
  world.every(1000, () => turnSeasons(world));
}
/** Ends finished seasons at once, because clients request the season when a new day begins. */
export const newDay = (me: Character): void => turnSeasons(me.world);
