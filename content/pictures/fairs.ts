/*
 * Draws the pictures of activities from short descriptions. `fairs` names a land, things and pets
 * for each picture, `lands` holds the colours and plants that several pictures share, and `draw`
 * turns one description into a bitmap. It plants the wood first, then puts the things and the
 * pets, and shifts them by one common offset to suit the height. `fairground` builds its larger
 * scene directly. `fairPlaces` wraps the descriptions in functions, so a picture is drawn when its
 * function is called.
 */
import { Bitmap } from '../../tools/content/art/bitmap.ts';
import { drawPetIcon } from '../../tools/content/art/pet.ts';
import type { Tint } from '../../tools/content/art/color.ts';
import { randomAt } from '../../tools/content/scenes/ground.ts';
import { Scenery } from '../../tools/content/scenes/scenery.ts';
import { soils } from '../scenes/soils.ts';

/**
 * The picture of an activity: a land with things and creatures that suit the activity. `z` is the position in a picture of the default height, which is
 * 66 texels. In higher pictures, everything keeps its distance from the lower edge.
 */
interface Fair {
  /**
   * Size in texels. Without it, `draw` uses 196 by 66.
   */
  size?: readonly [w: number, h: number];
  /**
   * Must be a key of `lands`. That table is typed with string keys, so the compiler accepts any
   * string here, and `draw` throws if the entry does not exist.
   */
  land: keyof typeof lands;
  /**
   * x counts units of 16 texels from the left edge, so a picture 196 texels wide ends at 12.25 and
   * a door of 78 texels at 4.875.
   */
  things: readonly [icon: string, x: number, z: number, size: number][];
  /**
   * `turned` mirrors the creature. In the table below, turned pets stand in the right half of
   * their picture and the others in the left half.
   */
  pets: readonly [id: number, x: number, z: number, turned?: boolean][];
}
/** Texels per unit of width, and per unit of depth as the slanted camera shows it. */
const [ACROSS, ALONG] = [16, 9.97];
/**
 * The z values in `fairs` are measured against this height, so a change here moves the things,
 * pets and paths of pictures that state their own size.
 */
const DEFAULT_HEIGHT = 66;
/**
 * The same for each picture, so a pet fills more of a small door than of a wide fair.
 */
const PET = 30;

/**
 * `tint` recolours the plants of `wood` only, because `draw` puts the things without it. `draw`
 * treats whatever an entry holds besides `wood` and `tint` as ground and hands it to `Scenery`.
 */
const lands: Record<string, { grass: [string, string, string]; path: string; wood: readonly string[]; tint?: Tint; flowers?: string[] }> = {
  meadow: { grass: ['#a5d86e', '#8fcb62', '#7bbb57'], path: '#ecd3a0', wood: ['deciduous-tree', 'deciduous-tree', 'evergreen-tree'] },
  spring: { grass: ['#bfe084', '#a9d476', '#95c669'], path: '#f5dfc0', wood: ['deciduous-tree'], tint: { hue: -130, sat: 0.75, light: 1.25 }, flowers: ['#f7a1b5', '#ffd0dd', '#fff6df'] },
  autumn: { grass: ['#d9c46a', '#cbb25c', '#b99c4f'], path: '#ecd3a0', wood: ['deciduous-tree', 'deciduous-tree', 'evergreen-tree'], tint: { hue: -60, sat: 1.1 }, flowers: ['#e8735a', '#f6b73c'] },
  coast: { ...soils.coast, wood: ['palm-tree'], flowers: ['#fff6df', '#f7a1b5'] },
  canyon: { ...soils.canyon, wood: ['rock', 'cactus', 'rock'], flowers: ['#ffd75e', '#f0a06a'] },
  snow: { ...soils.heights, wood: ['evergreen-tree'], tint: { hue: 50, sat: 0.28, light: 1.5 }, flowers: ['#ffffff', '#bfe0f5'] },
  night: { grass: ['#5b6fae', '#4d5f9c', '#414f88'], path: '#8f8cc4', wood: ['evergreen-tree', 'deciduous-tree'], tint: { hue: 90, sat: 0.7, light: 0.7 }, flowers: ['#ffe27a', '#c9d4ff'] },
  mist: { grass: soils.forest.grass, path: soils.forest.path, wood: ['evergreen-tree'], tint: { light: 0.93, sat: 0.85 } },
};

/**
 * Both defaults work separately: a missing `size` gives the standard format, and a land without
 * `tint` gets an empty one. The rest pattern keeps `wood` and `tint` out of the options for
 * `Scenery`.
 */
