import type { S2C_MainBattleData, S2C_OfflineFixReward } from '@proto';
import { getMainLevel, getNextMainLevel } from '@/config/queries/mainline.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { MathUtil } from '@/framework/math.ts';
import { NetHelper } from '@/net/net-helper.ts';
import { idlePlay } from '../higher-layers.ts';
import { IdleBox } from './idle-box.ts';

/** Whether the opponent is the level's boss, who comes after its last trainer. */
function isBoss(level: number, npc: number): boolean {
  const row = getMainLevel(level);
  if (!row) console.error('读取不到最大关卡配置表:', level);
  return !!row && npc >= row.NpcId.length;
}

/** Idle play on the main line. A level's id is its map's id times 100 plus its number. */
export class HangupData extends IdleBox {
  /** The furthest level as the server sent it. `info.CurBattleMaxLevelId` is limited to the last level in the tables. */
  realCurBattleMaxLevelId = 0;
  /** Level and opponent of the next fight that the client asks for. */
  currentWannaLevelId = 0;
  currentWannaNpcIndex = 0;
  currentRewardLevelId = 0;
  /** The level whose boss the player has challenged; 0 if the next opponent is a trainer. */
  currentBeatBossLevelId = 0;
  offlineFixReward: S2C_OfflineFixReward | null = null;

  initData(info: S2C_MainBattleData): void {
    const isUpdate = !!this.info;
    this.info = info;
    this.realCurBattleMaxLevelId = info.CurBattleMaxLevelId;
    const last = ConfigHelper.getGlobalConfigNum('maxMainLevel');
    if (last > 0) info.CurBattleMaxLevelId = Math.min(info.CurBattleMaxLevelId, last);
    info.CurHangupLevelId ||= info.CurBattleMaxLevelId;
    if (this.isCurrentHangupAtMaxLevelId()) {
      if (info.CurHangupNpcIndex > info.CurBattleMaxNpcIndex) console.error('挂机NPC序号超过了最大关卡的进度:', info.CurHangupNpcIndex, info.CurBattleMaxNpcIndex);
      info.CurHangupNpcIndex = Math.min(info.CurHangupNpcIndex || info.CurBattleMaxNpcIndex, info.CurBattleMaxNpcIndex);
    }
    info.HangupBoxReward = NetHelper.mergeRewardItems(info.HangupBoxReward);
    this.setWannaBeatNpc(false);
    this.startEstimatingIncome();
    // After a reconnect the server sends this message again, while windows are open.
    if (isUpdate) ListenerMgr.inst.event(GameEventType.HangupLevelChange);
  }

  get currentWannaHangupLevelId(): number {
    return this.currentWannaLevelId;
  }
  get currentWannaHangupNpcIndex(): number {
    return this.currentWannaNpcIndex;
  }
  get currentHangupLevelId(): number {
    return this.info?.CurHangupLevelId ?? 0;
  }
  get currentHangupNpcIndex(): number {
    return this.info?.CurHangupNpcIndex ?? 0;
  }
  /** Name of the scene that the team walks through; undefined for a level without one. */
  getCurrentHungupSceneName(): string | undefined {
    return CopyrightMgr.getInstance().isCopyright ? 'Hangup_900001_tishen' : getMainLevel(this.currentHangupLevelId)?.HangupMapSceneName;
  }
  /** The scene in which bosses and events of the level are fought. */
  getCurrentHangupBattleSceneName(): string {
    return (!CopyrightMgr.getInstance().isCopyright && getMainLevel(this.currentHangupLevelId)?.BattleSceneName) || 'Battle_1';
  }

  /** Whether the level's boss is beaten. */
  hasPassed(level: number): boolean {
    return level < this.realCurBattleMaxLevelId;
  }

  /** Whether all trainers of the furthest level are beaten, so that only its boss is left. */
  isCurrentMaxNpcIndexIsBoss(): boolean {
    return isBoss(this.getMaxHangupLevelId(), this.info?.CurBattleMaxNpcIndex ?? 0);
  }
  /** Whether the next opponent is a boss. */
  isCurrentWannaBeatNpcIsBoss(): boolean {
    return isBoss(this.currentWannaLevelId, this.currentWannaNpcIndex);
  }

