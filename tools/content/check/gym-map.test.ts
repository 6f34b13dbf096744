import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { gymPlaces, LAND_SIZE } from '../../../content/tables/modes/gym-places.ts';

/**
 * Returns the centre of each mark on the map. Key: the mark's name: `4` is the
 * champion's gym, `30`, `31`… the third tier, `20`… the second, `a0`… the first.
 */
function readMarks(): Map<string, [x: number, y: number]> {
  const found = readFileSync('content/ui/camp/land/map.xml', 'utf8').matchAll(/name="(\w+)" is="道馆_地图标记" x="(\d+)" y="(\d+)" w="(\d+)"/g);
  return new Map([...found].map(([, name, x, y, w]) => [name!, [Number(x) + Number(w) / 2, Number(y) + Number(w) / 2]]));
}

test('the map of a land marks its gyms where they stand in the world', () => {
  const seen = readMarks();
  expect(seen.size).toBe(gymPlaces.length);
  const wrong = gymPlaces.flatMap(({ type, n, x, z }) => {
    const name = { 1: `a${n - 1}`, 4: '4' }[type] ?? `${type}${n - 1}`, [has, down] = seen.get(name) ?? [Number.NaN, Number.NaN];
    const should = [142 + (x - LAND_SIZE.width / 2) * 9.83, 18 + (z - 12.3) * 2.62].map(Math.round) as [number, number];
    return Math.abs(has - should[0]) <= 2 && Math.abs(down - should[1]) <= 2 ? [] : [{ name, has, down, should }];
  });
  expect(wrong).toEqual([]);
});
