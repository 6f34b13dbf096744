/*
 * Draws the backgrounds that fill the screen and collects the pictures of the neighbouring modules
 * into the one map `places`. `wild` and `camp` plant a `Scenery` in units of area and convert it
 * to a bitmap last; `camp` then sends that bitmap through `darkenForEvening`. `gym` has no
 * `Scenery`: it paints markup at fixed texel positions and lays pillars and plants over it.
 * `court` draws the whole gym again and cuts out a part.
 */
import { Bitmap } from '../../tools/content/art/bitmap.ts';
import { createIconMarkup } from '../../tools/content/art/icons.ts';
import { randomAt } from '../../tools/content/scenes/ground.ts';
import { banner, drawPlanks, drawSeats } from '../../tools/content/scenes/hall.ts';
import { block, BORDERLESS_POSITION, drawMarkup, column, ellipse, polygon, shadeColor } from '../../tools/content/scenes/masonry.ts';
import { drawThing, Scenery } from '../../tools/content/scenes/scenery.ts';
import { capsules, counter, machines } from './capsules.ts';
import { clearings } from './clearings.ts';
import { fairPlaces } from './fairs.ts';
import { gems } from './gems.ts';
import { furnace } from './furnace.ts';
import { gardens } from './garden.ts';
import { arcade, market, shop } from './rooms.ts';
import { tower } from './tower.ts';
import { world } from './world.ts';

/*
 * Backgrounds that fill the screen behind a window: 216 by 480 texels of three logical pixels each. Short screens show only
 * the lower 380 rows, and the menu bar covers the last 44.
 */

/** Area in units of 16 texels. z runs from 0 at the far edge to 48 at the lower edge. */
const AREA = [0, 0, 13.5, 48.18] as const;
/**
 * Texels per unit of width: 13.5 * 16 = 216. `camp` also uses it to convert the x of its fire to
 * texels.
 */
const DENSITY = 16;

/**
 * Each triple holds the left foot, the height of the tip and the right foot of a blade. Tips lean
 * left and right in turn: the second blade, [4, 0, 7], has its tip at x = 5.5 + 1 = 6.5.
 */
const tuft = (blade: string) => drawMarkup(17, 13, [[1, 3, 4], [4, 0, 7], [7, 2, 10], [10, 0, 12], [13, 3, 15]].map(([a, top, c], i) => polygon(`${a! - 1},13 ${(a! + c!) / 2 + (i % 2 ? 1 : -1)},${top} ${c! + 1},13`, shadeColor(blade, 0.86 + (i % 3) * 0.1))).join(''));

