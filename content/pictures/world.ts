import { Bitmap, type Rgba } from '../../tools/content/art/bitmap.ts';
import { hexToRgba } from '../../tools/content/art/color.ts';
import { randomAt, noise } from '../../tools/content/scenes/ground.ts';
import { drawThing } from '../../tools/content/scenes/scenery.ts';

/** Map of all lands, 187 by 320 texels of three logical pixels each. `SEA_MARGIN` more texels on either side show open sea, for wider windows. */
const [W, H] = [187, 320];
const SEA_MARGIN = 14;

interface Land {
  /** Position of the land's sign on the map. */
  at: readonly [x: number, y: number];
  /** Colours of the ground: light, middle, dark. */
  ground: readonly [string, string, string];
  things: readonly [icon: string, size: number][];
  many: number;
}

/** The lands in the order of the main line, which begins at the bottom of the map. */
const lands: readonly Land[] = [
  { at: [50, 276], ground: ['#b4df7c', '#9fd06a', '#8abf5c'], things: [['deciduous-tree', 15], ['blossom', 7], ['tulip', 8], ['deciduous-tree', 13], ['sunflower', 9]], many: 22 },
  { at: [134, 232], ground: ['#7fb56a', '#6ba35e', '#5a9154'], things: [['evergreen-tree', 18], ['evergreen-tree', 15], ['deciduous-tree', 16], ['mushroom', 8], ['evergreen-tree', 20]], many: 44 },
  { at: [52, 178], ground: ['#f6e3ad', '#eed594', '#e2c47f'], things: [['palm-tree', 18], ['spiral-shell', 8], ['palm-tree', 15], ['rock', 8], ['coconut', 7]], many: 18 },
  { at: [134, 122], ground: ['#dca071', '#cb8a5c', '#b6764c'], things: [['mountain', 24], ['rock', 10], ['cactus', 12], ['mountain', 18], ['rock', 12]], many: 26 },
  { at: [62, 60], ground: ['#f7fbff', '#e3eff8', '#cfe0ee'], things: [['snowy-mountain', 28], ['evergreen-tree', 15], ['snowy-mountain', 20], ['evergreen-tree', 13], ['snowman-without-snow', 11]], many: 30 },
];

const sea = ['#62b6dd', '#58abd5', '#7cc8e8', '#e8f8fa'].map(hexToRgba), shore = hexToRgba('#f7e7b8'), foam = hexToRgba('#d8f3f4'), cliff = hexToRgba('#8a6444');

const bays = [[2, 204, 20], [190, 176, 24], [8, 118, 16], [186, 60, 12], [92, 324, 14]] as const;
/** Height of the ground: above 0 for land, below 0 for sea. */
function heightAt(x: number, y: number): number {
  const round = (1 - Math.abs(x / W - 0.5) ** 3 * 7.4 - Math.abs(y / H - 0.5) ** 4 * 15.5) * 6;
  return Math.min(round, ...bays.map(([bx, by, size]) => (Math.hypot(x - bx, y - by) - size) / 9)) + 0.15 - noise(x / 17, y / 17, 4) * 1.1 - noise(x / 6, y / 6, 5) * 0.4;
}
/** Returns the nearest land. Noise makes the borders wind. */
function landAt(x: number, y: number): Land {
  const [wx, wy] = [x + (noise(x / 13, y / 13, 7) - 0.5) * 34, y + (noise(x / 13, y / 13, 8) - 0.5) * 34];
  const far = ({ at }: Land) => Math.hypot((wx - at[0]) * 0.72, wy - at[1]);
  return lands.reduce((best, land) => (far(land) < far(best) ? land : best));
}

function groundAt(x: number, y: number): Rgba {
  const height = heightAt(x, y);
  if (height <= 0) {
    if (height > -0.1) return foam;
    if (heightAt(x, y - 4) > 0) return cliff;
    return noise(x / 7, y / 3, 2) > 0.8 ? sea[2]! : sea[noise(x / 15, y / 15, 3) > 0.5 ? 0 : 1]!;
  }
  if (height < 0.22) return shore;
  const { ground } = landAt(x, y), rise = noise(x / 9, y / 9, 1) + (randomAt(x >> 1, y, 2) - 0.5) * 0.16;
  return hexToRgba(ground[rise > 0.64 ? 0 : rise > 0.32 ? 1 : 2]);
}

/** A peak with its lit and its shaded side, and snow on top where it is cold. */
function peak(size: number, isSnowy: boolean): Bitmap {
  const height = Math.round(size * 0.78), picture = new Bitmap(size, height);
  const [light, dark, edge, snow, shade] = (isSnowy ? ['#a9bccd', '#7f95ab', '#43566b', '#ffffff', '#d5e4f1'] : ['#b98560', '#935f42', '#4f3022', '#d9a57c', '#b98560']).map(hexToRgba) as [Rgba, Rgba, Rgba, Rgba, Rgba];
  for (let y = 0; y < height; y++) {
    const half = ((y + 1) / height) * (size / 2), middle = size / 2;
    for (let x = Math.floor(middle - half); x < middle + half; x++) {
      const isEdge = x <= middle - half + 0.5 || x >= middle + half - 1.5 || y === height - 1, isLit = x < middle - 1 + (randomAt(y, size) - 0.5) * 3, cap = y < height * 0.38 + (x % 3);
      picture.set(x, y, isEdge ? edge : cap ? (isLit ? snow : shade) : isLit ? light : dark);
    }
  }
  return picture;
}

export async function world(): Promise<Bitmap> {
  const picture = new Bitmap(W + 2 * SEA_MARGIN, H);
  for (let y = 0; y < H; y++) for (let x = -SEA_MARGIN; x < W + SEA_MARGIN; x++) picture.set(x + SEA_MARGIN, y, groundAt(x, y));
  const spots = lands.flatMap((land, l) => Array.from({ length: land.many * 16 }, (_, i) => ({ land, i, x: Math.round(randomAt(i, l, 21) * W), y: Math.round(randomAt(i, l, 22) * H) })));
  const taken: { x: number; y: number }[] = [];
  // Whether a thing can stand here: not on the sign of a land, and not close to another thing.
  const isFree = (x: number, y: number) => !lands.some(({ at }) => Math.abs(x - at[0]) < 30 && y > at[1] - 16 && y < at[1] + 24) && !taken.some((t) => Math.abs(t.x - x) < 10 && Math.abs(t.y - y) < 7);
  for (const { land, i, x, y } of spots.sort((a, b) => a.y - b.y)) {
    if (heightAt(x, y) < 0.3 || heightAt(x - 5, y) < 0.1 || heightAt(x + 5, y) < 0.1 || landAt(x, y) !== land || !isFree(x, y)) continue;
    taken.push({ x, y });
    const [icon, size] = land.things[i % land.things.length]!;
    const thing = icon.endsWith('mountain') ? peak(size, icon !== 'mountain') : await drawThing(icon, size);
    picture.draw(thing, Math.round(x - thing.width / 2) + SEA_MARGIN, y - thing.height);
  }
  for (const [icon, size, x, y] of [['sailboat', 15, 12, 236], ['spouting-whale', 15, 175, 176], ['sailboat', 13, 173, 34]] as const) {
    const thing = await drawThing(icon, size);
    picture.draw(thing, Math.round(x - thing.width / 2) + SEA_MARGIN, y - thing.height);
  }
  return picture;
}
