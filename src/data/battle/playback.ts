import { type BattleInitTeam, type BattleRoundRecord, C2S_MarkBattle, S2C_MarkBattle, type S2C_SendAllBattleRoundRecord } from '@proto';
import { getNextMainLevel } from '@/config/queries/mainline.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { gameTimer } from '@/platform/timer.ts';
import { guide } from '../above.ts';
import { BattleType } from '../enums.ts';
import { gameData } from '../root.ts';
import { playAction } from './actions.ts';
import { BattleMarkStatus, BattleProcessState, BattleReportType, BattleRoundResult } from './kinds.ts';
import { endLine } from './lines.ts';
import { battleExit, battleStage } from './screens.ts';
import { BattleTeams } from './teams.ts';

/** Milliseconds of the game's clock: until the rounds are asked for, and from the last one to the end. */
const READY = 3000;
const END = 1000;

export const isFinal = (record: BattleRoundRecord): boolean => record.Result !== BattleRoundResult.继续战斗;

/**
 * Plays the rounds that the server has sent, one step a frame: a round begins, an action plays, its time passes, the next one. The next round
 * is asked for when the last one that is there has ended.
 */
export abstract class BattlePlayback extends BattleTeams {
  /** Null between battles. */
  roundRecords: BattleRoundRecord[] | null = null;
  processRoundRecord: BattleRoundRecord | null = null;
  /** Rounds that have been played whole. */
  currentRoundIndex = 0;
  currentRoundState: BattleProcessState = BattleProcessState.Waiting;
  currentRoundActionIndex = 0;
  currentRoundActionState: BattleProcessState = BattleProcessState.Waiting;
  isStart = false;
  isEnd = false;
  isMarkServerStart = false;
  isPause = false;
  /** The player was led elsewhere: what is still to come of the battle, its end too, waits until it is shown again. */
  isAside = false;
  /** Stays false: a skipped fight of a series is followed by the next one. */
  isBreak = false;

  /** A plain fight in the background has been asked for, and is still wanted. */
  isEnterAutoFightTV = false;
  /** A boss is being fought by the automatic pass. */
  isEnterAutoFightBOSS = false;
  /** The automatic pass was refused a boss: it asks again after the next battle. */
  protected bossRefused = false;
  /** 0 lets the next look at the background fights pass. */
  protected preEnterAutoFightTime = 8;
  /** A mark that the server hasn't answered, or that waits for the link. */
  protected openMark: number | null = null;
  /** The rounds so far, while their pages arrive after a reconnect. */
  protected oldBattleRecord: S2C_SendAllBattleRoundRecord | null = null;
  /** Until the server knows the player again; the link itself is up a little earlier. */
  protected isLinkLost = false;
  /** Owner of the requests that end with the battle. */
  protected readonly asks = {};

  abstract StopAutoFight(): void;
  abstract cancelEnterAutoFighting(): void;
  /** Nobody waits any more for the answer to a skip. */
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
  /** Holds back the next round; the one that plays goes on to its end. */
  SetPause(on: boolean): void {
    this.isPause = on;
  }