/** A clearing in a forest, with high grass and a pond. */
async function wild(): Promise<Bitmap> {
  // The path begins at z = 50, below the lower edge at 48.18, so its end can't be seen.
  const land = new Scenery({
    area: AREA, density: DENSITY,
    grass: ['#93cf62', '#79bd57', '#63a94f'],
    paths: [{ along: [[5.2, 50], [6.6, 42], [4.4, 35], [6.4, 27], [8.4, 20], [7.2, 8]], width: 1.7 }],
    ponds: [{ at: [11.2, 30.5], size: [2.7, 3] }],
  });
  for (let i = 0; i < 74; i++) {
    // `i` fills the wood column by column, five trees deep, with odd rows shifted by half a step.
    // For i = 7, the row is 2 and the column 1, so x starts from 0.62 and z from 9.4 before the
    // random part.
    const row = i % 5, x = (Math.floor(i / 5) + (row % 2) * 0.5) * 1.02 - 0.4 + randomAt(i, 1) * 0.3, z = 3.4 + row * 3 + randomAt(i, 2);
    // The two nearest rows skip trees within 1.6 of x = 7.4, which leaves a gap where the path
    // enters the wood.
    if (row < 3 || Math.abs(x - 7.4) > 1.6) await land.put(randomAt(i, 3) < 0.4 ? 'evergreen-tree' : 'deciduous-tree', x, z, 2.7 + Math.round(randomAt(i, 4) * 2) * 0.3, { hue: randomAt(i, 5) < 0.3 ? -14 : 0 });
  }
  for (const [x, z, size] of [[0.2, 22.6, 3.2], [13.2, 23, 3.3], [-0.1, 32.5, 3], [13.4, 38.8, 3.2], [0.4, 43.8, 3.1], [12.6, 45.6, 2.8]] as const) await land.put('deciduous-tree', x, z, size);
  // The tufts must be ready here, because the callback of `forEach` below is not async and can't
  // wait for them.
  const grass = await Promise.all(['#7fc650', '#8dd058', '#70b84a'].map(tuft));
  // Centre x and z of each patch, then half its width and half its depth.
  const patches = [[2.6, 26, 1.9, 2.2], [10.4, 23.6, 1.6, 1.2], [2.2, 38.6, 1.6, 2.4], [9.6, 38.2, 1.7, 2.4]] as const;
  patches.forEach(([px, pz, w, d], p) => {
    // Walks a grid over the patch from far to near, so nearer rows of grass are put after the ones
    // behind them.
    for (let z = -d; z <= d; z += 0.62) for (let x = -w; x <= w; x += 0.72) {
      const at = [px + x + randomAt(x * 9, z * 9, p) * 0.4, pz + z] as const;
      // Keeps the points inside an ellipse: a corner of the grid gives 1.41 and is dropped, the
      // end of an axis gives 1 and stays. Picking the tuft relies on `randomAt` staying below 1,
      // as index 3 doesn't exist.
      if (Math.hypot(x / w, z / d) < 1.05) land.putPicture(grass[Math.floor(randomAt(x * 31, z * 17, p) * 3)]!, ...at, 0);
    }
  });
  // Lotus and butterfly get no shadow, since one floats on the pond and the other is in the air.
  for (const [thing, x, z, size] of [
    ['mushroom', 4.6, 23.4, 0.8], ['mushroom', 5.1, 24.1, 0.6], ['mushroom', 12.5, 35.6, 0.8], ['rock', 9, 34.2, 1], ['wood', 4.4, 31.4, 1.3], ['lotus', 11.4, 29.6, 0.8], ['lotus', 10.5, 31.4, 0.7],
    ['hibiscus', 8, 26.2, 0.7], ['tulip', 7.6, 31.6, 0.7], ['blossom', 8.5, 41.8, 0.7], ['sunflower', 4.3, 43, 0.9], ['butterfly', 9.6, 20.9, 0.7], ['butterfly', 3.4, 34.4, 0.7], ['rock', 1.7, 30, 0.8],
  ] as const) await land.put(thing, x, z, size, { shadow: thing === 'lotus' || thing === 'butterfly' ? 0 : 0.4 });
  return land.toPicture();
}

/**
 * Layers from back to front: the cloth, its shaded right side, a light strip, the dark opening and
 * the lit flap, then the pole.
 */
const tent = (cloth: string) => drawMarkup(64, 46, polygon('32,2 62,45 2,45', cloth) + polygon('32,2 62,45 46,45', shadeColor(cloth, 0.82)) + polygon('32,2 18,45 10,45', shadeColor(cloth, 1.12)) + polygon('32,14 43,45 21,45', '#4a3040') + polygon('32,14 27,45 18,45', '#fff1d6') + block(31, 0, 2, 6, '#8a6a4a'));

const table = () => {
  const things = [['backpack', 16, 12, 24], ['world-map', 39, 17, 17], ['red-apple', 54, 17, 10], ['lotion-bottle', 63, 15, 13], ['scroll', 76, 15, 15]] as const;
  // The things come last, so they cover the table top they stand on.
  return drawMarkup(92, 46, block(6, 30, 5, 16, '#7b5236') + block(81, 30, 5, 16, '#7b5236') + block(2, 20, 88, 8, '#d9a066') + block(2, 20, 88, 2, '#f0c48a') + block(2, 28, 88, 4, '#a9744b') + [24, 46, 68].map((x) => block(x, 20, 1, 8, '#b57f4c')).join('') + things.map(([name, x, y, size]) => createIconMarkup(name, x, y, size)).join(''));
};

