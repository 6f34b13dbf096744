import { type RewardItem, S2C_OfflineFixReward } from '@proto';
import { AdType } from '@/config/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import type { World } from '../../world.ts';
import { adRewards } from '../activity/ads.ts';
import { collectOfflineIncome, getIdleTimes } from './idle.ts';

/** Shortest absence that counts as offline time. After a shorter one, the income goes into the idle box as usual, and a battle continues. */
const MIN_AWAY_SECONDS = 600;
const SEEN_INTERVAL_MS = 10_000;

/** Runs before `mainline.ts` settles the idle box, which would pay for the offline time too. */
export const callOrder = -10;

/** `seen`: when the player was last online. `seconds` and `items`: offline time and its income, until the player claims the income. */
const getOfflineState = (me: Character) => me.getSaved('offline', () => ({ seen: me.world.second, seconds: 0, items: [] as RewardItem[] }));

const getAwaySeconds = (me: Character) => me.world.second - getOfflineState(me).seen;
export const wasAway = (me: Character): boolean => getAwaySeconds(me) >= MIN_AWAY_SECONDS;

export function start(world: World): void {
  world.every(SEEN_INTERVAL_MS, () => {
    for (const me of world.online.values()) getOfflineState(me).seen = world.second;
  });
}

export function load(me: Character): void {
  const own = getOfflineState(me), away = getAwaySeconds(me);
  own.seen = me.world.second;
  if (away >= MIN_AWAY_SECONDS) {
    own.seconds += away;
    own.items = collectOfflineIncome(me, own.items);
  }
  if (own.items.length) me.push(S2C_OfflineFixReward.create({ OfflineTime: own.seconds, HangupFixReward: own.items }));
}
export const resume = load;

/** Removes the waiting items and returns them, multiplied by `times`. */
function takeOfflineItems(me: Character, times: number): Stack[] {
  const own = getOfflineState(me), stacks = own.items.map(({ ItemId, ItemNum }): Stack => [ItemId, ItemNum * times]);
  Object.assign(own, { seconds: 0, items: [] });
  return stacks;
}

adRewards.set(AdType.挂机双倍, (me) => (getOfflineState(me).items.length ? takeOfflineItems(me, 2) : ErrorCode.Err_NoComplete));

export const handlers: Handlers = {
  C2S_GetOfflineFixReward(me) {
    if (!getOfflineState(me).items.length) return ErrorCode.Err_NoComplete;
    give(me, takeOfflineItems(me, 1));
  },
};

export const commands: Commands = {
  /** Simulates that the player was offline for some hours, and sends the income at once. */
  away(me, hours = 8) {
    const seconds = Math.min(Number(hours), 1000) * 3600, idle = getIdleTimes(me);
    for (const [state, key] of [[getOfflineState(me), 'seen'], [idle, 'since'], [idle, 'searched']] as [Record<string, number>, string][]) state[key]! -= seconds;
    load(me);
  },
};
