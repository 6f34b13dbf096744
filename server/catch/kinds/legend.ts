import { GetLegendPetGroupTable } from '@/config/index.ts';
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
  return () => {
    const here = new Set([...room.pets.values()].map((pet) => pet.wild.id));
    for (const { who, isPlayer } of room.catchers) {
      const id = isPlayer ? radarPet(who) : 0, row = id && !here.has(id) && GetLegendPetGroupTable().Get_petId(id)?.[0];
      if (!row) continue;
      here.add(id);
      room.add([room.bear({ id, weight: 0, chance: row.CatchProbability, shiny: row.ShinyCatchProbability, life: row.AliveTime, interval: row.MoveInterval })]);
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
