import { expect, test } from 'vitest';
import type { SkyTowerConfig } from '@/config/index.ts';
import { getVisibleFloors } from './floors.ts';

const tower = (count: number, ...bosses: number[]) => Array.from({ length: count }, (_, i) => ({ Id: i + 1, IsBoss: bosses.includes(i + 1) ? 1 : 0 }) as SkyTowerConfig);

test.each([
  ['nothing passed yet', 0, 10, tower(50, 5, 10), { rows: 10, lock: 0, boss: 5, first: 1 }],
  ['nothing passed yet, no boss near', 0, 10, tower(50, 10), { rows: 10, lock: 0, boss: 0, first: 1 }],
  ['in the middle', 12, 10, tower(50, 15), { rows: 23, lock: 23, boss: 15, first: 14 }],
  ['near the top', 42, 8, tower(50, 50), { rows: 50, lock: 0, boss: 0, first: 42 }],
  ['no enemies known', 12, 0, tower(50, 15), { rows: 13, lock: 13, boss: 0, first: 14 }],
])('%s: the tower lists the right floors, the locked one and the next boss', (_, CurPassFloor, known, rows, floors) => {
  expect(getVisibleFloors({ CurPassFloor, CurBattleFloorEnemyFight: Array<number>(known).fill(1) }, rows)).toEqual(floors);
});
