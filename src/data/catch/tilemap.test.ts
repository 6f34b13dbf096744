/*
 * Checks the conversions of `Tilemap` on two small grids without a scene file: a pet region of 35
 * by 24 cells and a strip of one row.
 */
import { expect, test } from 'vitest';
import { Tilemap } from './tilemap.ts';

const region = (width: number, height: number, x: number, z: number, tile2: number[] = [], tile3: number[] = []) =>
  new Tilemap({ origin: { x, y: 0, z }, width, height, tile1: [], tile2, tile3, tile4: [], tile5: [] });

test('grid cells convert to scene positions and back, and whatever is outside the grid gives -1', () => {
  const pets = region(35, 24, -6, -26, [1, 2], [2]);
  expect([pets.colRowToScenePosition(0, 0), pets.colRowToScenePosition(34, 23)]).toEqual([{ x: -5.5, y: 0, z: -25.5 }, { x: 28.5, y: 0, z: -2.5 }]);
  // Cell 2 stands in both lists and reads 3, because the constructor writes the higher values
  // later.
  expect([pets.getValue(0, 0), pets.getValue(1, 0), pets.getValue(2, 0), pets.getValue(-1, 0), pets.getValue(0, 24)]).toEqual([0, 2, 3, -1, -1]);
  // 839 = 23 * 35 + 34, the last cell.
  expect(pets.indexToColRow(839)).toEqual({ x: 34, y: 23 });
  const strip = region(31, 1, -5, 1);
  expect(strip.scenePositionToColRow({ x: 10.2, y: 0, z: 1.5 })).toEqual({ x: 15, y: 0 });
  expect(strip.scenePositionToColRow02({ x: 25.5, y: 0, z: 1.5 })).toEqual({ x: 30, y: 0 });
  // A position on the far edge belongs to a column outside the grid.
  expect(strip.getValue(strip.scenePositionToColRow({ x: 26, y: 0, z: 1.5 }).x, 0)).toBe(-1);
  // 26.1 lies 31.1 from the corner, beyond the width of 31.
  expect(strip.scenePositionToColRow({ x: 26.1, y: 0, z: 1.5 })).toEqual({ x: -1, y: -1 });
});
