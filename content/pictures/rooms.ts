/*
 * Paints three background pictures, `shop`, `arcade` and `market`, in two layers. Small helpers
 * return pieces of markup as strings, joined so that later pieces cover earlier ones. `room` draws
 * that string first and then sets the listed things on top, in list order. The layers are matched
 * by coordinates alone, so a shelf or counter that moves must take its things along.
 */
import { Bitmap } from '../../tools/content/art/bitmap.ts';
import { drawPlanks } from '../../tools/content/scenes/hall.ts';
import { awning, block, BORDERLESS_POSITION, drawMarkup, ellipse, polygon, shadeColor } from '../../tools/content/scenes/masonry.ts';
import { drawThing } from '../../tools/content/scenes/scenery.ts';

/* Rooms as backgrounds of windows, 216 by 480 texels. Everything characteristic is in the upper 76 rows, because lists cover the rest. */

type Things = readonly (readonly [thing: string, x: number, foot: number, size: number])[];

async function room(walls: string, things: Things): Promise<Bitmap> {
  const picture = new Bitmap(216, 480);
  picture.draw(await drawMarkup(216, 480, walls), ...BORDERLESS_POSITION);
  for (const [thing, x, foot, size] of things) {
    const drawn = await drawThing(thing, size);
    // `x` is the middle of the thing and `foot` the first row below it, whatever its height. One
    // that is 17 texels high with foot 32 fills rows 15 to 31, right above a shelf at y 32.
    picture.draw(drawn, Math.round(x - drawn.width / 2), foot - drawn.height);
  }
  return picture;
}

/**
 * The halo comes before the shade, so it stays behind it. With a drop of 10, the shade spans rows
 * 10 to 16 and the bulb is centred at 18.
 */
const lamp = (x: number, drop: number, color = '#ffe08a') =>
  block(x, 0, 1, drop, '#4d3526') + ellipse(x + 0.5, drop + 8, 17, 'rgba(255,224,138,0.18)') + polygon(`${x - 6},${drop + 6} ${x + 7},${drop + 6} ${x + 3},${drop} ${x - 2},${drop}`, '#7a4a12') + ellipse(x + 0.5, drop + 8, 4, color);
/**
 * `y` is the top of the board, and the brackets reach 11 rows below it. They are 4 texels in from
 * both ends: for x 4 and w 64 they begin at 8 and 61.
 */
const shelf = (x: number, y: number, w: number, wood: string) => block(x, y, w, 4, shadeColor(wood, 1.25)) + block(x, y + 4, w, 2, shadeColor(wood, 0.62)) + block(x + 4, y + 6, 3, 5, shadeColor(wood, 0.7)) + block(x + w - 7, y + 6, 3, 5, shadeColor(wood, 0.7));

const WOOD = '#b37a4c';
/** The wall of a shop, with full shelves. */
export const shop = () =>
  room(
    drawPlanks(0, 44, 216, WOOD) + block(0, 0, 216, 5, '#6b452c') + shelf(4, 32, 64, WOOD) + shelf(148, 32, 64, WOOD) + shelf(4, 62, 46, WOOD) + shelf(166, 62, 46, WOOD) + [76, 140].map((x) => lamp(x, 10)).join(''),
    [
      ['lotion-bottle', 14, 32, 17], ['honey-pot', 31, 32, 18], ['red-apple', 47, 32, 14], ['teapot', 60, 32, 16], ['books', 157, 32, 18], ['crystal-ball', 175, 32, 18], ['candle', 189, 32, 16], ['lotion-bottle', 203, 32, 17],
      ['teddy-bear', 15, 62, 20], ['wrapped-gift', 36, 62, 18], ['potted-plant', 178, 62, 20], ['basket', 199, 62, 18],
    ],
  );

const NIGHT = '#5b4a86', LIGHTS = ['#ffd75e', '#ff9db0', '#9fe0ff'], FLAGS = ['#e8735a', '#ffcf4f', '#7ac568', '#58aee0', '#f79ab6'];
/**
 * The 24 bulbs, 9 texels apart, fill the width of 216. With `from` at 4 the last centre is at 215,
 * so the picture's edge cuts that bulb.
 */
