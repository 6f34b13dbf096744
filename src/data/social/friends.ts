import { C2S_FriendIsCatch, FriendBaseInfo, type FriendCatchInfo, type Player, S2C_FriendIsCatch, type S2C_SyncChangeFriendStatus } from '@proto';
import { GetFriendConfigTable } from '@/config/tables/index.ts';
import { windows } from '@/framework/higher-layers.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import type { AskOptions } from '@/net/ask.ts';
import { CachedAnswer } from '@/net/cached-answer.ts';
import { FriendChange } from '../enums.ts';
import { gameData } from '../root.ts';

type FriendListName = 'friends' | 'friendRequests' | 'friendsApplieds' | 'friendBlacks' | 'friendSearchs';
type PlayerRef = Pick<FriendBaseInfo, 'PlayerId'>;

/** Seconds for which a friend request stays in the request notice. */
const REQUEST_DISPLAY_SECONDS = 30;
const CATCH_STATE_CACHE_SECONDS = 60;

/** Friends, requests, blacklist and flowers of the day. */
export class FriendData {
  friends: FriendBaseInfo[] = [];
  friendRequests: FriendBaseInfo[] = [];
  /** Requests that the player has sent. */
  friendsApplieds: FriendBaseInfo[] = [];
  friendBlacks: FriendBaseInfo[] = [];
  friendSearchs: FriendBaseInfo[] = [];
  /** Ids of the players whom this player has praised today. */
  friendPraisedPlayerIdList: string[] = [];
  private readonly catchStates = new CachedAnswer(() => C2S_FriendIsCatch.create(), S2C_FriendIsCatch, CATCH_STATE_CACHE_SECONDS, { spinner: false });

  /** Clears the lists before the server's complete ones are added. Open friend requests stay. Returns the new requests, to be announced. */
  clearFriends(requests: readonly FriendBaseInfo[]): FriendBaseInfo[] {
    this.friends = [];
    this.friendsApplieds = [];
    this.friendBlacks = [];
    for (const gone of this.friendRequests.filter((who) => !findPlayer(requests, who.PlayerId))) this.resolveRequest(gone);
    return requests.filter((who) => !findPlayer(this.friendRequests, who.PlayerId));
  }
  /** Adds friends, and removes the friend requests between them and the player. */
  addFriendList(infos: readonly FriendBaseInfo[]): void {
    for (const info of infos) {
      this.deleteFriendApplied(info);
      this.resolveRequest(info);
    }
    // The pets and tower boxes of friends must be fetched again.
    gameData().helpPetData.invalidateLentPets();
    gameData().skyTowerData.invalidateFriendBoxes();
    this.add('friends', infos);
  }
  /** Removes an answered friend request, also from the request notice. */
  resolveRequest({ PlayerId }: PlayerRef): void {
    const asked = findPlayer(this.friendRequests, PlayerId);
    if (!asked) return;
    this.deleteFriendRequest(asked);
    gameData().requestData.delRequestNotice(asked);
  }
  addFriendAppliedsList(infos: readonly FriendBaseInfo[]): void {
    this.add('friendsApplieds', infos);
  }
  addFriendBlackList(infos: readonly FriendBaseInfo[]): void {
    this.add('friendBlacks', infos);
  }
  /** New requests also join the request notice, which counts them down. */
  addFriendRequestList(infos: readonly FriendBaseInfo[]): void {
    const { requestData } = gameData();
    for (const info of this.add('friendRequests', infos)) {
      info.OfflineTime = REQUEST_DISPLAY_SECONDS;
      requestData.commonRequests.push(info);
    }
    const scene = SceneMgr.getInstance().CurrentScene;
    if (scene !== null && scene >= 0) requestData.showRequests();
  }
  addFriendAppliedByPlayer(p: Player): void {
    if (this.getFriendAppliedExist(p.Id)) return;
    const { ShowId: PlayerShowId, Name: PlayerName, Level: PlayerLevel, Icon: PlayerIcon, Sex: PlayerSex, Address: PlayerAddress } = p;
    const { VipLevel, Camp, RealSvrId, ShowSvrId } = p;
    const own = { PlayerId: p.Id, PlayerShowId, PlayerName, PlayerLevel, PlayerIcon, PlayerSex, PlayerAddress };
    this.addFriendAppliedsList([FriendBaseInfo.create({ ...own, VipLevel, Camp, RealSvrId, ShowSvrId })]);
  }

  deleteFriend(who: PlayerRef): void {
    gameData().helpPetData.removeFriendPets(who.PlayerId);
    this.drop('friends', who);
  }
  deleteFriendRequest(who: PlayerRef): void {
    this.drop('friendRequests', who);
  }
  deleteAllFriendRequest(): void {
    if (!this.friendRequests.length) return;
    this.friendRequests = [];
  }
  deleteFriendApplied(who: PlayerRef): void {
    this.drop('friendsApplieds', who);
  }
  deleteFriendSearch(who: PlayerRef): void {
    this.drop('friendSearchs', who);
  }
  deleteFriendBlack(who: PlayerRef): void {
    this.drop('friendBlacks', who);
  }

