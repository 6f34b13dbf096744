import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import type { List } from '../../table.ts';
import { formatTimeOfDay, timeFormat } from '../formats.ts';

const DAY_SECONDS = 86_400;

/** Daily opening hours as a list of periods. `open` and `close` hold hour, minute and second of each period, in the same order. */
export function toPeriods(open: List, close: List): { from: List; to: List }[] {
  const count = Math.floor(Math.min(open.length, close.length) / 3);
  return Array.from({ length: count }, (_, i) => ({ from: open.slice(3 * i, 3 * i + 3), to: close.slice(3 * i, 3 * i + 3) }));
}
export const toSeconds = ([hour = 0, minute = 0, second = 0]: List): number => hour * 3600 + minute * 60 + second;

function getSecondOfDay(): number {
  const { hour, min, sec } = GameTimeMgr.getInstance();
  return toSeconds([hour, min, sec]);
}

/**
 * Returns the seconds until a mode closes or, as a negative number, until it opens next, today or tomorrow. Weekdays aren't considered,
 * so check `isOpenDay` first. `skipOpen`: returns the time until the next opening even while the mode is open.
 */
export function getOpenTime(open: List, close: List, skipOpen = false, now = getSecondOfDay()): number {
  for (const { from, to } of toPeriods(open, close)) {
    if (now < toSeconds(from)) return now - toSeconds(from);
    if (!skipOpen && now < toSeconds(to)) return toSeconds(to) - now;
  }
  return now - (toSeconds(open.slice(0, 3)) + DAY_SECONDS);
}

/** Weekdays count from 1, Monday, to 7, Sunday. */
export const isOpenDay = (days: List): boolean => days.includes(GameTimeMgr.getInstance().day);

const toMinutes = ([h = 0, m = 0]: List) => h * 60 + m;
/** Whether a mode is open. The closing minute still counts as open. */
export const isOpenAt = (now: { day: number; hour: number; min: number }, days: List, open: List, close: List): boolean =>
  days.includes(now.day) && toPeriods(open, close).slice(0, 2).some(({ from, to }) => toMinutes([now.hour, now.min]) >= toMinutes(from) && toMinutes([now.hour, now.min]) <= toMinutes(to));

/** Time until an open mode closes, as "hh:mm:ss". It is "00:00:00" in the closing minute, in which the mode still counts as open. */
export const formatTimeToClose = (open: List, close: List): string => timeFormat(Math.max(0, getOpenTime(open, close)));

interface Page {
  selectedPage: string;
}
interface TemplateText {
  text: string;
  setVar(name: string, value: string): unknown;
  flushVars(): void;
}

/** Shows whether a play mode is open, and its opening hours while it is closed. */
export function updateGamePlayOpenCtrlAndTip(
  days: List,
  open: List,
  close: List,
  page: Page,
  text: TemplateText,
  forceClosed = false,
  setTitle = true,
): void {
  const daily = toPeriods(open, close).slice(0, 2);
  const isOpen = !forceClosed && isOpenAt(GameTimeMgr.getInstance(), days, open, close);
  page.selectedPage = String(isOpen);
  if (isOpen) return;
  const everyDay = days.length === 7;
  if (setTitle) text.text = ConfigHelper.getClientTip(everyDay ? '每天开放' : '每周开放');
  daily.forEach(({ from, to }, i) => {
    text.setVar(i ? 'time2' : 'time', `${everyDay ? '' : `${days.join(',')} `}${formatTimeOfDay(from)}~${formatTimeOfDay(to)}`);
  });
  text.flushVars();
}
