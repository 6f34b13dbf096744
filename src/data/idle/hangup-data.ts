import type { S2C_MainBattleData, S2C_OfflineFixReward } from '@proto';
import { getMainLevel, getNextMainLevel } from '@/config/queries/mainline.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { MathUtil } from '@/framework/math.ts';
import { NetHelper } from '@/net/net-helper.ts';
import { idlePlay } from '../above.ts';
import { IdleBox } from './idle-box.ts';

/** Behind the last trainer of a level waits its boss. */
function isBoss(level: number, npc: number): boolean {
  const row = getMainLevel(level);
  if (!row) console.error('读取不到最大关卡配置表:', level);
  return !!row && npc >= row.NpcId.length;
}

/** Idle play on the main line. A level's id is its map's id times 100 plus its number. */
export class HangupData extends IdleBox {
  /** The frontier as the server sent it; the one in `info` stops where the content does. */
  realCurBattleMaxLevelId = 0;
  /** The next fight to ask for. */
  currentWannaLevelId = 0;
  currentWannaNpcIndex = 0;
  currentRewardLevelId = 0;
  currentBeatBossLevelId = 0;
  offlineFixReward: S2C_OfflineFixReward | null = null;

  initData(info: S2C_MainBattleData): void {
    const isNews = !!this.info;
    this.info = info;
    this.realCurBattleMaxLevelId = info.CurBattleMaxLevelId;
    const last = ConfigHelper.getGlobalConfigNum('maxMainLevel');
    if (last > 0) info.CurBattleMaxLevelId = Math.min(info.CurBattleMaxLevelId, last);
    info.CurHangupLevelId ||= info.CurBattleMaxLevelId;
    const atFrontier = this.isCurrentHangupAtMaxLevelId();
    if (atFrontier) info.CurHangupNpcIndex = Math.min(info.CurHangupNpcIndex || info.CurBattleMaxNpcIndex, info.CurBattleMaxNpcIndex);
    info.HangupBoxReward = NetHelper.mergeRewardItems(info.HangupBoxReward);
    this.setWannaBeatNpc(false);
    this.startIncome();
    // A reconnect brings it all again.
    if (isNews) ListenerMgr.inst.event(GameEventType.HangupLevelChange);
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
  /** The ground that the team walks over; nothing for a level without one. */
  getCurrentHungupSceneName(): string | undefined {
    return CopyrightMgr.getInstance().isCopyright ? 'Hangup_900001_tishen' : getMainLevel(this.currentHangupLevelId)?.HangupMapSceneName;
  }
  /** The scene in which bosses and events of the level are fought. */
  getCurrentHangupBattleSceneName(): string {
    return (!CopyrightMgr.getInstance().isCopyright && getMainLevel(this.currentHangupLevelId)?.BattleSceneName) || 'Battle_1';
  }

  /** Its boss is beaten. */
  hasPassed(level: number): boolean {
    return level < this.realCurBattleMaxLevelId;
  }

  isCurrentMaxNpcIndexIsBoss(): boolean {
    return isBoss(this.getMaxHangupLevelId(), this.info?.CurBattleMaxNpcIndex ?? 0);
  }
  isCurrentWannaBeatNpcIsBoss(): boolean {
    return isBoss(this.currentWannaLevelId, this.currentWannaNpcIndex);
  }

  /** Chooses the next fight: the boss only where it waits and is wished for, else the next trainer, or any of a beaten level. */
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

  /** After a won fight. The player stays on the level whose boss he has beaten. */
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

  /** Idles on the furthest level again. The server hears of it with the next fight. */
  jumpToMaxLevelId(): void {
    this.jumpToSelectLevelId(this.getMaxHangupLevelId());
  }
  /** Idles on that level, which must be open. On the furthest one the player goes on where he stood; its boss waits until he is called. */
  jumpToSelectLevelId(level: number): void {
    const { info } = this;
    if (!info) return;
    // A fight that was granted on the level before mustn't count on this one.
    ListenerMgr.inst.event(GameEventType.HangupCancelEnterBattle);
    const next = level === info.CurBattleMaxLevelId ? info.CurBattleMaxNpcIndex - (this.isCurrentMaxNpcIndexIsBoss() ? 1 : 0) : 0;
    info.CurHangupLevelId = this.currentWannaLevelId = level;
    info.CurHangupNpcIndex = this.currentWannaNpcIndex = next;
    idlePlay.switchMap();
  }

  /** On a new level the income stays that of the one before until its first trainer is beaten. */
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
