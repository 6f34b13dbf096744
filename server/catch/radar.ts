import { LegendPet } from '@proto';
import { GetCatchMapTable, GetLegendPetGroupTable } from '@/config/index.ts';
import { LEGEND_STAY_SECONDS } from '@/config/queries/catching.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { pay } from '../character/bag.ts';
import type { Character } from '../character/character.ts';
import { CatchErrorCode } from './codes.ts';
import { getFurthestMap } from './kinds/ordinary.ts';

const FULL_RATE = 10_000;

/** `PetId`: the legendary pet that the player can catch now. `found`: all that their radar has ever found. */
const getRadar = (me: Character) => me.getSaved('radar', () => ({ PetId: 0, PetStartTime: 0, found: [] as number[] }));

export const getRadarLegend = (me: Character): number => (getRadar(me).PetStartTime + LEGEND_STAY_SECONDS > me.world.second ? getRadar(me).PetId : 0);
export const clearRadarLegend = (me: Character) => void Object.assign(getRadar(me), { PetId: 0, PetStartTime: 0 });

export function getRadarState(me: Character, found = 0) {
  const { PetStartTime, found: all } = getRadar(me);
  return { PetId: getRadarLegend(me), PetStartTime, List: all.map((PetId) => LegendPet.create({ PetId, IsNew: PetId === found ? 1 : 0 })) };
}

/** Uses a battery to search the player's open maps for a legendary pet. If none lives there, the battery isn't used. */
export function searchForLegend(me: Character) {
  const { world } = me, far = getFurthestMap(me);
  const rows = GetLegendPetGroupTable().all().filter(({ Group }) => (GetCatchMapTable().Get_group(Group)?.[0]?.Id ?? Infinity) <= far);
  if (!rows.length) return CatchErrorCode.noLegend;
  const paid = pay(me, [[ItemId.雷达电池, 1]]);
  if (paid !== ErrorCode.Sucess) return paid;
  const row = world.draw(rows, ({ FindProbability }) => FindProbability)!, mine = getRadar(me);
  if (world.random() * FULL_RATE >= row.UpdateProbability) return CatchErrorCode.noLegend;
  Object.assign(mine, { PetId: row.PetId, PetStartTime: world.second, found: [...new Set([...mine.found, row.PetId])] });
  return getRadarState(me, row.PetId);
}