  /** Makes everything ready for a battle. False when the list doesn't hold two teams. */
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
    this.isEnd = this.isMarkServerStart = this.isBreak = this.isAside = false;
    return true;
  }

  protected reset(type: BattleType | null): void {
    this.forgetTeams();
    this.roundRecords = this.processRoundRecord = this.oldBattleRecord = null;
    this.turnReports(type);
  }

  /** The battle is on the screen. */
  StartBattle(): void {
    this.isAside = false;
    gameTimer.once(READY, this, this.onDelayStartBattle);
  }
  onDelayStartBattle(): void {
    if (this.isMarkServerStart) {
      console.log('之前已经在战斗中了，继续...');
      this.isPause = false;
    } else if (this.type === BattleType.战斗记录播放) this.isMarkServerStart = true;
    else this.mark(BattleMarkStatus.准备完毕);
  }

  /** The per-frame step; `fast` catches up with a battle without showing it. */
  execute(fast: boolean): void {
    if (!fast && !(this.isStart && this.isMarkServerStart)) return;
    if (this.currentRoundState === BattleProcessState.Waiting && !this.takeRound(fast)) return;
    if (this.currentRoundState !== BattleProcessState.Processing || this.currentRoundActionState !== BattleProcessState.Waiting) return;
    const { BattleActionList, AllSpaceBuff } = this.processRoundRecord!;
    const at = this.currentRoundActionIndex;
    if (at >= Math.max(BattleActionList.length, AllSpaceBuff.length)) return this.endRound(fast);
    const action = BattleActionList[at];
    this.currentRoundActionState = BattleProcessState.Processing;
    const delay = action ? playAction(this, action, fast) : 0;
    if (fast || delay <= 0) this.nextAction();
    else gameTimer.once(delay, this, this.nextAction);
  }

  private takeRound(fast: boolean): boolean {
    const round = (this.isPause || this.isAside) && !fast ? undefined : this.roundRecords?.[this.currentRoundIndex];
    if (!round) return false;
    this.processRoundRecord = round;
    this.currentRoundState = BattleProcessState.Processing;
    const { type: battleType, team1Info: team1, team2Info: team2, team1Name, team2Name } = this;
    if (round.CurRound === 1) this.title(BattleReportType.战斗信息, { battleType, team1, team2, team1Name, team2Name });
    this.title(BattleReportType.回合标题, { roundIndex: round.CurRound });
    return true;
  }
  private title(type: BattleReportType, fields: object): void {
    const line = this.genNewReport();
    line.type = type;
    this.pushNewReport(Object.assign(line, fields));
  }
  private nextAction(): void {
    this.currentRoundActionIndex++;
    this.currentRoundActionState = BattleProcessState.Waiting;
  }
  private endRound(fast: boolean): void {
    const round = this.processRoundRecord!;
    this.currentRoundActionIndex = 0;
    this.currentRoundIndex++;
    this.currentRoundState = BattleProcessState.Waiting;
    if (isFinal(round)) {
      this.currentRoundState = BattleProcessState.End;
      if (fast) this.onEndRoundInRecord(round);
      else gameTimer.once(END, this, this.endShown, [round]);
    } else if (!this.roundRecords?.[this.currentRoundIndex] && this.type !== BattleType.战斗记录播放) {
      console.log('[战斗]向服务器获取下一个回合...');
      this.mark(BattleMarkStatus.回合结束);
    }
  }

  protected endShown(round: BattleRoundRecord): void {
    if (this.isAside) gameTimer.once(END, this, this.endShown, [round]);
    else this.onEndRoundInRecord(round);
  }

  /** While the link is down a mark waits for the reconnect. */
  protected mark(MarkStatus: number): void {
    this.openMark = MarkStatus;
    if (this.isLinkLost || !NetMgr.getInstance().isConnect()) return;
    const isReady = MarkStatus === BattleMarkStatus.准备完毕;
    const done = () => {
      this.openMark = null;
      if (isReady) this.isMarkServerStart = true;
    };
    // The road's own fights begin by themselves: a wait would take the player's taps.
    const spinner = isReady && this.type !== BattleType.主线战斗;
    ask(this.asks, C2S_MarkBattle.create({ MarkStatus }), S2C_MarkBattle, done, { fail: () => this.refused(), spinner });
  }
  /** The server no longer has the battle: its end is here already, or never comes. */
  private refused(): void {
    const last = this.roundRecords?.at(-1);
    if (last && isFinal(last)) return this.endShown(last);
    console.error('战斗标记下回合异常.');
    this.ExitCurrentBattleForce(true);
  }

  /** The battle is over, with the record of its last round or, for a fight that wasn't played, without one. */
  onEndRoundInRecord(record: BattleRoundRecord | null = null): void {
    const { type } = this;
    if (type === null) return;
    this.stop();
    this.preEnterAutoFightTime = 0;
    this.isEnterAutoFightBOSS = this.isEnterAutoFightTV = this.bossRefused = false;
    const { playerData: { id }, hangupData } = gameData();
    // A reconnect during the fight has forgotten whom the player had called.
    if (type === BattleType.主线BOSS战斗) hangupData.setWannaBeatNpc(true);
    battleExit.OnBattleEndFromRecord(record);
    const hasBeaten = type === BattleType.主线BOSS战斗 && record?.WinnerPlayerId === id;
    // After the last boss nobody is left for the automatic pass.
    if (hasBeaten && !getNextMainLevel(hangupData.getMaxHangupLevelId())) this.StopAutoFight();
    if (hasBeaten || type === BattleType.主线战斗) hangupData.addNextMaxLevel();
    else if (type === BattleType.主线BOSS战斗) {
      hangupData.setWannaBeatNpc(false);
      ListenerMgr.inst.event(GameEventType.HangupLevelChange);
      this.StopAutoFight();
    }
    if (type !== BattleType.主线战斗) this.report(endLine(record, id), false);
    if (guide.isGuiding()) ListenerMgr.inst.event(GameEventType.BattleEndCheckGuide);
    // The way out may have begun the next battle.
    if (!this.isStart) this.type = null;
    ListenerMgr.inst.event(GameEventType.BattleFullEnd);
  }

  /** Ends the battle at once, without a result. Idle play goes on where `resume` is set. */
  ExitCurrentBattleForce(resume: boolean): void {
    const { type } = this;
    if (type === null) return;
    console.log('强制退出当前战斗 : ', Object.entries(BattleType).find(([, value]) => value === type)?.[0]);
    this.stop();
    this.bossRefused ||= this.isEnterAutoFightBOSS;
    this.isEnterAutoFightBOSS = false;
    if (type === BattleType.主线BOSS战斗) {
      console.log('取消boss战标记.');
      gameData().hangupData.setWannaBeatNpc(false);
      ListenerMgr.inst.event(GameEventType.HangupLevelChange);
    }
    battleStage.Dispose(false);
    battleExit.OnBattleEndForce(type, resume);
    this.type = null;
  }

  /** Nothing of the battle happens any more. */
  protected stop(): void {
    gameTimer.clearAll(this);
    ListenerMgr.inst.offAllCaller(this.asks);
    this.endSkip();
    this.openMark = null;
    this.isStart = this.isMarkServerStart = false;
    this.isEnd = true;
    this.roundRecords = null;
  }
}
