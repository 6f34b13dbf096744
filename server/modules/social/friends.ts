import { type FriendBaseInfo, S2C_AllFriendData, S2C_NotifyResetFriendData, S2C_SyncChangeFriendStatus, S2C_UpdateFriendOnlineStatus } from '@proto';
import { GetFriendConfigTable } from '@/config/index.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { CatchRoomType, FriendNews, FriendStatusFlag } from '@/data/enums.ts';
import { ItemId, PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give } from '../../character/bag.ts';
import { rooms } from '../../catch/rooms.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { friendInfo, neighbours } from '../../people/people.ts';
import { fight, team } from '../../character/team.ts';
import type { World } from '../../world.ts';
import { setNumber } from '../../character/variables.ts';
import { record } from '../arena/ranks.ts';
import { conditions, count } from '../../character/tasks.ts';

const FRIEND_COIN = 9;
const RECEIVED = PlayerVariableId.好友收花数量;
const ONLINE_MS = 5000;
/** Probability that a friend who is a bot sends a flower in the morning. */
const KIND = 0.6;
const MORNING_MS = 1000;

interface Ties {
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

export function ties(me: Character): Ties {
  return me.part('friends', () => {
    const known = me.isPlayer ? neighbours(me.world).map((n) => n.id) : [];
    return { friends: known.slice(2, 8), asked: known.slice(8, 9), applied: [], blocked: [], lent: '' };
  });
}
/** Today's player ids. `sent`: received a flower; `waiting`: sent one that isn't collected yet; `taken`: sent one that is; `praised`: were praised. */
export const kindness = (me: Character) => me.today('kindness', () => ({ sent: [] as string[], waiting: [] as string[], taken: [] as string[], praised: [] as string[] }));

conditions[TaskConditionType.好友人数达到x人] = (me) => ties(me).friends.length;

const limit = (key: string): number => GetFriendConfigTable().Get_key(key)?.[0]?.Value ?? 0;
const without = (list: string[], id: string): string[] => list.filter((one) => one !== id);
const infos = (world: World, ids: readonly string[]): FriendBaseInfo[] => ids.flatMap((id) => world.character(id) ?? []).map(friendInfo);

function friends(me: Character): FriendBaseInfo[] {
  const { friends: ids, hearts = {} } = ties(me), { sent, waiting, taken } = kindness(me);
  return infos(me.world, ids).map((info) => {
    const got = taken.includes(info.PlayerId) ? 2 : 0;
    return { ...info, Friendly: hearts[info.PlayerId] ?? 0, SentFlowerStatus: sent.includes(info.PlayerId) ? 1 : 0, PendGetFlowerStatus: waiting.includes(info.PlayerId) ? 1 : got };
  });
}

function tell(who: Character, flag: number, about: Character): void {
  // For a friend, also sends the hearts and today's flowers.
  const known = friends(who).find(({ PlayerId }) => PlayerId === about.id);
  who.push(S2C_SyncChangeFriendStatus.create({ Flag: flag, FriendBaseInfo: known ?? friendInfo(about) }));
}

export function load(me: Character): void {
  const { asked, applied, blocked } = ties(me), FriendList = friends(me);
  heard.set(me, byId(FriendList));
  const data: Partial<S2C_AllFriendData> = {
    FriendList,
    FriendApplyList: infos(me.world, asked),
    FriendBlackList: infos(me.world, blocked),
    FriendAppliedList: infos(me.world, applied),
    PraisedPlayerIdList: kindness(me).praised,
  };
  me.push(S2C_AllFriendData.create(data));
}
/** Sends everything again: if a new day began during the disconnect, the client has also reset what arrived after midnight. */
export const resume = load;

/** Friends' data as it was last sent to each player. */
const heard = new WeakMap<Character, Map<string, FriendBaseInfo>>();
const byId = (list: readonly FriendBaseInfo[]) => new Map(list.map((friend) => [friend.PlayerId, friend]));
const looks = (f?: FriendBaseInfo): string => [f?.PlayerName, f?.PlayerIcon, f?.HeadBorderId, f?.PlayerLevel, f?.VipLevel, f?.Camp].join();

/** Notifies players when friends come or go, or change their name, looks or level. Short disconnects between two checks aren't noticed. */
export function start(world: World): void {
  world.every(ONLINE_MS, () => {
    for (const me of world.online.values()) {
      const list = friends(me), before = heard.get(me);
      heard.set(me, byId(list));
      if (!before) continue;
      const FriendList = list.filter(({ PlayerId, IsOnline }) => before.get(PlayerId)?.IsOnline !== IsOnline);
      if (list.some((friend) => looks(before.get(friend.PlayerId)) !== looks(friend))) load(me);
      else if (FriendList.length) me.push(S2C_UpdateFriendOnlineStatus.create({ FriendList }));
    }
  });
}

function sendFlower(from: Character, to: Character): void {
  const { waiting } = kindness(to);
  if (!waiting.includes(from.id)) waiting.push(from.id);
  for (const [one, other] of [[from, to], [to, from]] as const) {
    const hearts = (ties(one).hearts ??= {});
    hearts[other.id] = (hearts[other.id] ?? 0) + 1;
  }
  tell(to, FriendNews.flower, from);
}

export function newDay(me: Character): void {
  const { world } = me;
  me.push(S2C_NotifyResetFriendData.create());
  const senders = ties(me).friends.flatMap((id) => world.character(id) ?? []).filter((who) => !who.isPlayer && world.random() < KIND);
  // Sent a moment later, because at a login the client doesn't have its friends yet.
  world.after(MORNING_MS, () => senders.forEach((who) => sendFlower(who, me)));
  meetEqual(me);
}
/** If all friends are much weaker than the player, a bot of similar strength asks to be friends, so that the player can borrow a useful pet. */
function meetEqual(me: Character): void {
  const { friends, asked, blocked } = ties(me), { world } = me, known = [...friends, ...asked].flatMap((id) => world.character(id) ?? []), isEqual = (who: Character) => fight(who) * 2 > fight(me);
  if (known.some(isEqual)) return;
  const [stranger] = neighbours(world).filter((who) => isEqual(who) && !blocked.includes(who.id)).sort((a, b) => fight(a) - fight(b));
  if (stranger) apply(stranger, me);
}

function join(me: Character, other: Character): number {
  const mine = ties(me), theirs = ties(other);
  // Both had asked each other, and the other player has accepted first.
  if (mine.friends.includes(other.id)) return ErrorCode.Sucess;
  if (!mine.asked.includes(other.id)) return ErrorCode.Err_Param;
  const most = limit('friendListLimited');
  if (mine.friends.length >= most) return ErrorCode.Err_Friends_Full;
  if (theirs.friends.length >= most) return ErrorCode.Err_Friends_Theirs_Full;
  settle(me, other);
  settle(other, me);
  mine.friends.push(other.id);
  theirs.friends.push(me.id);
  tell(other, FriendNews.friend, me);
  tell(me, FriendNews.friend, other);
  return ErrorCode.Sucess;
}

/** Removes the request of `other`, who may then ask again. */
function settle(me: Character, other: Character): void {
  const [mine, theirs] = [ties(me), ties(other)];
  mine.asked = without(mine.asked, other.id);
  theirs.applied = without(theirs.applied, me.id);
}

/** Refuses a request, and shows the player who has asked that they may ask again. */
function refuse(me: Character, other: Character): void {
  const isWaiting = ties(other).applied.includes(me.id);
  settle(me, other);
  if (isWaiting) load(other);
}

/** Asks another player to be friends. Bots accept after a moment. */
function apply(me: Character, other: Character): number {
  const mine = ties(me);
  if (other === me || mine.friends.includes(other.id) || mine.applied.includes(other.id)) return ErrorCode.Err_Param;
  // Asking a blocked player unblocks them.
  mine.blocked = without(mine.blocked, other.id);
  const theirs = ties(other);
  if (theirs.blocked.includes(me.id)) return ErrorCode.Sucess;
  mine.applied.push(other.id);
  count(me, TaskConditionType.发起x次好友申请);
  if (!theirs.asked.includes(me.id)) theirs.asked.push(me.id);
  tell(other, FriendNews.applied, me);
  if (!other.isPlayer) {
    me.world.after(3000, () => {
      join(other, me);
      me.world.store.changed();
    });
  }
  return ErrorCode.Sucess;
}

function part(me: Character, other: Character): void {
  const [mine, theirs] = [ties(me), ties(other)];
  mine.friends = without(mine.friends, other.id);
  theirs.friends = without(theirs.friends, me.id);
  tell(other, FriendNews.removed, me);
}

/** Ids of the friends that a request is about: all of them, or the one with this id. */
const reached = (me: Character, id: string, all: boolean): string[] => ties(me).friends.filter((friend) => all || friend === id);

export const handlers: Handlers = {
  C2S_ChangeFriendStatus(me, { PlayerId, Flag: flag }) {
    const other = me.world.character(PlayerId);
    if (!other || other === me) return ErrorCode.Err_NoPlayer;
    const mine = ties(me);
    if (flag === FriendStatusFlag.Apply) return apply(me, other);
    if (flag === FriendStatusFlag.Accept) return join(me, other);
    if (flag === FriendStatusFlag.Delete) return part(me, other);
    if (flag === FriendStatusFlag.Unblock) return void (mine.blocked = without(mine.blocked, other.id));
    refuse(me, other);
    if (flag !== FriendStatusFlag.Block || mine.blocked.includes(other.id)) return;
    // The player's own request goes too, or a late yes would make friends of them.
    settle(other, me);
    if (mine.friends.includes(other.id)) part(me, other);
    mine.blocked.push(other.id);
  },
  C2S_ChangeAllApplyFriendStatus(me, { Flag: refused }) {
    const asking = ties(me).asked.flatMap((id) => me.world.character(id) ?? []);
    if (refused) return asking.forEach((other) => refuse(me, other));
    // Requests that can't be accepted stay, and the player learns why. `join` has already sent them each new friend.
    const failed = asking.map((other) => join(me, other)).find((code) => code !== ErrorCode.Sucess);
    return failed ?? { FriendList: asking.map(friendInfo) };
  },
  C2S_FindPlayer(me, { ShowIdName }) {
    const found = Object.values(me.world.state.characters).filter(({ player: p }) => p.Id !== me.id && (p.ShowId === ShowIdName || p.Name === ShowIdName));
    return { FriendBaseInfo: infos(me.world, found.map((c) => c.player.Id)) };
  },
  C2S_CheckPlayerInfo(me, { PlayerId }) {
    const other = me.world.character(PlayerId);
    if (!other) return ErrorCode.Err_NoPlayer;
    const { MapImage: PlayerMapImage, PraiseCount, MaxFight } = other.player;
    return { BaseInfo: friendInfo(other), Info: { ...record(other), PlayerMapImage, PraiseCount, MaxFight: Math.max(MaxFight, fight(other)), PetList: team(other) } };
  },

  C2S_SendFlower(me, { PlayerId, IsAll }) {
    const mine = kindness(me);
    const ids = reached(me, PlayerId, IsAll).filter((id) => !mine.sent.includes(id));
    if (!ids.length) return ErrorCode.Err_Max_Time;
    mine.sent.push(...ids);
    for (const friend of ids.flatMap((id) => me.world.character(id) ?? [])) sendFlower(me, friend);
    count(me, TaskConditionType.向好友送花10次, ids.length);
    return { FriendList: ids };
  },
  C2S_GetFlower(me, { PlayerId, IsAll }) {
    const mine = kindness(me);
    const ids = reached(me, PlayerId, IsAll).filter((id) => mine.waiting.includes(id)).slice(0, Math.max(0, limit('receivedFlowerPerDay') - mine.taken.length));
    if (!ids.length) return ErrorCode.Err_Max_Time;
    mine.waiting = mine.waiting.filter((id) => !ids.includes(id));
    mine.taken.push(...ids);
    give(me, [[FRIEND_COIN, 10 * ids.length]]);
    setNumber(me, RECEIVED, (me.state.numbers[RECEIVED] ?? 0) + ids.length);
    count(me, TaskConditionType.收好友花x次, ids.length);
    return { FriendList: ids };
  },
  C2S_PraisePlayer(me, { PlayerId }) {
    const other = me.world.character(PlayerId);
    const { praised } = kindness(me);
    if (!other || other === me || praised.includes(PlayerId) || praised.length >= limit('favourTimesPerDay')) return ErrorCode.Err_Max_Time;
    praised.push(PlayerId);
    other.player.PraiseCount++;
    return { RewardList: give(me, [[limit('praiseRewardId') || ItemId.金币, limit('praiseRewardCount')]])[0] };
  },

  C2S_FriendIsCatch(me) {
    // Every third bot among the friends who are online is shown as catching, some of them in the contest.
    const FriendCatchInfoList = friends(me).filter(({ IsOnline }) => IsOnline).flatMap(({ PlayerId }, i) => {
      const who = me.world.character(PlayerId)!, seen = rooms(me.world).of(who);
      const isOut = !who.isPlayer && Number(PlayerId) % 3 === 0;
      return seen || isOut ? { PlayerId, RoomType: seen?.room.type ?? (i % 2) * CatchRoomType.捉宠pk } : [];
    });
    return { FriendCatchInfoList };
  },
};

export const commands: Commands = {
  /** A bot, or the online player of that name, asks to be the player's friend. */
  friendRequest(me, name) {
    const mine = ties(me), people = name ? [...me.world.online.values()].filter((who) => who.player.Name === name) : neighbours(me.world);
    const stranger = people.find((n) => !mine.friends.includes(n.id) && !mine.asked.includes(n.id));
    if (stranger) apply(stranger, me);
  },
};
