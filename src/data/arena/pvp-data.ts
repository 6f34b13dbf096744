import {
  C2S_GetBattleRecord, C2S_GetBattleRecordData, C2S_GetLegion, C2S_GetPVPLeague, C2S_GetTeamUpBattle, C2S_GetTeamUpBattleAllInvite, C2S_GetTeamUpBattleAllTeam,
  type BattleRecordSimpleData, type FriendBaseInfo, type MessageType, S2C_GetBattleRecord, S2C_GetBattleRecordData, S2C_GetLegion, S2C_GetPVPLeague,
  S2C_GetTeamUpBattle, S2C_GetTeamUpBattleAllInvite, S2C_GetTeamUpBattleAllTeam, type S2C_NotifyInviteJoinTeamUpBattleTeam, type S2C_Send3V3NextBattle,
} from '@proto';
import { getButtonLimit } from '@/config/queries/limits.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { ask, silentOptions } from '@/net/ask.ts';
import { CachedAnswer } from '@/net/cached-answer.ts';
import type { BagPet } from '../bag/items.ts';
import { guide } from '../higher-layers.ts';
import { put } from '../put.ts';
import { gameData } from '../root.ts';

type DoneCallback<A> = ((data: A) => void) | null;

const HISTORY_CACHE_SECONDS = 11;
const MAX_RECORDS = 20;
/** Like `silentOptions`, but after a refusal, lists of pets stop waiting for the data. */
export const silentModeOptions = { ...silentOptions, fail: () => ListenerMgr.inst.event(GameEventType.PetsInModes_update) };
const nowSeconds = () => GameTimeMgr.getInstance().secondTime;

/** The seasons of the arena modes. Each is fetched when first needed, then kept up to date by messages of the server. */
export class PvpData {
  pvpLeagueInfo: S2C_GetPVPLeague | null = null;
  pvpLegionTeamInfo: S2C_GetLegion | null = null;
  pvpTeamInfo: S2C_GetTeamUpBattle | null = null;
  /** Teams that the player can ask to join. */
  pvpTeamReqList: S2C_GetTeamUpBattleAllTeam | null = null;
  /** Invitations to teams that the player has received. */
  pvpTeamBeInvitedList: S2C_NotifyInviteJoinTeamUpBattleTeam[] | null = null;
  /** Whether `pvpTeamBeInvitedList` also holds the invitations from before this login. */
  private hasFetchedInvitations = false;
  pvpTeamInvitedFriends: FriendBaseInfo[] | null = null;
  pvpLegionNextBattleInfo: S2C_Send3V3NextBattle | null = null;
  pvpTeamNextBattleInfo: S2C_Send3V3NextBattle | null = null;
  /** Recent battles. Key: battle type. */
  readonly pvpHistoryMap = new Map<number, CachedAnswer<S2C_GetBattleRecord>>();
  pvpBattleCurrentPlayRecord: S2C_GetBattleRecordData | null = null;
  /**
   * The six `…StartFight…` fields hold score and rank when a fight starts, so that its result can show the change. After a reload of the
   * page the score is NaN and no change is shown.
   */
  pvpLeagueStartFightScore = Number.NaN;
  pvpLeagueStartFightRank = 0;
  pvpLegionStartFightScore = Number.NaN;
  pvpLegionStartFightRank = 0;
  pvpTeamUpStartFightScore = Number.NaN;
  pvpTeamUpStartFightRank = 0;

