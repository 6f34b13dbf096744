import { type FriendBaseInfo, S2C_AllFriendData, S2C_NotifyResetFriendData, S2C_SyncChangeFriendStatus, S2C_UpdateFriendOnlineStatus } from '@proto';
import { GetFriendConfigTable } from '@/config/index.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { CatchRoomType, FriendChange, FriendStatusFlag } from '@/data/enums.ts';
import { ItemId, PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give } from '../../character/bag.ts';
import { getRooms } from '../../catch/rooms.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { friendInfo, getBots } from '../../people/people.ts';
import { getTeamPower, getMainTeam } from '../../character/team.ts';
import type { World } from '../../world.ts';
import { setNumber } from '../../character/variables.ts';
import { getProfileRanks } from '../arena/ranks.ts';
import { progressGetters, count } from '../../character/tasks.ts';

const FRIEND_COIN = 9;
const RECEIVED_FLOWERS = PlayerVariableId.好友收花数量;
const STATUS_CHECK_MS = 5000;
/** Probability per day that a friend who is a bot sends the player a flower. */
const FLOWER_CHANCE = 0.6;
const FLOWER_DELAY_MS = 1000;

interface SocialState {
  friends: string[];
  /** `asked`: players who have asked this one to be friends; `applied`: players whom this one has asked. */
  asked: string[];
  applied: string[];
  blocked: string[];
  /** Key: friend's id. Number of flowers that the two have sent each other. */
  hearts?: Record<string, number>;
  /** Guid of the pet that friends can borrow. */
  lent: string;
}

export function getSocialState(me: Character): SocialState {
  return me.getSaved('friends', () => {
    const known = me.isPlayer ? getBots(me.world).map((n) => n.id) : [];
    return { friends: known.slice(2, 8), asked: known.slice(8, 9), applied: [], blocked: [], lent: '' };
  });
}
/**
 * Ids of other players, for today. `sent`: the player has sent them a flower; `waiting`: they have sent a flower, which the player hasn't collected yet;
 * `taken`: the player has collected their flower; `praised`: the player has praised them.
 */
export const getFlowerState = (me: Character) => me.getSavedToday('kindness', () => ({ sent: [] as string[], waiting: [] as string[], taken: [] as string[], praised: [] as string[] }));

progressGetters[TaskConditionType.好友人数达到x人] = (me) => getSocialState(me).friends.length;

const getFriendSetting = (key: string): number => GetFriendConfigTable().Get_key(key)?.[0]?.Value ?? 0;
const without = (list: string[], id: string): string[] => list.filter((one) => one !== id);
const getFriendInfos = (world: World, ids: readonly string[]): FriendBaseInfo[] => ids.flatMap((id) => world.character(id) ?? []).map(friendInfo);

function getFriends(me: Character): FriendBaseInfo[] {
  const { friends: ids, hearts = {} } = getSocialState(me), { sent, waiting, taken } = getFlowerState(me);
  return getFriendInfos(me.world, ids).map((info) => {
    const got = taken.includes(info.PlayerId) ? 2 : 0;
    return { ...info, Friendly: hearts[info.PlayerId] ?? 0, SentFlowerStatus: sent.includes(info.PlayerId) ? 1 : 0, PendGetFlowerStatus: waiting.includes(info.PlayerId) ? 1 : got };
  });
}

function sendFriendChange(who: Character, flag: number, about: Character): void {
  // For a friend, also sends the hearts and today's flowers.
  const known = getFriends(who).find(({ PlayerId }) => PlayerId === about.id);
  who.push(S2C_SyncChangeFriendStatus.create({ Flag: flag, FriendBaseInfo: known ?? friendInfo(about) }));
}

export function load(me: Character): void {
  const { asked, applied, blocked } = getSocialState(me), FriendList = getFriends(me);
  sentFriends.set(me, byId(FriendList));
  const data: Partial<S2C_AllFriendData> = {
    FriendList,
    FriendApplyList: getFriendInfos(me.world, asked),
    FriendBlackList: getFriendInfos(me.world, blocked),
    FriendAppliedList: getFriendInfos(me.world, applied),
    PraisedPlayerIdList: getFlowerState(me).praised,
  };
  me.push(S2C_AllFriendData.create(data));
}
/** Sends everything again: if a new day began during the disconnect, the client has also reset what arrived after midnight. */
export const resume = load;

/** Friends' data as it was last sent to each player. */
const sentFriends = new WeakMap<Character, Map<string, FriendBaseInfo>>();
const byId = (list: readonly FriendBaseInfo[]) => new Map(list.map((friend) => [friend.PlayerId, friend]));
const getLookKey = (f?: FriendBaseInfo): string => [f?.PlayerName, f?.PlayerIcon, f?.HeadBorderId, f?.PlayerLevel, f?.VipLevel, f?.Camp].join();

