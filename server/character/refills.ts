import { S2C_NotifyItemUpdateTime } from '@proto';
import { amount, give } from './bag.ts';
import type { Character } from './character.ts';

/** An item that is refilled over time: the player gets one each time the interval (in seconds) has passed, up to the limit. */
interface Refill {
  getInterval(me: Character): number;
  getLimit(me: Character): number;
}
const refills = new Map<number, Refill>();

/** Registers an item that is refilled. The feature's module calls this while it loads. */
export const registerRefill = (item: number, rule: Refill): void => void refills.set(item, rule);

/** Server time in seconds when the wait for the next piece began; 0 while the player has enough. Key: item. */
const getRefillStartTimes = (me: Character) => me.getSaved('refills', (): Record<number, number> => ({}));

/** Returns the server time in seconds when the next piece arrives; 0 while the player has enough. */
export function getNextRefillTime(me: Character, item: number): number {
  const since = getRefillStartTimes(me)[item];
  return since ? since + refills.get(item)!.getInterval(me) : 0;
}

/** Gives the player what has been refilled, and sends the time of the next piece if it has changed. New players get the full amount. */
export function addDueRefills(me: Character): void {
  const times = getRefillStartTimes(me), { second } = me.world;
  for (const [item, rule] of refills) {
    const before = times[item], since = before || second, interval = rule.getInterval(me), missing = Math.max(0, rule.getLimit(me) - amount(me, item));
    if (!(interval > 0)) continue;
    const grown = before === undefined ? missing : Math.max(0, Math.min(Math.floor((second - since) / interval), missing));
    if (grown) give(me, [[item, grown]]);
    times[item] = grown === missing ? 0 : since + grown * interval;
    if (times[item] !== before) me.push(S2C_NotifyItemUpdateTime.create({ ItemId: item, NextUpdateTime: getNextRefillTime(me, item) }));
  }
}
