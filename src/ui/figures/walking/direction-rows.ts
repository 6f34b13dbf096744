import { GetNpcdirectionTable, GetPetdirectionTable } from '@/config/index.ts';

interface DirectionRow {
  Back: readonly number[];
  Right: readonly number[];
  Front: readonly number[];
  Left: readonly number[];
}

/** Places in the sheet's list, from 0, in the order Up, Right, Down, Left. */
const places = ({ Back, Right, Front, Left }: DirectionRow): number[] => [Back, Right, Front, Left].flat().map((n) => n - 1);

/** The 16 frames of an NPC; null, with a line in the log, for a sheet that the table doesn't know. */
export function npcFrames(sheet: string): number[] | null {
  const row = GetNpcdirectionTable().Get_resid(sheet)?.[0];
  if (row) return places(row);
  console.log(`读取不到npc朝向表:${sheet}`);
  return null;
}

export function petFrames(species: number): number[] | null {
  const row = GetPetdirectionTable().Get_petid(species)?.[0];
  return row ? places(row) : null;
}
