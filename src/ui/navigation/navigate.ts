import { QuickPage } from '@/framework/scenes/quick-page.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { findSceneClass } from '@/framework/scenes/scene-registry.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { Handler } from '@/platform/handler.ts';
import { showUIWithQueueAsync } from '../functions.ts';
import { UIMgr } from '../UIMgr.ts';
import { closePopups, type WindowArgs, findWindowClass, getQueueName } from '../windows/registry.ts';

/** Key: scene; value: function that sets what the scene does when the player arrives. */
const ARRIVAL_SETTERS: Partial<Record<string, (h: Handler) => void>> = {
  HomeScene: (h) => QuickPage.inst.setHomeSceneFirstHandler(h),
  CatchScene: (h) => QuickPage.inst.setCatchSceneFirstHandler(h),
};

/** Tells the player that something isn't open yet. Called when there is no window or scene with the wanted name. */
export function showNotOpenYet(): void {
  UIMgr.getInstance().showErrorCode(ErrorCode.Err_Nor_Open);
}

/**
 * Opens a window of any feature over whatever is shown, in the queue that it was registered with. Its files are loaded first.
 * If there is no such window, a tip says that it isn't open yet.
 */
export function openWindow<K extends string>(window: K, ...args: WindowArgs<K>): void {
  openWindowInQueue(window, getQueueName(window), ...args);
}
/** Like `openWindow`, but in a queue of the caller's choice, or in none. */
export function openWindowInQueue<K extends string>(window: K, queue: string | null, ...args: WindowArgs<K>): void {
  const type = findWindowClass(window);
  if (type) showUIWithQueueAsync(type, queue ?? '', ...args);
  else showNotOpenYet();
}

export function isInScene(scene: string): boolean {
  const type = findSceneClass(scene);
  return !!type && SceneMgr.getInstance().checkIsEqualScene(type);
}

/** Goes to a scene. Does nothing if the player is there already, as after the second of two quick taps. */
export function goTo(scene: string, ...args: unknown[]): void {
  const type = findSceneClass(scene);
  if (!type) showNotOpenYet();
  else if (!isInScene(scene)) SceneMgr.getInstance().GoTo(type, ...args);
}

/**
 * Goes to a scene and opens a window there. Only the main city and the catch map can open the window: in other scenes the player just arrives.
 * If the scene is still loading, the window replaces the one that was to open there.
 */
export function openAsyncUi<K extends string>(scene: string, window: K, queue: string | null, ...args: WindowArgs<K>): void {
  if (SceneMgr.getInstance().enteredSceneKey === scene) return openWindowInQueue(window, queue, ...args);
  const setArrivalHandler = ARRIVAL_SETTERS[scene];
  if (setArrivalHandler && !findWindowClass(window)) return showNotOpenYet();
  setArrivalHandler?.(Handler.create(null, openWindowInQueue, [window, queue, ...args]));
  goTo(scene);
}

/** Returns a function that opens a window in the main city, to be passed to `registerTaskRoute` or `registerSourceRoutes`. */
export const openInCity = (window: string, ...args: unknown[]) => () => openAsyncUi('HomeScene', window, getQueueName(window), ...args);

/** Returns a function that goes to a scene. If the player is there already, it closes the pop-ups that cover the scene. */
export const enter = (scene: string) => () => (isInScene(scene) ? closePopups() : goTo(scene));