  /** Passes the season to `done`, after fetching it if necessary. So do `getPvpLegionTeamData` and `getPvpTeamUpData`. */
  getPvpLeagueData(done?: DoneCallback<S2C_GetPVPLeague>, showError = true): void {
    this.fetchUnlessCached('pvpLeagueInfo', C2S_GetPVPLeague.create(), S2C_GetPVPLeague, done, showError);
  }
  /** Sends no request while the mode is locked. */
  getPvpLegionTeamData(done?: DoneCallback<S2C_GetLegion>, showError = true): void {
    if (this.pvpLegionTeamInfo || isFeatureUnlocked('page2')) this.fetchUnlessCached('pvpLegionTeamInfo', C2S_GetLegion.create(), S2C_GetLegion, done, showError);
  }
  getPvpTeamUpData(done?: DoneCallback<S2C_GetTeamUpBattle>, showError = true): void {
    if (this.pvpTeamInfo || isFeatureUnlocked('page3')) this.fetchUnlessCached('pvpTeamInfo', C2S_GetTeamUpBattle.create(), S2C_GetTeamUpBattle, done, showError);
  }
  /** Drops the data of seasons that have ended, so that they are fetched again when needed. */
  dropEndedSeasons(): void {
    if (this.pvpLeagueInfo && this.pvpLeagueInfo.EndTime <= nowSeconds()) this.pvpLeagueInfo = null;
    if (this.pvpLegionTeamInfo && this.pvpLegionTeamInfo.LegionEndTime <= nowSeconds()) this.pvpLegionTeamInfo = null;
  }
  /**
   * The `refresh…` functions are called on a new day, when the season or the team-up match may be over. They fetch the data again. Until the
   * answer arrives, windows show the old data.
   */
  refreshPvpLeagueData(): void {
    this.refresh('pvpLeagueInfo', C2S_GetPVPLeague.create(), S2C_GetPVPLeague, () => this.updateLeague());
  }
  refreshPvpLegionTeamData(): void {
    this.refresh('pvpLegionTeamInfo', C2S_GetLegion.create(), S2C_GetLegion, () => this.updateLegion());
  }
  refreshPvpTeamUpData(): void {
    this.refresh('pvpTeamInfo', C2S_GetTeamUpBattle.create(), S2C_GetTeamUpBattle, () => {
      this.pvpTeamReqList = null;
      this.updateTeam();
    });
    // Teams that had their match yesterday are gone, and so are their invitations.
    if (this.pvpTeamBeInvitedList?.length) ask(this, C2S_GetTeamUpBattleAllInvite.create(), S2C_GetTeamUpBattleAllInvite, ({ List }) => (this.pvpTeamBeInvitedList = List), silentOptions);
  }
  /** The `update…` functions copy fields into the season, unless it hasn't been fetched yet. The cached ranking is outdated then. */
  updateLeague(fields: Partial<S2C_GetPVPLeague> = {}): void {
    Object.assign(this.pvpLeagueInfo ?? {}, fields);
    gameData().rankData.pvpLeagueRank.time = 0;
  }
  updateLegion(fields: Partial<S2C_GetLegion> = {}): void {
    Object.assign(this.pvpLegionTeamInfo ?? {}, fields);
    gameData().rankData.pvpLegionRank.time = 0;
  }
  /** Also lets open windows fetch their lists anew. */
  updateTeam(fields: Partial<S2C_GetTeamUpBattle> = {}): void {
    Object.assign(this.pvpTeamInfo ?? {}, fields);
    gameData().rankData.pvpTeamUpRank.time = 0;
    ListenerMgr.inst.event(GameEventType.PVP_UpdateTeamUpData);
  }
  getPvpTeamRequestList(refresh: boolean): void {
    if (refresh) this.pvpTeamReqList = null;
    this.fetchUnlessCached('pvpTeamReqList', C2S_GetTeamUpBattleAllTeam.create(), S2C_GetTeamUpBattleAllTeam, null, true);
  }
  getPvpTeamInviteData(done?: (() => void) | null): void {
    if (this.hasFetchedInvitations) return done?.();
    const onAnswer = ({ List }: S2C_GetTeamUpBattleAllInvite) => {
      this.hasFetchedInvitations = true;
      for (const invitation of List) this.addPvpTeamBeInvitedTeam(invitation);
      this.pvpTeamBeInvitedList ??= [];
      done?.();
    };
    const fail = () => this.pvpTeamBeInvitedList && done?.();
    ask(this, C2S_GetTeamUpBattleAllInvite.create(), S2C_GetTeamUpBattleAllInvite, onAnswer, { fail });
  }
  /** Drops the invitations, so that the server is asked again which of them are still valid. */
  clearPvpTeamInviteData(): void {
    this.hasFetchedInvitations = false;
    this.pvpTeamBeInvitedList = null;
  }

  getPvpHistoryByTypeId(type: number, done?: DoneCallback<S2C_GetBattleRecord>): void {
    const history = this.pvpHistoryMap.get(type) ?? new CachedAnswer(() => C2S_GetBattleRecord.create({ BattleType: type }), S2C_GetBattleRecord, HISTORY_CACHE_SECONDS);
    this.pvpHistoryMap.set(type, history);
    history.get(done);
  }
  /** Makes the next `getPvpHistoryByTypeId` ask the server again. */
  resetPvpHistoryUpdateTimeByTypeId(type: number): void {
    const history = this.pvpHistoryMap.get(type);
    if (history) history.time = 0;
  }
  addPvpHistoryByTypeId(type: number, record: BattleRecordSimpleData): void {
    const cached = this.pvpHistoryMap.get(type)?.data;
    if (!cached) return;
    cached.List = put(cached.List, record, ({ RecordId }) => RecordId.join()).slice(-MAX_RECORDS);
  }

