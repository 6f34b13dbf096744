import { S2C_NotifyItemUpdateTime } from '@proto';
import { amount, give } from './bag.ts';
import type { Character } from './character.ts';

/** An item that comes back by itself: one every so many seconds while the player holds less than `most`. */
interface Refill {
  every(me: Character): number;
  most(me: Character): number;
}
const refills = new Map<number, Refill>();

/** A feature names its ticket while its module loads. */
export const refill = (item: number, rule: Refill): void => void refills.set(item, rule);

/** The second since which the next one grows, by item; 0 while there are enough. */
const clock = (me: Character) => me.part('refills', (): Record<number, number> => ({}));

/** The second at which the next one comes; 0 while there are enough. */
export function nextRefill(me: Character, item: number): number {
  const since = clock(me)[item];
  return since ? since + refills.get(item)!.every(me) : 0;
}

/** Gives what has grown, and tells the client when the next one comes if that has changed. Who never had a ticket begins with all of them. */
export function settleRefills(me: Character): void {
  const times = clock(me), { second } = me.world;
  for (const [item, rule] of refills) {
    const before = times[item], since = before || second, every = rule.every(me), most = rule.most(me), missing = Math.max(0, most - amount(me, item));
    if (!(every > 0)) continue;
    const grown = before === undefined ? missing : Math.max(0, Math.min(Math.floor((second - since) / every), missing));
    if (grown) give(me, [[item, grown]]);
    times[item] = grown === missing ? 0 : since + grown * every;
    if (times[item] !== before) me.push(S2C_NotifyItemUpdateTime.create({ ItemId: item, NextUpdateTime: nextRefill(me, item) }));
  }
}
