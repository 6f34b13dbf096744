import { type GymInfo, type GymPetInfo, GymPlayerInfo } from '@proto';
import { getCampColour, FULL_DRIVE_PERCENT, getTaskGym, getGymRow, GymType, getMaxGymLevel, getGymTask, getPrerequisiteTasks } from '@/config/queries/modes/gyms.ts';
import { getTaskInfo } from '@/config/queries/modes/modes.ts';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { windows } from '@/framework/higher-layers.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { escapeMarkup, fillTemplate } from '@/platform/ui/letters/markup.ts';
import { TaskStatus } from '../enums.ts';
import { GymLists, updateGymInList } from './gym-lists.ts';
import { gameData } from '../root.ts';

/** For a gym that a guide has picked, `OccupiedTime` lies this many seconds in the future. */
const GUIDE_GYM_DELAY_SECONDS = 120;

/** The war of three camps over the gyms: what the player sees of it, and its rules. */
export class GymData extends GymLists {
  /** Lands that the gym world shows. */
  currentActiveMapId: number[] = [];
  /** Whether there are gym records that the player hasn't seen. */
  hasRedPoint = false;
  /** Copy of the gym from before the fight, for the result window. */
  preFightGymInfoClone: GymInfo | null = null;
  /** Gym that the player fights for again and again automatically; 0 for none. */
  autoGymId = 0;
  /** The gym that a guide has picked. */
  currentGuideGymId = 0;

  /** Whether the player is one of those who hold the gym. */
  checkGymIsPlayerSelf(gym: GymInfo): boolean {
    const { id } = gameData().playerData;
    return gym.OccupiedPlayerList.some((player) => player.PlayerId === id);
  }
  checkGymIsPlayerCamp(gym: GymInfo): boolean {
    const holder = gym.OccupiedPlayerList[0];
    return !!holder && getCampColour(holder.Camp) === getCampColour(gameData().playerData.info.Player!.Camp);
  }
  checkGymAtPlayerSelfByGymId(id: number): boolean {
    return !!this.myGymList?.some((gym) => gym.GymGuid === id);
  }
  /** Whether the pet defends a gym of the player. */
  checkIsMyGymPetByPetId(guid: string): boolean {
    const { id } = gameData().playerData;
    return !!this.myGymList?.some((gym) => gym.GymPetList.some((pet) => pet.PlayerId === id && pet.PetData?.Guid === guid));
  }

  /** Returns a gym of the open lands, whoever holds it. */
  getGymInfoExistById(id: number): GymInfo | null {
    return this.info?.GymList.find((gym) => gym.GymGuid === id) ?? null;
  }
  /** Returns a gym of the player's camp, whoever holds it. */
  getMyGymInfoById(id: number): GymInfo | null {
    return this.myCampGyms?.GymList.find((gym) => gym.GymGuid === id) ?? null;
  }
  /** The player's own record of a gym that they hold. For the gym that a guide has picked, a new record is created. */
  getMyGymPlayerInfo(id: number): GymPlayerInfo | null {
    const held = this.myInfo?.PlayerGymList.find((gym) => gym.GymGuid === id);
    if (held || id !== this.currentGuideGymId) return held ?? null;
    const { secondTime } = GameTimeMgr.getInstance();
    return GymPlayerInfo.create({ GymGuid: id, OccupiedTime: secondTime + GUIDE_GYM_DELAY_SECONDS, LastGetRewardTime: secondTime });
  }

  getGymMaxLevelByType = getMaxGymLevel;
  getGymPetListFightPower(pets: readonly GymPetInfo[]): number {
    return pets.reduce((sum, { PetData }) => sum + (PetData ? getIPetFightPower(PetData) : 0), 0);
  }
  /** Average drive of the gym's pets in percent. Each pet counts for 100 at most, so that a surplus doesn't make up for tired pets. */
  getGymDriveValue({ GymPetList: pets }: GymInfo): number {
    return pets.length && Math.ceil(pets.reduce((sum, { DriveValue }) => sum + Math.min(FULL_DRIVE_PERCENT, DriveValue), 0) / pets.length);
  }

  // --- the leaders ------------------------------------------------------------------------------------------------

