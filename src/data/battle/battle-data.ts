import { C2S_ChallengeMainBattle, S2C_ChallengeMainBattle } from '@proto';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { windows } from '@/framework/higher-layers.ts';
import { ask, type AskOptions } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { clearTimers, systemTimer, updateTimer } from '@/platform/timer.ts';
import { catchRoom, guide, idlePlay, screens } from '../higher-layers.ts';
import { BattleControl } from './control.ts';
import { BattleType } from '../enums.ts';
import { gameData } from '../root.ts';

/** Time between two checks whether a background fight can begin. Such a fight also lasts this long. */
const BACKGROUND_FIGHT_MS = 5000;
const AUTO_PASS_INTERVAL_MS = 1000;
/** The result of a battle, and the spinner that is shown until a request is answered. */
const WINDOWS_BEFORE_FIGHTS = ['UI_战斗_结算', 'UI_等待菊花'];

/** The player's battle: the one being played, or a main-line fight in the background while the player is outside the idle scene. */
export class BattleData extends BattleControl {
  isAutoPassRunning = false;
  private isInit = false;

  override Init(...args: Parameters<BattleControl['Init']>): boolean {
    updateTimer.frameLoop(1, this, this.step);
    this.listenToConnection();
    return super.Init(...args);
  }
  private step(): void {
    this.execute(false);
  }

  /** Called when idle play begins. From then on its fights go on in the background too. */
  initOnce(): void {
    if (this.isInit) return;
    this.isInit = true;
    ListenerMgr.inst.on(GameEventType.HangupCancelEnterBattle, this, this.cancelEnterAutoFighting);
    systemTimer.loop(BACKGROUND_FIGHT_MS, this, this.updateCheckAutoEnterHangupFight);
  }

  /**
   * Whether a running battle has to fill the screen. The fights with trainers on the road are shown small, and while the player is elsewhere, they and
   * the boss fights of auto-fight go on in the background.
   */
  get needsScreen(): boolean {
    return this.isBattleFighting && this.type !== BattleType.主线战斗 && (!this.isEnterAutoFightBOSS || idlePlay.isHere());
  }

  private get isAutoFightBlocked(): boolean {
    return this.isBattleFighting || guide.isGuiding() || this.isConnectionLost || !NetMgr.getInstance().isConnect();
  }

  /**
   * Whether the server may already have prepared the player's next fight: the next one of a series, or one that the player has just asked for.
   * A boss fight in the background would replace it.
   */
  private get isFightExpected(): boolean {
    return WINDOWS_BEFORE_FIGHTS.some((window) => screens.get(window));
  }

  private updateCheckAutoEnterHangupFight(): void {
    if (this.isAutoFightBlocked || idlePlay.isHere() || this.isEnterAutoFightBOSS) return;
    if (this.preEnterAutoFightTime === 0) return void (this.preEnterAutoFightTime = 8);
    if (this.isFightExpected) return;
    this.isEnterAutoFightTV = true;
    const { hangupData } = gameData();
    // If the player has challenged the boss but left before the fight, the background fights go on with an ordinary trainer.
    if (hangupData.isCurrentWannaBeatNpcIsBoss()) hangupData.setWannaBeatNpc(false);
    this.requestMainBattle(({ TeamList }) => {
      console.log('[BATTLE] 挂机主线战斗TV自动背景执行....');
      if (!this.isEnterAutoFightTV || idlePlay.isHere()) return;
      if (this.Init(BattleType.主线战斗, TeamList)) systemTimer.once(BACKGROUND_FIGHT_MS, this, this.onAutoFinishMainTVFight);
    });
  }
  private requestMainBattle(done: (answer: S2C_ChallengeMainBattle) => void, options?: AskOptions): void {
    const { currentWannaHangupLevelId: LevelId, currentWannaHangupNpcIndex: NpcIndex } = gameData().hangupData;
    ask(this, C2S_ChallengeMainBattle.create({ LevelId, NpcIndex }), S2C_ChallengeMainBattle, done, { spinner: false, ...options });
  }
  onAutoFinishMainTVFight(): void {
    if (this.type === BattleType.主线战斗) this.OnFinishMainTVFight();
  }
  /** Ends a main-line fight with a trainer, after it was shown or its time in the background is over. The fight counts as won. */
  OnFinishMainTVFight(): void {
    console.log('tv fight finish...');
    this.onEndRoundInRecord();
  }
  /** Called when the player begins something else. Drops a background fight without a result; a fight shown in the idle scene goes on. */
  cancelEnterAutoFighting(): void {
    this.isEnterAutoFightTV = false;
    systemTimer.clear(this, this.onAutoFinishMainTVFight);
    if (this.type !== BattleType.主线战斗 || idlePlay.isHere()) return;
    this.stop();
    this.type = null;
  }

