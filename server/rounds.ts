import { getActivity } from '@/config/queries/activities.ts';
import type { Character } from './character/character.ts';

/** The second at which a day begins on the server's clock: that of a second, or so many days later. */
function midnight(second: number, days = 0): number {
  const date = new Date(second * 1000);
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days).getTime() / 1000;
}
export const sameDay = (one: number, other: number): boolean => midnight(one) === midnight(other);
/** Of clients: what never ends. */
const NEVER = 2 ** 31 - 1;

/** When an activity's present round has begun for this player, and its last second; 0 for those that are always there. */
export function roundOf(me: Character, type: number): readonly [start: number, end: number] {
  const { second } = me.world, today = new Date(second * 1000), round = getActivity(type)?.Round ?? '';
  const days = (first: number, count: number) => [midnight(second, first), midnight(second, first + count) - 1] as const;
  if (round === 'day') return days(0, 1);
  if (round === 'week') return days(-((today.getDay() + 6) % 7), 7);
  if (round === 'month') return days(1 - today.getDate(), new Date(today.getFullYear(), today.getMonth() + 1, 0).getDate());
  return Number(round) ? [midnight(me.player.CreateTime), midnight(me.player.CreateTime, Number(round)) - 1] : [0, NEVER];
}
export function isRunning(me: Character, type: number): boolean {
  const [start, end] = roundOf(me, type), { second } = me.world;
  return second >= start && second <= end;
}

/** What a player has done in the present round of an activity. */
export interface Ledger {
  round: number;
  /** Gifts by their `Idx`. */
  taken: number[];
  count: number;
  /** Steps that are reached one by one, by their conditions. */
  reached: number[];
  /** The second of the last gift. */
  at: number;
}
export function ledger(me: Character, type: number): Ledger {
  const all = me.part('activities', (): Record<number, Ledger> => ({})), [round] = roundOf(me, type);
  if (all[type]?.round !== round) all[type] = { round, taken: [], count: 0, reached: [], at: 0 };
  return all[type];
}