async function draw({ size: [w, h] = [196, DEFAULT_HEIGHT], land: name, things, pets }: Fair): Promise<Bitmap> {
  const { wood, tint = {}, ...ground } = lands[name]!;
  // `down` is the extra height in units of depth, negative for pictures lower than 66. A height of
  // 140 gives 74 / 9.97 = 7.42 and 2 + round(2.97) = 5 rows of plants; a height of 56 gives about
  // -1 and still 2 rows.
  const down = (h - DEFAULT_HEIGHT) / ALONG, rows = 2 + Math.round(down / 2.5);
  // The path starts left of the picture and ends beyond 12.25, so its ends stay out of sight at
  // the standard width. It moves with `down` and thus stays under the things.
  const land = new Scenery({ area: [0, 0, w / ACROSS, h / ALONG], density: ACROSS, ...ground, paths: [{ along: [[-1, 5.7 + down], [13.5, 5.2 + down]], width: 1.5 }] });
  // Rows of 13 start at the far edge and are not shifted by `down`; taller pictures fill the added
  // depth with more rows. A land whose first plant is a rock gets smaller pieces, 1.2 instead of
  // 1.8.
  for (let i = 0; i < 13 * rows; i++) await land.put(wood[i % wood.length]!, (i % 13) * 1.02 - 0.1 + randomAt(i, 3) * 0.4, 1.7 + Math.floor(i / 13) * 0.9 + randomAt(i, 4) * 0.3, wood[0] === 'rock' ? 1.2 : 1.8, tint);
  for (const [thing, x, z, size] of things) await land.put(thing, x, z + down, size);
  for (const [id, x, z, turned] of pets) {
    const pet = await drawPetIcon(id, PET);
    land.putPicture(turned ? pet.mirror() : pet, x, z + down);
  }
  return land.toPicture();
}

/**
 * The keys become the names of the pictures. The last entry generates gymLand1 to gymLand8 by
 * position in its list, from meadow as 1 to night as 8, so reordering that list changes which land
 * a number shows.
 */
