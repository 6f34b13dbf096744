import { NEIGHBOURS, practise } from '../../people/people.ts';
import type { World } from '../../world.ts';

const MINUTE = 60;

/** Trains one bot a minute, because training all of them at once would delay responses. */
export const start = (world: World): void => void world.every(MINUTE * 1000, () => practise(world, Math.floor(world.second / MINUTE) % NEIGHBOURS));
