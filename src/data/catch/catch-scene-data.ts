import { C2S_LegendPet, type ExcellenceComeData, S2C_BackActCommGetInfo, S2C_LegendPet, type S2C_NotifyExcellenceComeData, type S2C_UpdateExcellenceComeData, type S2C_UpdateLegendPet } from '@proto';
import { LEGEND_STAY_SECONDS } from '@/config/queries/catching.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import { getOpenTime } from '@/config/queries/modes/opening-hours.ts';
import { getPetInfo } from '@/config/queries/pets/pets.ts';
import {
  GetCatchMapTable, GetExcellenceComeConfigTable, GetExcellenceComeDateTable, GetLegendPetGroupTable, GetNormalPetGroupTable, type NormalPetGroupConfig,
} from '@/config/tables/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { ActBackType } from '../enums.ts';
import { gameData } from '../root.ts';

export interface CatchablePetEntry {
  name: string;
  rarity: number;
  info: NormalPetGroupConfig;
  /** Ball in which the player keeps the first pet of this species; -1 if there is no such pet. */
  ballId: number;
  mapId: number;
}

/** The choice of a catch map, the radar for legendary pets, and the excellence event, in which rare pets appear at fixed hours. */
export class CatchSceneData {
  chooseMapId: number | undefined;
  /** Pets that can be caught on the open maps, in the order of the table. */
  catchMapInfo: CatchablePetEntry[] = [];
  radarPet = S2C_LegendPet.create();
  /** Whether `radarPet` is up to date. If not, the next `getRadarData` asks the server. */
  isGetRadarPet = false;
  /** The rooms of the excellence event, which other names call "chaoyue". */
  chaoyueData: S2C_NotifyExcellenceComeData | null = null;

  // --- the pets of each map ---

  initData(): void {
    const furthest = gameData().hangupData.getMaxHungupMapId();
    this.catchMapInfo = createPetEntries(GetNormalPetGroupTable().all()).filter(({ mapId }) => mapId <= furthest);
  }
  /** Pets of a catch map, rarest first. `time`: 0 for all, 1 for those that appear by day, 2 for those that appear at night. */
  getMapInfoByMapId(map: number, time = 0): CatchablePetEntry[] {
    return createPetEntries(GetNormalPetGroupTable().Get_group(GetCatchMapTable().Get(map)?.Group) ?? [])
      .filter(({ info }) => !time || (time === 1 ? info.DayProbability : info.NightProbability) > 0)
      .sort((a, b) => b.rarity - a.rarity || b.info.FindProbabilityLevel - a.info.FindProbabilityLevel);
  }
  getPetRarityGroup(tab: number): CatchablePetEntry[] {
    return this.catchMapInfo.filter(({ rarity }) => !tab || rarity === tab);
  }
  /** Tab 0: all pets; tab 1: easy to find; tab 2: hard to find. */
  getPetPropertyGroup(tab: number): CatchablePetEntry[] {
    return this.catchMapInfo.filter(({ info }) => !tab || (info.FindProbabilityLevel !== 0) === (tab === 2));
  }
  /** Tab 0: all pets; tab 1: those that appear only by day; tab 2: only at night. */
  getPetTimeGroup(tab: number): CatchablePetEntry[] {
    return this.catchMapInfo.filter(({ info }) => !tab || (tab === 1 ? info.NightProbability : info.DayProbability) === 0);
  }

  // --- the radar for legendary pets ---

  /** Number of legendary pets that can appear on a map. */
  static getSearchNum(map: number): number {
    return GetLegendPetGroupTable().Get_group(GetCatchMapTable().Get(map)?.Group)?.length ?? 0;
  }
  getMapByPetId(pet: number): number {
    const group = GetLegendPetGroupTable().Get_petId(pet)?.[0]?.Group;
    return (group && GetCatchMapTable().Get_group(group)?.[0]?.Id) || 0;
  }
  /** Seconds for which the found legendary pet can still be caught; 0 or less without one. */
  getRadarSecondsLeft(): number {
    const { PetId, PetStartTime } = this.radarPet;
    return PetId ? PetStartTime + LEGEND_STAY_SECONDS - GameTimeMgr.getInstance().secondTime : 0;
  }
  /**
   * Fetches what the radar found, unless it is known. `done` also runs after a failed request, as long as the owner is still there.
   * `spinner`: false if no tap has led here.
   */
  getRadarData(owner: object, done: () => void, spinner = true): void {
    if (this.isGetRadarPet) return done();
    const read = (answer: S2C_LegendPet) => {
      this.isGetRadarPet = true;
      this.setRadarPet(answer);
      done();
    };
    const fail = (Code: number) => (Code === ErrorCode.Err_Map_Not_Exists_Legend_Pet ? read(S2C_LegendPet.create({ Code })) : done());
    ask(owner, C2S_LegendPet.create(), S2C_LegendPet, read, { fail, spinner });
  }
  /** Called when the legendary pet may have been caught. */
  clearRadarPet(): void {
    Object.assign(this.radarPet, { PetId: 0, PetStartTime: 0 });
    this.isGetRadarPet = false;
  }
  /** Returns whether the message reports a newly found legendary pet. */
  setRadarPet({ Code, PetId, PetStartTime, List }: S2C_LegendPet | S2C_UpdateLegendPet): boolean {
    if (PetId > 0) Object.assign(this.radarPet, { Code, PetId, PetStartTime, List });
    else if (List.length) this.radarPet.List = List;
    console.log('雷达精灵:', this.radarPet.PetId);
    return List.some((pet) => pet.PetId === PetId && pet.IsNew === 1);
  }

  // --- the excellence event ---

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
  /** Pets of a group that appear today. */
  getChaoyuePetIds(group: number): number[] {
    const { day } = GameTimeMgr.getInstance();
    return (GetExcellenceComeDateTable().Get_petGroup(group) ?? []).filter(({ ShowDate }) => ShowDate.includes(day)).map(({ PetId }) => PetId);
  }
  /** Fetches the details of the event. Their `Param` holds the group of its pets. */
  getChaoyueData(done: (detail: S2C_BackActCommGetInfo) => void, force = false): void {
    gameData().activity.getActDetailByType(ActBackType.Act_Back_Type_超越来袭, (detail) => detail.Code === ErrorCode.Sucess && done(detail), force, false);
  }

  isEndChaoyue(): boolean {
    return !this.chaoyueData?.List.some((room) => room.RemainCount > 0);
  }
  /** Above 0: seconds until the event closes. Below 0: seconds until it opens, as a negative number. */
  getOpenChaoyueTime(): number {
    return getOpenTime(getEventTimes('openTime'), getEventTimes('closeTime'), this.isEndChaoyue());
  }
  /** Whether the event is announced but not open yet. */
  isPreopenChaoyueTime(): boolean {
    return getOpenTime(getEventTimes('preopenTime'), getEventTimes('openTime')) >= 0;
  }
}

const getEventTimes = (key: string) => GetExcellenceComeConfigTable().Get_key(key)?.[0]?.Value ?? [];

function createPetEntries(rows: readonly NormalPetGroupConfig[]): CatchablePetEntry[] {
  const balls = new Map([...gameData().bagData.petsData].reverse().map(({ id, info }) => [id, info.BallId]));
  return rows.flatMap((info) => {
    const pet = getPetInfo(info.Monsterid), mapId = GetCatchMapTable().Get_group(info.Group)?.[0]?.Id;
    return pet && mapId ? [{ name: getItemNameById(info.Monsterid) ?? '', rarity: pet.Petrarity, info, ballId: balls.get(info.Monsterid) ?? -1, mapId }] : [];
  });
}
