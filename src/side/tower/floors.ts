import type { S2C_GetSkyTower } from '@proto';
import type { SkyTowerConfig } from '@/config/index.ts';

export interface Floors {
  rows: number;
  /** From here up nobody has been told how strong the enemies are; 0 without. */
  lock: number;
  /** The next boss: the floors above it wait for his fall. */
  boss: number;
  /** The floor whose row is brought to the top. */
  first: number;
}

/** Which floors are shown: those that were passed, and those whose enemies are known. */
export function floorsOf({ CurPassFloor: passed, CurBattleFloorEnemyFight: known }: Pick<S2C_GetSkyTower, 'CurPassFloor' | 'CurBattleFloorEnemyFight'>, tower: readonly SkyTowerConfig[]): Floors {
  const ahead = known.length, boss = (to: number) => tower.slice(passed, Math.max(passed, to)).find((row) => row.IsBoss)?.Id ?? 0;
  if (passed < ahead) return { rows: ahead, lock: 0, boss: boss(ahead - 1), first: passed + 1 };
  if (passed + ahead >= tower.length) return { rows: tower.length, lock: 0, boss: boss(tower.length - 1), first: passed };
  return { rows: passed + ahead + 1, lock: passed + ahead + 1, boss: boss(passed + ahead - 1), first: passed + 2 };
}
