import { LayerName } from '@/framework/constants.ts';
import type { DataOf } from '@/framework/event-names.ts';
import { type EventName, GameEventType, ListenerMgr } from '@/framework/events.ts';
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
import { hasLeft, leave } from './motion.ts';
import { releaseLater } from './window-files.ts';

/**
 * A window. Its constructor only sets the declarations below, which are also read from objects that are never shown.
 * Then, once: `createUI`, `onAwake`; at every show: `onShow`; at the end: `onDestroy`.
 */
export class BaseUI {
  /** Its name, which `registerWindows` gives it: those of classes are lost in release builds. */
  static readonly key: string = '';

  /** Own package file ("comm"); "loading" is always there. */
  resName = '';
  /** Further package files whose components it uses. */
  dependencies: string[] = [];
  /** Data tables that an asynchronous opening loads first, as "item". */
  configRes: string[] = [];
  /** Pictures and other files that an asynchronous opening loads first. */
  otherPreloadUrls: LoadGruopInfo | null = null;
  /** Big pictures by the child that shows them: loaded with it, freed after it. */
  pictures: Readonly<Record<string, string>> = {};
  packageName = '';
  componentName = '';
  layerName: LayerName = LayerName.Normal;
  isFullScreen = true;
  needShowAnimation = true;
  /** Closing only hides it: the main windows of scenes. */
  dontDestroyWhenClose = false;
  /** Stays when a scene change closes everything. */
  mDontDestroyAtCloseAll = false;

  view: UIComponent | null = null;
  Label_cost: UIList | null = null;
  private costBar: CostBar | null = null;
  /** The window has ended, its picture fades for a moment. */
  protected fades = false;
  tag: WindowType | null = null;
  queue = '';
  uiInstanceArgs: unknown[] = [];
  isAsyncUI = false;
  asyncLoadGruopInfo: LoadGruopInfo | null = null;
  /** True from the second show on: what `onShow` subscribes to is subscribed already. */
  isInitListener = false;
  /** `onAwake` is over. */
  isAwake = false;
  private readonly heard: [event: EventName, fn: (...values: any[]) => void][] = [];

  get comName(): string {
    return this.componentName;
  }
  setupAnimation(on: boolean): void {
    this.needShowAnimation = on;
  }
  getUipkPackageResNames(): string[] {
    return [this.resName, ...this.dependencies].filter((file) => file && file !== 'loading');
  }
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

  /** While the window is shown. One that is only hidden when it closes hears again, from its next show on, what `onAwake` has subscribed. */
  protected listen<K extends EventName>(event: K, fn: (...values: DataOf<K>) => void): void {
    if (!this.isAwake) this.heard.push([event, fn]);
    ListenerMgr.inst.on(event, this, fn);
  }
  listenAgain(): void {
    for (const [event, fn] of this.heard) ListenerMgr.inst.on(event, this, fn);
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
    if (!view) throw new Error(`no component ${this.packageName}/${this.componentName}`);
    this.view = view;
    for (const [name, url] of Object.entries(this.pictures)) view.getChild(name)!.icon = url;
    this.addCurrentViewToLayer();
    this.Label_cost = this.getChild<UIList>('LABEL_COST');
    this.costBar = this.Label_cost && new CostBar(this.Label_cost, this.queue);
    if (this.costBar) this.listen(GameEventType.Bag_item, () => this.refreshLabelList());
    this.refreshLabelList();
  }

  // --- the bar of currencies that its component may have ---

  refreshLabelList(): void {
    this.costBar?.refresh();
  }
  setLabelListIds(itemIds: readonly number[]): void {
    this.costBar?.setItems(itemIds);
  }
  /** The plus signs lead to the exchange of the item. */
  labelListShowAdd(on: boolean, add?: (item: number) => void): void {
    this.costBar?.showAdd(on, add);
  }

  addCurrentViewToLayer(): void {
    const { view } = this;
    if (!view) return;
    layers.get(this.layerName).addChild(view);
    this.fitScreen();
  }
  /** Size and place on the screen, also after that has changed its height. */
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
  /** True: the window has begun to close by itself and destroys itself later. */
  onShowDestroyAnimation(): boolean {
    return false;
  }
  /** Topic of the rules that its help button shows. */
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
    if (this.dontDestroyWhenClose && !force) {
      if (this.view) this.view.visible = false;
      return;
    }
    const { view } = this;
    const end = () => {
      if (view) hasLeft(view);
      view?.dispose();
      this.clearAsyncRes();
      for (const url of Object.values(this.pictures)) ResMgr.getInstance().clearBigTexture(url);
    };
    this.view = null;
    // Its pictures are drawn until it has faded.
    if (view && this.fades && !force) leave(view, end);
    else end();
  }
  /** Gives back what an asynchronous opening has loaded, as far as no other window wants it. */
  clearAsyncRes(): void {
    if (this.asyncLoadGruopInfo) releaseLater(this.asyncLoadGruopInfo);
    this.asyncLoadGruopInfo = null;
  }
}

export interface WindowType<W extends BaseUI = BaseUI> {
  readonly key: string;
  new (): W;
}
/** What a window's `onShow` takes. */
export type ArgsOf<W extends BaseUI> = Parameters<W['onShow']>;
