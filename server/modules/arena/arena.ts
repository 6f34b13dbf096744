import { turnSeasons } from '../../arena/seasons.ts';
import type { World } from '../../world.ts';

export function start(world: World): void {
  turnSeasons(world);
  world.every(1000, () => turnSeasons(world));
}
