import { NEIGHBOURS, practise } from '../../people/people.ts';
import type { World } from '../../world.ts';

const MINUTE = 60;

/** One a minute: nobody's answer waits for all of them. */
export const start = (world: World): void => void world.every(MINUTE * 1000, () => practise(world, Math.floor(world.second / MINUTE) % NEIGHBOURS));
