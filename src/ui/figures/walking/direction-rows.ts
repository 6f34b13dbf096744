import { GetNpcdirectionTable, GetPetdirectionTable } from '@/config/index.ts';

interface DirectionRow {
  Back: readonly number[];
  Right: readonly number[];
  Front: readonly number[];
  Left: readonly number[];
}

/** Returns indexes of frames in the sheet's list, in the order Up, Right, Down, Left. The table counts from 1. */
const toFrameIndexes = ({ Back, Right, Front, Left }: DirectionRow): number[] => [Back, Right, Front, Left].flat().map((n) => n - 1);

/** Returns the indexes of an NPC's 16 frames in its sheet. If the table doesn't contain the sheet, logs that and returns null. */
export function getNpcFrameIndexes(sheet: string): number[] | null {
  const row = GetNpcdirectionTable().Get_resid(sheet)?.[0];
  if (row) return toFrameIndexes(row);
  console.log(`读取不到npc朝向表:${sheet}`);
  return null;
}

export function getPetFrameIndexes(species: number): number[] | null {
  const row = GetPetdirectionTable().Get_petid(species)?.[0];
  return row ? toFrameIndexes(row) : null;
}
