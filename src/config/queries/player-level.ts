import { GetPlayerExpTable } from '../tables/index.ts';

/** Total experience at the end of a level. */
export const getPlayerLvTotalExp = (level: number): number => (level > 0 && GetPlayerExpTable().Get(level)?.TotalExp) || 0;
/** Row of the level that belongs to a total experience. */
export function getLvInfoByExp(exp: number) {
  const rows = GetPlayerExpTable().all();
  return rows.find((row) => row.TotalExp > exp) ?? rows.at(-1);
}
