import { LegendPet } from '@proto';
import { GetCatchMapTable, GetLegendPetGroupTable } from '@/config/index.ts';
import { LEGEND_STAYS } from '@/config/queries/catching.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { pay } from '../character/bag.ts';
import type { Character } from '../character/character.ts';
import { CatchCode } from './codes.ts';
import { furthestMap } from './kinds/ordinary.ts';

const PERCENT = 10_000;

/** `PetId`: the legend that the player can catch now. `found`: all legends that their radar has ever found. */
const radar = (me: Character) => me.part('radar', () => ({ PetId: 0, PetStartTime: 0, found: [] as number[] }));

export const radarPet = (me: Character): number => (radar(me).PetStartTime + LEGEND_STAYS > me.world.second ? radar(me).PetId : 0);
export const forgetLegend = (me: Character) => void Object.assign(radar(me), { PetId: 0, PetStartTime: 0 });

export function radarState(me: Character, found = 0) {
  const { PetStartTime, found: all } = radar(me);
  return { PetId: radarPet(me), PetStartTime, List: all.map((PetId) => LegendPet.create({ PetId, IsNew: PetId === found ? 1 : 0 })) };
}

/** Uses a battery to search the player's open maps for a legend. If no legend lives there, the battery isn't used. */
export function search(me: Character) {
  const { world } = me, far = furthestMap(me);
  const rows = GetLegendPetGroupTable().all().filter(({ Group }) => (GetCatchMapTable().Get_group(Group)?.[0]?.Id ?? Infinity) <= far);
  if (!rows.length) return CatchCode.noLegend;
  const paid = pay(me, [[ItemId.雷达电池, 1]]);
  if (paid !== ErrorCode.Sucess) return paid;
  const row = world.draw(rows, ({ FindProbability }) => FindProbability)!, mine = radar(me);
  if (world.random() * PERCENT >= row.UpdateProbability) return CatchCode.noLegend;
  Object.assign(mine, { PetId: row.PetId, PetStartTime: world.second, found: [...new Set([...mine.found, row.PetId])] });
  return radarState(me, row.PetId);
}
