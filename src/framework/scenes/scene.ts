import { Handler } from '@/platform/handler.ts';
import { clearTimers, systemTimer } from '@/platform/timer.ts';
import { ListenerMgr, ListenerType } from '../events.ts';
import { type WindowClass, windows } from '../higher-layers.ts';
import { LoadGruopInfo } from '../resources/load-group.ts';
import { ResMgr } from '../resources/res-mgr.ts';
import { TaskMgr } from '../tasks.ts';

/** Failed loads after which entering a scene is given up. */
const MAX_LOAD_TRIES = 3;

/**
 * Base class of the game's scenes. `Enter` frees old resources, calls `OnInit`, and shows the loading window while it loads what `OnInit` has added.
 * Then it calls `OnLoaded` and `OnEnter`, opens the first window and runs the tasks.
 */
export class BaseScene {
  /** Called after the third failed load of a scene. */
  static errorEnterCallback: (() => void) | null = null;
  /** Name under which the scene is registered and logged. Class names are lost in release builds. */
  static readonly key: string = 'BaseScene';

  needLoadRes = new LoadGruopInfo();
  /** Window that opens when the scene has been entered. */
  firstWind: WindowClass | null = null;
  _is_need_comm_assets = true;
  /** Whether the scene closes the loading window itself. */
  mControlLoadingUI = false;
  /** Whether the scene has loaded and hasn't been left since. */
  isEnter = false;
  /** Number of failed attempts to load the scene. */
  errorTime = 0;
  mTaskFinished = false;
  protected mParam: unknown[] = [];
  protected readonly tasks = new TaskMgr(true, Handler.create(this, this.handleTasksFinished, [], false));
  /** True from `Enter` until the load has ended. A load that ends after the scene was left is ignored. */
  private isEntering = false;

  /** Override to add to `needLoadRes` what the scene needs this time. */
  OnInit(_params: unknown[]): void {}
  OnLoaded(): void {}
  OnEnter(_params: unknown[]): void {}
  OnTaskFinished(): void {}
  /** Override to stop and free what `OnEnter` started. */
  OnLeave(): void {}
  OnDestroy(): void {}
  /** Called with false while something else fills the screen, such as a battle. */
  SetActive(_on: boolean): void {}

  Enter(...params: unknown[]): void {
    this.isEnter = false;
    this.tasks.Stop();
    freeSceneResources();
    this.mTaskFinished = false;
    this.mParam = params;
    this.isEntering = true;
    this.OnInit(params);
    windows.closeAllUI();
    if (this.needsLoadingUI) windows.showLoading();
    this.doClearRes();
    this.needLoadRes.onCompletion(Handler.create(this, this.handleLoadEnd, [], false)).onItemCompletion(Handler.create(this, this.loadProgress, [], false)).start();
  }

  Leave(): void {
    this.isEntering = false;
    this.tasks.Stop();
    ListenerMgr.inst.event(ListenerType.SceneChange);
    ListenerMgr.inst.offAllCaller(this);
    clearTimers(this);
    this.OnLeave();
    this.isEnter = false;
  }

  Destroy(): void {
    this.OnDestroy();
  }
  ResetLoadErrorCount(): void {
    this.errorTime = 0;
  }
  /** Frees the shared pictures that the previous scene used. */
  doClearRes(): void {
    ResMgr.getInstance().clearResCount();
  }

  /** False if nothing has to be loaded: building the loading window would take a third of the entering time, and nobody would see it. */
  protected get needsLoadingUI(): boolean {
    return this.needLoadRes.needLoad.length > 0;
  }
  private loadProgress(fraction: number): void {
    if (this.isEntering && !windows.showLoadingProgress(fraction)) console.warn('更新场景加载进度获取不到SwitchUI ?');
  }

  private handleLoadEnd(ok: boolean): void {
    if (!this.isEntering) return;
    if (!ok) return this.handleLoadFailure();
    this.needLoadRes.startAddUipkPackagesAfterDone();
    this.OnLoaded();
    this.isEntering = false;
    this.isEnter = true;
    windows.closeAllUI();
    if (!this.mControlLoadingUI) windows.closeLoading();
    this.OnEnter(this.mParam);
    // `OnEnter` may have gone straight on to another scene.
    if (!this.isEnter) return;
    if (this.firstWind) windows.showUI(this.firstWind);
    this.tasks.Execute();
  }

  private handleLoadFailure(): void {
    console.error('进入场景加载资源失败...重新尝试');
    if (++this.errorTime >= MAX_LOAD_TRIES) {
      console.error('切换场景加载错误超过3次进行errorEnterCallback()');
      BaseScene.errorEnterCallback?.();
    } else systemTimer.callLater(this, this.retry);
  }
  private retry(): void {
    this.needLoadRes.start();
  }

  private handleTasksFinished(error: unknown): void {
    if (error) return console.error('场景任务出错', error);
    this.OnTaskFinished();
    this.mTaskFinished = true;
  }
}

/** Frees all resources that aren't kept in memory. */
export function freeSceneResources(): void {
  ResMgr.getInstance().push();
  ResMgr.getInstance().pop();
}