/** Notifies players when friends come or go, or change their name, looks or level. Short disconnects between two checks aren't noticed. */
export function start(world: World): void {
  world.every(STATUS_CHECK_MS, () => {
    for (const me of world.online.values()) {
      const list = getFriends(me), before = sentFriends.get(me);
      sentFriends.set(me, byId(list));
      if (!before) continue;
      const FriendList = list.filter(({ PlayerId, IsOnline }) => before.get(PlayerId)?.IsOnline !== IsOnline);
      if (list.some((friend) => getLookKey(before.get(friend.PlayerId)) !== getLookKey(friend))) load(me);
      else if (FriendList.length) me.push(S2C_UpdateFriendOnlineStatus.create({ FriendList }));
    }
  });
}

function sendFlower(from: Character, to: Character): void {
  const { waiting } = getFlowerState(to);
  if (!waiting.includes(from.id)) waiting.push(from.id);
  for (const [one, other] of [[from, to], [to, from]] as const) {
    const hearts = (getSocialState(one).hearts ??= {});
    hearts[other.id] = (hearts[other.id] ?? 0) + 1;
  }
  sendFriendChange(to, FriendChange.flower, from);
}

export function newDay(me: Character): void {
  const { world } = me;
  me.push(S2C_NotifyResetFriendData.create());
  const senders = getSocialState(me).friends.flatMap((id) => world.character(id) ?? []).filter((who) => !who.isPlayer && world.random() < FLOWER_CHANCE);
  // Sent a moment later, because at a login the client doesn't have its friends yet.
  world.after(FLOWER_DELAY_MS, () => senders.forEach((who) => sendFlower(who, me)));
  ensureEqualFriend(me);
}
/** If all friends are much weaker than the player, a bot of similar strength asks to be friends, so that the player can borrow a useful pet. */
function ensureEqualFriend(me: Character): void {
  const { friends, asked, blocked } = getSocialState(me), { world } = me, known = [...friends, ...asked].flatMap((id) => world.character(id) ?? []), isStrongEnough = (who: Character) => getTeamPower(who) * 2 > getTeamPower(me);
  if (known.some(isStrongEnough)) return;
  const [stranger] = getBots(world).filter((who) => isStrongEnough(who) && !blocked.includes(who.id)).sort((a, b) => getTeamPower(a) - getTeamPower(b));
  if (stranger) sendRequest(stranger, me);
}

function acceptRequest(me: Character, other: Character): number {
  const mine = getSocialState(me), theirs = getSocialState(other);
  // If both have asked each other, the other player may have accepted first.
  if (mine.friends.includes(other.id)) return ErrorCode.Sucess;
  if (!mine.asked.includes(other.id)) return ErrorCode.Err_Param;
  const most = getFriendSetting('friendListLimited');
  if (mine.friends.length >= most) return ErrorCode.Err_Friends_Full;
  if (theirs.friends.length >= most) return ErrorCode.Err_Friends_Theirs_Full;
  removeRequest(me, other);
  removeRequest(other, me);
  mine.friends.push(other.id);
  theirs.friends.push(me.id);
  sendFriendChange(other, FriendChange.friend, me);
  sendFriendChange(me, FriendChange.friend, other);
  return ErrorCode.Sucess;
}

/** Removes the request of `other`, who may then ask again. */
function removeRequest(me: Character, other: Character): void {
  const [mine, theirs] = [getSocialState(me), getSocialState(other)];
  mine.asked = without(mine.asked, other.id);
  theirs.applied = without(theirs.applied, me.id);
}

/** Refuses a request, and shows the player who has asked that they may ask again. */
function refuse(me: Character, other: Character): void {
  const isWaiting = getSocialState(other).applied.includes(me.id);
  removeRequest(me, other);
  if (isWaiting) load(other);
}

/** Asks another player to be friends. Bots accept after a moment. */
function sendRequest(me: Character, other: Character): number {
  const mine = getSocialState(me);
  if (other === me || mine.friends.includes(other.id) || mine.applied.includes(other.id)) return ErrorCode.Err_Param;
  // Asking a blocked player unblocks them.
  mine.blocked = without(mine.blocked, other.id);
  const theirs = getSocialState(other);
  if (theirs.blocked.includes(me.id)) return ErrorCode.Sucess;
  mine.applied.push(other.id);
  count(me, TaskConditionType.发起x次好友申请);
  if (!theirs.asked.includes(me.id)) theirs.asked.push(me.id);
  sendFriendChange(other, FriendChange.applied, me);
  if (!other.isPlayer) {
    me.world.after(3000, () => {
      acceptRequest(other, me);
      me.world.store.scheduleSave();
    });
  }
  return ErrorCode.Sucess;
}

function endFriendship(me: Character, other: Character): void {
  const [mine, theirs] = [getSocialState(me), getSocialState(other)];
  mine.friends = without(mine.friends, other.id);
  theirs.friends = without(theirs.friends, me.id);
  sendFriendChange(other, FriendChange.removed, me);
}

/** Ids of the friends that a request is about: all of them, or the one with this id. */
const getTargetFriends = (me: Character, id: string, all: boolean): string[] => getSocialState(me).friends.filter((friend) => all || friend === id);

