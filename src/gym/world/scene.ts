import type { Vector3 } from 'three';
import { getChampionTask, getLandName, getLandMergeOrder } from '@/config/queries/modes/gyms.ts';
import { ActBackType, data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { current } from '@/framework/host/bridge.ts';
import { LoadType, PackType } from '@/framework/resources/res-info.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { loadScene, type Node3D, type SceneView } from '@/platform/scene3d/index.ts';
import { gameTimer, systemTimer } from '@/platform/timer.ts';
import { fillTemplate } from '@/platform/ui/letters/markup.ts';
import { closeWindow, getUI, showUI, UIMgr } from '@/ui/index.ts';
import { openAsyncUi } from '@/ui/navigation/navigate.ts';
import { GymCamera } from './camera.ts';
import { Curtain, UI_道馆_电影镜头 } from './curtain.ts';
import { enter } from './enter.ts';
import { UI_道馆_主界面 } from './hud.ts';
import { getLandRoot, landNodeNames } from './lands.ts';
import { showGymWindow } from './show-gym.ts';

const SCENE_NAME = 'Daoguan';
const TABLE_NAMES = ['gymCoordinates', 'gymUpdate', 'gymOccupyReward', 'gymConfig', 'gymMaps'];
const CURTAIN_MS = 500;
/** Windows that close when lands merge. The map would still show the lands as they were. */
const OUTDATED_WINDOWS = ['UI_阵营_NPC', 'UI_阵营_中立', 'UI_阵营_敌方', 'UI_道馆_地图'];

/** Eight lands full of gyms, seen from above. Lands that haven't merged with the player's land lie under clouds. */
export class GymScene extends BaseScene {
  static override readonly key = 'GymScene';
  static readonly Enter = enter;
  static readonly ShowGymWindow = showGymWindow;

  readonly currentPartName = SCENE_NAME;
  scene: SceneView | null = null;
  /** Index: land id minus 1. */
  clouds: (Node3D | null)[] = [];
  camera: Node3D | null = null;
  gymCamera: GymCamera | null = null;
  /** Number of merged lands when the world was built. */
  currentPlayerLandMergeIndex = 0;
  /** Number of merged lands that the player was last told about; 0 after the world was built. */
  private announcedLandCount = 0;

  private get gymData() {
    return data().gymData;
  }
  private get hud(): UI_道馆_主界面 | null {
    return getUI(UI_道馆_主界面);
  }

  override OnInit(): void {
    const url = UrlConst.getSceneUrl(SCENE_NAME);
    this.needLoadRes.addPackage('camp', '道馆').addTables(...TABLE_NAMES)
      .add('res/plf/comm.texture.zip', PackType.TEXTUREZIP, true).add(`res/plf/${SCENE_NAME}.texture.zip`, PackType.TEXTUREZIP).add(`res/plf/${SCENE_NAME}.plfb.zip`, PackType.PLFBZIP)
      .add3d(url, 'scene').add3d(UrlConst.getPrefabPlayerShadowUrl(), 'sprite', true).add3d(UrlConst.getPrefabPlayerExclaimUrl(), 'sprite', true).add(UrlConst.BigPic_底部菜单栏背景, LoadType.IMAGE);
    ListenerMgr.inst.on(GameEventType.Camp_Check_NewLand, this, () => systemTimer.callLater(this, this.checkIsNewLandActive));
    ListenerMgr.inst.on(GameEventType.Camp_Season_State, this, this.checkSeason);
  }

  override OnEnter(): void {
    SceneMgr.getInstance().setCurrentScene(SceneId.gym);
    AudioMgr.inst.playBGM(UrlConst.Audio_BGM_道馆, 0.8);
    this.scene = loadScene(UrlConst.getSceneUrl(SCENE_NAME))?.show(0) ?? null;
    this.camera = this.scene?.camera() ?? null;
    if (!this.scene) return console.error('道馆场景没有加载');
    this.clouds = landNodeNames.map((word, i) => this.detachCloud(this.getLandRootById(i + 1)?.child(`yan_${word}`) ?? null));
    this.initCurrentWorld();
  }
  /** Moves a cloud out of its land, so that it stays visible when the land is hidden. */
  private detachCloud(cloud: Node3D | null): Node3D | null {
    if (!cloud) return null;
    const at = cloud.position.clone();
    this.scene!.add(cloud).position = at;
    cloud.active = false;
    return cloud;
  }

  getLandRootById(land: number): Node3D | null {
    return getLandRoot(this.scene, land);
  }
  /** Shows either the land or its cloud. The land's ground, which has the same name as the land, is always visible. */
  setLandActive(land: number, on: boolean): void {
    const root = this.getLandRootById(land), cloud = this.clouds[land - 1];
    for (const child of root?.children ?? []) if (child.name !== root!.name) child.active = on;
    if (cloud) cloud.active = !on;
  }

  /** The land where the player's next leader is: the one after the last land whose champion the player has beaten. */
  private get currentLand(): number {
    const lands = getLandMergeOrder(this.gymData.getDefaultLandId()), { taskData } = data();
    const last = lands.findLastIndex((land) => taskData.checkIsFinish(getChampionTask(land)?.Id ?? 0));
    return lands[Math.min(last + 1, lands.length - 1)] ?? 1;
  }

  initCurrentWorld(at = this.currentLand): void {
    const { gymData, scene } = this;
    gymData.resetActiveMapId();
    gymData.getCurrentActiveMapIds((lands) => {
      // Meanwhile the player may have left, and may even have come back to a new copy of the scene.
      if (scene && scene === this.scene) this.build(lands, at);
    });
  }
  private build(lands: readonly number[], at: number): void {
    const { gymData, scene, camera } = this;
    if (!scene || !camera) return;
    this.currentPlayerLandMergeIndex = lands.length;
    this.announcedLandCount = 0;
    for (let land = 1; land <= landNodeNames.length; land++) this.setLandActive(land, lands.includes(land));
    for (const land of lands) gymData.addActiveMapId(land);
    // `showUI` would bring it in front of the windows that are open when lands merge.
    const hud = this.hud ?? showUI(UI_道馆_主界面);
    this.gymCamera?.destroy();
    this.gymCamera = camera.addScript(new GymCamera(hud.ui.touchpanel));
    this.gymCamera.initLimitPos(...this.getExtent(lands));
    const here = lands.includes(at) ? at : lands.at(-1)!, start = this.getLandRootById(here)?.child('Dg_guanjun')?.position;
    if (start) this.gymCamera.focusOnPosition(start.x, start.z);
    hud.initGymScene(scene, camera, this.gymCamera, lands);
    this.gymCamera.initMainUI(hud);
  }
  private getExtent(lands: readonly number[]): [Point, Point] {
    const places = (side: string) => lands.flatMap((land) => this.getLandRootById(land)?.child(side)?.position.clone() ?? []);
    const edge = (list: readonly Vector3[], pick: (...values: number[]) => number) => ({ x: pick(...list.map((p) => p.x)), y: pick(...list.map((p) => p.z)) });
    return [edge(places('left'), Math.min), edge(places('right'), Math.max)];
  }

  /** If lands have merged, a pop-up tells the player. When it closes, the world is rebuilt behind a curtain. */
  checkIsNewLandActive(): void {
    const lands = this.gymData.accessibleLandIds, mergedCount = lands.length;
    if (!this.isEnter || mergedCount === this.currentPlayerLandMergeIndex || mergedCount === this.announcedLandCount) return;
    this.announcedLandCount = mergedCount;
    for (const window of OUTDATED_WINDOWS) closeWindow(window);
    const joined = lands.slice(this.currentPlayerLandMergeIndex), tip = ConfigHelper.getClientTip;
    // A new season separates the lands: then none has joined.
    const newLands = joined.length ? joined : lands, mapName = newLands.map(getLandName).join('、');
    UIMgr.getInstance().showPopupTipWindow1Btn(tip('道馆新地区标题'), fillTemplate(tip('道馆新地区内容'), { mapName }), () => this.showNewLand(newLands[0]), undefined, false);
  }
  private showNewLand(land?: number): void {
    UI_道馆_电影镜头.Show(Curtain.full);
    gameTimer.once(CURTAIN_MS, this, () => {
      const openCurtain = () => UI_道馆_电影镜头.Close();
      this.gymData.getCurrentLandGymData(() => {
        this.initCurrentWorld(land);
        openCurtain();
      }, true, () => {
        // The next check announces the land again.
        this.announcedLandCount = 0;
        openCurtain();
      });
    });
  }

  /** If the season has ended, players in the gym world are taken to its result in the city. During a fight this waits until the fight is over. */
  private checkSeason(): void {
    const { activity, gymData } = data(), isHere = () => this.isEnter && !!this.scene?.active;
    if (!isHere() || activity.checkActIsActiveState(ActBackType.Act_Back_Type_道馆)) return;
    // The player may go elsewhere before the result arrives.
    gymData.getCampSeasonEndInfo((info) => isHere() && openAsyncUi('HomeScene', 'UI_道馆_赛季奖励', null, info));
  }

  override SetActive(on: boolean): void {
    this.hud?.SetActive(on);
    if (on) systemTimer.callLater(this, this.checkSeason);
  }

  override OnLeave(): void {
    this.hud?.destroyGymNames();
    this.scene?.destroy();
    this.scene = this.camera = this.gymCamera = null;
    this.clouds = [];
    current.bridge.triggerGC();
  }
}

interface Point {
  x: number;
  y: number;
}
