import { type GymInfo, GymPlayerInfo, type S2C_GetGymData, type S2C_GetMyGymData, type S2C_GetSelfCampGym } from '@proto';
import { GetGymConfigTable, GetGymCoordinatesTable } from '@/config/tables/index.ts';
import { windows } from '@/framework/above.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { escapeMarkup, fillTemplate } from '@/platform/ui/markup.ts';
import { gameData } from './root.ts';

/** Settings that hold the highest level of a tier's gyms, by tier. */
const HIGHEST = ['', 'normalGymMaxLevel', 'seniorGymMaxLevel', 'eliteGymMaxLevel', 'kingGymMaxLevel'];
const HIGHEST_OF_ALL = 9;

/** Gyms of the lands that the player sees, of the own camp and of the player. */
export class GymData {
  myInfo: S2C_GetMyGymData | null = null;
  /** `Code` holds the second at which it was fetched. */
  info: S2C_GetGymData | null = null;
  myCampGyms: S2C_GetSelfCampGym | null = null;
  myGymList: GymInfo[] | null = null;
  /** Waits for the last page of the camp's gyms. */
  getMyCampGymCallback: (() => void) | null = null;
  /** There are gym records that the player hasn't seen. */
  hasRedPoint = false;
  preFightGymInfoClone: GymInfo | null = null;

  addCampPage(page: S2C_GetSelfCampGym): void {
    if (this.myCampGyms) this.myCampGyms.GymList.push(...page.GymList);
    else this.myCampGyms = page;
    const done = this.getMyCampGymCallback;
    if (page.IsEnd !== 1 || !done) return;
    this.getMyCampGymCallback = null;
    this.myGymList = this.myCampGyms.GymList.filter((gym) => this.checkGymIsPlayerSelf(gym));
    done();
  }

  checkGymIsPlayerSelf(gym: GymInfo): boolean {
    const { id } = gameData().playerData;
    return gym.OccupiedPlayerList.some((player) => player.PlayerId === id);
  }
  checkGymIsPlayerCamp(gym: GymInfo): boolean {
    const colour = (camp: number) => Math.floor(camp / 10);
    const holder = gym.OccupiedPlayerList[0];
    return !!holder && colour(holder.Camp) === colour(gameData().playerData.info.Player!.Camp);
  }

  getGymInfoExistById(id: number): GymInfo | null {
    return this.info?.GymList.find((gym) => gym.GymGuid === id) ?? null;
  }
  /** Of the gyms of a tier, 1 to 4. */
  getGymMaxLevelByType(type: number): number {
    return GetGymConfigTable().Get_key(HIGHEST[type] ?? '')?.[0]?.Value ?? HIGHEST_OF_ALL;
  }

  updateGymInfo(gym: GymInfo): void {
    const isMine = this.checkGymIsPlayerSelf(gym);
    if (this.info) place(this.info.GymList, gym, true);
    if (isMine) this.occupied(gym.GymGuid);
    if (this.myCampGyms) {
      place(this.myCampGyms.GymList, gym, this.checkGymIsPlayerCamp(gym));
      place((this.myGymList ??= []), gym, isMine);
    }
    ListenerMgr.inst.event(GameEventType.Camp_Update_Gym, gym);
  }
  removeMyGym(id: number): void {
    const isLost = (gym: GymInfo) => gym.GymGuid === id;
    if (this.myCampGyms) {
      if (!this.myCampGyms.GymList.some(isLost)) console.warn(`[道馆]阵营里没有这个道馆:${id}`);
      this.myCampGyms.GymList = this.myCampGyms.GymList.filter((gym) => !isLost(gym));
      this.myGymList = (this.myGymList ?? []).filter((gym) => !isLost(gym));
    }
    const row = GetGymCoordinatesTable().Get_gymID(id)?.[0];
    if (row) windows.showTip(fillTemplate(ConfigHelper.getClientTip('道馆被人攻占'), { gym: escapeMarkup(row.GymName) }));
    ListenerMgr.inst.event(GameEventType.Camp_Lose_Gym, id);
  }
  updateMergeLand(lands: number[], nextTime: number): void {
    if (!this.myInfo) return;
    Object.assign(this.myInfo, { CurMergeStatus: lands, NextMergeTime: nextTime });
    ListenerMgr.inst.event(GameEventType.Task_update);
  }

  private occupied(id: number): void {
    const mine = this.myInfo?.PlayerGymList;
    if (!mine || mine.some((gym) => gym.GymGuid === id)) return;
    const { secondTime } = GameTimeMgr.getInstance();
    mine.push(GymPlayerInfo.create({ GymGuid: id, OccupiedTime: secondTime, LastGetRewardTime: secondTime, ReplaceCount: 1 }));
  }
}

/** In the place of the same gym, or behind the others; out of the list when it doesn't belong there any more. */
function place(list: GymInfo[], gym: GymInfo, belongs: boolean): void {
  const at = list.findIndex((g) => g.GymGuid === gym.GymGuid);
  if (at >= 0) list.splice(at, 1, ...(belongs ? [gym] : []));
  else if (belongs) list.push(gym);
}
