import { GetPlayerExpTable } from '../tables/index.ts';

/** Experience at a level's end. */
export const getPlayerLvTotalExp = (level: number): number => (level > 0 && GetPlayerExpTable().Get(level)?.TotalExp) || 0;
/** The level that the experience lies in. */
export function getLvInfoByExp(exp: number) {
  const rows = GetPlayerExpTable().all();
  return rows.find((row) => row.TotalExp > exp) ?? rows.at(-1);
}
