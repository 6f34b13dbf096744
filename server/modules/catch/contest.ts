import { S2C_FirstWinList, S2C_WaitingRoom_Invite_Receive } from '@proto';
import { getContestMapId, isContestOpenAt } from '@/config/queries/modes/contest.ts';
import { getCatchEventFirstWin } from '@/config/queries/catching.ts';
import { ChatChannel, ChatInviteType, FirstWinType, RankPanelType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../../character/bag.ts';
import { CatchErrorCode } from '../../catch/codes.ts';
import { getRooms } from '../../catch/rooms.ts';
import { toRoomPlayer } from '../../catch/seat.ts';
import { getDailyScore, FirstWin, getFirstWin, sendSeasonRewards, setFirstWin, sendSeason, getWeekScore } from '../../catch/season.ts';
import { type WaitingRoom, getWaitingRooms } from '../../catch/waiting-room.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { getBots, simpleInfo } from '../../people/people.ts';
import type { World } from '../../world.ts';
import { speak } from '../social/chat.ts';
import { globalScoreGetters } from '../arena/ranks.ts';

globalScoreGetters[RankPanelType.捕虫大会] = getWeekScore;
globalScoreGetters[RankPanelType.捕虫大会每日排行] = getDailyScore;

/** Probability that an invited bot comes. */
const JOIN_CHANCE = 0.8;
const MAX_INVITATIONS = 50;
const RECRUIT_INTERVAL_MS = 150_000;
/** Template of the chat message, which has a link to the waiting room. */
const INVITATION_MESSAGE = { MessageConfigId: 1002, ChannelType: ChatInviteType.捕虫大赛 };
const getWaitingRoom = (me: Character) => getWaitingRooms(me.world).findByMember(me);

export function load(me: Character): void {
  // After a new login the client doesn't show the waiting room any more.
  getWaitingRoom(me)?.leave(me);
  sendSeason(me);
  me.push(S2C_FirstWinList.create({ List: [getFirstWin(me)] }));
}
export function newDay(me: Character): void {
  sendSeasonRewards(me.world);
  sendSeason(me);
  setFirstWin(me, FirstWin.none);
}

/** The contest never opens in the review edition, which the app stores' reviewers see: its city has no house for it. */
function isOpen(world: World): boolean {
  if (world.state.review) return false;
  const now = new Date(world.now);
  return isContestOpenAt({ day: now.getDay() || 7, hour: now.getHours(), min: now.getMinutes(), sec: now.getSeconds() });
}

function invite(room: WaitingRoom, from: Character, to: Character): void {
  const { world } = from;
  if (to.isPlayer) return to.link?.send(S2C_WaitingRoom_Invite_Receive.create({ InvitePlayer: simpleInfo(from), MapId: room.map, RoomId: room.id }));
  world.after(world.randomBetween(1500, 4000), () => {
    if (world.random() < JOIN_CHANCE && getWaitingRooms(world).find(room.map, room.id)) room.join(to);
  });
}

/** Lets a bot open a waiting room and invite everybody through the chat. */
function recruit(world: World): void {
  const host = world.draw(getBots(world));
  if (!host || !isOpen(world)) return;
  const room = getWaitingRooms(world).create(getContestMapId());
  room.join(host);
  speak(host, ChatChannel.recruit, String(room.id), INVITATION_MESSAGE);
}
export function start(world: World): void {
  world.every(RECRUIT_INTERVAL_MS, () => world.online.size && recruit(world));
}

export const handlers: Handlers = {
  C2S_EnterWaitingRoom(me, { MapId, RoomId }) {
    // Requests that come from an invitation in the chat contain only the number of the room, not the map.
    if (!RoomId && MapId !== getContestMapId()) return ErrorCode.Err_Param;
    if (!isOpen(me.world)) return CatchErrorCode.contestClosed;
    const all = getWaitingRooms(me.world), found = all.find(MapId, RoomId);
    if (RoomId && (!found || found.isCountingDown)) return CatchErrorCode.contestBegun;
    if (found?.isFull && !found.members.includes(me)) return CatchErrorCode.full;
    // If the player has left a match that is still running, their seat there stays reserved, because its rewards are given at the end.
    if (getRooms(me.world).keepsSeatOf(me)) return CatchErrorCode.seatKept;
    const place = getRooms(me.world).findSeat(me);
    if (place) place.room.walkOut(place.seat);
    const room = found ?? all.create(MapId);
    if (getWaitingRoom(me) !== room) getWaitingRoom(me)?.leave(me);
    room.join(me);
    return { RoomId: room.id, MapId: room.map, MaxPlayerNum: room.capacity, PlayerList: room.members.map(toRoomPlayer) };
  },
  C2S_LeaveWaitingRoom: (me) => getWaitingRoom(me)?.leave(me),
  C2S_WaitingRoom_StartGame(me) {
    const room = getWaitingRoom(me);
    if (room?.members[0] !== me || !room.start()) return ErrorCode.Err_Param;
  },
  C2S_WaitingRoom_Invite(me, { PlayerId }) {
    const room = getWaitingRoom(me);
    if (!room) return CatchErrorCode.noRoom;
    for (const id of new Set(PlayerId.slice(0, MAX_INVITATIONS))) {
      const friend = me.world.character(id);
      if (friend && !room.members.includes(friend)) invite(room, me, friend);
    }
  },
  C2S_FirstWin_GetReward(me, { Type }) {
    const row = getCatchEventFirstWin();
    if (Type !== FirstWinType.捕虫大会 || getFirstWin(me).Status !== FirstWin.won || !row) return ErrorCode.Err_NoComplete;
    setFirstWin(me, FirstWin.claimed);
    return { RewardData: give(me, row.ItemID.map((id, i): Stack => [id, row.ItemCount[i]!])) };
  },
};

/** Players who enter a catch room leave the waiting room. */
export function afterRequest(me: Character): void {
  const room = getWaitingRoom(me);
  if (room && getRooms(me.world).findSeat(me)?.seat.isPresent) room.leave(me);
}

export const commands: Commands = {
  /** Adds points to the player's score in the current match. */
  contestScore(me, points) {
    const place = getRooms(me.world).findSeat(me);
    if (place) place.seat.score += Number(points);
  },
  /** A bot invites the player to its waiting room. */
  contestInvite(me) {
    const host = me.world.pick(getBots(me.world)), room = getWaitingRooms(me.world).create(getContestMapId());
    room.join(host);
    invite(room, host, me);
  },
  /** A bot opens a waiting room and invites everybody through the chat. */
  contestRecruit: (me) => recruit(me.world),
};
