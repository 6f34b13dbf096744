import type { BattleRoundRecord } from '@proto';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { battleStage, BattleType, data, guide } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { CommScene } from '@/framework/scenes/comm-scene.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { current } from '@/framework/host/bridge.ts';
import { QuickPage } from '@/framework/scenes/quick-page.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { updateTimer } from '@/platform/timer.ts';
import { type BaseUI, closeWindow, findWindow, getWindow, isWindowShown, showUI, UIMgr } from '@/ui/index.ts';
import { restoreWindows, closeFight, hideWindows } from '@/ui/navigation/fight.ts';
import { hub } from '../hub-and-walk.ts';
import { getFrameSeconds, type HangupEventBase } from './event-base.ts';
import { HangupEventMgr } from './event-mgr.ts';
import { HangupScene } from './hangup-scene.ts';

const BattleSceneState = { 挂机: 0, 战斗: 5 } as const;
export type BattleSceneState = (typeof BattleSceneState)[keyof typeof BattleSceneState];

const LOADING_WINDOW = 'UI_切换场景加载';
const SWITCH_WINDOW = 'UI_战斗切换';
/** Windows that stop the team while one of them is open. */
const STOPPING_WINDOWS = ['UI_战斗_玩法', SWITCH_WINDOW, 'UI_我的阵容协战', 'UI_道馆_选择阵营'];

/** The idle scene: the player's team walks over the level's land and meets its trainers. Battles that begin meanwhile are shown here too. */
export class BattleScene extends BaseScene {
  static override readonly key = 'BattleScene';
  /** The scene while the player is in it, otherwise null. */
  static inst: BattleScene | null = null;

  override mControlLoadingUI = true;
  currentHangupMapName = '';
  hangupScene: HangupScene | null = null;
  state: BattleSceneState = BattleSceneState.挂机;
  /** An encounter that isn't one of the level's opponents: the doctor of the first guide. */
  currentHangupEvent: HangupEventBase | null = null;
  events!: HangupEventMgr;
  /** Whether the level has changed but its land hasn't been loaded yet. A battle may come first. */
  private isLandOutdated = false;
  /** Windows that are hidden during the battle. */
  private hiddenWindows: BaseUI[] = [];

  private get battleData() {
    return data().battleData;
  }
  /** A battle that waits to be shown closes the loading window itself, when its own scene has loaded. */
  protected override get needsLoadingUI(): boolean {
    return super.needsLoadingUI || this.battleData.needsScreen;
  }
  /** Whether a battle is shown, or its result. */
  get isInBattle(): boolean {
    return this.state === BattleSceneState.战斗;
  }
  get isMapMoving(): boolean {
    return this.hangupScene?.isMapMoving ?? false;
  }
  set isMapMoving(on: boolean) {
    if (this.hangupScene) this.hangupScene.isMapMoving = on;
  }
  isHasEventRunning(): boolean {
    return this.isMapMoving && !!this.currentHangupEvent;
  }

  override OnInit(): void {
    this.currentHangupMapName = data().hangupData.getCurrentHungupSceneName() ?? '';
    this.needLoadRes.addPackage('battle', '战斗', true).addPackage('effect', '特效', true)
      .addTables('mainMap', 'mainLevel', 'mainNpc', 'mainMonsters', 'mainMonstersBoss', 'pettype', 'item', 'skill', 'petskill', 'stage_buff', 'result', 'fast_fight_reward', 'gymMaps', 'normalPetGroup', 'catchMap');
    CommScene.addLand(this.needLoadRes, this.currentHangupMapName);
    ListenerMgr.inst.on(GameEventType.HangupExecuteEvent, this, this.ExecuteEvent);
    ListenerMgr.inst.on(GameEventType.BattleTeamChanged, this, this.onBattleTeamChange);
    this.events = HangupEventMgr.Instance(this);
    BattleScene.inst = this;
    this.battleData.SetPause(true);
  }

  override OnEnter(): void {
    SceneMgr.getInstance().setCurrentScene(SceneId.battle);
    this.isLandOutdated = false;
    this.playMusic();
    hub.show();
    this.loadMap();
    if (!this.battleData.needsScreen) closeWindow(LOADING_WINDOW);
    this.state = BattleSceneState.挂机;
    guide.init();
    hub.setTouchable(!guide.isGuiding());
    this.ExecuteEvent();
    this.battleData.initOnce();
    updateTimer.frameLoop(1, this, this.update);
    QuickPage.inst.callBattleSceneFirstHandler();
  }
  private playMusic(): void {
    AudioMgr.inst.playBGM(UrlConst.Audio_BGM_挂机行走, 0.8);
  }
  private loadMap(): HangupScene {
    const scene = (this.hangupScene = new HangupScene());
    scene.Load(this.currentHangupMapName);
    return scene;
  }