  /** Chooses the next opponent: the boss if it is available and `boss` is set, otherwise the next trainer, or a random one if all are beaten. */
  setWannaBeatNpc(boss: boolean): void {
    const { info } = this;
    if (!info) return;
    this.currentWannaLevelId = info.CurHangupLevelId;
    this.currentBeatBossLevelId = 0;
    const trainers = getMainLevel(info.CurHangupLevelId)?.NpcId.length ?? 0;
    const isOpen = this.isCurrentHangupAtMaxLevelId();
    if (isOpen && !this.isCurrentMaxNpcIndexIsBoss()) this.currentWannaNpcIndex = info.CurHangupNpcIndex;
    else if (isOpen && boss) {
      this.currentWannaNpcIndex = trainers;
      this.currentBeatBossLevelId = this.currentWannaLevelId;
    } else this.currentWannaNpcIndex = MathUtil.randomInt(0, Math.max(0, trainers - 1));
  }

  /** Records a won fight. Beating a boss unlocks the next level, but idle play stays on the current one. */
  addNextMaxLevel(): void {
    const { info } = this;
    if (!info) return;
    const isOpen = this.isCurrentHangupAtMaxLevelId();
    const isBoss = isOpen && this.isCurrentMaxNpcIndexIsBoss();
    const advances = isOpen && (!isBoss || this.isCurrentWannaBeatNpcIsBoss());
    if (isBoss && advances) {
      const next = getNextMainLevel(info.CurBattleMaxLevelId);
      if (next) {
        info.CurBattleMaxLevelId = this.realCurBattleMaxLevelId = next.LevelId;
        info.CurBattleMaxNpcIndex = 0;
      } else console.log('已经到达最后max关卡了!!!没有关了!!');
    } else if (advances) {
      if (info.CurHangupNpcIndex >= info.CurBattleMaxNpcIndex) info.CurBattleMaxNpcIndex++;
      info.CurHangupNpcIndex++;
    }
    this.setWannaBeatNpc(false);
    if (advances) ListenerMgr.inst.event(GameEventType.HangupLevelChange);
  }

  /** Moves idle play to the furthest level. The server learns of it with the next fight. */
  jumpToMaxLevelId(): void {
    this.jumpToSelectLevelId(this.getMaxHangupLevelId());
  }
  /**
   * Moves idle play to an open level. On the furthest level it goes on with the trainer whom the player had reached, or with the last trainer if
   * only the boss is left, because the boss fights only when challenged.
   */
  jumpToSelectLevelId(level: number): void {
    const { info } = this;
    if (!info) return;
    // A fight that the server has granted on the previous level mustn't count on this one.
    ListenerMgr.inst.event(GameEventType.HangupCancelEnterBattle);
    const next = level === info.CurBattleMaxLevelId ? info.CurBattleMaxNpcIndex - (this.isCurrentMaxNpcIndexIsBoss() ? 1 : 0) : 0;
    info.CurHangupLevelId = this.currentWannaLevelId = level;
    info.CurHangupNpcIndex = this.currentWannaNpcIndex = next;
    idlePlay.switchMap();
  }

  /** The level that determines the idle income. On a new level that is the previous one, until the first trainer is beaten. */
  getCurrentRewardLevelId(): number {
    const isNew = this.isCurrentHangupAtMaxLevelId() && !this.info?.CurBattleMaxNpcIndex;
    if (!this.currentRewardLevelId || !isNew) this.currentRewardLevelId = this.currentHangupLevelId;
    return this.currentRewardLevelId;
  }

  getCurrentMapId(): number {
    return Math.floor(this.currentHangupLevelId / 100);
  }
  /** The furthest map reached; catch maps up to it are open. */
  getMaxHungupMapId(): number {
    return Math.floor(this.getMaxHangupLevelId() / 100);
  }
  getMaxHangupLevelId(): number {
    return this.info?.CurBattleMaxLevelId ?? 0;
  }
  isCurrentHangupAtMaxLevelId(): boolean {
    return this.info?.CurHangupLevelId === this.info?.CurBattleMaxLevelId;
  }
}
