import type { ExcellenceComeData, S2C_LegendPet, S2C_NotifyExcellenceComeData, S2C_UpdateExcellenceComeData } from '@proto';
import { getOpenTime } from '@/config/queries/opening.ts';
import { getPetInfo } from '@/config/queries/pets.ts';
import { GetCatchMapTable, GetExcellenceComeConfigTable, GetNormalPetGroupTable, type NormalPetGroupConfig } from '@/config/tables/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { gameData } from './root.ts';

export interface CatchablePetEntry {
  rarity: number;
  info: NormalPetGroupConfig;
  isOwned: boolean;
}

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

  /** The pets of a land, the rarest first: those of any hour, or only those met by day (1) or at night (2). */
  getMapInfoByMapId(map: number, time = 0): CatchablePetEntry[] {
    const owned = new Set(gameData().bagData.petsData.map((pet) => pet.id));
    return (GetNormalPetGroupTable().Get_group(GetCatchMapTable().Get(map)?.Group) ?? [])
      .filter((info) => getPetInfo(info.Monsterid) && (!time || (time === 1 ? info.DayProbability : info.NightProbability) > 0))
      .map((info) => ({ info, rarity: getPetInfo(info.Monsterid)!.Petrarity, isOwned: owned.has(info.Monsterid) }))
      .sort((a, b) => b.rarity - a.rarity || b.info.FindProbabilityLevel - a.info.FindProbabilityLevel);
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
