import { S2C_KickCatchRoom, S2C_ReconnectCatchRoom, S2C_SyncPlayerMoveInCatchRoom, S2C_SyncUseCatchSkill } from '@proto';
import { GetCatchAuxiliarySkillTable } from '@/config/index.ts';
import { getMapCfg } from '@/config/queries/catching.ts';
import { CatchPlayerStatus, CatchRoomType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { addBot } from '../../catch/bots.ts';
import { pay } from '../../character/bag.ts';
import { CatchErrorCode } from '../../catch/codes.ts';
import { getEntryData, getSkillUseTimes } from '../../catch/entry.ts';
import { roomKinds } from '../../catch/kinds/index.ts';
import { findVisitedMap } from '../../catch/kinds/excellence.ts';
import { getFurthestMap } from '../../catch/kinds/ordinary.ts';
import type { Room } from '../../catch/room.ts';
import { getRooms } from '../../catch/rooms.ts';
import { catchPet, handleHit, startThrow } from '../../catch/throws.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';

const findOwnSeat = (me: Character) => getRooms(me.world).findSeat(me);
/** Maximum number of cells in one report of the player's movement. Clients send a report every second. */
const MAX_WALK_CELLS = 40;

/** Enters the `wanted` room, or one of this map and type. If an error code is returned, the player keeps their current seat. */
function enter(me: Character, map: number, type: number, status: number, wanted?: Room) {
  const place = findOwnSeat(me), kind = roomKinds[type], isCatching = status !== CatchPlayerStatus.围观;
  if (place && !place.seat.isPresent && !place.seat.isAway) return CatchErrorCode.seatKept;
  if (!kind || type === CatchRoomType.捉宠pk || !getMapCfg(map)) return ErrorCode.Err_Param;
  const refused = kind.getEntryError?.(me, map);
  if (refused !== undefined) return refused;
  const room = wanted ?? getRooms(me.world).findOrCreate(map, type);
  if (isCatching && room.isFull && !room.seats.get(me.id)?.isCatching) return kind.isOnly ? CatchErrorCode.excellenceFull : CatchErrorCode.full;
  const seat = room.sit(me, isCatching ? CatchPlayerStatus.捕捉 : CatchPlayerStatus.围观);
  if (place?.seat.isPresent && place.room !== room) place.room.walkOut(place.seat);
  return getEntryData(room, seat);
}

export const handlers: Handlers = {
  C2S_EnterCatchRoom: (me, { MapId, RoomType, PlayerStatus }) => enter(me, MapId, RoomType, PlayerStatus),
  C2S_FastIntoExcellenceRoom(me) {
    const map = findVisitedMap(me);
    return map ? enter(me, map, CatchRoomType.超越来袭, CatchPlayerStatus.捕捉) : CatchErrorCode.noExcellenceRoom;
  },
  C2S_EnterCatchRoomByFriendId(me, { FriendId, PlayerStatus }) {
    const friend = me.world.character(FriendId);
    if (!friend || friend === me) return CatchErrorCode.noRoom;
    const there = findOwnSeat(friend)?.room;
    if (there) return there.type === CatchRoomType.捉宠pk ? CatchErrorCode.friendCompetes : enter(me, there.map, there.type, PlayerStatus, there);
    if (friend.isPlayer) return CatchErrorCode.friendGone;
    // Bots that are shown as catching aren't really in a room: the player gets a room that they may enter, and the bot joins them there.
    const response = enter(me, getFurthestMap(me), CatchRoomType.普通捕捉, PlayerStatus);
    if (typeof response !== 'object') return response;
    const { room, seat } = findOwnSeat(me)!;
    addBot(room, friend);
    // Built again, so that the response contains the friend too.
    return getEntryData(room, seat);
  },
  C2S_LeaveCatchRoom(me) {
    const place = findOwnSeat(me);
    place?.room.walkOut(place.seat);
  },
  C2S_ReconnectCatchRoom(me, { IsReconnect }) {
    const place = findOwnSeat(me);
    if (!place) return CatchErrorCode.noRoom;
    const { room, seat } = place, response = { ...getEntryData(room, seat), PlayerStatus: seat.status };
    if (IsReconnect) Object.assign(seat, { link: me.link, isAway: false });
    else room.walkOut(seat);
    return response;
  },

  C2S_PlayerMoveInCatchRoom(me, { Track }) {
    const place = findOwnSeat(me), last = Track.at(-1);
    if (!place?.seat.isCatching || !last || Track.length > MAX_WALK_CELLS) return ErrorCode.Err_Param;
    const { strip } = place.room.field;
    if (Track.some(({ X }) => strip.scenePositionToColRow({ x: X / 10, y: 0, z: 1.5 }).x < 0)) return ErrorCode.Err_Param;
    place.seat.x = last.X / 10;
    place.room.broadcast(S2C_SyncPlayerMoveInCatchRoom.create({ PlayerId: me.id, Track }), place.seat);
  },
  C2S_StartCatchPet(me, request) {
    const place = findOwnSeat(me);
    return place ? startThrow(place.room, place.seat, request) : CatchErrorCode.noRoom;
  },
  C2S_CatchPet(me, request) {
    const place = findOwnSeat(me);
    return place ? handleHit(place.room, place.seat, request) : CatchErrorCode.noRoom;
  },
  C2S_CatchPet_Master(me, { PetIndex }) {
    const place = findOwnSeat(me), pet = place?.room.pets.get(PetIndex);
    // Rooms that hand out balls, as contests do, allow no others.
    if (!place?.seat.isCatching || !pet || pet.info.IsExcellencePet || place.room.kind.takeBall) return ErrorCode.Err_Param;
    const paid = pay(me, [[ItemId.大师球, 1]]);
    if (paid !== ErrorCode.Sucess) return paid;
    catchPet(place.room, place.seat, pet, ItemId.大师球);
    return { PetIndex, PetId: pet.info.PetId };
  },
  C2S_UseCatchSkill(me, { SkillId }) {
    const place = findOwnSeat(me), row = GetCatchAuxiliarySkillTable().Get_auxSkillID(SkillId)?.[0], { now } = me.world;
    if (!place?.seat.isCatching || !row) return ErrorCode.Err_Param;
    if (now < (getSkillUseTimes(me)[SkillId] ?? 0) + 1000 * row.AuxSkillCD) return ErrorCode.Err_CD;
    getSkillUseTimes(me)[SkillId] = now;
    place.room.freeze(SkillId, 1000 * row.AuxSkillTimes);
    place.room.broadcast(S2C_SyncUseCatchSkill.create({ PlayerId: me.id, SkillId }));
  },
  C2S_GetCatchRoomChatHistory: () => ({}),
};

/** After a new login, offers the player their old seat if it is still reserved. */
export function load(me: Character): void {
  const place = findOwnSeat(me);
  if (!place) return;
  const { room: { type: RoomType, kind, endTime: ends }, seat } = place;
  me.push(S2C_ReconnectCatchRoom.create({ RoomType, EndTime: kind.keepsSeats ? ends : Math.min(ends, seat.getReservationEnd(me.world.now)) }));
}
/** After a reconnect the client still shows its room. It is told to leave if the room has ended or the seat is gone. */
export function resume(me: Character): void {
  const place = findOwnSeat(me);
  if (place) place.seat.link = me.link;
  else me.push(S2C_KickCatchRoom.create());
}
