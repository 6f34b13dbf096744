import { QuickPage } from '@/framework/quick-page.ts';
import { SceneMgr } from '@/framework/scene-mgr.ts';
import { findScene } from '@/framework/scene-registry.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { Handler } from '@/platform/handler.ts';
import type { ArgsOf, BaseUI } from '../base-ui.ts';
import { showUIAsync, showUIWithQueueAsync } from '../functions.ts';
import { popups } from '../notices/popups.ts';
import { findWindow, type Windows } from '../registry.ts';

/** Typed as soon as the window's feature has declared it. */
export type FarArgs<K extends string> = K extends keyof Windows ? (Windows[K] extends BaseUI ? ArgsOf<Windows[K]> : never) : unknown[];

/** Scenes that open a window on arrival. */
const ARRIVALS: Partial<Record<string, (h: Handler) => void>> = {
  HomeScene: (h) => QuickPage.inst.setHomeSceneFirstHandler(h),
  CatchScene: (h) => QuickPage.inst.setCatchSceneFirstHandler(h),
};

/** What the player sees at a door that has nothing behind it yet. */
export function showClosed(): void {
  popups.showErrorCode(ErrorCode.Err_Nor_Open);
}

/** Opens a window of another feature over whatever is shown. */
export function openFar<K extends string>(window: K, queue: string | null, ...args: FarArgs<K>): void {
  const type = findWindow(window);
  if (!type) showClosed();
  else if (queue) showUIWithQueueAsync(type, queue, ...args);
  else showUIAsync(type, ...args);
}

export function isScene(scene: string): boolean {
  const type = findScene(scene);
  return !!type && SceneMgr.getInstance().checkIsEqualScene(type);
}

export function goTo(scene: string, ...args: unknown[]): void {
  const type = findScene(scene);
  if (type) SceneMgr.getInstance().GoTo(type, ...args);
  else showClosed();
}

/** Opens a window in the scene where it belongs, after going there. Other scenes than the main city and the catch map are only entered. */
export function openAsyncUi<K extends string>(scene: string, window: K, queue: string | null, ...args: FarArgs<K>): void {
  if (isScene(scene)) return openFar(window, queue, ...args);
  const arrive = ARRIVALS[scene];
  if (arrive && !findWindow(window)) return showClosed();
  arrive?.(Handler.create(null, openFar, [window, queue, ...args]));
  goTo(scene);
}

/** The same as a destination, for tables of roads. */
export const inCity = (window: string, queue: string | null = null, ...args: unknown[]) => () => openAsyncUi('HomeScene', window, queue, ...args);

export const enter = (scene: string) => () => {
  if (!isScene(scene)) goTo(scene);
};
