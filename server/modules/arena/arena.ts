import { turnSeasons } from '../../arena/seasons.ts';
import type { Character } from '../../character/character.ts';
import type { World } from '../../world.ts';

export function start(world: World): void {
  turnSeasons(world);
  world.every(1000, () => turnSeasons(world));
}
/** Clients ask for their seasons when they hear of the new day. */
export const newDay = (me: Character): void => turnSeasons(me.world);
