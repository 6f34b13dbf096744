import { S2C_ExitMainBattle } from '@proto';
import { getNextMainLevel } from '@/config/queries/mainline.ts';
import { ActBackType, BattleType, data, FormationType, guide } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { isAwaited } from '@/net/ask.ts';
import { type Node3D, worldToStage } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';
import { gameTimer } from '@/platform/timer.ts';
import { fillTemplate, parts, type UIComponent } from '@/platform/ui/index.ts';
import { BaseUI, openWindow, UIMgr, Win } from '@/ui/index.ts';
import { refreshBars } from '@/ui/scenes/bars.ts';
import { walk } from '../hub-and-walk.ts';
import { FightTv } from './fight-tv.ts';
import { GiftButtons } from './gifts.ts';
import { BTN_SHOW_BOSS, BTN_SHOW_NEXT, BTN_SHOW_NULL } from './level-progress.ts';
import { TeamHint } from './team-hint.ts';
import { TreasureBox } from './treasure-box.ts';

/** Distance from a figure's feet to its name plate, as a fraction of the screen's height. */
const PLATE_DISTANCE = 100 / 1136;
const MAP_GUIDE_ID = 300002;
const PLATE_NAMES = ['hud_player', 'hud1', 'hud2', 'hud3', 'hud4', 'hud5'] as const;

/** Main window over the land where the team idles: shows the level's progress, the next step and what the team has earned. */
export class UI_战斗_主界面 extends Win('战斗/战斗_主界面', BaseUI) {
  override dependencies = ['item', 'petsprites', 'comm', 'effect'];
  override dontDestroyWhenClose = true;

  private tv: FightTv;
  private box: TreasureBox;
  private giftButtons: GiftButtons;
  private readonly hint = new TeamHint(() => this.ui);

  private get battleData() {
    return data().battleData;
  }
  private get hangupData() {
    return data().hangupData;
  }

  override onAwake(): void {
    const { ui } = this, review = CopyrightMgr.getInstance();
    this.tv = new FightTv(ui.zhandou_tv);
    this.box = new TreasureBox(this, ui.btn_treasureBox);
    this.giftButtons = new GiftButtons(() => this.ui);
    review.uiCopyright(this.view);
    ui.btn_auto.visible = !review.isCopyright;
    for (const [button, window] of [['btn_fastfight', 'UI_战斗_快速战斗'], ['btn_online', 'UI_在线奖励_主界面'], ['btn_pass', 'UI_战斗_通关奖励'], ['btn_cert', 'UI_战斗_训练师证_主界面']] as const) {
      ui[button].onClick(this, () => openWindow(window));
    }
    ui.btn_map.onClick(this, () => {
      openWindow('UI_战斗_地图');
      guide.openClickGuide(MAP_GUIDE_ID);
    });
    ui.btn_team.onClick(this, this.openTeam);
    ui.btn_auto.onClick(this, this.toggleAutoFight);
    ui.btn_boss.onClick(this, () => this.stopFight(() => this.hangupData.setWannaBeatNpc(true)));
    ui.btn_next.onClick(this, () => this.stopFight(() => this.hangupData.jumpToMaxLevelId()));
    for (const part of [ui.wave, ui.progress_level, parts(ui.com_levelprogress).progress_level]) part.onClick(this, this.showWavesTip);
    this.listen(GameEventType.HangupGetRandReward, (items) => this.box.showGains(items));
    // Servers may announce several changes one by one.
    this.listen(GameEventType.Act_StatusListUpdate, () => gameTimer.callLater(this.giftButtons, this.giftButtons.request));
  }

  override onShow(): void {
    const { ui } = this;
    if (!this.isInitListener) {
      // A contest may have taken the player out of a fight, which then ended in the city.
      ui.ctrl.isBattle.setPage(0);
      refreshBars(this, ui.menu, ui.PlayerInfo, ui.btn_menu);
      this.box.close();
      this.giftButtons.request();
    }
    // Without the chat feature, `com_chat` is a plain component that lacks this method.
    parts(ui.com_chat).com_chat.onCtrlStateChange?.();
    this.follow(this.draw);
  }

  // --- progress and next step ---

