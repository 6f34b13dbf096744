import type { Clothes, Feet, Head } from '../../../content/art/wardrobe.ts';
import { Bitmap } from './bitmap.ts';
import { darken, hexToRgba } from './color.ts';
import { enlargeSmoothly, shadeEdges, addOutline } from './pixelise.ts';

export const PERSON_WIDTH = 26;
export const PERSON_HEIGHT = 34;
const SKIN = '#f6cda6';
const INK = hexToRgba('#33222b');
const MOUTH = hexToRgba('#a8513f');
/** Lowest row of the shoes. Two more rows follow: one for the outline and one that stays empty. */
const GROUND_ROW = 31;

export type Facing = 'up' | 'right' | 'down' | 'left';
/** One frame of walking or running. `lift`: how high the body is. `stride`: how far the legs are apart. `raised`: which leg is off the ground. */
interface Pose {
  lift: number;
  stride: number;
  raised: -1 | 0 | 1;
}
export const poses: Record<'walk' | 'run', Pose[]> = {
  walk: [{ lift: 0, stride: 0, raised: 0 }, { lift: 1, stride: 2, raised: -1 }, { lift: 0, stride: 0, raised: 0 }, { lift: 1, stride: -2, raised: 1 }],
  run: [{ lift: 1, stride: 3, raised: -1 }, { lift: 2, stride: 1, raised: 0 }, { lift: 1, stride: -3, raised: 1 }, { lift: 2, stride: -1, raised: 0 }],
};

type FillRect = (x: number, y: number, w: number, h: number, color: string) => void;

function createBitmap(draw: (fill: FillRect) => void): Bitmap {
  const made = new Bitmap(PERSON_WIDTH, PERSON_HEIGHT);
  draw((x, y, w, h, color) => {
    for (let j = 0; j < h; j++) for (let i = 0; i < w; i++) made.set(x + i, y + j, hexToRgba(color));
  });
  return made;
}
const darkenHex = (color: string, by = 0.84) => `#${darken(hexToRgba(color), by).slice(0, 3).map((c) => c.toString(16).padStart(2, '0')).join('')}`;

/** Legs: left edge and lowest row of each, the far one first. */
function getLegPositions(side: boolean, { stride, raised }: Pose): [number, number][] {
  if (side) return [[11 - stride, GROUND_ROW - (raised > 0 ? 1 : 0)], [11 + stride, GROUND_ROW - (raised < 0 ? 1 : 0)]];
  return [[9, GROUND_ROW - (raised < 0 ? 2 : 0)], [14, GROUND_ROW - (raised > 0 ? 2 : 0)]];
}

/** Arms: left edge and top of each. */
function getArmPositions(side: boolean, { lift, stride }: Pose): [number, number][] {
  const swing = Math.sign(stride);
  if (side) return [[11 - stride, 21 - lift]];
  return [[7, 21 - lift + swing], [17, 21 - lift - swing]];
}

function body(side: boolean, seenFace: boolean, pose: Pose, skin: string): Bitmap {
  const up = pose.lift;
  return createBitmap((fill) => {
    for (const [x, low] of getLegPositions(side, pose)) fill(x, 26 - up, 3, low - 25 + up, skin);
    fill(side ? 10 : 9, 20 - up, side ? 6 : 8, 7, '#f4efe6');
    for (const [x, y] of getArmPositions(side, pose)) fill(x, y, 2, 6, skin);
    const rows = [8, 10, 12, 14, 14, 14, 14, 14, 14, 14, 14, 12, 10];
    rows.forEach((w, i) => fill(13 - w / 2, 7 - up + i, w, 1, skin));
    if (!seenFace) return;
    const [eyes, cheeks] = side ? [[16], [17]] : [[9, 15], [7, 17]];
    for (const x of eyes) {
      fill(x, 13 - up, 2, 3, '#3a2630');
      fill(x, 13 - up, 1, 1, '#ffffff');
    }
    for (const x of cheeks) fill(x, 16 - up, 2, 1, darkenHex('#f4a08c', 1));
  });
}

