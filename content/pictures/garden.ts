/*
 * Draws the garden, the treasure bay and the loose parts that belong to them: beds, plant stages,
 * dial, needle and small icons. Small helpers return markup for a leaf, tuft or blossom, and
 * `fixedSizePainter` renders such markup on a canvas of constant size. `garden` and `bay` are full
 * scenes, which put rendered pictures and icons into a `Scenery` and convert it at the end.
 * `gardens` exports functions, so drawing happens on call.
 */
import { Bitmap } from '../../tools/content/art/bitmap.ts';
import { randomAt } from '../../tools/content/scenes/ground.ts';
import { block, drawMarkup, ellipse, door, pane, roof, polygon, shadeColor, wall } from '../../tools/content/scenes/masonry.ts';
import { drawThing, Scenery } from '../../tools/content/scenes/scenery.ts';

/** Draws a picture of fixed size, so that all stages of a plant stand in the same place. */
const fixedSizePainter = (w: number, h: number, markup: () => string) => async (): Promise<Bitmap> => {
  // `markup` is a function and runs only when the picture is drawn. The result is centred and set
  // on the lower edge by its real size, whatever `drawMarkup` returns.
  const drawn = await drawMarkup(w - 2, h - 2, markup()), picture = new Bitmap(w, h);
  return picture.draw(drawn, Math.floor((w - drawn.width) / 2), h - drawn.height);
};

/** A bed of 58 by 34 texels with four furrows. */
const bed = (earth: string, crumbs: string) => fixedSizePainter(60, 36, () => {
  // Each furrow is a dark groove with a thin light ridge two texels above it. The last one ends at
  // y = 30, just inside the upper surface, which is 31 high.
  const furrows = [6, 13, 20, 27].map((y) => block(4, y, 50, 3, shadeColor(earth, 0.78), 1.5) + block(5, y - 2, 48, 1, shadeColor(earth, 1.16))).join('');
  // Positions come from the index and not from the colours, so the dry, wet and wild beds have
  // their crumbs in the same places.
  const bits = Array.from({ length: 16 }, (_, i) => block(4 + Math.floor(randomAt(i, 1) * 48), 3 + Math.floor(randomAt(i, 2) * 27), 2, 1, crumbs)).join('');
  // The darker block is three texels taller than the surface on top of it and shows below as the
  // front edge of the bed.
  return block(0, 0, 58, 34, shadeColor(earth, 0.66), 5) + block(1, 0, 56, 31, earth, 5) + furrows + bits;
});

/**
 * Where the three plants of a bed meet the earth. Seeds, sprouts and flowers share these points,
 * so a plant stays in place as it grows.
 */
const BEDS = [[11, 22], [29, 25], [47, 22]] as const;
/**
 * The sign of `dx` picks the side: 5 puts the tip 7.5 to the right and 9 up, -5 mirrors it.
 */
const leaf = (x: number, y: number, dx: number, color: string) => polygon(`${x},${y} ${x + dx},${y - 4} ${x + dx * 1.5},${y - 9} ${x + dx * 0.4},${y - 6}`, color);
const sprout = (x: number, y: number) => block(x - 1, y - 7, 2, 8, '#4f9a48') + leaf(x, y - 3, 5, '#86cf5c') + leaf(x, y - 3, -5, '#6fba50');
/**
 * y is the foot: the main ellipse has its centre `size` above it and the same vertical radius, so
 * its lower end touches y.
 */
const tuft = (x: number, y: number, size: number) => ellipse(x, y - size, size * 1.15, '#4a9447', size) + ellipse(x - size * 0.4, y - size * 1.3, size * 0.7, '#78c457', size * 0.55) + ellipse(x + size * 0.5, y - size * 0.8, size * 0.5, '#5fae4c', size * 0.4);
const blossom = (x: number, y: number, color: string) => [[0, -3], [3, 0], [0, 3], [-3, 0]].map(([dx, dy]) => ellipse(x + dx!, y + dy!, 2.2, color)).join('') + ellipse(x, y, 1.6, '#fff2a8');

const seeds = () => BEDS.map(([x, y]) => ellipse(x, y, 6, '#8a5c3c', 3.4) + ellipse(x, y - 1.2, 4.4, '#a9754c', 2.2) + ellipse(x - 1, y - 2, 1.6, '#f3dca0', 1.2) + ellipse(x + 2, y - 1, 1.4, '#f3dca0', 1)).join('');
const sprouts = () => BEDS.map(([x, y]) => ellipse(x, y, 6, '#7b5034', 2.6) + sprout(x, y)).join('');
/**
 * The colour lists are indexed by bed, so a fourth bed needs a fourth colour in both lists.
 */
