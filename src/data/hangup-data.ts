import type { EventData, RewardItem, S2C_MainBattleData, S2C_MainBattleEventData, S2C_OfflineFixReward, S2C_SendNewEventData, S2C_SettleMainBoxReward } from '@proto';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { NetHelper } from '@/net/net-helper.ts';
import { systemTimer } from '@/platform/timer.ts';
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
    this.currentWannaLevelId = info.CurHangupLevelId;
    this.currentWannaNpcIndex = info.CurHangupNpcIndex;
  }

  initEventList({ SendEventList }: S2C_MainBattleEventData): void {
    this.events = SendEventList;
  }
  addNewEvent({ NewEventData }: S2C_SendNewEventData): void {
    this.events.push(...NewEventData);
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
