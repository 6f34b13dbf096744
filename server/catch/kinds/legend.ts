import { GetLegendPetGroupTable } from '@/config/index.ts';
import { getMapCfg } from '@/config/queries/lookups.ts';
import { getTrueItem } from '@/config/queries/items.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { count } from '../../modules/tasks.ts';
import { company } from '../company.ts';
import type { RoomKind } from '../kind.ts';
import { forgetLegend, radarPet } from '../radar.ts';
import type { Room } from '../room.ts';
import { ordinary, wildOf } from './ordinary.ts';

/** The legend that a catcher's radar has found walks here until its time is over or somebody holds it. */
function legends(room: Room): () => void {
  const homes = GetLegendPetGroupTable().Get_group(getMapCfg(room.map)!.Group) ?? [];
  return () => {
    const wanted = new Set(room.catchers.map(({ who, isPlayer }) => (isPlayer ? radarPet(who) : 0)));
    for (const [PetIndex, row] of homes.entries()) {
      if (!wanted.has(row.PetId) || room.pets.has(PetIndex)) continue;
      const wild = { id: row.PetId, weight: 0, chance: row.CatchProbability, shiny: row.ShinyCatchProbability, life: row.AliveTime, interval: row.MoveInterval };
      room.add([room.bear(wild, 0, { PetIndex })]);
    }
  };
}

export const legend: RoomKind = {
  ...ordinary,
  wild: ({ map, world }) => wildOf(map, world),
  lives: [legends, company],
  arrives: (_, { who, isPlayer, catches }) => void (isPlayer && catches && count(who, TaskConditionType.进入传说捕捉x次)),
  caught(room, _, { info }) {
    const id = getTrueItem(info.PetId);
    for (const { who, isPlayer } of room.catchers) if (isPlayer && radarPet(who) === id) forgetLegend(who);
    return undefined;
  },
};