/** Evening at the camp: the bags lie open on the table, the fire burns. */
async function camp(): Promise<Bitmap> {
  // Used for the fire itself and for the centre of the light, so both move together.
  const fire = [6.7, 34.6] as const;
  const land = new Scenery({
    area: AREA, density: DENSITY,
    grass: ['#a9cf74', '#93bd66', '#7dab5a'],
    paths: [{ along: [[6.5, 50], [6.7, 35]], width: 2 }, { along: [[3.4, 33], [10, 33]], width: 5.4 }, { along: [[3.8, 36.4], [9.8, 36.4]], width: 4.4 }],
  });
  for (let i = 0; i < 74; i++) {
    const row = i % 5;
    // The same staggered grid as in `wild`, but without a gap, so the wood behind the tents is
    // closed.
    await land.put(randomAt(i, 3) < 0.7 ? 'evergreen-tree' : 'deciduous-tree', (Math.floor(i / 5) + (row % 2) * 0.5) * 1.02 - 0.4 + randomAt(i, 1) * 0.3, 4 + row * 3.1 + randomAt(i, 2), 2.8 + Math.round(randomAt(i, 4) * 2) * 0.3);
  }
  for (const [x, z] of [[-0.1, 26], [13.6, 26.4], [0, 44.4], [13.3, 43.4], [13.5, 34.8], [-0.2, 35.6]] as const) await land.put('evergreen-tree', x, z, 3.2);
  land.putPicture(await tent('#e8735a'), 2.9, 27.6, 0.5);
  land.putPicture(await tent('#58aee0'), 10.6, 27.6, 0.5);
  land.putPicture(await table(), 6.75, 29.8, 0.4);
  for (const [thing, x, z, size] of [['wood', 4.3, 34.8, 1.5], ['wood', 9.2, 34.8, 1.5], ['rock', 6.1, 35.2, 0.6], ['rock', 7.4, 35.2, 0.6], ['fire', ...fire, 1.5], ['pot-of-food', 8.3, 36.8, 1], ['guitar', 3, 36.6, 1.5], ['luggage', 11.6, 31.4, 1.2], ['basket', 2, 31.8, 1.1], ['tulip', 2.3, 41, 0.7], ['hibiscus', 11.2, 40.8, 0.7], ['mushroom', 10.6, 43.4, 0.7]] as const) await land.put(thing, x, z, size);
  // Converts the fire's position to texels: x is 6.7 * 16 = 107.2, and y is 34.6 / 48.18 * 480 -
  // 8, about 337. The 8 raises the light from the foot of the fire into its flames.
  return darkenForEvening(land.toPicture(), fire[0] * DENSITY, (fire[1] / AREA[3]) * 480 - 8);
}

/** Darkens a picture with blue shade, except around a light at (cx, cy). The shade grows in dithered steps. */
function darkenForEvening(picture: Bitmap, cx: number, cy: number): Bitmap {
  const steps = 5;
  for (let y = 0; y < picture.height; y++) for (let x = 0; x < picture.width; x++) {
    // `far` reaches 1 at 190 texels from the light, sooner vertically because of the 1.15. `weave`
    // is a 2 by 2 pattern of 0, 0.875, 0.375 and 0.5.
    const far = Math.hypot(x - cx, (y - cy) * 1.15) / 190, weave = ((x & 1) * 2 + ((x + y) & 1) * 1.5) / 4;
    // With `far` at 0.5, the sum is 2.5 plus the weave, so half of the texels round down to step 2
    // and half to step 3. That mixes shades 0.4 and 0.6 instead of drawing a hard ring.
    const shade = Math.min(1, Math.floor(Math.min(1, far) * steps + weave) / steps);
    const [r, g, b] = picture.get(x, y);
    // Shade 0 applies the warm factor and 1 the cold one: a red of 200 becomes 220 at the fire and
    // 100 in the dark. The cap is needed because the warm red factor exceeds 1.
    const mix = (c: number, warm: number, cold: number) => Math.min(255, c * (warm + (cold - warm) * shade));
    // Writes into the given picture and makes each texel opaque. Each texel depends on its own old
    // colour only, so no copy is needed.
    picture.set(x, y, [mix(r, 1.1, 0.5), mix(g, 1, 0.54), mix(b, 0.8, 0.84), 255]);
  }
  return picture;
}