const bulbs = (y: number, from = 0) => Array.from({ length: 24 }, (_, i) => ellipse(from + i * 9 + 4, y, 1.6, LIGHTS[i % 3]!)).join('');
/** Flags on a sagging line from (x, y) to (x + w, y). */
const bunting = (x: number, y: number, w: number, sag: number) => Array.from({ length: Math.floor(w / 12) }, (_, i) => {
  // The sag follows a parabola over the middle of each flag: nearly 0 at the ends, full halfway.
  // With w 108 and sag 12, the first of nine flags hangs 3 lower and the fifth 12.
  const at = x + i * 12, deep = y + Math.round(sag * (1 - ((2 * (at + 6 - x)) / w - 1) ** 2));
  // The line is made of level pieces 12 wide, one for each flag. A width that is no multiple of 12
  // leaves a gap at the right end.
  return block(at, deep, 12, 1, '#3a2d5c') + polygon(`${at + 1},${deep + 1} ${at + 11},${deep + 1} ${at + 6},${deep + 12}`, FLAGS[i % 5]!);
}).join('');
/** The hall of the gacha machines: flags, rows of lights, prizes on the wall. */
export const arcade = () =>
  room(
    Array.from({ length: 12 }, (_, i) => block(i * 18, 0, 18, 300, i % 2 ? NIGHT : shadeColor(NIGHT, 1.1))).join('') + block(0, 0, 216, 8, '#3a2d5c') + bulbs(9) + bunting(0, 16, 108, 12) + bunting(108, 16, 108, 12) + shelf(0, 181, 44, '#8a6ab8') + shelf(172, 181, 44, '#8a6ab8') + block(0, 288, 216, 12, '#3a2d5c') + bulbs(294, 4)
      + Array.from({ length: 12 }, (_, row) => Array.from({ length: 12 }, (__, i) => block(i * 18, 300 + row * 15, 18, 15, (i + row) % 2 ? '#8573b4' : '#9b89c8')).join('')).join(''),
    [['teddy-bear', 12, 181, 22], ['balloon', 33, 181, 26], ['glowing-star', 184, 181, 19], ['teddy-bear', 205, 181, 22]],
  );

const stall = (x: number, cloth: string, inside: string) =>
  block(x, 26, 68, 52, inside) + block(x + 2, 26, 3, 56, '#8d6139') + block(x + 63, 26, 3, 56, '#8d6139') + block(x - 2, 58, 72, 5, '#d9a066') + block(x - 2, 63, 72, 16, '#a9744b') + block(x + 8, 66, 52, 1, '#8d5d3a') + awning(x - 4, 14, 76, cloth, 16);
/** A street of stalls on a fine morning. */
export const market = () =>
  room(
    block(0, 0, 216, 60, '#a9dcf2') + ellipse(30, 8, 22, '#d5effa', 6) + ellipse(150, 5, 26, '#d5effa', 5) + block(0, 40, 216, 40, '#8fcb62') + block(0, 78, 216, 402, '#e6c38c')
      + Array.from({ length: 27 }, (_, row) => Array.from({ length: 13 }, (__, i) => block(i * 18 - (row % 2) * 9, 80 + row * 15, 17, 14, shadeColor('#e6c38c', [1.03, 0.97, 1, 0.94][(i * 3 + row) % 4]!))).join('')).join('')
      + stall(2, '#e8735a', '#5a463c') + stall(74, '#3f86c4', '#4a3d52') + stall(146, '#4c9a52', '#5a463c'),
    [
      ['red-apple', 16, 59, 13], ['red-apple', 28, 59, 13], ['tangerine', 40, 59, 13], ['tangerine', 52, 59, 13], ['softball', 88, 59, 13], ['crystal-ball', 102, 59, 15], ['softball', 116, 59, 13], ['gem-stone', 130, 59, 12],
      ['honey-pot', 160, 59, 15], ['basket', 177, 59, 16], ['strawberry', 194, 59, 14],
    ],
  );
