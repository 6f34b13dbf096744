import { host } from '@/platform/host.ts';
import { ConfigHelper } from './config-helper.ts';
import { windows } from './higher-layers.ts';
import { current } from './host/bridge.ts';
import { getExtension, isWebApplets } from './host/switches.ts';

interface Point {
  x: number;
  y: number;
  z: number;
}

const twoDigits = (n: number) => String(n).padStart(2, '0');

/** Year, month, day, hour and minute of a server time, in the device's time zone. */
function getDateParts(seconds: number): [year: string, month: string, day: string, hour: string, minute: string] {
  const d = new Date(seconds * 1000);
  return [String(d.getFullYear()), twoDigits(d.getMonth() + 1), twoDigits(d.getDate()), twoDigits(d.getHours()), twoDigits(d.getMinutes())];
}

const DURATION_UNITS = [
  ['时间天', 86_400, Infinity],
  ['时间时', 3600, 24],
  ['时间分', 60, 60],
  ['时间秒', 1, 60],
] as const;

/** Returns a text such as "1天1时1分" without the parts that are zero. `parts`: number of units, counted from days. */
function formatDuration(seconds: number, parts: number): string {
  return DURATION_UNITS.slice(0, parts).map(([tip, length, most]) => {
    const n = Math.floor(seconds / length) % most;
    return n > 0 ? n + ConfigHelper.getClientTip(tip) : '';
  }).join('');
}

/** Decodes a value of a query string, also with escapes such as "%u4e2d". A text with a broken escape stays as it is. */
function decodeValue(value: string): string {
  try {
    return decodeURIComponent(value.replace(/%u([0-9a-f]{4})/gi, (_, code: string) => String.fromCharCode(Number.parseInt(code, 16))));
  } catch {
    return value;
  }
}

export const Helper = {
  getQueryOptions: (key: string): string | null => Helper.getQueryOptions2(globalThis.location?.search ?? '', key),
  /** Returns a value from a query string that begins with "?". Upper and lower case of the key don't matter. */
  getQueryOptions2(text: string, key: string): string | null {
    const pair = text.slice(1).split('&').find((p) => p.toLowerCase().startsWith(`${key.toLowerCase()}=`));
    return pair === undefined ? null : decodeValue(pair.slice(key.length + 1));
  },
  /** Whether the page runs in the messenger's web view. Its address then has `webwx=xcx` (web applet) or `webwx=gzh` (public-account page). */
  isWebWx: () => Helper.getQueryOptions('webwx') !== null,
  isWebApplets,
  isWebPublic: () => Helper.getQueryOptions('webwx') === 'gzh',
  isAdOpen: () => (host.shell ? getExtension('openAd') === 'true' : !isWebApplets() && !Helper.isWebPublic()),

  /** For messages that carry positions in hundredths of a scene unit. Messages about players' movements carry tenths. */
  meshVertex3ToMessageVertex3: (p: Point) => ({ X: Math.floor(p.x * 100), Y: Math.floor(p.y * 100), Z: Math.floor(p.z * 100) }),
  messageVertex3ToMeshVertex3: (v: { X: number; Y: number; Z: number }): Point => ({ x: v.X * 0.01, y: v.Y * 0.01, z: v.Z * 0.01 }),

  TrimAll: <T extends string | null | undefined>(text: T): T => (text == null ? text : (text.replace(/\s/g, '') as T)),
  IsEmptyString: (text: string | null | undefined) => !text?.trim(),

  /** Returns a text such as "2024-03-05 09:07". */
  timeToStrMin(seconds: number): string {
    const [year, month, day, hour, minute] = getDateParts(seconds);
    return `${year}-${month}-${day} ${hour}:${minute}`;
  },
  timeToStrDay: (seconds: number) => getDateParts(seconds).slice(0, 3).join('.'),
  /** Returns a text such as "03月05日". */
  timeToStrDay2(seconds: number): string {
    const [, month, day] = getDateParts(seconds);
    return month + ConfigHelper.getClientTip('月') + day + ConfigHelper.getClientTip('日');
  },
  timeToStrYear: (seconds: number) => new Date(seconds * 1000).getFullYear(),
  /** Seconds since the local midnight. */
  timeDayToSeconds(seconds: number): number {
    const d = new Date(seconds * 1000);
    return d.getHours() * 3600 + d.getMinutes() * 60 + d.getSeconds();
  },
  timeDurationToMin: (seconds: number) => formatDuration(seconds, 3),
  /** Like `timeDurationToMin`, but "0分" instead of an empty text for less than a minute. */
  timeSpanToMin: (seconds: number) => Helper.timeDurationToMin(seconds) || `0${ConfigHelper.getClientTip('时间分')}`,
  timeDurationToSec: (seconds: number) => formatDuration(seconds, 4),

  async copyToClipboard(text: string): Promise<void> {
    windows.showTip((await current.bridge.copyToClipboard(text)) ? '复制成功' : '复制失败');
  },
};
