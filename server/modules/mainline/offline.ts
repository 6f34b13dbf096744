import { type RewardItem, S2C_OfflineFixReward } from '@proto';
import { AdType } from '@/config/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import type { World } from '../../world.ts';
import { adRewards } from '../activity/ads.ts';
import { earnAway, idleClock } from './idle.ts';

/** Seconds. After a shorter absence the income goes into the idle box as usual, and a battle continues. */
const SHORTEST = 600;
const LOOK_MS = 10_000;

/** Runs before `mainline.ts` settles the idle box, which would pay for the offline time too. */
export const order = -10;

/** `seen`: when the player was last online. `seconds` and `items`: offline time and its income, until the player claims the income. */
const mine = (me: Character) => me.part('offline', () => ({ seen: me.world.second, seconds: 0, items: [] as RewardItem[] }));

const awayFor = (me: Character) => me.world.second - mine(me).seen;
export const wasAway = (me: Character): boolean => awayFor(me) >= SHORTEST;

export function start(world: World): void {
  world.every(LOOK_MS, () => {
    for (const me of world.online.values()) mine(me).seen = world.second;
  });
}

export function load(me: Character): void {
  const own = mine(me), away = awayFor(me);
  own.seen = me.world.second;
  if (away >= SHORTEST) {
    own.seconds += away;
    own.items = earnAway(me, own.items);
  }
  if (own.items.length) me.push(S2C_OfflineFixReward.create({ OfflineTime: own.seconds, HangupFixReward: own.items }));
}
export const resume = load;

/** Removes the waiting items and returns them, multiplied by `times`. */
function take(me: Character, times: number): Stack[] {
  const own = mine(me), stacks = own.items.map(({ ItemId, ItemNum }): Stack => [ItemId, ItemNum * times]);
  Object.assign(own, { seconds: 0, items: [] });
  return stacks;
}

adRewards.set(AdType.挂机双倍, (me) => (mine(me).items.length ? take(me, 2) : ErrorCode.Err_NoComplete));

export const handlers: Handlers = {
  C2S_GetOfflineFixReward(me) {
    if (!mine(me).items.length) return ErrorCode.Err_NoComplete;
    give(me, take(me, 1));
  },
};

export const commands: Commands = {
  /** Simulates that the player was offline for some hours, and sends the income at once. */
  away(me, hours = 8) {
    const seconds = Math.min(Number(hours), 1000) * 3600, idle = idleClock(me);
    for (const [clock, key] of [[mine(me), 'seen'], [idle, 'since'], [idle, 'searched']] as [Record<string, number>, string][]) clock[key]! -= seconds;
    load(me);
  },
};