  private update(): void {
    if (this.battleData.isBattleFighting || STOPPING_WINDOWS.some(isWindowShown)) return;
    const seconds = getFrameSeconds();
    if (this.isMapMoving) {
      this.hangupScene?.Update(seconds);
      this.currentHangupEvent?.OnMapMoveUpdate(seconds);
    }
    this.events.updateHangupLevelMapMove(seconds);
  }

  /** Goes on with idle play, or shows the battle that waits. */
  ExecuteEvent(): void {
    // The guide that blocked the buttons when the player entered the scene may have ended.
    if (!guide.isGuiding()) hub.setTouchable(true);
    if (this.battleData.isBattleFighting) {
      if (!guide.isGuiding()) {
        if (this.state === BattleSceneState.挂机) this.EnterBattle();
        else console.warn('挂机场景还在战斗中');
        return;
      }
      this.battleData.ExitCurrentBattleForce(false);
      closeWindow(LOADING_WINDOW);
    }
    UIMgr.getInstance().openPopupWindowEndOfGuide();
    this.isMapMoving = true;
    this.events.Execute();
  }

  EnterBattle(): void {
    const { type } = this.battleData;
    this.isMapMoving = false;
    this.state = BattleSceneState.战斗;
    if (type === BattleType.主线战斗) {
      // If the fight began in the background, a timer would end it. Now that it is shown, it ends when it has been played.
      this.battleData.cancelEnterAutoFighting();
      // The picture is small, so the level-up window may stay open over it.
      hub.showFightTv();
    } else {
      UIMgr.getInstance().close升级界面();
      // Auto-fight fights one boss after the other: its battles must not hide the windows that the player is using.
      if (type !== BattleType.主线BOSS战斗 || !this.battleData.isAutoPassRunning) this.hiddenWindows.push(...hideWindows('UI_战斗_主界面'));
      battleStage.Enter();
    }
    guide.refreshSkipButton();
  }

  /** Called when a shown fight is over or was broken off. `resume` is false if something else begins now. */
  ExitBattleFromUI(type: BattleType, record: BattleRoundRecord | null, resume: boolean): void {
    this.state = BattleSceneState.挂机;
    restoreWindows(this.hiddenWindows.splice(0));
    closeFight(type, resume);
    // `closeFight` may have begun the next fight of a series.
    if (this.isInBattle) return;
    this.hangupScene?.SetActive(true);
    hub.hideFightTv();
    if (type === BattleType.主线战斗 || type === BattleType.主线BOSS战斗) this.events.exitHangupEventBattle(record);
    if (!resume || this.currentHangupEvent?.OnHangupBattleExit(record)) return;
    this.playMusic();
    // A battle that has begun in the meantime comes before the change of land.
    if (this.isLandOutdated && !this.battleData.needsScreen && !isWindowShown(SWITCH_WINDOW)) this.SwitchHangupScene();
    else this.ExecuteEvent();
  }

  /** Shows or hides the land. It is hidden while something covers the whole screen, such as a battle. */
  override SetActive(on: boolean): void {
    this.hangupScene?.SetActive(on);
  }

  /** Loads the land of the current level while the window `UI_战斗切换` covers the screen, even if it is the same land. */
  SwitchHangupScene(): void {
    this.isMapMoving = false;
    this.isLandOutdated = true;
    const windowClass = findWindow(SWITCH_WINDOW);
    if (windowClass) showUI(windowClass);
    const { hangupData } = data(), name = hangupData.getCurrentHungupSceneName() ?? '', cover = getWindow(SWITCH_WINDOW);
    cover?.showDestination(getMainLevel(hangupData.currentHangupLevelId)?.MapName ?? '');
    const change = () => {
      if (this.battleData.needsScreen) return;
      this.isLandOutdated = false;
      this.changeMap(name);
      ListenerMgr.inst.event(GameEventType.HangupLevelChange);
      this.ExecuteEvent();
    };
    if (cover) cover.callback_animation_end = change;
    else change();
  }
  private changeMap(name: string): void {
    console.log('释放旧的挂机场景:', this.currentHangupMapName);
    this.events.diposeHangupEventLevel();
    this.hangupScene?.Dispose(name !== this.currentHangupMapName);
    this.currentHangupMapName = name;
    const scene = (this.hangupScene = new HangupScene()), cover = getWindow(SWITCH_WINDOW);
    scene.onLoadItemCompelete = (part) => cover?.OnUpdate(part);
    scene.onLoaded = () => closeWindow(SWITCH_WINDOW);
    scene.Load(name);
  }

  onBattleTeamChange(): void {
    this.hangupScene?.instancePlayerFollowPets();
  }

  override OnLeave(): void {
    closeWindow(SWITCH_WINDOW);
    battleStage.Dispose(false);
    restoreWindows(this.hiddenWindows.splice(0));
    this.currentHangupEvent = null;
    this.events.disponse();
    this.hangupScene?.Dispose(false);
    this.hangupScene = null;
    if (BattleScene.inst === this) BattleScene.inst = null;
    current.bridge.triggerGC();
  }
}
