import type { EventData, RewardItem, S2C_MainBattleData, S2C_MainBattleEventData, S2C_OfflineFixReward, S2C_SendNewEventData, S2C_SettleMainBoxReward } from '@proto';
import { getMainLevel, getNextMainLevel } from '@/config/queries/mainline.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { CopyrightMgr } from '@/framework/copyright.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { MathUtil } from '@/framework/math.ts';
import { NetHelper } from '@/net/net-helper.ts';
import { systemTimer } from '@/platform/timer.ts';
import { idlePlay } from './above.ts';
import { ChatPageType } from './enums.ts';

/** Idle play on the main line. A level's id is its map's id times 100 plus its number. */
export class HangupData {
  info: S2C_MainBattleData | null = null;
  /** The frontier as the server sent it; the one in `info` stops where the content does. */
  realCurBattleMaxLevelId = 0;
  /** The next fight to ask for. */
  currentWannaLevelId = 0;
  currentWannaNpcIndex = 0;
  currentRewardLevelId = 0;
  currentBeatBossLevelId = 0;
  events: EventData[] = [];
  offlineFixReward: S2C_OfflineFixReward | null = null;

  initData(info: S2C_MainBattleData): void {
    this.info = info;
    this.realCurBattleMaxLevelId = info.CurBattleMaxLevelId;
    const last = ConfigHelper.getGlobalConfigNum('maxMainLevel');
    if (last > 0) info.CurBattleMaxLevelId = Math.min(info.CurBattleMaxLevelId, last);
    info.CurHangupLevelId ||= info.CurBattleMaxLevelId;
    const atFrontier = this.isCurrentHangupAtMaxLevelId();
    if (atFrontier) info.CurHangupNpcIndex = Math.min(info.CurHangupNpcIndex || info.CurBattleMaxNpcIndex, info.CurBattleMaxNpcIndex);
    info.HangupBoxReward = NetHelper.mergeRewardItems(info.HangupBoxReward);
    this.setWannaBeatNpc(false);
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
  /** The scene in which bosses and events of the level are fought. */
  getCurrentHangupBattleSceneName(): string {
    return (!CopyrightMgr.getInstance().isCopyright && getMainLevel(this.currentHangupLevelId)?.BattleSceneName) || 'Battle_1';
  }

  /** Trainers of the furthest level; its boss is the fight behind the last of them. */
  private get frontier(): number | null {
    const row = getMainLevel(this.getMaxHangupLevelId());
    if (!row) console.error('读取不到最大关卡配置表:', this.getMaxHangupLevelId());
    return row?.NpcId.length ?? null;
  }
  isCurrentMaxNpcIndexIsBoss(): boolean {
    const { frontier } = this;
    return frontier !== null && (this.info?.CurBattleMaxNpcIndex ?? 0) >= frontier;
  }
  isCurrentWannaBeatNpcIsBoss(): boolean {
    const { frontier } = this;
    return frontier !== null && this.currentWannaNpcIndex >= frontier;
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
    const { info } = this;
    if (!info) return;
    info.CurHangupLevelId = this.currentWannaLevelId = info.CurBattleMaxLevelId;
    info.CurHangupNpcIndex = this.currentWannaNpcIndex = info.CurBattleMaxNpcIndex - (this.isCurrentMaxNpcIndexIsBoss() ? 1 : 0);
    idlePlay.switchMap();
  }

  initEventList({ SendEventList }: S2C_MainBattleEventData): void {
    this.events = SendEventList;
  }
  addNewEvent({ NewEventData }: S2C_SendNewEventData): void {
    // After a reconnect the last ones may come twice.
    const ids = new Set(NewEventData.map((event) => event.InstanceEventId));
    this.events = [...this.events.filter((event) => !ids.has(event.InstanceEventId)), ...NewEventData];
    ListenerMgr.inst.event(GameEventType.ChatEventChange, [ChatPageType.Events]);
  }

  addNewRandReward({ HangupBoxReward }: Pick<S2C_SettleMainBoxReward, 'HangupBoxReward'>): void {
    if (!this.info) return console.log('挂机main数据还没准备好,不能接收随机掉落奖励.');
    this.info.HangupBoxReward = NetHelper.mergeRewardItems([...this.info.HangupBoxReward, ...HangupBoxReward]);
    ListenerMgr.inst.event(GameEventType.HangupGetRandReward, [HangupBoxReward]);
  }
  hasRandRewardItem(): boolean {
    return this.getRandRewardItems().length > 0;
  }
  getRandRewardItems(): RewardItem[] {
    return this.info?.HangupBoxReward ?? [];
  }
  clearRandRewardItems(): void {
    if (this.info) this.info.HangupBoxReward = [];
  }

  getCurrentMapId(): number {
    return Math.floor((this.info?.CurHangupLevelId ?? 0) / 100);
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

  dispose(): void {
    systemTimer.clearAll(this);
  }
}
