/*
 * Draws small background pictures of woodland clearings in different lands. `clearing` takes the
 * soil, the plants, a tint and optional flowers and returns a function, so nothing is drawn until
 * a caller runs an entry of `clearings`. That function plants the back of a fresh `Scenery` and
 * turns it into a bitmap last.
 */
import type { Bitmap } from '../../tools/content/art/bitmap.ts';
import type { Tint } from '../../tools/content/art/color.ts';
import { randomAt } from '../../tools/content/scenes/ground.ts';
import { Scenery } from '../../tools/content/scenes/scenery.ts';
import { soils } from '../scenes/soils.ts';

/** Area of a clearing at the edge of a wood. Each land has one as the background of small fights, 135 by 80 texels. */
const AREA = [0, 0, 8.44, 8.03] as const;

function clearing({ grass, path }: { grass: [string, string, string]; path: string }, wood: readonly string[], tint: Tint, flowers?: string[]) {
  return async (): Promise<Bitmap> => {
    const land = new Scenery({ area: AREA, density: 16, grass, path, ...(flowers && { flowers }), paths: [{ along: [[5.1, 3.9], [7.1, 3.9]], width: 1.3 }, { along: [[1.1, 6.9], [3.7, 6.9]], width: 1.7 }] });
    // Two rows of ten. The kinds cycle through `wood` independently of the rows: with three kinds,
    // i = 10 starts the second row with wood[1].
    for (let i = 0; i < 20; i++) await land.put(wood[i % wood.length]!, (i % 10) * 0.98 - 0.2 + randomAt(i, 3) * 0.4, 1.4 + Math.floor(i / 10) * 1 + randomAt(i, 4) * 0.3, 1.9, tint);
    return land.toPicture();
  };
}

export const clearings = {
  meadow: clearing({ grass: ['#a5d86e', '#8fcb62', '#7bbb57'], path: '#ecd3a0' }, ['deciduous-tree', 'deciduous-tree', 'evergreen-tree'], {}),
  mist: clearing(soils.forest, ['evergreen-tree'], { light: 0.93, sat: 0.85 }),
  coast: clearing(soils.coast, ['palm-tree'], {}, ['#fff6df', '#f7a1b5']),
  canyon: clearing(soils.canyon, ['rock', 'cactus', 'rock'], { light: 0.95 }, ['#ffd75e', '#f0a06a']),
  snow: clearing(soils.heights, ['evergreen-tree'], { hue: 50, sat: 0.28, light: 1.5 }, ['#ffffff', '#bfe0f5']),
};
