import { ConfigHelper } from '@/framework/config-helper.ts';
import { escapeMarkup } from '@/platform/ui/letters/markup.ts';

/** The amount in a unit, with one decimal digit unless it is whole. Further digits are cut off. */
const formatInUnit = (amount: number, unit: number): string => (Math.floor((amount * 10) / unit) / 10).toFixed(amount % unit ? 1 : 0);

/** Shortens an amount with "K" or "M", depending on its number of digits. */
export function unitConversion(amount: number): string {
  const text = String(amount);
  switch (text.length) {
    case 1:
    case 2:
    case 3:
    case 4:
    case 5:
      return text;
    case 6:
      return `${formatInUnit(amount, 1e3)}K`;
    case 7:
      return `${text.slice(0, 4)}K`;
    case 8:
    case 9:
      return `${formatInUnit(amount, 1e6)}M`;
    case 10:
      return `${text.slice(0, 4)}M`;
    default:
      return `${Math.floor(amount / 1e6)}M`;
  }
}

const createPowerFormatter = (prefix: string) => (value: number, decimals = 1, withPrefix = true): string =>
  (withPrefix ? prefix : '') + (value < 10_000 ? String(value) : `${(value / 1000).toFixed(decimals)}K`);
/** Formats a pet's combat power. */
export const CP = createPowerFormatter('力');
/** Formats a team's combat power. */
export const ALLCP = createPowerFormatter('总');

/** Pads a number with zeros to `width` digits. Of longer numbers only the last digits stay. */
export const numFormat_Padding = (value: number, width: number): string => String(value).padStart(width, '0').slice(-width);

const formatClock = (...parts: number[]): string => parts.map((part) => String(Math.floor(part)).padStart(2, '0')).join(':');
export const timeFormat = (seconds: number): string =>
  seconds < 0 ? '' : formatClock(seconds / 3600, (seconds % 3600) / 60, seconds % 60);
export const timeFormatMinSec = (seconds: number): string => formatClock((seconds % 3600) / 60, seconds % 60);
/** Formats a duration as "hh:mm". */
export const timeFormatMin = (seconds: number): string => formatClock(seconds / 3600, (seconds % 3600) / 60);

/** Formats the first two numbers, an hour and a minute, as "h:mm". */
export const formatTimeOfDay = ([hour = 0, minute = 0]: readonly number[]): string => `${hour}:${String(minute).padStart(2, '0')}`;

/** Year-month-day without leading zeros, in the device's time zone. */
export function unitDate(seconds: number): string {
  const date = new Date(seconds * 1000);
  return [date.getFullYear(), date.getMonth() + 1, date.getDate()].join('-');
}

/** Width of a text in half-width units. */
export function getStrLen(text: string): number {
  let width = 0;
  for (let i = 0; i < text.length; i++) width += text.charCodeAt(i) > 127 || text[i] === '^' ? 2 : 1;
  return width;
}

/** Width of a name as the server counts it: Chinese characters twice. */
export const getNameWidth = (name: string): number => name.split('').reduce((sum, unit) => sum + (unit.charCodeAt(0) > 255 ? 2 : 1), 0);

/**
 * Replaces "{0}", "{1}" … by number and each "%s" in turn, in one pass. Values may come from players: markup and placeholders
 * inside them have no effect. A "{n}" without a value stays, a "%s" without one becomes empty.
 */
export function fillPlaceholders(text: string, ...values: readonly (string | number)[]): string {
  let turn = 0;
  return text.replace(/\{(\d+)\}|%s/g, (slot, index?: string) => {
    const value = values[index === undefined ? turn++ : Number(index)];
    return value === undefined ? (index === undefined ? '' : slot) : escapeMarkup(String(value));
  });
}

/** Returns a client tip with its placeholders filled. */
export const clientFormat = (key: string, ...values: readonly (string | number)[]): string => fillPlaceholders(ConfigHelper.getClientTip(key), ...values);
