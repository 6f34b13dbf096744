import { type BattleInitTeam, type BattleRoundRecord, C2S_MarkBattle, S2C_MarkBattle, type S2C_SendAllBattleRoundRecord } from '@proto';
import { getNextMainLevel } from '@/config/queries/mainline.ts';
import { GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { gameTimer } from '@/platform/timer.ts';
import { BattleType } from '../enums.ts';
import { gameData } from '../root.ts';
import { playAction } from './actions.ts';
import { BattleMarkStatus, BattleProcessState, BattleReportType, BattleRoundResult } from './codes.ts';
import { formatResultLine } from './report-lines.ts';
import { battleExit, battleStage } from './display.ts';
import { BattleTeams } from './teams.ts';

/** Time from the start of a battle to the request for its rounds. Like `END_DELAY_MS`, this is game time, which runs faster at a higher battle speed. */
const READY_DELAY_MS = 3000;
/** Time from the last round to the end of the battle. */
const END_DELAY_MS = 1000;

export const isFinalRound = (record: BattleRoundRecord): boolean => record.Result !== BattleRoundResult.继续战斗;

/**
 * Plays the rounds that the server has sent. `execute` runs every frame and starts the next round or action once the one before it is over.
 * After the last round that has arrived, it asks the server for the next.
 */
export abstract class BattlePlayback extends BattleTeams {
  /** Null between battles. */
  roundRecords: BattleRoundRecord[] | null = null;
  processRoundRecord: BattleRoundRecord | null = null;
  /** Number of rounds that have been played to their end. */
  currentRoundIndex = 0;
  currentRoundState: BattleProcessState = BattleProcessState.Waiting;
  currentRoundActionIndex = 0;
  currentRoundActionState: BattleProcessState = BattleProcessState.Waiting;
  isStart = false;
  isEnd = false;
  /** Whether rounds may be played: the server knows that the client is ready, or the fight is a recorded one. */
  isMarkServerStart = false;
  isPause = false;
  /** Whether the player was taken to another scene during the battle. The remaining rounds and the end then wait until the battle is shown again. */
  isOffScreen = false;
  /** Always false: the next fight of a series follows even if the player has skipped one. */
  isBreak = false;

  /** Whether a background fight with a trainer was requested and hasn't been cancelled since. */
  isEnterAutoFightTV = false;
  /** Whether auto-fight is fighting a boss. */
  isEnterAutoFightBOSS = false;
  /** Whether auto-fight's last boss fight was refused or broken off. Auto-fight asks again after the next battle. */
  protected isBossRefused = false;
  /** Set to 0 after a battle, so that the next check doesn't start a background fight yet. */
  protected preEnterAutoFightTime = 8;
  /** Whether the player has skipped the rest, and the last round hasn't arrived yet. */
  protected isSkipping = false;
  /** `MarkStatus` that the server hasn't confirmed yet, or that waits for a reconnect or for the end of a skip. */
  protected pendingMark: number | null = null;
  /** Record of the running battle, which the server sends in pages after a reconnect. */
  protected oldBattleRecord: S2C_SendAllBattleRoundRecord | null = null;
  /** Whether the connection is lost. Stays true until the server has taken the player back, a little after the connection is up again. */
  protected isConnectionLost = false;
  /** Owner of the requests that are dropped when the battle ends. */
  protected readonly requestOwner = {};

  abstract StopAutoFight(): void;
  abstract cancelEnterAutoFighting(): void;
  /** Stops waiting for the end of a skipped battle. */
  protected abstract endSkip(): void;

  get isBattleFighting(): boolean {
    return this.isStart && !this.isEnd;
  }
  GetCurrentRound(): number {
    return this.currentRoundIndex;
  }
  get Pause(): boolean {
    return this.isPause;
  }
  /** Holds back the next round. The current round is played to its end. */
  SetPause(on: boolean): void {
    this.isPause = on;
  }

  /** Prepares a battle. Returns false when `teams` doesn't hold two teams. */
  Init(type: BattleType, teams: readonly BattleInitTeam[], records: readonly BattleRoundRecord[] = []): boolean {
    this.reset(type);
    this.cancelEnterAutoFighting();
    this.preEnterAutoFightTime = 0;
    this.ExitCurrentBattleForce(false);
    this.type = type;
    if (type !== BattleType.主线战斗 && !this.makeTeams(type, teams)) return false;
    this.roundRecords = [...records];
    this.currentRoundIndex = this.currentRoundActionIndex = 0;
    this.currentRoundState = this.currentRoundActionState = BattleProcessState.Waiting;
    this.isStart = true;
    this.isEnd = this.isMarkServerStart = this.isBreak = this.isOffScreen = false;
    return true;
  }

  protected reset(type: BattleType | null): void {
    this.clearTeams();
    this.roundRecords = this.processRoundRecord = this.oldBattleRecord = null;
    this.startNewLog(type);
  }

  /** Called when the battle is on the screen. */
  StartBattle(): void {
    this.isOffScreen = false;
    gameTimer.once(READY_DELAY_MS, this, this.onDelayStartBattle);
  }
  onDelayStartBattle(): void {
    if (this.isMarkServerStart) {
      console.log('之前已经在战斗中了，继续...');
      this.isPause = false;
    } else if (this.type === BattleType.战斗记录播放) this.isMarkServerStart = true;
    else this.sendMark(BattleMarkStatus.准备完毕);
  }

  /** Runs one step of playback; called every frame. `fast` catches up with a battle: it plays the step at once, without animations. */
  execute(fast: boolean): void {
    if (!fast && !(this.isStart && this.isMarkServerStart)) return;
    if (this.currentRoundState === BattleProcessState.Waiting && !this.startNextRound(fast)) return;
    if (this.currentRoundState !== BattleProcessState.Processing || this.currentRoundActionState !== BattleProcessState.Waiting) return;
    const { BattleActionList, AllSpaceBuff } = this.processRoundRecord!;
    const at = this.currentRoundActionIndex;
    if (at >= Math.max(BattleActionList.length, AllSpaceBuff.length)) return this.endRound(fast);
    const action = BattleActionList[at];
    this.currentRoundActionState = BattleProcessState.Processing;
    const delay = action ? playAction(this, action, fast) : 0;
    if (fast || delay <= 0) this.moveToNextAction();
    else gameTimer.once(delay, this, this.moveToNextAction);
  }

  private startNextRound(fast: boolean): boolean {
    const round = (this.isPause || this.isOffScreen) && !fast ? undefined : this.roundRecords?.[this.currentRoundIndex];
    if (!round) return false;
    this.processRoundRecord = round;
    this.currentRoundState = BattleProcessState.Processing;
    const { type: battleType, team1Info: team1, team2Info: team2, team1Name, team2Name } = this;
    if (round.CurRound === 1) this.reportTitle(BattleReportType.战斗信息, { battleType, team1, team2, team1Name, team2Name });
    this.reportTitle(BattleReportType.回合标题, { roundIndex: round.CurRound });
    return true;
  }
  private reportTitle(type: BattleReportType, fields: object): void {
    const line = this.genNewReport();
    line.type = type;
    this.pushNewReport(Object.assign(line, fields));
  }
  private moveToNextAction(): void {
    this.currentRoundActionIndex++;
    this.currentRoundActionState = BattleProcessState.Waiting;
  }
  private endRound(fast: boolean): void {
    const round = this.processRoundRecord!;
    this.currentRoundActionIndex = 0;
    this.currentRoundIndex++;
    this.currentRoundState = BattleProcessState.Waiting;
    if (isFinalRound(round)) {
      this.currentRoundState = BattleProcessState.End;
      if (fast) this.onEndRoundInRecord(round);
      else gameTimer.once(END_DELAY_MS, this, this.endWhenShown, [round]);
    } else if (!this.roundRecords?.[this.currentRoundIndex] && this.type !== BattleType.战斗记录播放) {
      console.log('[战斗]向服务器获取下一个回合...');
      this.sendMark(BattleMarkStatus.回合结束);
    }
  }

  protected endWhenShown(round: BattleRoundRecord): void {
    if (this.isOffScreen) gameTimer.once(END_DELAY_MS, this, this.endWhenShown, [round]);
    else this.onEndRoundInRecord(round);
  }

  /**
   * Tells the server that the player is ready or that a round is over. Without a connection this waits for the reconnect. After a skip it isn't sent:
   * the server may already have prepared the next fight of a series, and would send its first round too early.
   */
  protected sendMark(MarkStatus: number): void {
    this.pendingMark = MarkStatus;
    if (this.isSkipping || this.isConnectionLost || !NetMgr.getInstance().isConnect()) return;
    const isReady = MarkStatus === BattleMarkStatus.准备完毕;
    const done = () => {
      this.pendingMark = null;
      if (isReady) this.isMarkServerStart = true;
    };
    // No spinner for the boss fights of auto-fight: they begin by themselves, and it would block what the player is tapping.
    const spinner = isReady && !this.isEnterAutoFightBOSS;
    ask(this.requestOwner, C2S_MarkBattle.create({ MarkStatus }), S2C_MarkBattle, done, { fail: () => this.onMarkRefused(), spinner });
  }
  /** Called when the server no longer has the battle. Its last round has then either arrived already or never will. */
  private onMarkRefused(): void {
    const last = this.roundRecords?.at(-1);
    if (last && isFinalRound(last)) return this.endWhenShown(last);
    console.error('战斗标记下回合异常.');
    this.ExitCurrentBattleForce(true);
  }

  /** Ends the battle. `record` is its last round, or null for a fight that wasn't played. */
  onEndRoundInRecord(record: BattleRoundRecord | null = null): void {
    const { type } = this;
    if (type === null) return;
    this.stop();
    this.preEnterAutoFightTime = 0;
    this.isEnterAutoFightBOSS = this.isEnterAutoFightTV = this.isBossRefused = false;
    const { playerData: { id }, hangupData } = gameData();
    // After a reconnect during the fight, `hangupData` no longer knows that the player has challenged the boss.
    if (type === BattleType.主线BOSS战斗) hangupData.setWannaBeatNpc(true);
    battleExit.OnBattleEndFromRecord(record);
    const hasBeaten = type === BattleType.主线BOSS战斗 && record?.WinnerPlayerId === id;
    // After the last boss auto-fight has no opponent left.
    if (hasBeaten && !getNextMainLevel(hangupData.getMaxHangupLevelId())) this.StopAutoFight();
    if (hasBeaten || type === BattleType.主线战斗) hangupData.addNextMaxLevel();
    else if (type === BattleType.主线BOSS战斗) {
      hangupData.setWannaBeatNpc(false);
      ListenerMgr.inst.event(GameEventType.HangupLevelChange);
      this.StopAutoFight();
    }
    if (type !== BattleType.主线战斗) this.report(formatResultLine(record, id), false);
    // `battleExit` may have started the next battle already.
    if (!this.isStart) this.type = null;
    ListenerMgr.inst.event(ListenerType.StateChange);
  }

  /** Ends the battle at once, without a result. Idle play goes on if `resume` is set. */
  ExitCurrentBattleForce(resume: boolean): void {
    const { type } = this;
    if (type === null) return;
    console.log('强制退出当前战斗 : ', Object.entries(BattleType).find(([, value]) => value === type)?.[0]);
    this.stop();
    this.isBossRefused ||= this.isEnterAutoFightBOSS;
    this.isEnterAutoFightBOSS = false;
    if (type === BattleType.主线BOSS战斗) {
      console.log('取消boss战标记.');
      gameData().hangupData.setWannaBeatNpc(false);
      ListenerMgr.inst.event(GameEventType.HangupLevelChange);
    }
    battleStage.Dispose(false);
    battleExit.OnBattleEndForce(type, resume);
    // `battleExit` may have started the next fight of a series already.
    if (!this.isStart) this.type = null;
  }

  /** Stops playback and everything that waits for it. */
  protected stop(): void {
    gameTimer.clearAll(this);
    ListenerMgr.inst.offAllCaller(this.requestOwner);
    this.endSkip();
    this.pendingMark = null;
    this.isStart = this.isMarkServerStart = false;
    this.isEnd = true;
    this.roundRecords = null;
  }
}