const flowers = () => BEDS.map(([x, y], i) => tuft(x, y + 1, 8.5) + blossom(x - 4, y - 11, ['#ff9fb2', '#ffd166', '#c9a4ff'][i]!) + blossom(x + 5, y - 8, ['#ffc0cc', '#ffe29a', '#dcc4ff'][i]!)).join('');
const bush = () => tuft(13, 27, 10) + tuft(45, 27, 10) + tuft(29, 28, 15);

/**
 * Posts stand 9 texels apart. A length of 70 gives 8 posts, the last from x = 64 to 68.
 */
const fence = (length: number) => drawMarkup(length, 14, [3, 8].map((y) => block(0, y, length, 2, '#c98f56') + block(0, y + 2, length, 1, '#8f5f3a')).join('') + Array.from({ length: Math.ceil(length / 9) }, (_, i) => block(i * 9 + 1, 0, 4, 13, '#dba468') + block(i * 9 + 4, 0, 1, 13, '#a9744b')).join(''));
const shed = () => drawMarkup(74, 62, wall(8, 28, 58, 33, '#f1d9a8') + roof(0, 4, 74, 26, '#c9604a', 12) + door(30, 61, 14, 20) + pane(14, 38) + pane(51, 38));
const wateringCan = () => drawMarkup(22, 18, ellipse(10, 10, 7, '#6fa8c9', 7) + block(3, 9, 14, 8, '#6fa8c9') + polygon('16,11 21,5 21,8 17,14', '#5a8fb0') + block(6, 1, 8, 2, '#4f7f9c'));

/** Zones of the dial below the needle: start and end in degrees (0 points up), and colour. The middle zone is worth the most. */
const ZONES = [[-80, -40, '#c7b39a'], [-40, -14, '#86cf5c'], [-14, 14, '#ffd166'], [14, 41, '#86cf5c'], [41, 86, '#c7b39a']] as const;
/**
 * The centre of the dial is (80, 84). Angle 0 at radius 76 gives (80, 8), and positive angles go
 * to the right.
 */
const pointOnDial = (angle: number, r: number) => `${80 + Math.sin((angle * Math.PI) / 180) * r},${84 - Math.cos((angle * Math.PI) / 180) * r}`;
/**
 * Runs along the outer arc clockwise, inwards, and back along the inner arc. The large-arc flag is
 * fixed at 0, so a sector must span less than 180 degrees; the widest here has 174.
 */
const sector = (from: number, to: number, inner: number, outer: number, color: string) => `<path d="M${pointOnDial(from, outer)} A${outer},${outer} 0 0 1 ${pointOnDial(to, outer)} L${pointOnDial(to, inner)} A${inner},${inner} 0 0 0 ${pointOnDial(from, inner)} Z" fill="${color}"/>`;
/**
 * The brown plate goes first and is 4 texels and 4 degrees larger than the zones on each side,
 * which makes it their frame.
 */
const dial = fixedSizePainter(160, 96, () => sector(-84, 90, 44, 80, '#7b5236') + ZONES.map(([from, to, color]) => sector(from, to, 48, 76, color) + sector(from, to, 72, 76, shadeColor(color, 1.12))).join('') + ellipse(80, 84, 9, '#7b5236') + ellipse(80, 83, 6, '#dba468'));
/**
 * Points straight up, like angle 0 of the dial. Its hub is at (5, 60) of the markup, the point it
 * has to turn around.
 */
const needle = fixedSizePainter(12, 68, () => polygon('5,0 8,60 2,60', '#d9534f') + polygon('5,0 5,60 2,60', '#f0837c') + ellipse(5, 60, 4.4, '#7b5236'));

