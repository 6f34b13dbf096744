/*
 * Checks `getVisibleFloors` with small made-up towers, one case for each way in which the passed
 * and the known floors can relate.
 */
import { expect, test } from 'vitest';
import type { SkyTowerConfig } from '@/config/index.ts';
import { getVisibleFloors } from './floors.ts';

/**
 * `tower(50, 15)` gives floors 1 to 50 with a boss on 15.
 */
const tower = (count: number, ...bosses: number[]) => Array.from({ length: count }, (_, i) => ({ Id: i + 1, IsBoss: bosses.includes(i + 1) ? 1 : 0 }) as SkyTowerConfig);

// In the middle case, 12 passed and 10 known floors make 23 the locked one. A boss on the last
// known floor isn't reported, as no known floor lies above it.
test.each([
  ['nothing passed yet', 0, 10, tower(50, 5, 10), { rowCount: 10, firstLockedFloor: 0, nextBossFloor: 5, topFloor: 1 }],
  ['nothing passed yet, no boss near', 0, 10, tower(50, 10), { rowCount: 10, firstLockedFloor: 0, nextBossFloor: 0, topFloor: 1 }],
  ['in the middle', 12, 10, tower(50, 15), { rowCount: 23, firstLockedFloor: 23, nextBossFloor: 15, topFloor: 14 }],
  ['near the top', 42, 8, tower(50, 50), { rowCount: 50, firstLockedFloor: 0, nextBossFloor: 0, topFloor: 42 }],
  ['no enemies known', 12, 0, tower(50, 15), { rowCount: 13, firstLockedFloor: 13, nextBossFloor: 0, topFloor: 13 }],
])('%s: the tower lists the right floors, the locked one and the next boss', (_, CurPassFloor, known, rows, floors) => {
  expect(getVisibleFloors({ CurPassFloor, CurBattleFloorEnemyFight: Array<number>(known).fill(1) }, rows)).toEqual(floors);
});