  /** Downloads a recorded fight into `pvpBattleCurrentPlayRecord`. Its pages arrive one by one in `addReplayPage`; `done` is called after the last one. */
  getPvpBattleRecordPlay(RecordId: string, done: () => void): void {
    this.dropReplay();
    // The request is then sent again, so all pages arrive once more.
    ListenerMgr.inst.on(ListenerType.Net_Reconnect_Succ, this, this.dropReplay);
    ask(this, C2S_GetBattleRecordData.create({ RecordId }), S2C_GetBattleRecordData, done, { isAnswer: ({ IsEnd, TeamList, RecordList }) => IsEnd || !(TeamList.length + RecordList.length) });
  }
  addReplayPage(page: S2C_GetBattleRecordData): void {
    if (this.pvpBattleCurrentPlayRecord) this.pvpBattleCurrentPlayRecord.RecordList.push(...page.RecordList);
    else this.pvpBattleCurrentPlayRecord = page;
  }
  private dropReplay(): void {
    this.pvpBattleCurrentPlayRecord = null;
  }
  /** Called on logout. */
  dispose(): void {
    ListenerMgr.inst.offAllCaller(this);
  }

  GetPvpLeagueDefendPets(): BagPet[] {
    return gameData().bagData.getPetsByGuids(this.pvpLeagueInfo?.DefendPetList ?? []);
  }
  getPvpTeamUpDefendPets(): BagPet[] {
    return gameData().bagData.getPetsByGuids(this.pvpTeamInfo?.PetIdList ?? []);
  }
  /** Combat power of all defending teams together. */
  getPvpLegionTeamDefendFight(): number {
    const guids = (this.pvpLegionTeamInfo?.DefendTeamList ?? []).flatMap((team) => team.PetIdList);
    return guids.reduce((sum, guid) => sum + (gameData().bagData.GetPetByGuid(guid)?.getBattle ?? 0), 0);
  }
  getPvpLegionTreasureSize(): number {
    return this.pvpLegionTeamInfo?.TotalRewardCount ?? 0;
  }
  updatePvpLeagueTicketTime(second: number): void {
    if (!this.pvpLeagueInfo) return;
    this.pvpLeagueInfo.TicketNextUpdateTime = second;
  }
  addPvpTeamInvitedFriend(friend: FriendBaseInfo): void {
    (this.pvpTeamInvitedFriends ??= []).push(friend);
  }
  addPvpTeamBeInvitedTeam(invitation: S2C_NotifyInviteJoinTeamUpBattleTeam): void {
    const list = (this.pvpTeamBeInvitedList ??= []);
    if (list.some((i) => i.TeamId === invitation.TeamId)) return;
    list.push(invitation);
  }

  private fetchUnlessCached<K extends 'pvpLeagueInfo' | 'pvpLegionTeamInfo' | 'pvpTeamInfo' | 'pvpTeamReqList', A extends { Code: number } & this[K]>(
    field: K, request: object, type: MessageType<A>, done: DoneCallback<A> | undefined, showError: boolean,
  ): void {
    const cached = this[field] as A | null;
    if (cached) return done?.(cached);
    const onAnswer = (answer: A) => {
      this[field] = answer;
      done?.(answer);
    };
    ask(this, request, type, onAnswer, showError ? {} : silentModeOptions);
  }
  private refresh<K extends 'pvpLeagueInfo' | 'pvpLegionTeamInfo' | 'pvpTeamInfo', A extends { Code: number } & this[K]>(
    field: K, request: object, type: MessageType<A>, onRefreshed: () => void,
  ): void {
    if (!this[field]) return;
    const onAnswer = (answer: A) => {
      this[field] = answer;
      onRefreshed();
    };
    ask(this, request, type, onAnswer, silentModeOptions);
  }
}

export function isFeatureUnlocked(button: string, showTip = false): boolean {
  const row = getButtonLimit(button);
  return !row || guide.checkIsMeetLimit(row.OpenlimitType, row.OpenlimitValue, showTip);
}
