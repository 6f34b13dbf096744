import type { S2C_GetSkyTower } from '@proto';
import type { SkyTowerConfig } from '@/config/index.ts';

export interface VisibleFloors {
  rowCount: number;
  /** Lowest floor that is locked because the server hasn't sent the strength of its enemies; 0 for none. */
  firstLockedFloor: number;
  /** Floor of the next boss; 0 for none. The floors above it are locked until the boss is beaten. */
  nextBossFloor: number;
  /** The floor whose row is scrolled to the top of the list. */
  topFloor: number;
}

/** Which floors are shown: those that were passed, and those whose enemies are known. */
export function getVisibleFloors({ CurPassFloor: passed, CurBattleFloorEnemyFight: enemyPowers }: Pick<S2C_GetSkyTower, 'CurPassFloor' | 'CurBattleFloorEnemyFight'>, tower: readonly SkyTowerConfig[]): VisibleFloors {
  const ahead = enemyPowers.length, findBoss = (to: number) => tower.slice(passed, Math.max(passed, to)).find((row) => row.IsBoss)?.Id ?? 0;
  if (passed < ahead) return { rowCount: ahead, firstLockedFloor: 0, nextBossFloor: findBoss(ahead - 1), topFloor: passed + 1 };
  if (passed + ahead >= tower.length) return { rowCount: tower.length, firstLockedFloor: 0, nextBossFloor: findBoss(tower.length - 1), topFloor: passed };
  const locked = passed + ahead + 1;
  return { rowCount: locked, firstLockedFloor: locked, nextBossFloor: findBoss(passed + ahead - 1), topFloor: Math.min(passed + 2, locked) };
}
