import { BOT_COUNT, levelUpBot } from '../../people/people.ts';
import type { World } from '../../world.ts';

const MINUTE_SECONDS = 60;

/** Trains one bot a minute, because training all of them at once would delay responses. */
export const start = (world: World): void => void world.every(MINUTE_SECONDS * 1000, () => levelUpBot(world, Math.floor(world.second / MINUTE_SECONDS) % BOT_COUNT));
