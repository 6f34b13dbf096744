import { S2C_FirstWinList, S2C_WaitingRoom_Invite_Receive } from '@proto';
import { contestHours, contestMap, contestSetting } from '@/config/queries/modes/contest.ts';
import { getCatchEventFirstWin } from '@/config/queries/catching.ts';
import { ChatChannel, FirstWinType, RankPanelType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../../character/bag.ts';
import { CatchCode } from '../../catch/codes.ts';
import { rooms } from '../../catch/rooms.ts';
import { roomPlayer } from '../../catch/seat.ts';
import { dailyScore, FirstWin, firstWin, paySeason, setFirstWin, tellSeason, weekScore } from '../../catch/season.ts';
import { type WaitingRoom, waitingRooms } from '../../catch/waiting.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { neighbours, simpleInfo } from '../../people/people.ts';
import type { World } from '../../world.ts';
import { speak } from '../social/chat.ts';
import { globalScores } from '../arena/ranks.ts';

globalScores[RankPanelType.捕虫大会] = weekScore;
globalScores[RankPanelType.捕虫大会每日排行] = dailyScore;

/** Probability that an invited bot comes. */
const COMES = 0.8;
const MOST_INVITED = 50;
const RECRUIT_MS = 150_000;
/** Template of the chat message, which has a link to the waiting room. */
const INVITATION = { MessageConfigId: 1002, ChannelType: 2 };
const mine = (me: Character) => waitingRooms(me.world).of(me);

export function load(me: Character): void {
  // After a new login the client doesn't show the waiting room any more.
  mine(me)?.leave(me);
  paySeason(me.world);
  tellSeason(me);
  me.push(S2C_FirstWinList.create({ List: [firstWin(me)] }));
}
export function newDay(me: Character): void {
  paySeason(me.world);
  tellSeason(me);
  setFirstWin(me, FirstWin.none);
}

function isOpen(world: World): boolean {
  const time = new Date(world.now), second = 3600 * time.getHours() + 60 * time.getMinutes() + time.getSeconds();
  return contestSetting('openDay').includes(time.getDay() || 7) && contestHours().some(({ min, max }) => min <= second && second <= max);
}

function invite(room: WaitingRoom, from: Character, to: Character): void {
  const { world } = from;
  if (to.isPlayer) return to.link?.send(S2C_WaitingRoom_Invite_Receive.create({ InvitePlayer: simpleInfo(from), MapId: room.map, RoomId: room.id }));
  world.after(world.between(1500, 4000), () => {
    if (world.random() < COMES && waitingRooms(world).find(room.map, room.id)) room.join(to);
  });
}

/** Lets a bot open a waiting room and invite everybody through the chat. */
function recruit(world: World): void {
  const host = world.draw(neighbours(world));
  if (!host || !isOpen(world)) return;
  const room = waitingRooms(world).create(contestMap());
  room.join(host);
  speak(host, ChatChannel.recruit, String(room.id), INVITATION);
}
export function start(world: World): void {
  world.every(RECRUIT_MS, () => world.online.size && recruit(world));
}

export const handlers: Handlers = {
  C2S_EnterWaitingRoom(me, { MapId, RoomId }) {
    // The room's number is enough: requests that come from an invitation in the chat contain no map.
    if (!RoomId && MapId !== contestMap()) return ErrorCode.Err_Param;
    if (!isOpen(me.world)) return CatchCode.contestClosed;
    const all = waitingRooms(me.world), found = all.find(MapId, RoomId);
    if (RoomId && (!found || found.isCounting)) return CatchCode.contestBegun;
    if (found?.isFull && !found.members.includes(me)) return CatchCode.full;
    // The player has left a match that is still running. The seat there stays reserved, because its rewards are given at the end.
    if (rooms(me.world).keepsSeatOf(me)) return CatchCode.seatKept;
    const held = rooms(me.world).of(me);
    if (held) held.room.walkOut(held.seat);
    const room = found ?? all.create(MapId);
    if (mine(me) !== room) mine(me)?.leave(me);
    room.join(me);
    return { RoomId: room.id, MapId: room.map, MaxPlayerNum: room.places, PlayerList: room.members.map(roomPlayer) };
  },
  C2S_LeaveWaitingRoom: (me) => mine(me)?.leave(me),
  C2S_WaitingRoom_StartGame(me) {
    const room = mine(me);
    if (room?.members[0] !== me || !room.start()) return ErrorCode.Err_Param;
  },
  C2S_WaitingRoom_Invite(me, { PlayerId }) {
    const room = mine(me);
    if (!room) return CatchCode.noRoom;
    for (const id of new Set(PlayerId.slice(0, MOST_INVITED))) {
      const friend = me.world.character(id);
      if (friend && !room.members.includes(friend)) invite(room, me, friend);
    }
  },
  C2S_FirstWin_GetReward(me, { Type }) {
    const row = getCatchEventFirstWin();
    if (Type !== FirstWinType.捕虫大会 || firstWin(me).Status !== FirstWin.won || !row) return ErrorCode.Err_NoComplete;
    setFirstWin(me, FirstWin.claimed);
    return { RewardData: give(me, row.ItemID.map((id, i): Stack => [id, row.ItemCount[i]!])) };
  },
};

/** Players who enter a catch room leave the waiting room. */
export function after(me: Character): void {
  const room = mine(me);
  if (room && rooms(me.world).of(me)?.seat.here) room.leave(me);
}

export const commands: Commands = {
  /** Adds points to the player's score in the current match. */
  contestScore(me, points) {
    const held = rooms(me.world).of(me);
    if (held) held.seat.score += Number(points);
  },
  /** A bot invites the player to its waiting room. */
  contestInvite(me) {
    const host = me.world.pick(neighbours(me.world)), room = waitingRooms(me.world).create(contestMap());
    room.join(host);
    invite(room, host, me);
  },
  /** A bot opens a waiting room and invites everybody through the chat. */
  contestRecruit: (me) => recruit(me.world),
};
