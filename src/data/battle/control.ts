import { C2S_ExitMainBattle, C2S_MarkBattle, S2C_ExitMainBattle, type S2C_BattleRoundRecord, S2C_MarkBattle, type S2C_SendAllBattleRoundRecord, type BattleRoundRecord } from '@proto';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { windows } from '@/framework/higher-layers.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetId } from '@/net/net-regist.ts';
import { systemTimer } from '@/platform/timer.ts';
import { BattleType } from '../enums.ts';
import { BattleMarkStatus } from './codes.ts';
import { BattlePlayback, isFinalRound } from './playback.ts';

/** The server has this long to send the last round of a skipped battle. */
const SKIP_TIMEOUT_MS = 15_000;

/** Handles what interrupts a battle: the player skips it, the player leaves it, or the connection is lost. */
export abstract class BattleControl extends BattlePlayback {
  private get finalRound(): BattleRoundRecord | undefined {
    return this.roundRecords?.find(isFinalRound);
  }

  /** Skips the rest of the battle. */
  OnBreakBattle(): void {
    this.isPause = true;
    const last = this.finalRound;
    if (this.type === BattleType.战斗记录播放) return this.onEndRoundInRecord(last);
    if (last) {
      console.log('跳过战斗时候已经收到战斗结束回合了!?');
      return this.onEndRoundInRecord(last);
    }
    console.log('发送跳过...');
    this.isSkipping = true;
    windows.showWait(true);
    NetMgr.getInstance().Listen(NetId.S2C_BattleRoundRecord, this.skipOwner, this.onBreakRound);
    const fail = (code: number) => {
      windows.showTip(ErrorCode.errMean(code));
      this.cancelSkip();
    };
    ask(this.skipOwner, C2S_MarkBattle.create({ MarkStatus: BattleMarkStatus.跳过战斗 }), S2C_MarkBattle, undefined, { fail, spinner: false });
    systemTimer.once(SKIP_TIMEOUT_MS, this.skipOwner, this.cancelSkip);
  }
  /** Owner of the request, listener and timer that wait for the end of a skipped battle. */
  private readonly skipOwner = {};
  private readonly onBreakRound = ({ Record }: S2C_BattleRoundRecord): void => {
    // Rounds that were already on their way when the player pressed skip arrive before the last one.
    if (!Record || !isFinalRound(Record)) return;
    this.endSkip();
    if (this.isStart) this.endWhenShown(Record);
  };
  private readonly cancelSkip = (): void => {
    this.endSkip();
    this.isPause = false;
    if (this.pendingMark !== null) this.sendMark(this.pendingMark);
  };
  protected endSkip(): void {
    if (!this.isSkipping) return;
    this.isSkipping = false;
    systemTimer.clearAll(this.skipOwner);
    ListenerMgr.inst.offAllCaller(this.skipOwner);
    windows.showWait(false);
  }

  /** Asks the server to drop the running battle, then calls `done`. */
  StopServerBattle(done: () => void): void {
    if (this.isBattleFighting && this.type !== BattleType.战斗记录播放) ask(this, C2S_ExitMainBattle.create(), S2C_ExitMainBattle, done);
    else done();
  }

  protected listenToConnection(): void {
    ListenerMgr.inst.on(ListenerType.Net_Reconnect_Start, this, this.onConnectionLost);
    ListenerMgr.inst.on(ListenerType.Net_Reconnect_Succ, this, this.onConnectionRestored);
  }
  private onConnectionLost(): void {
    this.oldBattleRecord = null;
    this.isConnectionLost = true;
    if (!this.isStart) return;
    console.log('网络重连，暂停战斗逻辑...');
    this.endSkip();
    this.isPause = true;
  }
  /**
   * Continues the battle after a reconnect. If the server has sent no record, it no longer has the battle: the client then leaves it too,
   * unless the last round has already arrived.
   */
  private onConnectionRestored(): void {
    this.isConnectionLost = false;
    if (!this.isStart) return;
    console.log('网络重连成功，继续战斗逻辑...');
    if (!this.oldBattleRecord && !this.finalRound) this.ExitCurrentBattleForce(true);
    this.oldBattleRecord = null;
    this.isPause = false;
    const mark = this.pendingMark;
    if (mark === null) return;
    if (!this.roundRecords?.[this.currentRoundIndex]) return this.sendMark(mark);
    this.pendingMark = null;
    this.isMarkServerStart = true;
  }

  AddBattleRound(record: BattleRoundRecord): void {
    if (!this.roundRecords) console.error('[战斗]为什么战斗还没进入回应，就回合数据先来了!?');
    (this.roundRecords ??= []).push(record);
  }

  /** Takes one page of the record of the running battle, which the server sends after a reconnect. */
  AddBattleOldRecord(page: S2C_SendAllBattleRoundRecord): void {
    if (this.oldBattleRecord && !this.oldBattleRecord.IsEnd) {
      this.oldBattleRecord.RecordList.push(...page.RecordList);
      this.oldBattleRecord.IsEnd = page.IsEnd;
    } else this.oldBattleRecord = page;
    const held = this.oldBattleRecord;
    if (!held.IsEnd) return;
    const { BattleType: type, TeamList, RecordList } = held;
    // A trainer's fight in the background has no rounds, so the server's battle replaces it.
    if (this.isStart && this.type !== BattleType.主线战斗) {
      console.log('战斗中，直接覆盖当前重连获取的战斗回合数据.', this.roundRecords?.length, RecordList.length);
      // If the last round has already arrived, the record is that of the next fight in a series.
      if (!this.finalRound) this.roundRecords = RecordList;
    } else if (this.Init(type as BattleType, TeamList, RecordList)) {
      this.oldBattleRecord = held;
      this.fastForward();
    }
  }
  /** Applies all rounds but the last at once. The last one is played when the battle is shown again. */
  private fastForward(): void {
    console.log('开始快速执行战斗到最新状态!');
    const rounds = this.roundRecords!.length;
    if (!rounds) console.log('当前回合记录没有回合数据.');
    while (this.currentRoundIndex < rounds - 1 && !this.isEnd) this.execute(true);
  }
}
