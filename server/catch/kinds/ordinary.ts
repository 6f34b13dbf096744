import { GetNormalPetGroupTable } from '@/config/index.ts';
import { getMapCfg } from '@/config/queries/catching.ts';
import type { Character } from '../../character/character.ts';
import { progress } from '../../character/progress.ts';
import type { World } from '../../world.ts';
import { startBots } from '../bots.ts';
import { CatchErrorCode } from '../codes.ts';
import type { RoomKind, WildPet } from '../kind.ts';
import { startRandomEvents } from '../random-events.ts';

const LEVELS_PER_MAP = 100;
/** Returns the last catch map that is open to the player. Each map of the main line opens the catch map with the same number. */
export const getFurthestMap = (who: Character): number => Math.floor(progress(who).CurBattleMaxLevelId / LEVELS_PER_MAP);

/** Whether it is day in the world. Some pets appear only by day, others only at night. */
function isDay(world: World): boolean {
  const hour = new Date(world.now).getHours();
  return hour > 6 && hour < 18;
}

export function getWildPets(map: number, world: World): WildPet[] {
  const day = isDay(world);
  return (GetNormalPetGroupTable().Get_group(getMapCfg(map)!.Group) ?? []).map((row) => ({
    id: row.Monsterid, weight: day ? row.DayProbability : row.NightProbability, chance: row.CatchProbability, shiny: row.ShinyCatchProbability, life: row.AliveTime, interval: row.MoveInterval,
  }));
}

export const ordinaryKind: RoomKind = {
  getWildPets: ({ map, world }) => getWildPets(map, world),
  activities: [startRandomEvents, startBots],
  getEntryError: (who, map) => (getFurthestMap(who) < map ? CatchErrorCode.closed : undefined),
};