const fairs: Record<string, Fair> = {
  fairDaily: { land: 'meadow', things: [['wrapped-gift', 3.9, 5.4, 1.1], ['sunflower', 0.8, 5.8, 1.3], ['sunflower', 8.4, 4.6, 1.1]], pets: [[101042, 2.2, 5.3], [101070, 10.4, 5.5, true]] },
  fairMonth: { land: 'spring', things: [['spiral-calendar', 2.2, 5.4, 1.8], ['tulip', 4.1, 5.9, 0.8], ['tulip', 8.3, 5.8, 0.9], ['hibiscus', 0.6, 5.9, 0.7]], pets: [[101048, 10.2, 5.6, true]] },
  fairLevel: { land: 'canyon', things: [['trophy', 2.3, 5.4, 1.7], ['star', 4.2, 5.8, 0.8], ['glowing-star', 8.2, 5.8, 0.9]], pets: [[101006, 10.3, 5.7, true]] },
  fairTotal: { land: 'coast', things: [['money-bag', 2.1, 5.4, 1.7], ['coin', 3.8, 5.9, 0.8], ['coin', 0.5, 5.9, 0.7], ['gem-stone', 8.4, 5.8, 0.9]], pets: [[101056, 10.3, 5.6, true]] },
  fairSingle: { land: 'night', things: [['gem-stone', 2.2, 5.4, 1.7], ['gem-stone', 4, 5.9, 0.8], ['glowing-star', 0.6, 5.8, 0.8]], pets: [[101040, 10.2, 5.6, true]] },
  fairSpent: { land: 'autumn', things: [['shopping-bags', 2.2, 5.4, 1.7], ['wrapped-gift', 4.2, 5.9, 0.9], ['coin', 8.4, 5.8, 0.7]], pets: [[101044, 10.3, 5.6, true]] },
  fairRoad: { land: 'mist', things: [['chequered-flag', 2.2, 5.3, 1.8], ['wood', 4.1, 5.8, 0.9], ['mushroom', 8.3, 5.8, 0.8]], pets: [[101024, 10.2, 5.7, true]] },
  fairThrows: { land: 'meadow', things: [['bullseye', 3.9, 5.4, 1.3], ['basket', 2, 5.4, 1.5], ['butterfly', 8.4, 4.4, 0.8]], pets: [[101054, 10.3, 5.7, true]] },
  fairDraws: { land: 'snow', things: [['slot-machine', 2.2, 5.4, 1.8], ['sparkles', 4.1, 5.6, 0.9], ['wrapped-gift', 8.3, 5.8, 0.8]], pets: [[101046, 10.2, 5.6, true]] },
  fairCarnival: { land: 'spring', things: [['circus-tent', 2.2, 5, 2.2], ['ferris-wheel', 10.1, 4.6, 2.4], ['balloon', 4.2, 4.8, 1.2], ['balloon', 8, 4.8, 1]], pets: [[101026, 5.4, 5.5], [101038, 7.5, 5.9, true]] },
  fairFund: { land: 'meadow', things: [['seedling', 1.2, 5.8, 0.9], ['potted-plant', 2.9, 5.6, 1.4], ['gem-stone', 4.4, 5.9, 0.7], ['gem-stone', 8.2, 5.9, 0.7]], pets: [[101002, 10.2, 5.7, true]] },
  fairWheel: { land: 'night', things: [['four-leaf-clover', 2.2, 5.4, 1.5], ['four-leaf-clover', 4, 5.9, 0.8], ['sparkles', 8.3, 5.4, 1]], pets: [[101050, 10.2, 5.6, true]] },
  fairWeek: { size: [196, 108], land: 'coast', things: [['beach-with-umbrella', 1.8, 4.9, 2], ['spiral-shell', 3.6, 5.9, 0.7], ['coconut', 9, 5.9, 0.7]], pets: [[101033, 10.7, 5.5, true]] },
  fairYuan: { size: [196, 140], land: 'autumn', things: [['coin', 1.6, 4.6, 1.2], ['coin', 2.8, 5.9, 0.9], ['wrapped-gift', 10.6, 4.8, 1.5], ['coin', 9.3, 5.9, 0.8], ['balloon', 1.2, 1.4, 1.2], ['balloon', 11.2, 1.2, 1.2]], pets: [] },
  fairOpening: { size: [196, 140], land: 'spring', things: [['wrapped-gift', 1.8, 4.8, 1.4], ['tulip', 3.2, 5.9, 0.8], ['party-popper', 10.6, 4.9, 1.4], ['tulip', 9.3, 5.9, 0.8], ['balloon', 1.2, 1.6, 1.3], ['balloon', 11.2, 1.4, 1.3]], pets: [] },
  doorWeek: { size: [78, 56], land: 'coast', things: [['spiral-calendar', 1.3, 5.3, 1.5]], pets: [[101033, 3.5, 5.6, true]] },
  doorCarnival: { size: [78, 56], land: 'spring', things: [['circus-tent', 1.4, 5.1, 1.8]], pets: [[101026, 3.5, 5.6, true]] },
  doorYuan: { size: [78, 56], land: 'autumn', things: [['coin', 1.3, 5.3, 1.4]], pets: [[101054, 3.5, 5.6, true]] },
  doorFirst: { size: [78, 56], land: 'night', things: [['gem-stone', 1.3, 5.3, 1.5]], pets: [[101040, 3.5, 5.6, true]] },
  ...Object.fromEntries(['meadow', 'mist', 'coast', 'spring', 'autumn', 'canyon', 'snow', 'night'].map((land, i): [string, Fair] => [`gymLand${i + 1}`, { size: [95, 62], land, things: [], pets: [] }])),
};

/** Background of the activities' window. Its things stand at the top and at the bottom, where the window's panels don't cover them. */
async function fairground(): Promise<Bitmap> {
  const land = new Scenery({ area: [0, 0, 13.5, 48.18], density: 16, grass: lands.meadow!.grass, paths: [{ along: [[-1, 44], [15, 44]], width: 2.4 }] });
  // Three rows of 15 trees. Each fourth tree is an evergreen and each fifth has a shifted hue; the
  // two patterns coincide at i = 0, 20 and 40, which keeps the wood from looking regular.
  for (let i = 0; i < 45; i++) await land.put(i % 4 ? 'deciduous-tree' : 'evergreen-tree', (i % 15) * 0.98 - 0.2 + randomAt(i, 5) * 0.3, 2.4 + Math.floor(i / 15) * 2.2 + randomAt(i, 6), 2.7, { hue: i % 5 ? 0 : -20 });
  for (const [thing, x, z, size] of [['circus-tent', 2.4, 10, 3.4], ['ferris-wheel', 10.9, 10, 3.8], ['balloon', 5.4, 9.4, 1.6], ['balloon', 8, 9, 1.5], ['potted-plant', 12.6, 43, 1.4], ['balloon', 11, 46.6, 1.4], ['tulip', 9.2, 46.8, 0.9], ['hibiscus', 7, 46.4, 0.8], ['sunflower', 5.4, 47, 1.1]] as const) await land.put(thing, x, z, size);
  return land.toPicture();
}

/**
 * The spread comes after `fairground`, so an entry of that name in `fairs` would replace it.
 */
export const fairPlaces = { fairground, ...Object.fromEntries(Object.entries(fairs).map(([name, fair]) => [name, () => draw(fair)])) };
