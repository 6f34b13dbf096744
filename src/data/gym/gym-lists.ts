import {
  C2S_GetGymData, C2S_GetGymRecord, C2S_GetMyGymData, C2S_GetSelfCampGym, C2S_GymCampInfoGet, type GymInfo, type GymRecord, S2C_GetGymData, S2C_GetGymRecord,
  S2C_GetMyGymData, S2C_GetSelfCampGym, S2C_GymCampInfoGet,
} from '@proto';
import { championTask, landsFrom, landTasks, mergeStage } from '@/config/queries/modes/gyms.ts';
import { windows } from '@/framework/above.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { Kept } from '@/net/kept.ts';
import { gameData } from '../root.ts';

type Done = () => void;
const KEPT_SECONDS = 60;
const RecordCamp = { mine: 1, camp: 2 } as const;
const records = (camp: number) => new Kept(() => C2S_GetGymRecord.create({ RecordCamp: camp }), S2C_GetGymRecord, KEPT_SECONDS);
const now = () => GameTimeMgr.getInstance().secondTime;
const CUTS = [ListenerType.Net_DisConnect, ListenerType.Net_CustomDisconnect] as const;

/** Gym data as the server sends it. `done` callbacks run only after a success. After a failure the player sees the reason, then `refused` runs. */
export abstract class GymLists {
  myInfo: S2C_GetMyGymData | null = null;
  /** Gyms of the open lands. `info.Code` holds the server time in seconds when they were fetched. */
  info: S2C_GetGymData | null = null;
  myCampGyms: S2C_GetSelfCampGym | null = null;
  myGymList: GymInfo[] | null = null;
  /** Called after the last page of the camp's gyms; null while no fetch is running. */
  getMyCampGymCallback: Done | null = null;
  readonly myGymRecords = records(RecordCamp.mine);
  readonly myCampRecords = records(RecordCamp.camp);
  /** Cached without a time limit, because it changes only with the season. */
  readonly preSeasonEndInfo = new Kept(() => C2S_GymCampInfoGet.create(), S2C_GymCampInfoGet);
  /** The land that the gym world shows; 0 until it is needed for the first time. */
  currentEnterLandId = 0;
  /** Number of lands for which `info` was fetched. */
  private landsAsked = 0;
  private campRefused: Done = () => {};

  abstract checkGymIsPlayerSelf(gym: GymInfo): boolean;

  getDefaultLandId(): number {
    return (this.currentEnterLandId ||= gameData().playerData.info.Player!.DefaultLand);
  }
  /** Lands that are open to the player, the player's own first. */
  get activeLands(): readonly number[] {
    return landsFrom(this.getDefaultLandId()).slice(0, mergeStage(this.myInfo?.CurMergeStatus));
  }

  /** Fetches everything that the gym world shows. */
  getFullData(done: Done, refused?: Done): void {
    const tasks = () => this.getKingRoadTaskBoss(done);
    const camp = () => this.getMyCampData(tasks, refused);
    this.getMyGymData(() => this.getCurrentLandGymData(camp, false, refused), refused);
  }

  getMyGymData(done?: (answer: S2C_GetMyGymData) => void, refused?: Done): void {
    ask(this, C2S_GetMyGymData.create(), S2C_GetMyGymData, (answer) => {
      this.myInfo = answer;
      done?.(answer);
    }, { fail: tell(refused) });
  }

  getCurrentLandGymData(done?: (answer: S2C_GetGymData) => void, force = false, refused?: Done): void {
    const { info } = this;
    if (info && !force && this.landsAsked >= this.activeLands.length && now() - info.Code <= KEPT_SECONDS) return done?.(info);
    this.getCurrentActiveMapIds((DefaultLandList) =>
      ask(this, C2S_GetGymData.create({ DefaultLandList: [...DefaultLandList] }), S2C_GetGymData, (answer) => {
        this.info = answer;
        answer.Code = now();
        this.landsAsked = DefaultLandList.length;
        done?.(answer);
      }, { fail: tell(refused) }));
  }
  getCurrentActiveMapIds(done: (lands: readonly number[]) => void): void {
    const champions = landsFrom(this.getDefaultLandId()).flatMap((land) => championTask(land)?.Id ?? []);
    gameData().taskData.getTaskByIds(champions, () => done(this.activeLands));
  }
  /** Fetches the gym tasks of all eight lands. */
  getKingRoadTaskBoss(done: Done): void {
    const ids = landsFrom(this.getDefaultLandId()).flatMap((land) => landTasks(land).map((task) => task.Id));
    gameData().taskData.getTaskByIds(ids, () => done());
  }

  /** Fetches the gyms of the player's camp, which arrive in pages. A call during a running fetch waits for that fetch. */
  getMyCampData(done: Done = () => {}, refused: Done = () => {}): void {
    const { getMyCampGymCallback: first, campRefused } = this;
    this.getMyCampGymCallback = first ? () => (first(), done()) : done;
    this.campRefused = first ? () => (campRefused(), refused()) : refused;
    if (first) return;
    this.myGymList = [];
    this.myCampGyms = null;
    for (const cut of CUTS) ListenerMgr.inst.on(cut, this, this.endCampFetch);
    ask(this, C2S_GetSelfCampGym.create(), S2C_GetSelfCampGym, undefined, { fail: (code) => this.refuseCampGyms(code) });
  }
  addCampPage(page: S2C_GetSelfCampGym): void {
    if (!this.myCampGyms) this.myCampGyms = page;
    else for (const gym of page.GymList) place(this.myCampGyms.GymList, gym, true);
    if (page.IsEnd !== 1 || !this.getMyCampGymCallback) return;
    this.myGymList = this.myCampGyms.GymList.filter((gym) => this.checkGymIsPlayerSelf(gym));
    this.endCampFetch()?.();
  }
  /** Ends the fetch after a failure. If the first page is refused, `ask` and the message system both call this; the player still sees only one tip. */
  refuseCampGyms(code: number): void {
    const { campRefused } = this;
    if (this.endCampFetch()) tell(campRefused)(code);
  }
  private endCampFetch(): Done | null {
    const done = this.getMyCampGymCallback;
    this.getMyCampGymCallback = null;
    for (const cut of CUTS) ListenerMgr.inst.off(cut, this, this.endCampFetch);
    return done;
  }

  getMyGymRecord(done: (records: GymRecord[]) => void): void {
    this.myGymRecords.get(({ RecordList }) => done(RecordList));
  }
  getCampGymRecord(done: (records: GymRecord[]) => void): void {
    this.myCampRecords.get(({ RecordList }) => done(RecordList));
  }
  getCampSeasonEndInfo(done?: (info: S2C_GymCampInfoGet) => void): void {
    this.preSeasonEndInfo.get(done);
  }
}

const tell = (refused?: Done) => (code: number) => {
  windows.showTip(ErrorCode.errMean(code));
  refused?.();
};

/** Replaces the gym in the list or appends it. Removes it if it no longer belongs there. */
export function place(list: GymInfo[], gym: GymInfo, belongs: boolean): void {
  const at = list.findIndex((g) => g.GymGuid === gym.GymGuid);
  if (at >= 0) list.splice(at, 1, ...(belongs ? [gym] : []));
  else if (belongs) list.push(gym);
}
