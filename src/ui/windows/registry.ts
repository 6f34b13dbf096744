import type { Windows } from '@/platform/ui/files/views.ts';
import type { ArgsOf, BaseUI, WindowType } from './base-ui.ts';
import { BaseWin } from './base-win.ts';
import { BaseWin02 } from './base-win02.ts';
import { checkIsActive, clearUIQueue, closeUI, closeUIInstance, getUI } from '../functions.ts';
import type { UIQueueName } from './ui-queues.ts';
import { uiList } from './window-files.ts';

/** The window of that name, as far as its feature has declared it. */
type WindowOf<K extends string> = K extends keyof Windows ? (Windows[K] extends BaseUI ? Windows[K] : never) : BaseUI;
/** What it takes. */
export type FarArgs<K extends string> = K extends keyof Windows ? ArgsOf<WindowOf<K>> : unknown[];

interface Entry {
  type: WindowType;
  queue: string;
}
/** Of the features that are there. */
export const entries = new Map<string, Entry>();

/** Windows by their names, which stay when code is minified. Those that open in a queue name it: `{ UI_商店_主界面: UIQueueName.商店 }`. */
export function registerWindows<T extends Record<string, WindowType>>(windows: T, queues: { [K in keyof T]?: UIQueueName } = {}): void {
  for (const [key, type] of Object.entries(windows)) entries.set(key, { type: Object.assign(type, { key }), queue: queues[key] ?? '' });
}

/** Nothing while its feature isn't there. */
export function findWindow(name: string): WindowType | null {
  return entries.get(name)?.type ?? null;
}
export const windowNames = (): string[] => [...entries.keys()];
export function queueOf(name: string): string {
  return entries.get(name)?.queue ?? '';
}

/** The living window of that name; null too while its feature isn't there. */
export function getWindow<K extends string>(name: K): WindowOf<K> | null {
  const type = findWindow(name);
  return type && (getUI(type) as WindowOf<K> | null);
}
/** It shows, and isn't only kept for the next time. */
export function isWindowSeen(name: string): boolean {
  const type = findWindow(name);
  return !!type && checkIsActive(type);
}
/** It lies over the scene, and goes with it. */
const isPopup = ({ dontDestroyWhenClose, mDontDestroyAtCloseAll, view }: BaseUI): boolean => !dontDestroyWhenClose && !mDontDestroyAtCloseAll && !!view?.visible && view.onStage;
export const isPopupSeen = (): boolean => uiList.some(isPopup);
/** Those that the player closes by a cross or a tap beside them: not what a scene shows by itself, nor what another player waits for an answer to. */
export const framedPopups = (): BaseUI[] => uiList.filter((window) => (window instanceof BaseWin || window instanceof BaseWin02) && isPopup(window));
/** With those that would come back after them. */
export function closePopups(): void {
  for (const window of framedPopups()) {
    if (window.queue) clearUIQueue(window.queue, true);
    else closeUIInstance(window);
  }
}
export function closeWindow(name: string): void {
  const type = findWindow(name);
  if (type) closeUI(type);
}
