import type { S2C_GetSkyTower } from '@proto';
import type { SkyTowerConfig } from '@/config/index.ts';

export interface VisibleFloors {
  rows: number;
  /** Lowest floor that is locked because the server hasn't sent the strength of its enemies; 0 for none. */
  lock: number;
  /** Floor of the next boss; 0 for none. The floors above it are locked until the boss is beaten. */
  boss: number;
  /** The floor whose row is scrolled to the top of the list. */
  first: number;
}

/** Which floors are shown: those that were passed, and those whose enemies are known. */
export function getVisibleFloors({ CurPassFloor: passed, CurBattleFloorEnemyFight: enemyPowers }: Pick<S2C_GetSkyTower, 'CurPassFloor' | 'CurBattleFloorEnemyFight'>, tower: readonly SkyTowerConfig[]): VisibleFloors {
  const ahead = enemyPowers.length, boss = (to: number) => tower.slice(passed, Math.max(passed, to)).find((row) => row.IsBoss)?.Id ?? 0;
  if (passed < ahead) return { rows: ahead, lock: 0, boss: boss(ahead - 1), first: passed + 1 };
  if (passed + ahead >= tower.length) return { rows: tower.length, lock: 0, boss: boss(tower.length - 1), first: passed };
  return { rows: passed + ahead + 1, lock: passed + ahead + 1, boss: boss(passed + ahead - 1), first: passed + 2 };
}
