import { S2C_KickCatchRoom, S2C_ReconnectCatchRoom, S2C_SyncPlayerMoveInCatchRoom, S2C_SyncUseCatchSkill } from '@proto';
import { GetCatchAuxiliarySkillTable } from '@/config/index.ts';
import { getMapCfg } from '@/config/queries/catching.ts';
import { CatchPlayerStatus, CatchRoomType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { pay } from '../../character/bag.ts';
import { CatchCode } from '../../catch/codes.ts';
import { bring } from '../../catch/company.ts';
import { entry, used } from '../../catch/entry.ts';
import { roomKinds } from '../../catch/kinds/index.ts';
import { openVisit } from '../../catch/kinds/excellence.ts';
import { furthestMap } from '../../catch/kinds/ordinary.ts';
import type { Room } from '../../catch/room.ts';
import { rooms } from '../../catch/rooms.ts';
import { catches, report, startThrow } from '../../catch/throws.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';

const mine = (me: Character) => rooms(me.world).of(me);
/** Maximum number of cells in one report of the player's movement. Clients send a report every second. */
const LONGEST_WALK = 40;

/** Enters the `wanted` room, or one of this map and type. If an error code is returned, the player keeps their current seat. */
function enter(me: Character, map: number, type: number, status: number, wanted?: Room) {
  const held = mine(me), kind = roomKinds[type], catches = status !== CatchPlayerStatus.围观;
  if (held && !held.seat.here && !held.seat.isAway) return CatchCode.seatKept;
  if (!kind || type === CatchRoomType.捉宠pk || !getMapCfg(map)) return ErrorCode.Err_Param;
  const refused = kind.refuses?.(me, map);
  if (refused !== undefined) return refused;
  const room = wanted ?? rooms(me.world).find(map, type);
  if (catches && room.isFull && !room.seats.get(me.id)?.catches) return kind.isOnly ? CatchCode.excellenceFull : CatchCode.full;
  const seat = room.sit(me, catches ? CatchPlayerStatus.捕捉 : CatchPlayerStatus.围观);
  if (held?.seat.here && held.room !== room) held.room.walkOut(held.seat);
  return entry(room, seat);
}

export const handlers: Handlers = {
  C2S_EnterCatchRoom: (me, { MapId, RoomType, PlayerStatus }) => enter(me, MapId, RoomType, PlayerStatus),
  C2S_FastIntoExcellenceRoom(me) {
    const map = openVisit(me);
    return map ? enter(me, map, CatchRoomType.超越来袭, CatchPlayerStatus.捕捉) : CatchCode.noExcellenceRoom;
  },
  C2S_EnterCatchRoomByFriendId(me, { FriendId, PlayerStatus }) {
    const friend = me.world.character(FriendId);
    if (!friend || friend === me) return CatchCode.noRoom;
    const there = mine(friend)?.room;
    if (there) return there.type === CatchRoomType.捉宠pk ? CatchCode.friendCompetes : enter(me, there.map, there.type, PlayerStatus, there);
    if (friend.isPlayer) return CatchCode.friendGone;
    // Bots that are shown as catching aren't really in a room: the player gets a room that they may enter, and the bot joins them there.
    const answer = enter(me, furthestMap(me), CatchRoomType.普通捕捉, PlayerStatus);
    if (typeof answer !== 'object') return answer;
    const { room, seat } = mine(me)!;
    bring(room, friend);
    // Built again, so that the response contains the friend too.
    return entry(room, seat);
  },
  C2S_LeaveCatchRoom(me) {
    const held = mine(me);
    held?.room.walkOut(held.seat);
  },
  C2S_ReconnectCatchRoom(me, { IsReconnect }) {
    const held = mine(me);
    if (!held) return CatchCode.noRoom;
    const { room, seat } = held, answer = { ...entry(room, seat), PlayerStatus: seat.status };
    if (IsReconnect) Object.assign(seat, { link: me.link, isAway: false });
    else room.walkOut(seat);
    return answer;
  },

  C2S_PlayerMoveInCatchRoom(me, { Track }) {
    const held = mine(me), last = Track.at(-1);
    if (!held?.seat.catches || !last || Track.length > LONGEST_WALK) return ErrorCode.Err_Param;
    const { strip } = held.room.field;
    if (Track.some(({ X }) => strip.scenePositionToColRow({ x: X / 10, y: 0, z: 1.5 }).x < 0)) return ErrorCode.Err_Param;
    held.seat.x = last.X / 10;
    held.room.tell(S2C_SyncPlayerMoveInCatchRoom.create({ PlayerId: me.id, Track }), held.seat);
  },
  C2S_StartCatchPet(me, request) {
    const held = mine(me);
    return held ? startThrow(held.room, held.seat, request) : CatchCode.noRoom;
  },
  C2S_CatchPet(me, request) {
    const held = mine(me);
    return held ? report(held.room, held.seat, request) : CatchCode.noRoom;
  },
  C2S_CatchPet_Master(me, { PetIndex }) {
    const held = mine(me), pet = held?.room.pets.get(PetIndex);
    if (!held?.seat.catches || !pet || pet.info.IsExcellencePet) return ErrorCode.Err_Param;
    const paid = pay(me, [[ItemId.大师球, 1]]);
    if (paid !== ErrorCode.Sucess) return paid;
    catches(held.room, held.seat, pet, ItemId.大师球);
    return { PetIndex, PetId: pet.info.PetId };
  },
  C2S_UseCatchSkill(me, { SkillId }) {
    const held = mine(me), row = GetCatchAuxiliarySkillTable().Get_auxSkillID(SkillId)?.[0], { now } = me.world;
    if (!held?.seat.catches || !row) return ErrorCode.Err_Param;
    if (now < (used(me)[SkillId] ?? 0) + 1000 * row.AuxSkillCD) return ErrorCode.Err_CD;
    used(me)[SkillId] = now;
    held.room.freeze(SkillId, 1000 * row.AuxSkillTimes);
    held.room.tell(S2C_SyncUseCatchSkill.create({ PlayerId: me.id, SkillId }));
  },
  C2S_GetCatchRoomChatHistory: () => ({}),
};

/** After a new login, offers the player their old seat if it is still reserved. */
export function load(me: Character): void {
  const held = mine(me);
  if (!held) return;
  const { room: { type: RoomType, kind, ends }, seat } = held;
  me.push(S2C_ReconnectCatchRoom.create({ RoomType, EndTime: kind.keepsSeats ? ends : Math.min(ends, seat.keptUntil(me.world.now)) }));
}
/** After a reconnect the client still shows its room. It is told to leave if the room has ended or the seat is gone. */
export function resume(me: Character): void {
  const held = mine(me);
  if (held) held.seat.link = me.link;
  else me.push(S2C_KickCatchRoom.create());
}
