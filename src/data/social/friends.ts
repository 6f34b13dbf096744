import { C2S_FriendIsCatch, FriendBaseInfo, type FriendCatchInfo, type Player, S2C_FriendIsCatch, type S2C_SyncChangeFriendStatus } from '@proto';
import { GetFriendConfigTable } from '@/config/tables/index.ts';
import { windows } from '@/framework/above.ts';
import { type EventName, GameEventType, ListenerMgr } from '@/framework/events.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { Kept } from '@/net/kept.ts';
import { FriendNews } from '../enums.ts';
import { gameData } from '../root.ts';

type Friends = 'friends' | 'friendRequests' | 'friendsApplieds' | 'friendBlacks' | 'friendSearchs';
type Who = Pick<FriendBaseInfo, 'PlayerId'>;

/** Seconds for which a friend request stays in the request notice. */
const REQUEST_SECONDS = 30;
const CATCH_AGE = 60;

const EVENTS = {
  friends: GameEventType.FriendListUpdate,
  friendRequests: GameEventType.FriendRequestUpdate,
  friendsApplieds: GameEventType.FriendAppliedUpdate,
  friendBlacks: GameEventType.FriendBlackUpdate,
  friendSearchs: GameEventType.FriendSearchUpdate,
} satisfies Record<Friends, EventName>;

/** Friends, requests, blacklist and flowers of the day. */
export class FriendData {
  friends: FriendBaseInfo[] = [];
  friendRequests: FriendBaseInfo[] = [];
  /** Requests that the player has sent. */
  friendsApplieds: FriendBaseInfo[] = [];
  friendBlacks: FriendBaseInfo[] = [];
  friendSearchs: FriendBaseInfo[] = [];
  /** Ids of the players to whom this player has sent a flower today. */
  friendPraisedPlayerIdList: string[] = [];
  private readonly whoCatches = new Kept(() => C2S_FriendIsCatch.create(), S2C_FriendIsCatch, CATCH_AGE, { spinner: false });

