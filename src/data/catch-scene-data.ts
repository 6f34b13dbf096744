import type { ExcellenceComeData, S2C_LegendPet, S2C_NotifyExcellenceComeData, S2C_UpdateExcellenceComeData } from '@proto';
import { getOpenTime } from '@/config/queries/opening.ts';
import { GetExcellenceComeConfigTable } from '@/config/tables/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';

/** The choice of a catch map, the legend radar and the excellence-come event. */
export class CatchSceneData {
  chooseMapId: number | undefined;
  radarPet: S2C_LegendPet | null = null;
  isGetRadarPet = false;
  chaoyueData: S2C_NotifyExcellenceComeData | null = null;

  updateNotifyExcellenceComeData(message: S2C_NotifyExcellenceComeData): void {
    this.chaoyueData = message;
    ListenerMgr.inst.event(GameEventType.Chaoyue_data_change);
  }
  updateExcellenceComeData({ MapId, CurPlayerCount, RemainCount }: S2C_UpdateExcellenceComeData): void {
    const room = this.getExcellenceComeData(MapId);
    if (!room) return;
    Object.assign(room, { CurPlayerCount, RemainCount });
    ListenerMgr.inst.event(GameEventType.Chaoyue_data_change);
  }
  getExcellenceComeData(map: number): ExcellenceComeData | null {
    return this.chaoyueData?.List.find((room) => room.MapId === map) ?? null;
  }

  isEndChaoyue(): boolean {
    return !this.chaoyueData?.List.some((room) => room.RemainCount > 0);
  }
  /** Above 0: seconds that the event stays open; below 0: until it opens. */
  getOpenChaoyueTime(): number {
    return getOpenTime(times('openTime'), times('closeTime'), this.isEndChaoyue());
  }
  /** It is announced and not open yet. */
  isPreopenChaoyueTime(): boolean {
    return getOpenTime(times('preopenTime'), times('openTime')) >= 0;
  }
}

const times = (key: string) => GetExcellenceComeConfigTable().Get_key(key)?.[0]?.Value ?? [];