function drawClothes({ shape, main, trim }: Omit<Clothes, 'id'>, side: boolean, front: boolean, pose: Pose): Bitmap {
  const up = pose.lift;
  const [x, w] = side ? [10, 6] : [9, 8];
  return createBitmap((fill) => {
    fill(x, 20 - up, w, 7, main);
    if (shape === 'dress') {
      fill(x - 1, 25 - up, w + 2, 2, main);
      fill(x - 2, 27 - up, w + 4, 1, trim);
    } else if (shape === 'coat') {
      fill(x, 27 - up, w, 2, main);
      if (front) fill(side ? x + 5 : 12, 21 - up, side ? 1 : 2, 8, trim);
    } else if (shape === 'vest' && front) fill(side ? x + 4 : 11, 20 - up, side ? 2 : 4, 7, trim);
    else if (shape === 'shirt') fill(x, 26 - up, w, 1, trim);
    if (front && shape !== 'vest') fill(side ? x + 2 : 11, 20 - up, side ? 3 : 4, 1, trim);
    for (const [ax, ay] of getArmPositions(side, pose)) fill(ax, ay, 2, shape === 'coat' ? 5 : 3, darkenHex(shape === 'vest' ? trim : main));
  });
}

function drawFeet({ main, trim }: Omit<Feet, 'id'>, side: boolean, pose: Pose): Bitmap {
  return createBitmap((fill) => {
    getLegPositions(side, pose).forEach(([x, low], i) => {
      fill(x, 27 - pose.lift, 3, low - 26 + pose.lift, side && i === 0 ? darkenHex(main) : main);
      fill(x, low - 1, side ? 4 : 3, 2, side && i === 0 ? darkenHex(trim) : trim);
    });
  });
}

interface Colors {
  main: string;
  trim: string;
  hair: string;
}
const DOME_ROW_WIDTHS = [8, 12, 14, 16, 16, 16];
/** Lowest row of hair that isn't short. */
const HAIR_END_ROWS: Partial<Record<Head['shape'], number>> = { long: 22, bob: 20, bun: 17 };

/** Functions that draw what each head shape has in addition to its hair. */
const headDrawers: Record<Exclude<Head['shape'], 'bald'>, (fill: FillRect, colors: Colors, side: boolean, back: boolean) => void> = {
  short(fill, { hair, trim }) {
    for (const [x, w] of [[9, 2], [12, 3], [15, 2]] as const) fill(x, 4, w, 1, hair);
    fill(9, 7, 5, 1, trim);
  },
  long(fill, { hair, trim }, side) {
    fill(side ? 7 : 17, 6, 4, 3, trim);
    fill(side ? 8 : 18, 7, 2, 1, darkenHex(trim));
    fill(9, 7, 4, 1, darkenHex(hair, 1.12));
  },
  bob(fill, { hair, trim }, side, back) {
    if (!back) fill(side ? 12 : 7, 11, side ? 8 : 12, 2, hair);
    fill(side ? 12 : 15, 8, 3, 2, trim);
  },
  spiky(fill, { hair, trim }) {
    for (const [x, h] of [[6, 2], [9, 3], [12, 4], [15, 3], [18, 2]] as const) fill(x, 6 - h, 2, h, hair);
    fill(9, 6, 6, 1, trim);
  },
  bun(fill, { hair, trim }, side) {
    fill(side ? 7 : 10, 1, 6, 4, hair);
    fill(side ? 7 : 10, 4, 6, 1, trim);
  },
  hood(fill, { main, trim }, _side, back) {
    fill(5, 9, 16, 2, main);
    fill(5, 9, 16, 1, trim);
    if (back) fill(12, 11, 2, 5, trim);
  },
  cap(fill, { main, trim }, side, back) {
    DOME_ROW_WIDTHS.forEach((w, i) => fill(13 - w / 2, 4 + i, w, 1, main));
    if (back) return fill(10, 9, 6, 1, trim);
    fill(side ? 14 : 7, 10, side ? 10 : 12, 2, darkenHex(main));
    fill(side ? 15 : 11, 6, 4, 3, trim);
  },
  straw(fill, { main, trim }) {
    [8, 12, 14, 14].forEach((w, i) => fill(13 - w / 2, 3 + i, w, 1, main));
    fill(6, 7, 14, 2, trim);
    fill(3, 9, 20, 2, main);
    fill(3, 10, 20, 1, darkenHex(main));
  },
};

