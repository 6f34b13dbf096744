import {
  C2S_GetGymData, C2S_GetGymRecord, C2S_GetMyGymData, C2S_GetSelfCampGym, C2S_GymCampInfoGet, type GymInfo, type GymRecord, S2C_GetGymData, S2C_GetGymRecord,
  S2C_GetMyGymData, S2C_GetSelfCampGym, S2C_GymCampInfoGet,
} from '@proto';
import { getChampionTask, getLandMergeOrder, getLandTasks, getMergedLandCount } from '@/config/queries/modes/gyms.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { windows } from '@/framework/higher-layers.ts';
import { ask, type AskOptions } from '@/net/ask.ts';
import { CachedAnswer } from '@/net/cached-answer.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { gameData } from '../root.ts';

type DoneCallback = () => void;
const CACHE_SECONDS = 61;
const RecordCamp = { mine: 1, camp: 2 } as const;
const createRecordCache = (camp: number) => new CachedAnswer(() => C2S_GetGymRecord.create({ RecordCamp: camp }), S2C_GetGymRecord, CACHE_SECONDS);
/** An empty page is the last one too: servers without gyms send only a `Code`. */
const isLastPage = ({ IsEnd, GymList }: S2C_GetSelfCampGym): boolean => IsEnd === 1 || !GymList.length;
const nowSeconds = () => GameTimeMgr.getInstance().secondTime;

/** Gym data as the server sends it. `done` callbacks run only after a success. After a failure the player sees the reason, then `onFailed` runs. */
export abstract class GymLists {
  myInfo: S2C_GetMyGymData | null = null;
  /** Gyms of the open lands. `info.Code` holds the server time in seconds when they were fetched. */
  info: S2C_GetGymData | null = null;
  myCampGyms: S2C_GetSelfCampGym | null = null;
  myGymList: GymInfo[] | null = null;
  readonly myGymRecords = createRecordCache(RecordCamp.mine);
  readonly myCampRecords = createRecordCache(RecordCamp.camp);
  /** Cached without a time limit, because it changes only with the season. */
  readonly preSeasonEndInfo = new CachedAnswer(() => C2S_GymCampInfoGet.create(), S2C_GymCampInfoGet);
  /** The land that the gym world shows; 0 until it is needed for the first time. */
  currentEnterLandId = 0;
  /** Number of lands for which `info` was fetched. */
  private fetchedLandCount = 0;

  abstract checkGymIsPlayerSelf(gym: GymInfo): boolean;

  /** The land that the gym world shows, at first the player's own. */
  getDefaultLandId(): number {
    return (this.currentEnterLandId ||= gameData().playerData.info.Player!.DefaultLand);
  }
  /** Lands that are open to the player, the player's own first. */
  get accessibleLandIds(): readonly number[] {
    return getLandMergeOrder(this.getDefaultLandId()).slice(0, getMergedLandCount(this.myInfo?.CurMergeStatus));
  }

  /** Fetches everything that the gym world shows. */
  getFullData(done: DoneCallback, onFailed?: DoneCallback): void {
    const tasks = () => this.getKingRoadTaskBoss(done);
    const camp = () => this.getMyCampData(tasks, onFailed);
    this.getMyGymData(() => this.getCurrentLandGymData(camp, false, onFailed), onFailed);
  }

  getMyGymData(done?: (answer: S2C_GetMyGymData) => void, onFailed?: DoneCallback): void {
    ask(this, C2S_GetMyGymData.create(), S2C_GetMyGymData, (answer) => {
      this.myInfo = answer;
      done?.(answer);
    }, { fail: showErrorThen(onFailed) });
  }

  /** Fetches the gyms of all open lands into `info`, unless it is recent enough. */
  getCurrentLandGymData(done?: (answer: S2C_GetGymData) => void, force = false, onFailed?: DoneCallback): void {
    const { info } = this;
    if (info && !force && this.fetchedLandCount >= this.accessibleLandIds.length && nowSeconds() - info.Code < CACHE_SECONDS) return done?.(info);
    this.getCurrentActiveMapIds((DefaultLandList) =>
      ask(this, C2S_GetGymData.create({ DefaultLandList: [...DefaultLandList] }), S2C_GetGymData, (answer) => {
        this.info = answer;
        answer.Code = nowSeconds();
        this.fetchedLandCount = DefaultLandList.length;
        done?.(answer);
      }, { fail: showErrorThen(onFailed) }));
  }
  /** Passes the open lands to `done`, after fetching the champion tasks of all lands. */
  getCurrentActiveMapIds(done: (lands: readonly number[]) => void): void {
    const champions = getLandMergeOrder(this.getDefaultLandId()).flatMap((land) => getChampionTask(land)?.Id ?? []);
    gameData().taskData.getTaskByIds(champions, () => done(this.accessibleLandIds));
  }
  /** Fetches the gym tasks of all eight lands. */
  getKingRoadTaskBoss(done: DoneCallback): void {
    const ids = getLandMergeOrder(this.getDefaultLandId()).flatMap((land) => getLandTasks(land).map((task) => task.Id));
    gameData().taskData.getTaskByIds(ids, () => done());
  }

  /** Fetches the gyms of the player's camp, which arrive one page after the other in `addCampPage`. */
  getMyCampData(done?: DoneCallback, onFailed?: DoneCallback): void {
    ask(this, C2S_GetSelfCampGym.create(), S2C_GetSelfCampGym, done, { isAnswer: isLastPage, fail: showErrorThen(onFailed) });
  }
  addCampPage(page: S2C_GetSelfCampGym): void {
    const held = this.myCampGyms;
    if (!held || isLastPage(held)) this.myCampGyms = page;
    else {
      for (const gym of page.GymList) updateGymInList(held.GymList, gym, true);
      held.IsEnd = Number(isLastPage(page));
    }
    if (isLastPage(page)) this.myGymList = this.myCampGyms!.GymList.filter((gym) => this.checkGymIsPlayerSelf(gym));
  }

  getMyGymRecord(done: (records: GymRecord[]) => void, options?: AskOptions): void {
    this.myGymRecords.get(({ RecordList }) => done(RecordList), options);
  }
  getCampGymRecord(done: (records: GymRecord[]) => void): void {
    this.myCampRecords.get(({ RecordList }) => done(RecordList));
  }
  getCampSeasonEndInfo(done?: (info: S2C_GymCampInfoGet) => void): void {
    this.preSeasonEndInfo.get(done);
  }
}

const showErrorThen = (onFailed?: DoneCallback) => (code: number) => {
  windows.showTip(ErrorCode.errMean(code));
  onFailed?.();
};

/** Replaces the gym in the list or appends it. Removes it if it no longer belongs there. */
export function updateGymInList(list: GymInfo[], gym: GymInfo, belongs: boolean): void {
  const at = list.findIndex((g) => g.GymGuid === gym.GymGuid);
  if (at >= 0) list.splice(at, 1, ...(belongs ? [gym] : []));
  else if (belongs) list.push(gym);
}
