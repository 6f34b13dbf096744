import type { ArgsOf, BaseUI, WindowType } from './base-ui.ts';
import { closeUI, getUI, showUIAsync } from './functions.ts';

/**
 * Windows that other features open, by name. The feature that owns one adds it in its `init.ts` and declares it here:
 * `declare module '@/ui/registry.ts' { interface Windows { UI_通用_改名: UI_通用_改名 } }`
 */
export interface Windows {}
export type WindowName = keyof Windows & string;
type Args<K extends WindowName> = Windows[K] extends BaseUI ? ArgsOf<Windows[K]> : never;

const types = new Map<string, WindowType>();

/** Windows by their names, which stay when code is minified. */
export function registerWindows(windows: Record<string, WindowType>): void {
  for (const [key, type] of Object.entries(windows)) types.set(key, Object.assign(type, { key }));
}
export function registerWindow(type: WindowType): void {
  types.set(type.key, type);
}

/** Its files are loaded first where they aren't there yet. */
export function openWindow<K extends WindowName>(name: K, ...args: Args<K>): void {
  const type = types.get(name);
  if (!type) throw new Error(`no window named ${name} is registered`);
  showUIAsync(type, ...args);
}

/** Nothing while its feature isn't there. */
export function findWindow(name: string): WindowType | null {
  return types.get(name) ?? null;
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
