import { getActivity } from '@/config/queries/activities.ts';
import type { Character } from './character/character.ts';

/** Returns the server time in seconds when a day begins: the day that contains `second`, or the one `days` later. */
function getMidnight(second: number, days = 0): number {
  const date = new Date(second * 1000);
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days).getTime() / 1000;
}
export const isSameDay = (one: number, other: number): boolean => getMidnight(one) === getMidnight(other);
/** End time that clients take for "never ends". */
const NO_END_TIME = 2 ** 31 - 1;

/** Returns when an activity's current round starts and ends for this player, as server times in seconds. Permanent activities: 0 and `NO_END_TIME`. */
export function roundOf(me: Character, type: number): readonly [start: number, end: number] {
  const { second } = me.world, today = new Date(second * 1000), round = getActivity(type)?.Round ?? '';
  const days = (first: number, count: number) => [getMidnight(second, first), getMidnight(second, first + count) - 1] as const;
  if (round === 'day') return days(0, 1);
  if (round === 'week') return days(-((today.getDay() + 6) % 7), 7);
  if (round === 'month') return days(1 - today.getDate(), new Date(today.getFullYear(), today.getMonth() + 1, 0).getDate());
  return Number(round) ? [getMidnight(me.player.CreateTime), getMidnight(me.player.CreateTime, Number(round)) - 1] : [0, NO_END_TIME];
}
export function isActivityRunning(me: Character, type: number): boolean {
  const [start, end] = roundOf(me, type), { second } = me.world;
  return second >= start && second <= end;
}

/** What a player has done in the present round of an activity. */
export interface ActivityRecord {
  round: number;
  /** `Idx` of each claimed gift. */
  taken: number[];
  count: number;
  /** `Condition` of each gift that was reached by a single purchase. */
  reached: number[];
  /** Server time in seconds when the last gift was claimed. */
  at: number;
}
export function getActivityRecord(me: Character, type: number): ActivityRecord {
  const all = me.getSaved('activities', (): Record<number, ActivityRecord> => ({})), [round] = roundOf(me, type);
  if (all[type]?.round !== round) all[type] = { round, taken: [], count: 0, reached: [], at: 0 };
  return all[type];
}