/** Background of the garden: a shed at the top, fences above and below the beds. */
async function garden(): Promise<Bitmap> {
  const land = new Scenery({ area: [0, 0, 13.5, 48.18], density: 16, grass: ['#a3d86a', '#8ccb5e', '#74b852'], ponds: [{ at: [2.2, 10.7], size: [1.6, 1.25] }], paths: [{ along: [[6.7, 50], [6.8, 30], [6.7, 15]], width: 0.9 }] });
  for (let i = 0; i < 26; i++) {
    // Two rows of 13 trees at the far edge. The second argument of `randomAt` differs for x, z,
    // kind and size, so these don't vary together.
    const x = (i % 13) * 1.1 + randomAt(i, 1) * 0.5, z = 3 + Math.floor(i / 13) * 2.6 + randomAt(i, 2);
    await land.put(randomAt(i, 3) < 0.3 ? 'evergreen-tree' : 'deciduous-tree', x, z, 2.6 + randomAt(i, 4));
  }
  land.putPicture(await shed(), 6.7, 13.4);
  // Each fence is about 4.4 units long. Placed left and right, they leave the middle open for the
  // path at x = 6.7.
  for (const z of [15.4, 46.4]) for (const x of [2.3, 11.2]) land.putPicture(await fence(70), x, z, 0.3);
  land.putPicture(await wateringCan(), 10.3, 14.3);
  await land.put('rock', 1, 14.2, 0.9);
  return land.toPicture();
}

/** A flower or insect of the garden, at the bottom of a transparent picture of 24 by 24 texels. */
const iconPainter = (thing: string, texels: number) => async (): Promise<Bitmap> => {
  const drawn = await drawThing(thing, texels), picture = new Bitmap(24, 24);
  return picture.draw(drawn, Math.floor((24 - drawn.width) / 2), 24 - drawn.height);
};

/** Background of the treasure hunt: a signpost on a sandy bay. */
async function bay(): Promise<Bitmap> {
  // The `grass` colours are sand here. The pond is centred near the right edge at 13.5 and wide
  // enough to run out of the picture, so it reads as the sea.
  const land = new Scenery({
    area: [0, 0, 13.5, 48.18], density: 16, grass: ['#f4dfa0', '#ecd08a', '#dfbd74'], ponds: [{ at: [12.8, 14], size: [4.6, 6] }], paths: [{ along: [[4, 50], [5.5, 34], [3.4, 22], [5, 8]], width: 1.2 }],
  });
  // Each pair gives the tip of a frond relative to the crown at (20, 18): [-17, -3] ends at (3,
  // 15). Fronds come after the trunk and cover its top.
  const palm = () => drawMarkup(40, 52, polygon('18,20 22,20 24,51 17,51', '#a9744b') + [[-17, -3], [-12, -11], [12, -11], [17, -3], [-10, 7], [10, 7]].map(([dx, dy]) => polygon(`20,18 ${20 + dx! / 2},${12 + dy!} ${20 + dx!},${18 + dy!} ${20 + dx! / 2},${17 + dy!}`, '#5fae4c')).join('') + ellipse(18, 20, 2.4, '#8a5c3c') + ellipse(23, 21, 2.4, '#8a5c3c'));
  const sign = () => drawMarkup(44, 44, block(20, 6, 4, 37, '#8f5f3a') + polygon('6,8 36,8 42,13 36,18 6,18', '#dba468') + polygon('38,22 10,22 4,27 10,32 38,32', '#c98f56'));
  for (const [x, z] of [[1, 9], [2.6, 6.5], [8.4, 7.4], [0.6, 19.6], [12.9, 27], [0.8, 40], [12.8, 43]] as const) land.putPicture(await palm(), x, z);
  land.putPicture(await sign(), 6.6, 12.6);
  for (const [thing, x, z, size] of [['rock', 8.2, 19, 1], ['spiral-shell', 9.6, 22.6, 0.7], ['backpack', 4.4, 13, 1.1], ['world-map', 3, 14.2, 1.1], ['crab', 10.6, 24.6, 0.8], ['rock', 2, 28, 0.9], ['spiral-shell', 3, 44, 0.7]] as const) await land.put(thing, x, z, size);
  return land.toPicture();
}

/**
 * plant1 to plant4 are the stages from seeds to bush. They use one canvas size, so one can replace
 * another without moving.
 */
export const gardens = {
  garden, bay, dial, needle, soil: bed('#b98556', '#d6a878'), soilWet: bed('#8a5c42', '#6f4834'), soilWild: bed('#8fb65a', '#b7d67c'),
  tulip: iconPainter('tulip', 13), sunflower: iconPainter('sunflower', 18), hibiscus: iconPainter('hibiscus', 13), butterfly: iconPainter('butterfly', 12), bee: iconPainter('honeybee', 10),
  plant1: fixedSizePainter(60, 44, seeds), plant2: fixedSizePainter(60, 44, sprouts), plant3: fixedSizePainter(60, 44, flowers), plant4: fixedSizePainter(60, 44, bush),
};
