import type { ArgsOf, BaseUI, WindowType } from './base-ui.ts';
import { closeUI, getUI, showUI, showUIAsync, showUIWithQueue, showUIWithQueueAsync } from './functions.ts';

/**
 * Windows that other features open, by name. The feature that owns one adds it in its `init.ts` and declares it here:
 * `declare module '@/ui/registry.ts' { interface Windows { UI_通用_改名: UI_通用_改名 } }`
 */
export interface Windows {}
export type WindowName = keyof Windows & string;
type Args<K extends WindowName> = Windows[K] extends BaseUI ? ArgsOf<Windows[K]> : never;

interface Entry {
  type: WindowType;
  /** Its files are not loaded beforehand. */
  loads: boolean;
  queue: string;
}
const entries = new Map<string, Entry>();

export function registerWindow(type: WindowType, { loads = false, queue = '' } = {}): void {
  entries.set(type.key, { type, loads, queue });
}

export function openWindow<K extends WindowName>(name: K, ...args: Args<K>): void {
  const entry = entries.get(name);
  if (!entry) throw new Error(`no window named ${name} is registered`);
  const { type, loads, queue } = entry;
  if (queue) (loads ? showUIWithQueueAsync : showUIWithQueue)(type, queue, ...args);
  else (loads ? showUIAsync : showUI)(type, ...args);
}

/** Nothing while its feature isn't there. */
export function findWindow(name: string): WindowType | null {
  return entries.get(name)?.type ?? null;
}

/** The living window of that name; null too while its feature isn't there. */
export function getWindow(name: string): BaseUI | null {
  const type = findWindow(name);
  return type && getUI(type);
}
export function closeWindow(name: string): void {
  const type = findWindow(name);
  if (type) closeUI(type);
}
