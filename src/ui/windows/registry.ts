import type { Windows } from '@/platform/ui/files/views.ts';
import type { ArgsOf, BaseUI, WindowType } from './base-ui.ts';
import { BaseWin } from './base-win.ts';
import { BaseWin02 } from './base-win02.ts';
import { checkIsActive, clearUIQueue, closeUI, closeUIInstance, getUI } from '../functions.ts';
import type { UIQueueName } from './ui-queues.ts';
import { uiList } from './window-files.ts';

/** Class of the window with this name, or `BaseUI` if no feature has declared it. */
type WindowOf<K extends string> = K extends keyof Windows ? (Windows[K] extends BaseUI ? Windows[K] : never) : BaseUI;
/** Arguments of the `onShow` of the window with this name. */
export type WindowArgs<K extends string> = K extends keyof Windows ? ArgsOf<WindowOf<K>> : unknown[];

interface WindowEntry {
  type: WindowType;
  queue: string;
}
/** Key: name of a registered window. */
export const windowEntries = new Map<string, WindowEntry>();

/**
 * Registers windows by names that stay when code is minified. `queues` names the queue of each window that opens in one:
 * `{ UI_商店_主界面: UIQueueName.商店 }`.
 */
export function registerWindows<T extends Record<string, WindowType>>(windows: T, queues: { [K in keyof T]?: UIQueueName } = {}): void {
  for (const [key, type] of Object.entries(windows)) windowEntries.set(key, { type: Object.assign(type, { key }), queue: queues[key] ?? '' });
}

/** Returns null if no feature has registered a window with this name. */
export function findWindowClass(name: string): WindowType | null {
  return windowEntries.get(name)?.type ?? null;
}
export const getWindowNames = (): string[] => [...windowEntries.keys()];
export function getQueueName(name: string): string {
  return windowEntries.get(name)?.queue ?? '';
}

/** Returns the window with this name, open or hidden, or null if there is none. */
export function getWindow<K extends string>(name: K): WindowOf<K> | null {
  const type = findWindowClass(name);
  return type && (getUI(type) as WindowOf<K> | null);
}
/** Whether the window is shown, and not only kept for the next time. */
export function isWindowShown(name: string): boolean {
  const type = findWindowClass(name);
  return !!type && checkIsActive(type);
}
/** Whether the window is shown over the scene and closes with it. */
const isPopup = ({ dontDestroyWhenClose, mDontDestroyAtCloseAll, view }: BaseUI): boolean => !dontDestroyWhenClose && !mDontDestroyAtCloseAll && !!view?.visible && view.isOnStage;
export const isAnyPopupShown = (): boolean => uiList.some(isPopup);
/** Pop-ups that the player closes by a cross or a tap beside them. Neither main windows nor the requests of other players are among them. */
export const getFramedPopups = (): BaseUI[] => uiList.filter((window) => (window instanceof BaseWin || window instanceof BaseWin02) && isPopup(window));
/** Closes framed pop-ups, by default all, with the earlier windows of their queues, which would come back otherwise. */
export function closePopups(popups = getFramedPopups()): void {
  for (const window of popups) {
    if (window.queue) clearUIQueue(window.queue, true);
    else closeUIInstance(window);
  }
}
export function closeWindow(name: string): void {
  const type = findWindowClass(name);
  if (type) closeUI(type);
}