  /** Whether the player has beaten the gym's leader, who then no longer stands there for this player. */
  checkGymTaskIsPassByGymId(id: number): boolean {
    if (getGymRow(id)?.Type === GymType.Normal) return gameData().playerData.getVariables(PlayerVariableId.道馆第一次通关的道馆).includes(id);
    const task = getGymTask(id);
    return !!task && gameData().taskData.checkIsFinish(task.Id);
  }
  /** Whether the player meets the leader's team in the gym, whoever else holds it by now. Changes of the gym concern the player only after that fight. */
  isLeaderThere(id: number): boolean {
    return !this.checkGymTaskIsPassByGymId(id);
  }
  /** Whether the player has beaten all leaders that come before this gym's leader. */
  checkGymTaskIsCanFightByGymId(id: number): boolean {
    const task = getGymRow(id)?.Type === GymType.Normal ? undefined : getGymTask(id);
    return !task || getPrerequisiteTasks(task).every((needed) => gameData().taskData.checkIsFinish(needed));
  }
  /** The gym whose leader the player must beat next on the way to this one; 0 when there is none. */
  getPreFightGymByGymId(id: number): number {
    const row = getGymRow(id);
    if (!row || row.Type < GymType.Elite) return 0;
    const route = row.Param1.flatMap((task) => {
      const leader = getTaskInfo(task);
      return [task, ...((leader && getGymRow(getTaskGym(leader))?.Param1) ?? [])];
    });
    const next = route.findLast((task) => gameData().taskData.getTaskById(task)?.Status === TaskStatus.未完成 && getTaskInfo(task));
    return next ? getTaskGym(getTaskInfo(next)!) : 0;
  }

  // --- lands that the gym world shows -------------------------------------------------------------------------------

  resetActiveMapId(): void {
    this.currentActiveMapId = [];
  }
  addActiveMapId(land: number): void {
    this.currentActiveMapId.push(land);
  }
  checkIsActiveMapId(land: number): boolean {
    return this.currentActiveMapId.includes(land);
  }

  // --- messages from the server -------------------------------------------------------------------------------------

  updateGymInfo(gym: GymInfo): void {
    const isMine = this.checkGymIsPlayerSelf(gym);
    if (this.info) updateGymInList(this.info.GymList, gym, true);
    if (isMine) this.addMyGym(gym.GymGuid);
    if (this.myCampGyms) {
      updateGymInList(this.myCampGyms.GymList, gym, this.checkGymIsPlayerCamp(gym));
      updateGymInList((this.myGymList ??= []), gym, isMine);
    }
    ListenerMgr.inst.event(GameEventType.Camp_Update_Gym, gym);
  }
  private addMyGym(id: number): void {
    const mine = this.myInfo?.PlayerGymList;
    if (!mine || mine.some((gym) => gym.GymGuid === id)) return;
    const { secondTime } = GameTimeMgr.getInstance();
    mine.push(GymPlayerInfo.create({ GymGuid: id, OccupiedTime: secondTime, LastGetRewardTime: secondTime, ReplaceCount: 1 }));
  }
  updateGymPetNewDrive(gym: GymInfo, guid: string, drive: number): void {
    for (const pet of gym.GymPetList) if (pet.PetData?.Guid === guid) pet.DriveValue = drive;
  }

  removeMyGym(id: number): void {
    const isLost = (gym: { GymGuid: number }) => gym.GymGuid === id;
    if (this.myInfo) this.myInfo.PlayerGymList = this.myInfo.PlayerGymList.filter((gym) => !isLost(gym));
    if (this.myCampGyms) {
      if (!this.myCampGyms.GymList.some(isLost)) console.warn(`[道馆]阵营里没有这个道馆:${id}`);
      this.myCampGyms.GymList = this.myCampGyms.GymList.filter((gym) => !isLost(gym));
      this.myGymList = (this.myGymList ?? []).filter((gym) => !isLost(gym));
    }
    const row = getGymRow(id);
    if (row) windows.showTip(fillTemplate(ConfigHelper.getClientTip('道馆被人攻占'), { gym: escapeMarkup(row.GymName) }));
    ListenerMgr.inst.event(GameEventType.Camp_Lose_Gym, id);
  }
  /** Called when a season has ended: nobody holds a gym until the next one begins. */
  removeAllMyGyms(): void {
    const { Player } = gameData().playerData.info;
    if (this.myInfo) this.myInfo.PlayerGymList = [];
    if (Player) Player.CampOccupyCount = 0;
  }
  /** Called when there is a new gym record: the cached records are outdated now. */
  onNewRecord(): void {
    this.hasRedPoint = true;
    this.myGymRecords.time = this.myCampRecords.time = 0;
  }

  updateMergeLand(lands: number[], nextTime: number): void {
    if (!this.myInfo) return;
    Object.assign(this.myInfo, { CurMergeStatus: lands, NextMergeTime: nextTime });
    ListenerMgr.inst.event(GameEventType.Task_update);
  }
}
