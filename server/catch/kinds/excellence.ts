import { S2C_UpdateExcellenceComeData } from '@proto';
import { GetExcellenceComeConfigTable, GetPetTable } from '@/config/index.ts';
import { getOpenTime } from '@/config/queries/modes/opening-hours.ts';
import { ItemId } from '@/framework/ids.ts';
import { startBots } from '../bots.ts';
import { getTodaysVisits } from '../pet-visits.ts';
import type { Character } from '../../character/character.ts';
import type { World } from '../../world.ts';
import { CatchErrorCode } from '../codes.ts';
import type { RoomKind } from '../kind.ts';
import { startRandomEvents } from '../random-events.ts';
import type { Room } from '../room.ts';
import { ordinaryKind, getWildPets } from './ordinary.ts';

const MAX_VISITORS = 2;
/** Values of the rare visiting pets, which are fast and hard to catch. */
const VISITOR_VALUES = { weight: 0, chance: 3000, shiny: 0, life: 90, interval: 900 };

const config = (key: string) => GetExcellenceComeConfigTable().Get_key(key)?.[0]?.Value ?? [];
export const visitOf = (world: World, map: number) => getTodaysVisits(world).find((visit) => visit.MapId === map);
function isOpen(world: World): boolean {
  const midnight = new Date(world.now).setHours(0, 0, 0, 0);
  return getOpenTime(config('openTime'), config('closeTime'), false, (world.now - midnight) / 1000) > 0;
}

/** Returns the id of a map that has rare visiting pets and a free seat for the player. */
export const findVisitedMap = (who: Character): number | undefined =>
  getTodaysVisits(who.world).find(({ MapId, CurPlayerCount, PlayerMaxCount }) => CurPlayerCount < PlayerMaxCount && !excellenceKind.getEntryError!(who, MapId))?.MapId;

/** Sends all online players the number of visiting pets left on this map, and the number of players there. */
function sendVisit(room: Room): void {
  const visit = visitOf(room.world, room.map);
  if (!visit) return;
  visit.CurPlayerCount = room.catchers.length;
  const { MapId, CurPlayerCount, RemainCount } = visit;
  for (const one of room.world.online.values()) one.push(S2C_UpdateExcellenceComeData.create({ MapId, CurPlayerCount, RemainCount }));
}

function startVisitors(room: Room): () => void {
  let players = 0;
  return () => {
    const visit = visitOf(room.world, room.map), left = isOpen(room.world) ? (visit?.RemainCount ?? 0) : 0;
    const here = [...room.pets.values()].filter((pet) => pet.info.IsExcellencePet);
    // After the last catch of the day all visiting pets disappear.
    if (!visit?.RemainCount) for (const { info } of here) room.pets.delete(info.PetIndex);
    const newPets = Array.from({ length: Math.min(left, MAX_VISITORS) - here.length }, () => room.spawnPet({ ...VISITOR_VALUES, id: visit!.PetId }, 0, { IsExcellencePet: 1 }));
    if (newPets.length) room.announcePets(newPets);
    if (players !== room.catchers.length) sendVisit(room);
    players = room.catchers.length;
  };
}

export const excellenceKind: RoomKind = {
  isOnly: true,
  getWildPets: ({ map, world }) => getWildPets(map, world),
  activities: [startVisitors, startRandomEvents, startBots],
  onClose: sendVisit,
  getEntryError(who, map) {
    const visit = visitOf(who.world, map);
    if (!visit) return CatchErrorCode.noExcellencePet;
    return isOpen(who.world) && visit.RemainCount > 0 ? ordinaryKind.getEntryError!(who, map) : CatchErrorCode.excellenceOver;
  },
  isImmune: ({ info }, ball) => !!info.IsExcellencePet && ball === ItemId.精灵球,
  /** Players get fragments instead of the visiting pet. The pet stays and can be caught again until the day's number of catches is used up. */
  onCatch(room, _, { info }) {
    const visit = visitOf(room.world, room.map), piece = GetPetTable().Get(info.PetId)?.Pieceid;
    if (!info.IsExcellencePet || !visit) return undefined;
    visit.RemainCount = Math.max(0, visit.RemainCount - 1);
    sendVisit(room);
    return { instead: piece ? [[piece, config('catchRewardNum')[0] ?? 1]] : [], left: visit.RemainCount };
  },
};
