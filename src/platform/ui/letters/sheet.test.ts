/*
 * Allocates and releases spots of pseudo-random sizes, and checks each new spot against its
 * sheet's height and the spots still held. At the end, everything is freed and the first sheet
 * must have no shelves left.
 */
import { beforeAll, expect, test } from 'vitest';
import { stage } from '../../stage/stage.ts';
import { releaseSpot, type Spot, allocateSpot } from './sheet.ts';

beforeAll(() => stage.initHeadless());

test('texts drawn on a shared sheet never overlap, and the sheet is empty once all are removed', () => {
  const held: Spot[] = [], first = allocateSpot(10, 10);
  // The seed is fixed, so each run repeats the same sizes and releases.
  let seed = 7;
  const dice = (sides: number) => (seed = (seed * 48_271) % 2_147_483_647) % sides;
  // Spots that merely touch don't overlap: one at x 0 with width 11 and one at x 11 pass.
  const overlap = (a: Spot, b: Spot) => a.sheet === b.sheet && a.shelf === b.shelf && a.x < b.x + b.width && b.x < a.x + a.width;
  for (let i = 0; i < 3000; i++) {
    if (held.length && dice(5) < 2) releaseSpot(held.splice(dice(held.length), 1)[0]!);
    else {
      const width = 5 + dice(400), height = 10 + dice(60), spot = allocateSpot(width, height);
      expect(spot.width).toBeGreaterThan(width);
      expect(spot.shelf.height).toBeGreaterThan(height);
      expect(spot.shelf.y + spot.shelf.height).toBeLessThanOrEqual(spot.sheet.height);
      expect(held.filter((other) => overlap(spot, other))).toEqual([]);
      held.push(spot);
    }
  }
  expect(new Set(held.map((spot) => spot.sheet)).size).toBeLessThan(30);
  for (const spot of held) releaseSpot(spot);
  // Held through the whole loop, so its sheet can't be dropped before this check.
  releaseSpot(first);
  expect(first.sheet.usedHeight).toBe(0);
  // A text too wide for any sheet gets a sheet of its own.
  const wide = allocateSpot(3000, 20);
  expect(wide.sheet.width).toBeGreaterThan(3000);
  releaseSpot(wide);
});
