import type { ExcellenceComeData, S2C_LegendPet, S2C_NotifyExcellenceComeData, S2C_UpdateExcellenceComeData } from '@proto';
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
}
