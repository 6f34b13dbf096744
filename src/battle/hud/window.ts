import { clientFormat, CP } from '@/config/queries/formats.ts';
import { getVipPrivilege } from '@/config/queries/vip.ts';
import { GetResultTable } from '@/config/tables/index.ts';
import { guide } from '@/data/higher-layers.ts';
import { type BattlePet, battleStage, BattleType, data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { LayerName } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { current } from '@/framework/host/bridge.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { callSafely } from '@/platform/error-reporting.ts';
import { gameTimer } from '@/platform/timer.ts';
import { parts, type UIComponent } from '@/platform/ui/index.ts';
import { BaseUI, Win } from '@/ui/index.ts';
import { showRefusal } from '@/ui/windows/window-animations.ts';
import { DamageNumbers } from './damage-numbers.ts';
import { BattleLog } from './log.ts';
import { Extension_战斗_精灵信息 } from './pet-panel.ts';
import { SkipGate } from './skip-gate.ts';
import { getStatePage } from './states.ts';

/** Key: `WeatherType`. Value: page of the weather badge, and name of the effect over the field. */
const WEATHER_VISUALS: Partial<Record<string, readonly [page: number, effect: string]>> = {
  rain: [0, 'xiayu'], heavyrain: [1, 'xiayu'], sunny: [2, 'darizhao'], harshsunlight: [3, 'darizhao'], hail: [4, 'bingbao'], fog: [5, 'wu'], strongwinds: [6, 'luanliu'], sandstorm: [7, 'shabao'],
};
/** Battle types whose HUD shows a floor in place of the round. The function returns the floor below the one that is fought. */
const floorGetters: { [K in BattleType]?: () => number | undefined } = {
  [BattleType.爬塔]: () => data().skyTowerData.floorBelow,
  [BattleType.远征]: () => data().expeditionData.expeditionInfo?.PassFloor,
};

/** Pixels from the middle of the screen down to the lowest pet panel, plus the margins of the log. */
const LOG_OFFSET_FROM_MIDDLE = 426;
const MAX_LOG_HEIGHT = 300;

/** `PANEL_MARGINS`: height of all margins together in the panel that explains states. `STATE_ROW_HEIGHT`: height of one of its rows. */
const PANEL_MARGINS = 92, STATE_ROW_HEIGHT = 72;

/** HUD of every battle that is shown. Opening it starts the battle. */
export class UI_战斗_玩法 extends Win('战斗/战斗_玩法', BaseUI) {
  static isActive = false;
  override layerName = LayerName.Fixed;
  override dontDestroyWhenClose = true;
  private readonly damageNumbers = new DamageNumbers();
  private readonly skipGate = new SkipGate();
  private log: BattleLog | null = null;

  /** Panel of the pet at this position. */
  getPetHUD(position: number): Extension_战斗_精灵信息 | null {
    return this.getChild<Extension_战斗_精灵信息>(`hud_${position}`);
  }
  /** Placeholder that is shown at this position until the pet has loaded. */
  getPetWaitHUD(position: number): UIComponent | null {
    return this.getChild(`pets_${position}`);
  }

  override onAwake(): void {
    const { buffPage, btn_speed, btn_break, logs, toEnd, level, ctrl } = this.ui, { runtimeConfig } = data();
    parts(buffPage).close.onClick(this, this.closeBuffInfo);
    for (const panel of this.view!.children) if (panel instanceof Extension_战斗_精灵信息) panel.onClick(this, this.explainStates, [panel]);
    this.log = new BattleLog(logs, toEnd, ctrl.showEndBtn);
    runtimeConfig.battleSpeed = Math.min(runtimeConfig.battleSpeed, this.maxSpeed);
    this.showSpeed();
    btn_speed.onClick(this, this.changeSpeed);
    btn_break.onClick(this, this.skipBattle);
    CopyrightMgr.getInstance().uiCopyright(level);
    CopyrightMgr.getInstance().uiCopyright(this.view);
    this.listen(GameEventType.ChatBattleReportChange, () => this.refreshLog());
    this.listen(GameEventType.BattlePetDead, this.showDefeatedPets);
    this.listen(GameEventType.BattleHurtNum, (...number) => {
      if (this.view?.visible) this.damageNumbers.show(...number);
    });
  }

  override onShow(host?: UIComponent): void {
    const { battleData } = data(), { team1Power, team2Power, ctrl } = this.ui;
    UI_战斗_玩法.isActive = true;
    this.view!.touchable = !guide.isGuiding();
    // The window is reused, so its log still shows the previous battle.
    this.log!.clear();
    if (host?.isOnStage && host.visible && (host.parent?.visible ?? true)) host.addChild(this.view!);
    else this.addCurrentViewToLayer();
    this.fitScreen();
    this.damageNumbers.closeAll();
    this.showDefeatedPets();
    const power = (pets: readonly BattlePet[]) => CP(pets.reduce((sum, { info }) => sum + (info.Fight || 0), 0));
    team1Power.text = power(battleData.team1Pets);
    team2Power.text = power(battleData.team2Pets);
    this.skipGate.begin(battleData.type);
    ctrl.showBreak.setPage(this.skipGate.isOffered);
    ctrl.showQuit.setPage(false);
    AudioMgr.inst.playBGM(UrlConst.Audio_BGM_战斗中, undefined, false);
    this.showFloor();
    this.showRound();
    this.showBadge(false);
    if (battleData.weather) this.showSkyInfo(battleData.weather);
    ListenerMgr.inst.event(GameEventType.ChatScrollToEnd);
    battleData.StartBattle();
    gameTimer.callLater(this, this.begin);
  }
  /** Gives the log the space below the field, up to `MAX_LOG_HEIGHT`. Taller screens have more of it. */
  override fitScreen(): void {
    super.fitScreen();
    if (!this.view) return;
    const { teams, paper, logs } = this.ui, { height } = this.view, room = Math.min(MAX_LOG_HEIGHT, height / 2 - LOG_OFFSET_FROM_MIDDLE);
    teams.y = current.bridge.getStatusBarHeight();
    for (const [part, edge] of [[paper, 8], [logs, 14]] as const) {
      part.height = room - 2 * (edge - 8);
      part.y = height - edge - part.height;
    }
    this.log?.onResize();
  }

  private begin(): void {
    const { battleData, runtimeConfig } = data();
    this.refreshLog(true);
    gameTimer.scale = runtimeConfig.battleSpeed;
    battleData.SetPause(false);
  }

  private refreshLog(force = false): void {
    this.showRound();
    this.log!.refresh(force);
  }
  private showFloor(): void {
    const { ctrl, level } = this.ui, getFloorBelow = floorGetters[data().battleData.type!];
    ctrl.showLevel.setPage(!!getFloorBelow);
    ctrl.showRound.setPage(!getFloorBelow);
    if (!getFloorBelow) return;
    const floor = (getFloorBelow() ?? -1) + 1;
    parts(level).title.setVars({ level: floor > 0 ? floor : '??' });
  }
  private showRound(): void {
    const { txt_round, btn_break } = this.ui, round = data().battleData.GetCurrentRound() || 1;
    txt_round.setVars({ round });
    this.skipGate.countRound(round);
    const { tip, ctrl } = parts(btn_break);
    ctrl.wait.setPage(!this.skipGate.isOpen);
    tip.setVars({ round: this.skipGate.break_round_left });
  }
  private skipBattle(): void {
    if (this.skipGate.isOpen) data().battleData.OnBreakBattle();
    else showRefusal(this.ui.btn_break);
  }

  /** Highest speed that the player's VIP level allows. */
  private get maxSpeed(): number {
    return getVipPrivilege('FightSpeed') || Infinity;
  }
  private showSpeed(): void {
    parts(this.ui.btn_speed).ctrl.speed.setPage(data().runtimeConfig.battleSpeed - 1);
  }
  private changeSpeed(): void {
    const { runtimeConfig } = data(), { battleSpeed: speed } = runtimeConfig;
    const most = getVipPrivilege('FightSpeed') > 2 ? 3 : 2;
    gameTimer.scale = runtimeConfig.battleSpeed = speed < most ? speed + 1 : 1;
    this.showSpeed();
  }

  private showDefeatedPets(): void {
    const { battleData: { team1Pets, team2Pets } } = data(), { list_balls_team1, list_balls_team2 } = this.ui;
    for (const [list, pets] of [[list_balls_team1, team1Pets], [list_balls_team2, team2Pets]] as const) {
      list.fill(pets, (ball, pet) => {
        parts(ball).ctrl.isDead.setPage(pet.isDead ? 1 : 0);
        CopyrightMgr.getInstance().uiCopyright(ball);
      });
    }
  }

  private showBadge(on: boolean): void {
    if (!this.view || this.view.isDisposed) return;
    this.ui.btn_sky.visible = on;
    this.ui.ctrl.sky.setPage(on);
  }
  /** Shows badge and effect of a weather. `weather`: a `WeatherType`. */
  showSkyInfo(weather: string): void {
    const { btn_sky } = this.ui, badge = parts(btn_sky), sky = GetResultTable().Get_result_id(weather)?.length ? WEATHER_VISUALS[weather] : undefined;
    if (sky) {
      badge.ctrl.sky.setPage(sky[0]);
      this.showBadge(true);
      battleStage.ShowSky(`EF_${sky[1]}`);
    }
    badge.txt_name.text = ConfigHelper.getClientTip(weather);
  }
  closeSkyInfo(): void {
    this.showBadge(false);
    battleStage.ShowSky(null);
  }

  /** Opens the panel that explains a pet's states: stat changes with their size, other states with their effect. */
  private explainStates({ currentPet: pet }: Extension_战斗_精灵信息): void {
    const { buffPage, ctrl } = this.ui, states = pet?.states;
    if (!states?.size) return;
    ctrl.buffInfo.setPage(1);
    parts(buffPage).list_item.fill([...states], (row, [name, value]) => {
      const { icon, txt_name, txt_info, ctrl: { showInfo } } = parts(row), isStage = name.endsWith('能力变化');
      parts(icon).ctrl.buffCtrl.setPage(getStatePage(name, value));
      txt_name.text = isStage ? clientFormat(name, value) : name;
      txt_info.text = isStage ? ' ' : clientFormat(name, value);
      showInfo.setPage(isStage ? 1 : 0);
    });
    buffPage.height = PANEL_MARGINS + states.size * STATE_ROW_HEIGHT;
    buffPage.y = (this.view!.height - buffPage.height) / 2;
  }
  closeBuffInfo(): void {
    this.ui.ctrl.buffInfo.setPage(0);
  }

  override onDestroy(): void {
    // Every battle that ends closes this window, also one in the background while the window is hidden: the scene's music must play on then.
    if (!UI_战斗_玩法.isActive) return;
    UI_战斗_玩法.isActive = false;
    this.view?.removeFromParent();
    for (const cleanup of [this.closeSkyInfo, this.closeBuffInfo, () => this.damageNumbers.closeAll()]) callSafely('battle hud', cleanup, this, []);
    AudioMgr.inst.exitAndPlayMainBGM(true);
    gameTimer.scale = 1;
  }
}
