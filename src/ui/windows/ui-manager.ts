import type { LayerName } from '@/framework/constants.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { windows as front } from '@/framework/higher-layers.ts';
import type { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { Handler } from '@/platform/handler.ts';
import { type UIComponent, UIList, type UIObject } from '@/platform/ui/index.ts';
import type { BaseUI, WindowType } from './base-ui.ts';
import { layers } from './layers.ts';
import { UI_等待菊花 } from '../loading/spinner.ts';
import { UIQueues } from './ui-queues.ts';
import { finishClosing } from './window-animations.ts';
import { getFilesToLoad, pendingOpenings, releaseLater, uiList } from './window-files.ts';

/** In pixels. Lists taller than this show so many rows that the rows are built ahead. */
const LONG_LIST_HEIGHT = 300;

/** Makes, shows, queues and closes windows by their class. Code opens windows through the functions of `functions.ts`. */
export class UIManager {
  private static instance: UIManager | null = null;
  private readonly queues = new UIQueues();

  static getInstance(): UIManager {
    return (this.instance ??= new UIManager());
  }

  getLayer(name: LayerName): UIComponent {
    return layers.get(name);
  }

  /** Returns the window, or null while its files are still loading. A new window is placed right above `viewBelow`, or else in front of all others. */
  showUI(type: WindowType, newInstance: boolean, queueName: string, isAsync: boolean, animation: boolean, args: unknown[], viewBelow: UIObject | null = null): BaseUI | null {
    layers.init();
    const live = newInstance ? null : this.getUI(type);
    if (live) return this.showAgain(live, args);
    const wanted = isAsync ? Object.assign(new type(), { queue: queueName }) : null;
    const files = wanted && getFilesToLoad(wanted);
    if (!files) return this.createUI(type, newInstance, queueName, animation, args, null, viewBelow);

    let made: BaseUI | null = null;
    const needsLoading = files.needLoad.length > 0;
    pendingOpenings.set(files, wanted);
    if (needsLoading) this.showWait(true);
    files.onCompletion(Handler.create(this, (ok: boolean) => {
      pendingOpenings.delete(files);
      if (needsLoading) this.showWait(false);
      if (!ok) return this.onOpeningFailed(type, files);
      files.startAddUipkPackagesAfterDone();
      made = this.createUI(type, newInstance, queueName, animation, args, files, viewBelow);
      made.isAsyncUI = true;
    }));
    files.start();
    return made;
  }

  private showAgain(window: BaseUI, args: unknown[]): BaseUI {
    if (window.view) window.view.visible = true;
    // Brings the window to the front, because it may lie below the one that opens it. Main windows stay below all others.
    if (!window.dontDestroyWhenClose) window.addCurrentViewToLayer();
    this.moveQueueUIToTop(window);
    if (!window.isInitListener) window.listenAgain();
    window.onShow(...args);
    return this.notifyShown(window);
  }

  private onOpeningFailed(type: WindowType, files: LoadGruopInfo): void {
    files.stop();
    releaseLater(files);
    console.error(`[ui]加载ui的资源失败，打开失败:${type.key}`);
    front.showTip('加载失败请重试♪(･ω･)ﾉ');
  }

  /** The window frees the `files` that were loaded for it. */
  createUI(type: WindowType, newInstance: boolean, queueName: string, animation: boolean, args: unknown[], files: LoadGruopInfo | null = null, viewBelow: UIObject | null = null): BaseUI {
    const live = newInstance ? null : this.getUI(type);
    if (live) {
      // The window was opened by another call while its files were loading.
      if (!live.asyncLoadGruopInfo) live.asyncLoadGruopInfo = files;
      else if (files) releaseLater(files);
      // Two announcements, for example, may arrive while the first one's window is loading.
      return args.some((arg, i) => arg !== live.uiInstanceArgs[i]) ? this.showAgain(live, args) : live;
    }
    const window = new type();
    window.asyncLoadGruopInfo = files;
    window.tag = type;
    window.queue = queueName;
    window.uiInstanceArgs = [...args];
    window.createUI(...args);
    const layer = window.view?.parent;
    if (layer && viewBelow?.parent === layer) layer.setChildIndex(window.view!, layer.getChildIndex(viewBelow) + 1);
    window.setupAnimation(animation);
    uiList.push(window);
    try {
      window.onAwake(...args);
      window.isAwake = true;
      this.moveQueueUIToTop(window);
      window.onShow(...args);
    } catch (error) {
      // A half-built window would cover the screen, with a cross that does nothing.
      this.removeFromList(window);
      window.destroyUI(true);
      this.popQueueUI(window);
      throw error;
    }
    // Builds the rows of long lists now, because their data often arrives from the server a little later.
    for (const part of window.view?.children ?? []) if (part instanceof UIList && part.height > LONG_LIST_HEIGHT && part.gears?.isShown !== false) part.prebuildRows();
    return this.notifyShown(window);
  }

  private notifyShown(window: BaseUI): BaseUI {
    window.isInitListener = true;
    ListenerMgr.inst.event(ListenerType.ShowUICompelect, window.comName);
    return window;
  }

  closeUI(type: WindowType, popQueue: boolean): void {
    let last: BaseUI | null = null;
    for (const window of uiList.filter((w) => w.tag === type)) {
      last = window;
      // Removed from the list first, because closing a window may open another one of the same class.
      if (!window.dontDestroyWhenClose) this.removeFromList(window);
      this.destroyWindow(window);
    }
    if (popQueue && last) this.popQueueUI(last);
  }

  closeUIInstance(window: BaseUI | null): void {
    if (!window?.view) return;
    if (!window.dontDestroyWhenClose) this.removeFromList(window);
    this.destroyWindow(window);
    this.popQueueUI(window);
  }

  /** Destroys a window, after its closing animation if it has one. The animation is skipped if the previous window of its queue is about to come back. */
  private destroyWindow(window: BaseUI): void {
    if (this.checkQueueExistUIBefore(window) || !window.onShowDestroyAnimation()) window.destroyUI();
  }

  /** Closes all windows, and cancels openings that are still loading. `force` also closes those that survive a change of scene. */
  closeAllUI(force = false): void {
    // Cleared before any window closes, so that none brings back an earlier one, and again below, for windows that open meanwhile.
    this.queues.clear();
    const met = new Set<BaseUI>();
    // Searches anew each time, because a window that closes may open another one.
    for (let window; (window = uiList.find((w) => !met.has(w))); ) {
      met.add(window);
      if (window.mDontDestroyAtCloseAll && !force) continue;
      if (!window.dontDestroyWhenClose || force) this.removeFromList(window);
      try {
        window.destroyUI(force);
      } catch (error) {
        console.error(`[ui]关闭界面出错:${window.comName}`, error);
      }
    }
    this.queues.clear();
    this.cancelOpenings((wanted) => force || !wanted.mDontDestroyAtCloseAll);
    finishClosing();
  }

  /** Cancels openings whose files are still loading. */
  private cancelOpenings(which: (wanted: BaseUI) => boolean): void {
    const stopped = [...pendingOpenings].filter(([, wanted]) => which(wanted));
    for (const [files] of stopped) {
      files.stop();
      pendingOpenings.delete(files);
      releaseLater(files);
    }
    if (stopped.length && !pendingOpenings.size) this.showWait(false);
  }

  private removeFromList(window: BaseUI): void {
    const at = uiList.indexOf(window);
    if (at >= 0) uiList.splice(at, 1);
  }

  getUI(type: WindowType): BaseUI | null {
    return uiList.find((w) => w.tag === type) ?? null;
  }
  getUIByComponentName(name: string): BaseUI | null {
    return uiList.find((w) => w.comName === name) ?? null;
  }
  /** Whether the window is open and visible; a hidden main window isn't. */
  checkIsActive(type: WindowType): boolean {
    const view = this.getUI(type)?.view;
    return !!view && view.visible && view.isOnStage;
  }

  moveQueueUIToTop(window: BaseUI): void {
    for (const below of this.queues.moveToTop(window)) this.closeUI(below, false);
  }
  checkQueueExistUIBefore(window: BaseUI): boolean {
    return this.queues.hasBelow(window);
  }
  /**
   * Reopens the previous window of the queue with its `uiInstanceArgs`: those of its first opening, unless the window has changed them.
   * Windows outside of the queue that were opened later stay in front of it.
   */
  popQueueUI(window: BaseUI): void {
    const before = this.queues.pop(window);
    if (before) this.showUI(before.tag!, false, before.queue, before.isAsyncUI, true, before.uiInstanceArgs, before.viewBelow);
  }
  clearQueueUI(queueName: string, closeAll: boolean): void {
    if (!queueName) return;
    if (closeAll) this.cancelOpenings((wanted) => wanted.queue === queueName);
    if (closeAll) for (const window of this.queues.get(queueName)?.slice() ?? []) this.closeUI(window.tag!, false);
    this.queues.drop(queueName);
  }
  /** The windows of a queue, the lowest first. */
  getUIqueue(queueName: string): readonly BaseUI[] | undefined {
    return this.queues.get(queueName);
  }

  /** Shows or hides the spinner, which all waiting requests share. Calls aren't counted: one call with false hides it. */
  showWait(on: boolean): void {
    if (on) this.showUI(UI_等待菊花, false, '', false, false, []);
    else this.closeUI(UI_等待菊花, false);
  }
}
