import { CatchRoomMgr } from '@/catch/room/manager.ts';
import { CatchRoomScene } from '@/catch/room/scene.ts';
import { AdType } from '@/config/enums.ts';
import { getMapName } from '@/config/queries/catching.ts';
import { timeFormat } from '@/config/queries/formats.ts';
import { SwitchMgr } from '@/config/switches.ts';
import { CatchPlayerStatus, CatchRoomType, data, guide } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType } from '@/framework/events.ts';
import { Helper } from '@/framework/helper.ts';
import { ItemId } from '@/framework/ids.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { getSceneClass } from '@/framework/scenes/scene-registry.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetId } from '@/net/net-regist.ts';
import { storage } from '@/platform/storage.ts';
import { gameTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { BaseUI, openWindow, showUI, showUIAsync, Win } from '@/ui/index.ts';
import { UI_捕捉_超越来袭玩法介绍 } from '../excellence/excellence-rules.ts';
import { GUIDE_KEY, LESSON_HIDDEN, UI_捕捉_引导界面 } from '../room-guide.ts';
import { UI_捕捉_提示捕捉概率, UI_捕捉_提示活跃度 } from '../tips.ts';
import { BallChoice } from './balls.ts';
import { showShinyBoosts } from './bonus-levels.ts';
import { showMarkers } from './markers.ts';
import { RoomInfoPanel } from './players.ts';
import { SkillBar } from './skills.ts';

const WARNING_SECONDS = 60;
/** A guide may have led the player here with its hand, which is still visible for this long after the tap. */
const LESSON_DELAY_MS = 500;

/** HUD of all catch rooms except contests: balls, skills, players, and markers for boxes and shiny pets. */
export class UI_捕捉_房间界面 extends Win('捕捉/捕捉_房间界面', BaseUI) {
  override dependencies = ['comm', 'item', 'petsprites'];
  isguide = false;
  private balls: BallChoice;
  private players: RoomInfoPanel;
  private skills: SkillBar | null = null;

  private get room() {
    return data().roomData;
  }

  override onAwake(): void {
    if (guide.isGuiding()) gameTimer.once(LESSON_DELAY_MS, this, this.showLesson);
    else this.showLesson();
    const { ui } = this;
    this.balls = new BallChoice(() => this.ui, () => this.refreshBalls());
    this.players = new RoomInfoPanel(() => this.ui);
    parts(ui.btn_ad).num.text = ConfigHelper.getClientTip('免费送球');
    ui.btn_ad.visible = Helper.isAdOpen();
    this.showAd();
    ui.btn_ad.onClick(this, () => openWindow('UI_通用_广告弹窗', AdType.精灵球捕捉, () => this.showAd()));
    ui.bar_active.visible = SwitchMgr.getInstance().isShowShinyUp();
    ui.bar_active.onClick(this, () => showUI(UI_捕捉_提示活跃度));
    ui.btn_rate.onClick(this, () => showUI(UI_捕捉_提示捕捉概率));
    this.listen(GameEventType.VariableChange, this.showAd);
    this.listen(GameEventType.CatchRoom_UpdateUI, this.refresh);
    this.listen(GameEventType.Bag_item, this.refresh);
    this.listen(GameEventType.CatchRoom_BoxChange, this.refreshBox);
    this.listen(GameEventType.CatchRoom_success, (over) => {
      const { view } = this.room.defaultUI ?? {};
      if (view) view.touchable = over;
    });
    NetMgr.getInstance().Listen(NetId.S2C_SyncUseCatchSkill, this, (use) => this.skills?.onSkillUsed(use));
  }

  private get isWatcher(): boolean {
    return this.room.playerStatus === CatchPlayerStatus.围观;
  }
  /** Whether the player gets the lesson about throwing in this room, even if a guide's hand still delays it. Watchers get it another time. */
  private get needsLesson(): boolean {
    return storage.get(GUIDE_KEY) !== LESSON_HIDDEN && !this.isguide && !this.isWatcher;
  }
  private showLesson(): void {
    if (this.needsLesson && !guide.isGuiding()) showUI(UI_捕捉_引导界面);
  }

  override onShow(): void {
    this.refreshBox();
    gameTimer.loop(1000, this, this.refreshBox);
    this.ui.ctrl.ctrl_time.setPage(0);
  }

  init(): void {
    const { ui, room, isWatcher } = this;
    this.balls.selectOwnedBall();
    ui.ctrl.ctrl_isWatcher.setPage(isWatcher);
    room.throwBallCallBack = () => !isWatcher && this.balls.throwBall();
    this.skills = new SkillBar(this, () => this.ui, room.defaultUI!.ui.effectLayer);
    this.refresh();
    if (room.roomInfo!.RoomType === CatchRoomType.超越来袭) this.startExcellenceEvent();
    if (room.legendCatch) this.startLegendCatch();
  }
  /** Used in the guide's scripted room, where other windows handle the throws. */
  initByGuide(map: number): void {
    this.isguide = true;
    CatchRoomMgr.getInstance().selectedBallInfo = ItemId.精灵球;
    this.balls.refresh();
    const { txt_players, txt_location } = parts(this.ui.btn_RoomInfo);
    txt_location.text = getMapName(map) ?? '';
    txt_players.text = '1';
    this.ui.btn_RoomInfo.touchable = false;
    this.ui.bar_active.value = 1;
  }

  refresh(): void {
    this.refreshBalls();
    if (this.isguide) return;
    this.players.refresh();
    this.skills?.refresh();
    showShinyBoosts(this.ui);
  }
  private refreshBalls(): void {
    this.balls.refresh();
    this.balls.refreshRate();
  }
  refreshBox(): void {
    showMarkers(this.ui);
  }
  private showAd(): void {
    this.ui.ctrl.showAd.setPage((data().playerData.getADCount(AdType.精灵球捕捉) ?? 0) > 0);
  }

  private startLegendCatch(): void {
    const { catchSceneData } = data();
    this.view!.onDispose(() => catchSceneData.clearRadarPet());
    // After a new login, ask the server for the player's legendary pet: the client doesn't know it any more, and it may be gone.
    catchSceneData.getRadarData(this, () => {
      if (!catchSceneData.radarPet.PetId) return;
      gameTimer.loop(1000, this, this.refreshTime);
      // Not at once: the pet may have left while the room loaded, and the player can leave the room only when it is open.
      gameTimer.callLater(this, this.refreshTime);
    }, false);
  }
  /** Shows how long the radar's legendary pet stays. When the time is over, the player leaves the room. */
  private refreshTime(): void {
    const left = data().catchSceneData.getRadarSecondsLeft(), { txt_time, ctrl } = this.ui;
    ctrl.ctrl_time.setPage(left < WARNING_SECONDS ? 2 : 1);
    if (left <= 0) return SceneMgr.getInstance().GoTo(getSceneClass('CatchScene'));
    txt_time.setVars({ time: timeFormat(left) });
  }

  private startExcellenceEvent(): void {
    parts(this.ui.btn_RoomInfo).ctrl.chaoyue.setPage(1);
    this.listen(GameEventType.Chaoyue_data_change, this.updateExcellenceCount);
    this.updateExcellenceCount();
    // A player who gets the lesson about throwing sees the event's rules on the next visit.
    if (!this.isWatcher && !this.needsLesson && storage.get(UI_捕捉_超越来袭玩法介绍.getKey()) !== 'true') showUIAsync(UI_捕捉_超越来袭玩法介绍, true);
  }
  private updateExcellenceCount(): void {
    const { catchSceneData } = data();
    // After a new login, the player may be back in the room before the server has sent the event's data.
    if (!catchSceneData.chaoyueData) return;
    const left = catchSceneData.getExcellenceComeData(this.room.roomInfo!.MapId)?.RemainCount ?? 0;
    parts(this.ui.btn_RoomInfo).txt_chaoyue.setVars({ num: left });
    if (left <= 0) CatchRoomScene.getInstance()?.removeAllExcellencePet();
  }

  override onDestroy(): void {
    this.players.dispose();
    if (this.skills?.useSkill) ResMgr.getInstance().clearBigTexture(UrlConst.BigPic_捕捉技能_冰冻);
  }
}