function drawHead({ shape, main, trim, hair = main }: Omit<Head, 'id'>, facing: Facing, { lift }: Pose): Bitmap {
  const side = facing === 'right', back = facing === 'up';
  return createBitmap((draw) => {
    const fill: FillRect = (x, y, w, h, color) => draw(x, y - lift, w, h, color);
    if (shape === 'bald') {
      if (back || side) fill(5, 14, side ? 4 : 16, 4, main);
      if (!back) fill(side ? 15 : 10, 18, side ? 5 : 6, 2, main);
      return;
    }
    const length = (HAIR_END_ROWS[shape] ?? 16) - 10;
    DOME_ROW_WIDTHS.forEach((w, i) => fill(13 - w / 2, 5 + i, w, 1, hair));
    if (back || side) fill(5, 11, side ? 7 : 16, length, hair);
    else for (const x of [5, 19]) fill(x, 11, 2, length - 1, hair);
    // Fringe.
    if (!back) for (const [x, h] of side ? [[12, 2], [14, 1], [16, 2], [18, 1]] : [[7, 2], [9, 1], [11, 2], [13, 1], [15, 2], [17, 2]]) fill(x!, 11, 2, h!, hair);
    headDrawers[shape](fill, { main, trim, hair }, side, back);
  });
}

export interface Outfit {
  head?: Omit<Head, 'id'>;
  clothes?: Omit<Clothes, 'id'>;
  feet?: Omit<Feet, 'id'>;
  skin?: string;
}

/** The parts of a person in one pose, to be laid over each other: bare body, feet, clothes, head. */
export function drawPerson(outfit: Outfit, facing: Facing, pose: Pose): { luomo: Bitmap; feet?: Bitmap; body?: Bitmap; head?: Bitmap } {
  if (facing === 'left') {
    const parts = drawPerson(outfit, 'right', pose);
    return { luomo: parts.luomo.mirror(), feet: parts.feet?.mirror(), body: parts.body?.mirror(), head: parts.head?.mirror() };
  }
  const side = facing === 'right';
  const bare = body(side, facing !== 'up', pose, outfit.skin ?? SKIN);
  // The outline of a part is drawn only outside the body. Inside, it would separate hands from sleeves and hair from the face.
  const over = (part: Bitmap) => {
    const lined = addOutline(shadeEdges(part), INK);
    return lined.map(PERSON_WIDTH, PERSON_HEIGHT, (x, y) => (part.has(x, y) || !bare.has(x, y) ? [x, y] : [-1, -1]));
  };
  return {
    luomo: addOutline(shadeEdges(bare), INK),
    feet: outfit.feet && over(drawFeet(outfit.feet, side, pose)),
    body: outfit.clothes && over(drawClothes(outfit.clothes, side, facing !== 'up', pose)),
    head: outfit.head && over(drawHead(outfit.head, facing, pose)),
  };
}

/** Draws an enlarged person, with a mouth and one thin outline around the whole figure. `times`: factor by which width and height grow. */
export function drawCloseUp(outfit: Outfit, times: 2 | 3): Bitmap {
  const { skin = SKIN, feet, clothes, head } = outfit, pose = poses.walk[0]!;
  const parts = [body(false, true, pose, skin), feet && drawFeet(feet, false, pose), clothes && drawClothes(clothes, false, true, pose), head && drawHead(head, 'down', pose)];
  const large = enlargeSmoothly(parts.reduce<Bitmap>((whole, part) => (part ? whole.draw(shadeEdges(part)) : whole), new Bitmap(PERSON_WIDTH, PERSON_HEIGHT)), times);
  const [x, y] = [13 * times, Math.round(17.4 * times)];
  for (let i = -times; i < times; i++) large.set(x + i, i === -times || i === times - 1 ? y - 1 : y, MOUTH);
  // The highlights in the eyes are drawn again, because enlarging makes them too small.
  for (const eye of [9, 15]) for (let i = 0; i < (times - 1) ** 2; i++) large.set(eye * times + 1 + (i % (times - 1)), 13 * times + 1 + Math.floor(i / (times - 1)), hexToRgba('#ffffff'));
  return addOutline(large, INK);
}

/** All parts in one picture. */
export function drawWholePerson(outfit: Outfit, facing: Facing, pose: Pose): Bitmap {
  const { luomo, feet, body: torso, head } = drawPerson(outfit, facing, pose);
  return [feet, torso, head].reduce<Bitmap>((whole, part) => (part ? whole.draw(part) : whole), luomo);
}