  onFriendStatusChange({ Flag, FriendBaseInfo: info }: S2C_SyncChangeFriendStatus): void {
    if (!info) return;
    if (Flag === FriendChange.applied) this.addFriendRequestList([info]);
    else if (Flag === FriendChange.friend) this.addFriendList([info]);
    else if (Flag === FriendChange.removed) this.deleteFriend(info);
    else if (Flag === FriendChange.flower) {
      const friend = this.getFriendInfoById(info.PlayerId);
      if (friend) {
        friend.Friendly++;
        friend.PendGetFlowerStatus = 1;
      } else console.warn(`[好友]有人给我送花，但是这个我的好友找不到这个玩家:${info.PlayerName}`);
    }
  }
  onFriendOnlineChange(entries: readonly FriendBaseInfo[]): void {
    for (const { PlayerId, IsOnline, OfflineTime } of entries) {
      const friend = this.getFriendInfoById(PlayerId);
      if (friend) Object.assign(friend, { IsOnline, OfflineTime });
    }
  }

  getFriendInfoById(id: string): FriendBaseInfo | null {
    return findPlayer(this.friends, id);
  }
  getFriendBaseInfoById(id: string): FriendBaseInfo | null {
    return findPlayer(this.friends, id);
  }
  /** Returns the player with this id if a friend request to them is open, otherwise null. */
  getFriendAppliedExist(id: string): FriendBaseInfo | null {
    return findPlayer(this.friendsApplieds, id);
  }
  getFriendBlackInfoById(id: string): FriendBaseInfo | null {
    return findPlayer(this.friendBlacks, id);
  }
  /** Friends in the order of lists: players online first, then by level, highest first. */
  get sortedFriends(): FriendBaseInfo[] {
    return this.friends.toSorted((a, b) => Number(!!b.IsOnline) - Number(!!a.IsOnline) || b.PlayerLevel - a.PlayerLevel);
  }
  getFriendOnlineList(): FriendBaseInfo[] {
    return this.friends.filter((f) => f.IsOnline);
  }
  /** Returns in which kind of catch room a friend is, or null if the friend is in none. */
  getFriendIsCatchByPlayerId(id: string): FriendCatchInfo | null {
    return findPlayer(this.friendsIsCatch?.FriendCatchInfoList ?? [], id);
  }

  setFriendPraiseIdList(ids: readonly string[] = []): void {
    this.friendPraisedPlayerIdList = [...ids];
  }
  addFriendPraiseIdList(ids: readonly string[]): void {
    this.setFriendPraiseIdList([...new Set([...this.friendPraisedPlayerIdList, ...ids])]);
    this.checkFriendPraiseTodayIsMax(true);
  }
  checkFriendPraiseTodayIsMax(showTip = false): boolean {
    const left = (GetFriendConfigTable().Get_key('favourTimesPerDay')?.[0]?.Value ?? 0) - this.friendPraisedPlayerIdList.length;
    if (left > 0 && showTip) windows.showTip(`剩余次数:${left}`);
    return left <= 0;
  }
  /** Returns -1 if the player can still praise this other player today, otherwise 0 or more. */
  getFriendPraisePlayerIdIndex(id: string): number {
    return this.checkFriendPraiseTodayIsMax() ? 0 : this.friendPraisedPlayerIdList.indexOf(id);
  }

  get friendsIsCatch(): S2C_FriendIsCatch | null {
    return this.catchStates.data;
  }
  getFriendIsCatchData(options?: AskOptions): void {
    this.catchStates.get(null, options);
  }
  /** Called on a new day. */
  resetFriendData(): void {
    gameData().helpPetData.resetHelpOfDay();
    gameData().skyTowerData.invalidateFriendBoxes();
    for (const friend of this.friends) friend.SentFlowerStatus = friend.PendGetFlowerStatus = 0;
    this.setFriendPraiseIdList();
  }

  /** Adds the players who aren't in the list yet, and returns them. */
  private add(list: FriendListName, infos: readonly FriendBaseInfo[]): FriendBaseInfo[] {
    const added: FriendBaseInfo[] = [];
    for (const info of infos) {
      if (findPlayer(this[list], info.PlayerId)) continue;
      this[list].push(info);
      added.push(info);
    }
    return added;
  }
  private drop(list: FriendListName, { PlayerId }: PlayerRef): void {
    const at = this[list].findIndex((f) => f.PlayerId === PlayerId);
    if (at < 0) return;
    this[list].splice(at, 1);
  }
}

const findPlayer = <T extends PlayerRef>(list: readonly T[], id: string): T | null => list.find((f) => f.PlayerId === id) ?? null;