  private draw(): void {
    const { btn_auto, com_levelprogress: bar, com_task, ctrl, progress_level, wave } = this.ui;
    this.box.refresh();
    this.hint.refresh();
    this.giftButtons.refresh();
    bar.refresh();
    com_task.OnShowRefresh();
    btn_auto.selected = this.battleData.isAutoPassRunning;
    // While the current fight is being left, nothing can be pressed.
    ctrl.hangupState.setPage(isAwaited(S2C_ExitMainBattle) ? BTN_SHOW_NULL : bar.ctrl_btnshow.selectedIndex);
    com_task.isStrip = bar.ctrl_btnshow.selectedIndex >= BTN_SHOW_BOSS;
    progress_level.max = bar.getCurrentProcessMax();
    progress_level.value = bar.getCurrentProcessValue();
    wave.setVars({ count: bar.getWavesLeft() });
    ctrl.bossComes.setPage(!bar.getWavesLeft());
    const { hangupData } = this, furthest = hangupData.getMaxHangupLevelId();
    ctrl.isLast.setPage(getNextMainLevel(furthest) ? 'false' : hangupData.hasPassed(furthest) ? 'beaten' : 'true');
  }
  private showWavesTip(): void {
    UIMgr.getInstance().showListTip(fillTemplate(ConfigHelper.getClientTip('挂机进度提示'), { num: this.ui.com_levelprogress.getWavesLeft() }));
  }
  /** Ends the running fight, then calls `then`. */
  private stopFight(then: () => void): void {
    ListenerMgr.inst.event(GameEventType.HangupCancelEnterBattle);
    this.battleData.StopServerBattle(() => {
      this.battleData.ExitCurrentBattleForce(true);
      then();
    });
  }
  /** Called by auto-fight: presses the boss or next-level button if one is shown. */
  pressNextButton(): void {
    const { btn_boss, btn_next, ctrl } = this.ui, { selectedIndex: state } = ctrl.hangupState;
    if (!this.view!.visible || !walk.isWalking()) return;
    if (state === BTN_SHOW_BOSS) {
      console.log('自动点击挑战boss');
      btn_boss.click();
    } else if (state === BTN_SHOW_NEXT) {
      console.log('自动点击下一关');
      btn_next.click();
    }
  }
  private toggleAutoFight(): void {
    const { btn_auto } = this.ui;
    // Auto-fight can also be stopped after the card has expired.
    if (!btn_auto.selected) return this.battleData.StopAutoFight();
    if (ConfigHelper.getMonthlyPrivilegeActive()) return this.battleData.StartAutoFight();
    btn_auto.selected = false;
    UIMgr.getInstance().showListTip('请激活月卡');
    openWindow('UI_活动中心_主界面', ActBackType.Act_Back_Type_特权卡);
  }
  private openTeam(): void {
    const { isBattleFighting, type } = this.battleData, { playerData, bagData } = data();
    if (isBattleFighting && type !== BattleType.主线战斗 && type !== BattleType.主线BOSS战斗) return;
    openWindow('UI_我的阵容协战', FormationType.玩家挂机, playerData.GetBattlePets(), bagData.petsData);
  }

  // --- fights ---

  showFightTv(): void {
    this.tv.start();
  }
  /** Called when a shown fight is over: removes its picture and shows the buttons again. */
  hideFightTv(): void {
    this.tv.stop();
    this.ui.ctrl.isBattle.setPage(0);
  }

  // --- name plates ---

  getPlate(index: number): UIComponent {
    return this.ui[PLATE_NAMES[index]!];
  }
  setHudPos(camera: Node3D, plate: UIComponent, figure: Node3D | null, dx: number): void {
    if (!figure) return;
    const { x, y } = worldToStage(camera, figure.position);
    plate.setXY(x + dx, y - PLATE_DISTANCE * stage.height);
  }

  override onDestroy(): void {
    const { battleData } = this;
    this.tv.stop();
    if (battleData.type === BattleType.主线战斗 && battleData.isBattleFighting) battleData.ExitCurrentBattleForce(true);
    this.hint.stop();
    this.giftButtons.stop();
    AudioMgr.inst.exitAndPlayMainBGM(false);
  }
}
