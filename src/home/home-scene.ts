import { data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { CommScene } from '@/framework/scenes/comm-scene.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { current } from '@/framework/host/bridge.ts';
import { QuickPage } from '@/framework/scenes/quick-page.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { loadScene, type Node3D, type SceneView } from '@/platform/scene3d/index.ts';
import { gameTimer, updateTimer } from '@/platform/timer.ts';
import { showUI } from '@/ui/index.ts';
import { UI_主城_主界面 } from './main-window.ts';
import { HomeScenePlayerMgr } from './walkers.ts';

/** Longest time in seconds that the people walk in one frame. Otherwise they would jump when the page resumes after a pause. */
const MAX_FRAME_SECONDS = 0.1;

/** The main city: the 3D town, the people in it and the window over it. */
export class HomeScene extends BaseScene {
  static override readonly key = 'HomeScene';
  static instance: HomeScene | null = null;
  static getInstance(): HomeScene | null {
    return this.instance;
  }

  /** The city's 3D scene. */
  zcScene: SceneView | null = null;
  zcCamera: Node3D | null = null;
  mainUI: UI_主城_主界面 | null = null;
  /** The people in the streets. */
  playerCtrl: HomeScenePlayerMgr | null = null;
  isSceneActived = false;

  constructor() {
    super();
    HomeScene.instance = this;
  }

  private get files(): { texture: string; mesh: string; scene: string } {
    const name = CopyrightMgr.getInstance().isCopyright ? 'zhucheng_tishen' : 'zhucheng';
    return { texture: `res/plf/${name}.texture.zip`, mesh: `res/plf/${name}.plfb.zip`, scene: UrlConst.getSceneUrl(name) };
  }
  get sceneUrl(): string {
    return this.files.scene;
  }

  override OnInit(): void {
    CommScene.addCity(this.needLoadRes);
  }

  override OnEnter(): void {
    console.log('HomeScene OnEnter');
    SceneMgr.getInstance().setCurrentScene(SceneId.home);
    this.mainUI = showUI(UI_主城_主界面);
    AudioMgr.inst.playBGM(UrlConst.Audio_BGM_主城);
    ListenerMgr.inst.event(GameEventType.ToHomeScene);
    QuickPage.inst.callHomeSceneFirstHandler();
    this.initScene();
    // At the end of the frame, because more important pop-ups may open now.
    const { hangupData } = data();
    gameTimer.callLater(hangupData, hangupData.checkEventIsOnlinePlayer);
  }

  private initScene(): void {
    if (!this.zcScene) {
      this.zcScene = loadScene(this.sceneUrl)?.show(0) ?? null;
      this.zcCamera = this.zcScene?.camera() ?? null;
    }
    if (this.zcScene && this.zcCamera) this.mainUI?.ConnectSceneObj(this.zcScene, this.zcCamera);
    this.SetActive(true);
  }

  /** Full-screen windows hide the city while they are open. If such a window closes after the player has left the city, the city stays hidden. */
  override SetActive(on: boolean): void {
    if (on && !SceneMgr.getInstance().checkIsEqualScene(HomeScene)) return;
    this.isSceneActived = on;
    if (this.zcScene) {
      this.zcScene.active = on;
      console.log('设置主城scene场景激活:', on);
    } else console.log('设置主城scene场景激活 - 但是zcScene实例不存在:', on);
    const view = this.mainUI?.view;
    if (view) view.visible = on;
    if (!on) return updateTimer.clear(this, this.update);
    AudioMgr.inst.playBGM(UrlConst.Audio_BGM_主城);
    updateTimer.frameLoop(1, this, this.update);
    ListenerMgr.inst.event(GameEventType.CHECK_GUIDE_EXECUTE);
  }

  private update(): void {
    if (!this.isSceneActived) return;
    // The people are created one frame after the city, because building the city already takes long.
    if (!this.playerCtrl && this.zcScene && !CopyrightMgr.getInstance().isCopyright) this.playerCtrl = new HomeScenePlayerMgr(this.zcScene, this.zcCamera);
    this.playerCtrl?.update(Math.min(updateTimer.delta / 1000, MAX_FRAME_SECONDS));
  }

  override OnLeave(): void {
    this.SetActive(false);
    if (data().runtimeConfig.cachedHomeScene) return;
    console.warn('优化内存占用,不缓存主城场景');
    this.freeScene();
    const { texture, mesh, scene } = this.files;
    ResMgr.getInstance().pops([texture, mesh, scene], true);
    current.bridge.triggerGC();
  }

  destroyPlayerInstances(): void {
    this.playerCtrl?.destroy();
    this.playerCtrl = null;
  }
  freeScene(): void {
    this.destroyPlayerInstances();
    this.zcScene?.destroy();
    this.zcScene = this.zcCamera = null;
    if (this.mainUI) this.mainUI.isInitObj = false;
  }
}