export const handlers: Handlers = {
  C2S_ChangeFriendStatus(me, { PlayerId, Flag: flag }) {
    const other = me.world.character(PlayerId);
    if (!other || other === me) return ErrorCode.Err_NoPlayer;
    const mine = getSocialState(me);
    if (flag === FriendStatusFlag.Apply) return sendRequest(me, other);
    if (flag === FriendStatusFlag.Accept) return acceptRequest(me, other);
    if (flag === FriendStatusFlag.Delete) return endFriendship(me, other);
    if (flag === FriendStatusFlag.Unblock) return void (mine.blocked = without(mine.blocked, other.id));
    refuse(me, other);
    if (flag !== FriendStatusFlag.Block || mine.blocked.includes(other.id)) return;
    // Also withdraws the player's own request: if the blocked player accepted it later, the two would become friends.
    removeRequest(other, me);
    if (mine.friends.includes(other.id)) endFriendship(me, other);
    mine.blocked.push(other.id);
  },
  C2S_ChangeAllApplyFriendStatus(me, { Flag: refused }) {
    const asking = getSocialState(me).asked.flatMap((id) => me.world.character(id) ?? []);
    if (refused) return asking.forEach((other) => refuse(me, other));
    // Requests that can't be accepted stay, and the response is their error code. `acceptRequest` has already sent the player each new friend.
    const failed = asking.map((other) => acceptRequest(me, other)).find((code) => code !== ErrorCode.Sucess);
    return failed ?? { FriendList: asking.map(friendInfo) };
  },
  C2S_FindPlayer(me, { ShowIdName }) {
    const found = Object.values(me.world.state.characters).filter(({ player: p }) => p.Id !== me.id && (p.ShowId === ShowIdName || p.Name === ShowIdName));
    return { FriendBaseInfo: getFriendInfos(me.world, found.map((c) => c.player.Id)) };
  },
  C2S_CheckPlayerInfo(me, { PlayerId }) {
    const other = me.world.character(PlayerId);
    if (!other) return ErrorCode.Err_NoPlayer;
    const { MapImage: PlayerMapImage, PraiseCount, MaxFight } = other.player;
    return { BaseInfo: friendInfo(other), Info: { ...getProfileRanks(other), PlayerMapImage, PraiseCount, MaxFight: Math.max(MaxFight, getTeamPower(other)), PetList: getMainTeam(other) } };
  },

  C2S_SendFlower(me, { PlayerId, IsAll }) {
    const mine = getFlowerState(me);
    const ids = getTargetFriends(me, PlayerId, IsAll).filter((id) => !mine.sent.includes(id));
    if (!ids.length) return ErrorCode.Err_Max_Time;
    mine.sent.push(...ids);
    for (const friend of ids.flatMap((id) => me.world.character(id) ?? [])) sendFlower(me, friend);
    count(me, TaskConditionType.向好友送花10次, ids.length);
    return { FriendList: ids };
  },
  C2S_GetFlower(me, { PlayerId, IsAll }) {
    const mine = getFlowerState(me);
    const ids = getTargetFriends(me, PlayerId, IsAll).filter((id) => mine.waiting.includes(id)).slice(0, Math.max(0, getFriendSetting('receivedFlowerPerDay') - mine.taken.length));
    if (!ids.length) return ErrorCode.Err_Max_Time;
    mine.waiting = mine.waiting.filter((id) => !ids.includes(id));
    mine.taken.push(...ids);
    give(me, [[FRIEND_COIN, 10 * ids.length]]);
    setNumber(me, RECEIVED_FLOWERS, (me.state.numbers[RECEIVED_FLOWERS] ?? 0) + ids.length);
    count(me, TaskConditionType.收好友花x次, ids.length);
    return { FriendList: ids };
  },
  C2S_PraisePlayer(me, { PlayerId }) {
    const other = me.world.character(PlayerId);
    const { praised } = getFlowerState(me);
    if (!other || other === me || praised.includes(PlayerId) || praised.length >= getFriendSetting('favourTimesPerDay')) return ErrorCode.Err_Max_Time;
    praised.push(PlayerId);
    other.player.PraiseCount++;
    return { RewardList: give(me, [[getFriendSetting('praiseRewardId') || ItemId.金币, getFriendSetting('praiseRewardCount')]])[0] };
  },

  C2S_FriendIsCatch(me) {
    // Every third bot among the friends who are online is shown as catching, some of them in the contest.
    const FriendCatchInfoList = getFriends(me).filter(({ IsOnline }) => IsOnline).flatMap(({ PlayerId }, i) => {
      const who = me.world.character(PlayerId)!, seen = getRooms(me.world).findSeat(who);
      const isOut = !who.isPlayer && Number(PlayerId) % 3 === 0;
      return seen || isOut ? { PlayerId, RoomType: seen?.room.type ?? (i % 2) * CatchRoomType.捉宠pk } : [];
    });
    return { FriendCatchInfoList };
  },
};

export const commands: Commands = {
  /** A bot, or the online player of that name, asks to be the player's friend. */
  friendRequest(me, name) {
    const mine = getSocialState(me), people = name ? [...me.world.online.values()].filter((who) => who.player.Name === name) : getBots(me.world);
    const stranger = people.find((n) => !mine.friends.includes(n.id) && !mine.asked.includes(n.id));
    if (stranger) sendRequest(stranger, me);
  },
};
