import { S2C_CatchedPet } from '@proto';
import { GetLegendPetGroupTable } from '@/config/index.ts';
import { getMapCfg } from '@/config/queries/catching.ts';
import { getTrueItem } from '@/config/queries/items.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { count } from '../../character/tasks.ts';
import { startBots } from '../bots.ts';
import { CatchErrorCode } from '../codes.ts';
import type { RoomKind } from '../kind.ts';
import { clearRadarLegend, getRadarLegend } from '../radar.ts';
import type { Room } from '../room.ts';
import type { Seat } from '../seat.ts';
import { ordinaryKind, getWildPets } from './ordinary.ts';

const getLegendRows = (map: number) => GetLegendPetGroupTable().Get_group(getMapCfg(map)!.Group) ?? [];

/**
 * Shows the legendary pets that players' radars have found, until their time is over or somebody catches them. If all players only watch,
 * one legendary pet appears for the bots to catch.
 */
function startLegends(room: Room): () => void {
  const homes = getLegendRows(room.map), { strip } = room.field;
  /** Returns the x position where a legendary pet appears: in front of the player who found it, or for watchers in the middle, where their view begins. */
  const placeOf = (seat?: Seat) => (seat?.isCatching ? seat.x : strip.origin.x + strip.width / 2);
  return () => {
    const players = [...room.seats.values()].filter((seat) => seat.isPlayer), finder = (legend: number) => players.find(({ who }) => getRadarLegend(who) === legend);
    const isWatched = !players.some((seat) => seat.isCatching) && !homes.some(({ PetId }) => finder(PetId));
    for (const [PetIndex, row] of homes.entries()) {
      const seat = finder(row.PetId);
      const comes = !!seat || (isWatched && !PetIndex);
      if (comes === room.pets.has(PetIndex)) continue;
      if (!comes) {
        // Without this message clients would let the legendary pet walk to the end of its track.
        room.pets.delete(PetIndex);
        room.broadcast(S2C_CatchedPet.create({ PetIndex }));
      } else {
        const wild = { id: row.PetId, weight: 0, chance: row.CatchProbability, shiny: row.ShinyCatchProbability, life: row.AliveTime, interval: row.MoveInterval, near: placeOf(seat) };
        room.announcePets([room.spawnPet(wild, 0, { PetIndex })]);
      }
    }
  };
}

export const legendKind: RoomKind = {
  ...ordinaryKind,
  getWildPets: ({ map, world }) => getWildPets(map, world),
  activities: [startLegends, startBots],
  getEntryError: (who, map) => (getLegendRows(map).length ? ordinaryKind.getEntryError!(who, map) : CatchErrorCode.noLegend),
  onEnter: (_, { who, isPlayer, isCatching }) => void (isPlayer && isCatching && count(who, TaskConditionType.进入传说捕捉x次)),
  onCatch(room, _, { info }) {
    const id = getTrueItem(info.PetId);
    for (const { who, isPlayer } of room.catchers) if (isPlayer && getRadarLegend(who) === id) clearRadarLegend(who);
    return undefined;
  },
};