/** The hall of the gyms: banners between columns, seats on both sides, the ring on its floor. */
async function gym(): Promise<Bitmap> {
  // `court` crops 184 by 116 texels from (16, 186) of this picture, so moving the rail or the
  // floor changes that picture too.
  const floor = '#e3b983', picture = new Bitmap(216, 480);
  // The height is 0.66 of the width, so circles look as if they lie on the floor. The star uses
  // the same factor.
  const ring = (r: number, color: string) => ellipse(108, 322, r, color, r * 0.66);
  // Ten tiles per row, 13 rows. Adding the row number shifts the pattern by one each row; without
  // it, ten being even, the tiles would form stripes.
  const tiles = Array.from({ length: 130 }, (_, i) => ((i + Math.floor(i / 10)) % 2 ? block(13 + (i % 10) * 19, 225 + Math.floor(i / 10) * 15, 19, 15, '#67a8ac') : '')).join('');
  // Sixteen corners, 22.5 degrees apart. Odd ones lie at radius 17, every fourth at 46 and the
  // rest at 30, which gives four long and four short points.
  const star = Array.from({ length: 16 }, (_, i) => `${108 + Math.sin(i * 0.3927) * (i % 2 ? 17 : i % 4 ? 30 : 46)},${322 - Math.cos(i * 0.3927) * (i % 2 ? 17 : i % 4 ? 30 : 46) * 0.66}`).join(' ');
  const court = block(6, 226, 204, 202, shadeColor(floor, 0.8)) + block(10, 222, 196, 202, '#f6ead0') + block(13, 225, 190, 196, '#5b9ca3') + tiles + block(13, 225, 190, 3, '#4a858c')
    + block(13, 321, 190, 3, '#f6ead0') + ring(60, '#f6ead0') + ring(57, '#4b7f92') + ring(52, '#548d9d') + polygon(star, '#ffd77a') + ring(13, '#fff3d0') + ring(9, '#e8735a') + [64, 152].map((x) => [244, 388].map((y) => block(x - 16, y, 32, 14, '#f6ead0') + block(x - 14, y + 2, 28, 10, '#4b7f92')).join('')).join('');
  const banners = [['fire', '#d9503f'], ['droplet', '#3f86c4'], ['herb', '#4c9a52'], ['high-voltage', '#e0a52e']] as const;
  // The extra texel for the last two banners gives x = 14, 67, 121 and 174, so the pairs mirror
  // each other: 14 + 174 = 67 + 121.
  const wall = block(0, 0, 216, 200, '#4d4470') + Array.from({ length: 9 }, (_, i) => block(i * 27 - 6, 0, 1, 132, '#453c66')).join('') + block(0, 40, 216, 6, '#6a5f92') + block(0, 46, 216, 2, '#3c3459') + banners.map(([icon, cloth], i) => banner(14 + i * 53 + (i > 1 ? 1 : 0), 60, icon, cloth)).join('');
  const benches = [0, 1, 2, 3].map((n) => drawSeats(140 + n * 15, n, 216)).join('');
  const rail = block(0, 198, 216, 6, '#fff1d6') + block(0, 204, 216, 12, '#c9573f') + block(0, 214, 216, 2, '#8f3b2c');
  // Later parts cover earlier ones: the rail hides the lower edge of wall and benches, and the
  // court lies on the planks.
  picture.draw(await drawMarkup(216, 480, block(0, 0, 216, 480, floor) + drawPlanks(196, 27, 216, floor) + wall + benches + rail + court), ...BORDERLESS_POSITION);
  const pillar = await drawMarkup(20, 172, column(2, 2, 166, '#9a83a8', 16) + block(0, 162, 20, 9, '#7c688c'));
  // Both pillars stand partly outside the picture and frame the hall.
  for (const x of [-8, 204]) picture.draw(pillar, x, 52);
  // x is the middle and `foot` the row on which the thing stands, so its drawn size may change
  // without it floating.
  for (const [thing, x, foot, size] of [['potted-plant', 16, 234, 26], ['potted-plant', 200, 234, 26], ['trophy', 108, 218, 30], ['potted-plant', 16, 434, 26], ['potted-plant', 200, 434, 26]] as const) {
    const drawn = await drawThing(thing, size);
    picture.draw(drawn, Math.round(x - drawn.width / 2), foot - drawn.height);
  }
  return picture;
}

/** The part of the gym hall where the defenders stand. */
const court = async (): Promise<Bitmap> => (await gym()).crop({ x: 16, y: 186, w: 184, h: 116 });

/**
 * The modules share one set of names. If two define the same name, the later spread wins, so a new
 * picture needs a name that none of the others uses.
 */
export const places = { wild, camp, gym, court, world, furnace, shop, arcade, market, ...capsules, ...machines, ...gems, counter, ...clearings, ...fairPlaces, ...tower, ...gardens };