  /** Clears the lists before the server's complete ones are added. Open friend requests stay. Returns the new requests, to be announced. */
  forgetFriends(asking: readonly FriendBaseInfo[]): FriendBaseInfo[] {
    this.friends = [];
    this.friendsApplieds = [];
    this.friendBlacks = [];
    for (const gone of this.friendRequests.filter((who) => !find(asking, who.PlayerId))) this.settleRequest(gone);
    return asking.filter((who) => !find(this.friendRequests, who.PlayerId));
  }
  /** Adds friends, and removes the friend requests between them and the player. */
  addFriendList(infos: readonly FriendBaseInfo[]): void {
    for (const info of infos) {
      this.deleteFriendApplied(info);
      this.settleRequest(info);
    }
    // The pets and tower boxes of friends must be fetched again.
    gameData().helpPetData.forgetLentPets();
    gameData().skyTowerData.forgetFriendBoxes();
    this.add('friends', infos);
  }
  /** Removes an answered friend request, also from the request notice. */
  settleRequest({ PlayerId }: Who): void {
    const asked = find(this.friendRequests, PlayerId);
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
    for (const info of this.add('friendRequests', infos, false)) {
      info.OfflineTime = REQUEST_SECONDS;
      requestData.commonRequests.push(info);
    }
    ListenerMgr.inst.event(GameEventType.FriendRequestUpdate);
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

  deleteFriend(who: Who): void {
    gameData().helpPetData.takeHome(who.PlayerId);
    this.drop('friends', who);
  }
  deleteFriendRequest(who: Who): void {
    this.drop('friendRequests', who);
  }
  deleteAllFriendRequest(): void {
    if (!this.friendRequests.length) return;
    this.friendRequests = [];
    ListenerMgr.inst.event(GameEventType.FriendRequestUpdate);
  }
  deleteFriendApplied(who: Who): void {
    this.drop('friendsApplieds', who);
  }
  deleteFriendSearch(who: Who): void {
    this.drop('friendSearchs', who);
  }
  deleteFriendBlack(who: Who): void {
    this.drop('friendBlacks', who);
  }

  onFriendStatusChange({ Flag, FriendBaseInfo: info }: S2C_SyncChangeFriendStatus): void {
    if (!info) return;
    if (Flag === FriendNews.applied) this.addFriendRequestList([info]);
    else if (Flag === FriendNews.friend) this.addFriendList([info]);
    else if (Flag === FriendNews.removed) this.deleteFriend(info);
    else if (Flag === FriendNews.flower) {
      const friend = this.getFriendInfoById(info.PlayerId);
      if (friend) {
        friend.Friendly++;
        friend.PendGetFlowerStatus = 1;
        ListenerMgr.inst.event(GameEventType.FriendListUpdate);
      } else console.warn(`[好友]有人给我送花，但是这个我的好友找不到这个玩家:${info.PlayerName}`);
    }
  }
  onFriendOnlineChange(entries: readonly FriendBaseInfo[]): void {
    for (const { PlayerId, IsOnline, OfflineTime } of entries) {
      const friend = this.getFriendInfoById(PlayerId);
      if (friend) Object.assign(friend, { IsOnline, OfflineTime });
    }
    ListenerMgr.inst.event(GameEventType.FriendListUpdate);
  }

  getFriendInfoById(id: string): FriendBaseInfo | null {
    return find(this.friends, id);
  }
  getFriendBaseInfoById(id: string): FriendBaseInfo | null {
    return find(this.friends, id);
  }
  getFriendAppliedExist(id: string): FriendBaseInfo | null {
    return find(this.friendsApplieds, id);
  }
  getFriendBlackInfoById(id: string): FriendBaseInfo | null {
    return find(this.friendBlacks, id);
  }
  /** Friends in the order of lists: players online first, then by level, highest first. */
  get inOrder(): FriendBaseInfo[] {
    return this.friends.toSorted((a, b) => Number(!!b.IsOnline) - Number(!!a.IsOnline) || b.PlayerLevel - a.PlayerLevel);
  }
  getFriendOnlineList(): FriendBaseInfo[] {
    return this.friends.filter((f) => f.IsOnline);
  }
  getFriendIsCatchByPlayerId(id: string): FriendCatchInfo | null {
    return find(this.friendsIsCatch?.FriendCatchInfoList ?? [], id);
  }

  setFriendPraiseIdList(ids: readonly string[] = []): void {
    this.friendPraisedPlayerIdList = [...ids];
  }
  addFriendPraiseIdList(ids: readonly string[]): void {
    this.friendPraisedPlayerIdList = [...new Set([...this.friendPraisedPlayerIdList, ...ids])];
    this.checkFriendPraiseTodayIsMax(true);
  }
  checkFriendPraiseTodayIsMax(showTip = false): boolean {
    const left = (GetFriendConfigTable().Get_key('favourTimesPerDay')?.[0]?.Value ?? 0) - this.friendPraisedPlayerIdList.length;
    if (left > 0 && showTip) windows.showTip(`剩余次数:${left}`);
    return left <= 0;
  }
  /** Returns 0 or more if the player can't send this friend a flower any more today, otherwise -1. */
  getFriendPraisePlayerIdIndex(id: string): number {
    return this.checkFriendPraiseTodayIsMax() ? 0 : this.friendPraisedPlayerIdList.indexOf(id);
  }

  get friendsIsCatch(): S2C_FriendIsCatch | null {
    return this.whoCatches.data;
  }
  getFriendIsCatchData(done?: ((data: S2C_FriendIsCatch) => void) | null): void {
    const held = this.friendsIsCatch;
    this.whoCatches.get((data) => {
      done?.(data);
      if (data !== held) ListenerMgr.inst.event(GameEventType.FriendCatchStateUpdate);
    });
  }
  /** Called on a new day. */
  resetFriendData(): void {
    gameData().helpPetData.resetHelpOfDay();
    for (const friend of this.friends) friend.SentFlowerStatus = friend.PendGetFlowerStatus = 0;
    this.friendPraisedPlayerIdList = [];
    ListenerMgr.inst.event(GameEventType.FriendDataReset);
  }

  /** Adds the players who aren't in the list yet, and returns them. */
  private add(list: Friends, infos: readonly FriendBaseInfo[], tell = true): FriendBaseInfo[] {
    const added: FriendBaseInfo[] = [];
    for (const info of infos) {
      if (find(this[list], info.PlayerId)) continue;
      this[list].push(info);
      added.push(info);
    }
    if (tell) ListenerMgr.inst.event(EVENTS[list]);
    return added;
  }
  private drop(list: Friends, { PlayerId }: Who): void {
    const at = this[list].findIndex((f) => f.PlayerId === PlayerId);
    if (at < 0) return;
    this[list].splice(at, 1);
    ListenerMgr.inst.event(EVENTS[list]);
  }
}

const find = <T extends Who>(list: readonly T[], id: string): T | null => list.find((f) => f.PlayerId === id) ?? null;
