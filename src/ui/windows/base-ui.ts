import { LayerName } from '@/framework/constants.ts';
import type { EventArgs } from '@/framework/event-names.ts';
import { type EventName, GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { addPackage } from '@/framework/resources/packages.ts';
import { LoadType } from '@/framework/resources/res-info.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { stage } from '@/platform/stage/stage.ts';
import { clearTimers } from '@/platform/timer.ts';
import { killTweens } from '@/platform/tween.ts';
import { type UIComponent, type UIList, type UIObject, UIPackage } from '@/platform/ui/index.ts';
import { CostBar } from '../cost-bar.ts';
import { layers } from './layers.ts';
import { removeCloseCallback, animateClosing } from './window-animations.ts';
import { releaseLater } from './window-files.ts';

/**
 * Base of all windows. The constructor only sets the fields below, because some window objects are created only to read these fields.
 * `createUI` and `onAwake` run once, `onShow` every time the window is shown, `onDestroy` at the end.
 */
export class BaseUI {
  /** The window's name, set by `registerWindows`: class names are lost in release builds. */
  static readonly key: string = '';

  /** Package file of the window, such as "comm". The file "loading" is always loaded. */
  resName = '';
  /** Further package files whose components the window uses. */
  dependencies: string[] = [];
  /** Data tables that an asynchronous opening loads first, such as "item". */
  configRes: string[] = [];
  /** Pictures and other files that an asynchronous opening loads first. */
  otherPreloadUrls: LoadGruopInfo | null = null;
  /** Key: name of a child; value: URL of the big picture that it shows. The pictures are loaded with the window and freed after it. */
  pictures: Readonly<Record<string, string>> = {};
  packageName = '';
  componentName = '';
  layerName: LayerName = LayerName.Normal;
  isFullScreen = true;
  needShowAnimation = true;
  /** Whether closing only hides the window. Set for the main windows of scenes. */
  dontDestroyWhenClose = false;
  /** Whether the window stays open when a change of scene closes all others. */
  mDontDestroyAtCloseAll = false;

  view: UIComponent | null = null;
  /** Bar that shows how much the player has of some currencies. Only some windows have it. */
  Label_cost: UIList | null = null;
  private costBar: CostBar | null = null;
  /** Whether the view fades out after the window has ended. */
  protected hasFadeOut = false;
  /** Class of the window. */
  tag: WindowType | null = null;
  /** Name of the window's queue; empty: none. */
  queue = '';
  /** View that lay right below this window when the next window of its queue replaced it. */
  viewBelow: UIObject | null = null;
  /** Arguments for opening the window again when it comes back in its queue. */
  uiInstanceArgs: unknown[] = [];
  isAsyncUI = false;
  asyncLoadGruopInfo: LoadGruopInfo | null = null;
  /**
   * False during the first `onShow` after an opening. True when a window that is still open is shown again:
   * its timers and listeners exist already.
   */
  isInitListener = false;
  /** Whether `onAwake` has finished. */
  isAwake = false;
  private readonly savedListeners: [event: EventName, fn: (...values: any[]) => void][] = [];

  get comName(): string {
    return this.componentName;
  }
  setupAnimation(on: boolean): void {
    this.needShowAnimation = on;
  }
  getUipkPackageResNames(): string[] {
    return [this.resName, ...this.dependencies].filter((file) => file && file !== 'loading');
  }
  /** Whether an asynchronous opening also loads the package's first picture. */
  checkUipkPackageResContainPNG(_packageFile: string): boolean {
    return true;
  }
  getConfigJsonFileNames(): string[] {
    return this.configRes;
  }
  getOtherPreloadUrlsGroup(): LoadGruopInfo | null {
    const urls = Object.values(this.pictures);
    if (!urls.length) return this.otherPreloadUrls;
    const group = new LoadGruopInfo().addOtherGroup(this.otherPreloadUrls);
    for (const url of urls) group.add(url, LoadType.IMAGE);
    return group;
  }

  /**
   * Listens to an event while the window is shown. If closing only hides the window, the listeners from `onAwake` are added again when it
   * is shown the next time.
   */
  protected listen<K extends EventName>(event: K, fn: (...values: EventArgs<K>) => void): void {
    if (!this.isAwake) this.savedListeners.push([event, fn]);
    ListenerMgr.inst.on(event, this, fn);
  }
  listenAgain(): void {
    for (const [event, fn] of this.savedListeners) ListenerMgr.inst.on(event, this, fn);
  }

  /**
   * Draws now, and again whenever the player's state may have changed, until the window closes. `draw` must be a method of the window that
   * only shows the state: requests, scrolling and animations belong in `onShow`.
   */
  follow(draw: () => void): void {
    ListenerMgr.inst.on(ListenerType.StateChange, this, draw);
    draw.call(this);
  }

  getView(): UIComponent | null {
    return this.view;
  }
  getChild<T extends UIObject = UIObject>(name: string): T | null {
    return (this.view?.getChild(name) as T | null | undefined) ?? null;
  }
  bindOnClick(childName: string, handler: () => void): void {
    const child = this.getChild(childName);
    if (child) child.onClick(this, handler);
    else console.error(`找不到这个按钮 ： ${childName}`);
  }

  createUI(..._args: any[]): void {
    for (const file of [...this.dependencies, this.resName]) if (file) void addPackage(file);
    const view = UIPackage.createObject(this.packageName, this.componentName) as UIComponent | null;
    if (!view) throw new Error(`The UI package "${this.resName}" has no component ${this.packageName}/${this.componentName}: correct the address of the window, or run "npm run content"`);
    this.view = view;
    for (const [name, url] of Object.entries(this.pictures)) view.getChild(name)!.icon = url;
    this.addCurrentViewToLayer();
    this.Label_cost = this.getChild<UIList>('LABEL_COST');
    this.costBar = this.Label_cost && new CostBar(this.Label_cost, this.queue);
    if (this.costBar) this.listen(GameEventType.Bag_item, () => this.refreshLabelList());
    this.refreshLabelList();
  }

  // --- bar of currencies, which only some windows have ---

  refreshLabelList(): void {
    this.costBar?.refresh();
  }
  setLabelListIds(itemIds: readonly number[]): void {
    this.costBar?.setItems(itemIds);
  }
  /** Shows or hides the plus signs. A tap on a plus sign calls `add`; by default it opens the window that exchanges other items for this one. */
  labelListShowAdd(on: boolean, add?: (item: number) => void): void {
    this.costBar?.showAdd(on, add);
  }

  addCurrentViewToLayer(): void {
    const { view } = this;
    if (!view) return;
    layers.get(this.layerName).addChild(view);
    this.fitScreen();
  }
  /** Sets the window's size and position. Called again when the height of the screen changes. */
  fitScreen(): void {
    if (this.isFullScreen) this.view?.makeFullScreen();
  }
  protected placeInMiddle(): void {
    const view = this.view!;
    view.setSize(view.sourceWidth, view.sourceHeight);
    view.center();
  }

  onAwake(..._args: any[]): void {}
  onShow(..._args: any[]): void {}
  onDestroy(): void {}
  /** Returns true if the window plays a closing animation and destroys itself afterwards. */
  onShowDestroyAnimation(): boolean {
    return false;
  }
  /** Returns the topic of the rules that the help button shows. */
  getExplainKey(): string {
    return '';
  }
  onClickHelp(): void {}

  dispose(): void {
    this.destroyUI();
  }
  destroyUI(force = false): void {
    this.isInitListener = false;
    ListenerMgr.inst.offAllCaller(this);
    stage.offAll(this);
    clearTimers(this);
    killTweens(this);
    if (this.view) clearTimers(this.view);
    try {
      this.onDestroy();
    } catch (error) {
      console.error(`[ui]${this.comName} onDestroy`, error);
    }
    // Answers to requests that `onDestroy` has sent have no view to draw on.
    ListenerMgr.inst.offAllCaller(this);
    if (this.dontDestroyWhenClose && !force) {
      if (this.view) this.view.visible = false;
      return;
    }
    const { view } = this;
    const disposeView = () => {
      if (view) removeCloseCallback(view);
      view?.dispose();
      this.clearAsyncRes();
      for (const url of Object.values(this.pictures)) ResMgr.getInstance().clearBigTexture(url);
    };
    this.view = null;
    // The pictures are needed until the view has faded out.
    if (view && this.hasFadeOut && !force) animateClosing(view, disposeView);
    else disposeView();
  }
  /** Releases the files that an asynchronous opening has loaded, unless another window needs them. */
  clearAsyncRes(): void {
    if (this.asyncLoadGruopInfo) releaseLater(this.asyncLoadGruopInfo);
    this.asyncLoadGruopInfo = null;
  }
}

export interface WindowType<W extends BaseUI = BaseUI> {
  readonly key: string;
  new (): W;
}
/** Arguments of a window's `onShow`. */
export type ArgsOf<W extends BaseUI> = Parameters<W['onShow']>;