  /** Starts auto-fight: it confirms the windows of idle play and challenges each boss without the player. */
  StartAutoFight(): void {
    systemTimer.loop(AUTO_PASS_INTERVAL_MS, this, this.onUpdateAutoMainFightBoss);
    this.isAutoPassRunning = true;
  }
  StopAutoFight(): void {
    this.isAutoPassRunning = false;
    systemTimer.clear(this, this.onUpdateAutoMainFightBoss);
  }
  private onUpdateAutoMainFightBoss(): void {
    if (this.isAutoFightBlocked) return;
    if (idlePlay.confirmLevelUp()) return console.log('自动完成升级界面');
    if (idlePlay.isHere()) {
      if (idlePlay.confirmVictory()) console.log('自动完成结算界面');
      else idlePlay.pressLevelButton();
      return;
    }
    const { hangupData } = gameData();
    if (hangupData.isCurrentHangupAtMaxLevelId()) {
      const isBossNext = hangupData.isCurrentMaxNpcIndexIsBoss() && !hangupData.isCurrentWannaBeatNpcIsBoss();
      if (isBossNext && !this.isBossRefused && !this.isFightExpected) this.fightBoss();
    } else if (idlePlay.confirmVictory()) console.log('自动完成结算界面');
    else {
      console.log('挂机执行自动下一个关卡.');
      hangupData.jumpToMaxLevelId();
    }
  }

  private fightBoss(): void {
    this.isEnterAutoFightTV = false;
    ListenerMgr.inst.event(GameEventType.HangupCancelEnterBattle);
    this.isEnterAutoFightBOSS = true;
    this.StopServerBattle(() => {
      this.ExitCurrentBattleForce(true);
      this.isEnterAutoFightBOSS = true;
      gameData().hangupData.setWannaBeatNpc(true);
      this.requestMainBattle(({ TeamList }) => {
        console.log('[BATTLE] 挂机自动挑战主线boss....');
        if (!this.isEnterAutoFightBOSS) return;
        if (!this.Init(BattleType.主线BOSS战斗, TeamList)) return this.onBossRefused();
        this.onDelayStartBattle();
        this.isPause = false;
      }, {
        fail: (code) => {
          windows.showTip(ErrorCode.errMean(code));
          this.onBossRefused();
        },
        lost: () => this.onBossRefused(),
      });
    });
  }
  private onBossRefused(): void {
    // A duel or a restored battle may have begun while the request was pending.
    if (!this.isBattleFighting) this.type = null;
    this.isEnterAutoFightBOSS = false;
    this.isBossRefused = true;
    gameData().hangupData.setWannaBeatNpc(false);
  }

  checkIsCanAcceptPVPFight(): boolean {
    return !catchRoom.isOpen() && !(this.isBattleFighting && this.type === BattleType.PVP);
  }

  /** Called on logout. */
  disponse(): void {
    this.stop();
    this.reset(null);
    this.type = null;
    clearTimers(this);
    ListenerMgr.inst.offAllCaller(this);
  }
}
