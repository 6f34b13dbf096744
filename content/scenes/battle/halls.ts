/*
 * Paints three battle backgrounds, two built halls and a rooftop, as bitmaps of fixed size. Each
 * painter joins markup strings from shared masonry helpers, with later strings covering earlier
 * ones, and hands them to `draw` as horizontal strips. `draw` renders the strips one by one,
 * stacks them from back to front and sets single things on top. The exported table holds the
 * painters themselves, so nothing is painted until a caller runs `paint`.
 */
import { Bitmap, type Rgba } from '../../../tools/content/art/bitmap.ts';
import { hexToRgba } from '../../../tools/content/art/color.ts';
import { createIconMarkup } from '../../../tools/content/art/icons.ts';
import { randomAt } from '../../../tools/content/scenes/ground.ts';
import { banner, drawPlanks, drawSeats } from '../../../tools/content/scenes/hall.ts';
import { block, drawMarkup, column, ellipse, flag, polygon, shadeColor } from '../../../tools/content/scenes/masonry.ts';
import { drawThing } from '../../../tools/content/scenes/scenery.ts';

/* Battlefields in and on buildings, 232 by 560 texels like those of the lands. The teams stand between y 170 and 385. */

const [WIDTH, HEIGHT] = [232, 560];
const MIDDLE = WIDTH / 2;
const repeat = (n: number, part: (i: number) => string) => Array.from({ length: n }, (_, i) => part(i)).join('');
const oval = (y: number, r: number, color: string, flat = 0.62) => ellipse(MIDDLE, y, r, color, r * flat);

/** A horizontal strip of the picture, which is drawn with a colour palette of its own. */
interface Layer {
  /**
   * First row of the strip in the picture. `bottom` is the row after the last one, so 160 to 400
   * gives a strip of 240 rows.
   */
  top: number;
  bottom: number;
  /**
   * Written in coordinates of the whole picture, not of the strip, because `draw` moves it up by
   * `top`.
   */
  markup: string;
}
const layer = (top: number, bottom: number, markup: string): Layer => ({ top, bottom, markup });

/** Draws the layers from back to front, then the things. */
async function draw(layers: (Layer | Bitmap)[], things: readonly (readonly [thing: string, x: number, foot: number, size: number])[] = []): Promise<Bitmap> {
  const picture = new Bitmap(WIDTH, HEIGHT);
  for (const part of layers) {
    // A finished bitmap, such as the gradient from `fade`, covers the picture from its origin and
    // skips the markup step with its palette and outline.
    if (part instanceof Bitmap) {
      picture.draw(part);
      continue;
    }
    const { top, bottom, markup } = part, height = bottom - top;
    // `drawMarkup` crops a drawing to its content and adds an outline. A texel in each corner keeps the full size, and `crop` removes the outline.
    const corners = block(0, 0, 1, 1, '#6f8fb0') + block(WIDTH - 1, height - 1, 1, 1, '#6f8fb0');
    // The shift brings picture coordinates into the strip: with `top` 160, a line at y 277 lands
    // on row 117. The corners stand outside the shifted group because they are already in strip
    // coordinates.
    const drawn = await drawMarkup(WIDTH, height, `<g transform="translate(0 ${-top})">${markup}</g>${corners}`);
    picture.draw(drawn.crop({ x: 1, y: 1, w: WIDTH, h: height }), 0, top);
  }
  // Things come after all layers, so they are never hidden by a strip.
  for (const [thing, x, foot, size] of things) {
    const drawn = await drawThing(thing, size);
    // `x` is the middle of the thing and `foot` the row just below it: a drawing 26 texels high
    // with foot 176 starts at row 150. Rounding is needed because an odd width has no whole half.
    picture.draw(drawn, Math.round(x - drawn.width / 2), foot - drawn.height);
  }
  return picture;
}

/** A gradient from top to bottom, in dithered steps. */
function fade(from: string, to: string, steps = 12): Bitmap {
  const [a, b] = [hexToRgba(from), hexToRgba(to)], picture = new Bitmap(WIDTH, HEIGHT);
  for (let y = 0; y < HEIGHT; y++) for (let x = 0; x < WIDTH; x++) {
    // Gives each square of 2 by 2 texels four thresholds: 0 and 0.875 in even rows, 0.375 and 0.5
    // in odd ones. They decide which texels change to the next step early.
    const weave = ((x & 1) * 2 + ((x + y) & 1) * 1.5) / 4;
    // With 12 steps, row 70 lies at 1.5. Even columns add 0 and stay at 1/12, odd columns add
    // 0.875 and reach 2/12, so the two colours alternate. The sum stays below 13 in the last row,
    // so `part` never exceeds 1.
    const part = Math.floor((y / HEIGHT) * steps + weave) / steps;
    picture.set(x, y, [0, 1, 2].map((c) => a[c]! + (b[c]! - a[c]!) * part).concat(255) as unknown as Rgba);
  }
  return picture;
}

/** An arena under the open sky, with full seats. */
function arena(): Promise<Bitmap> {
  const sand = '#ecd09a';
  // Sky and ground share one layer and leave rows 60 to 162 empty between them. The stand and
  // wall, from y 48 to 162, fill that gap.
  const sky = block(0, 0, WIDTH, 60, '#8fd0f0') + ellipse(40, 34, 22, '#ffffff', 7) + ellipse(56, 28, 16, '#ffffff', 7) + ellipse(186, 22, 26, '#ffffff', 6) + repeat(6, (i) => flag(14 + i * 40, 26, i % 2 ? '#ffcf4f' : '#e8735a', 26));
  const stand = block(0, 50, WIDTH, 100, '#8c5f4e') + block(0, 48, WIDTH, 4, '#d8a07c') + repeat(5, (n) => drawSeats(68 + n * 15, n, WIDTH, '#a06a58'));
  // Eight pennants at steps of 29 run from x 6 to 229, which just fits the width.
  const wall = block(0, 140, WIDTH, 22, '#e9d7b4') + block(0, 140, WIDTH, 3, '#fff3d6') + block(0, 159, WIDTH, 3, '#b99f74') + repeat(8, (i) => polygon(`${6 + i * 29},144 ${26 + i * 29},144 ${16 + i * 29},156`, i % 2 ? '#58aee0' : '#e8735a'));
  const ground = block(0, 162, WIDTH, HEIGHT - 162, sand) + repeat(160, (i) => block(randomAt(i, 1) * WIDTH, 164 + randomAt(i, 2) * 390, 2 + randomAt(i, 3) * 3, 1, shadeColor(sand, i % 3 ? 0.92 : 1.06)));
  // Ovals are stacked from large to small, so each leaves only its rim visible: 3 texels of cream,
  // 9 of a darker shade, then the field with a lighter centre.
  const ring = (y: number, color: string) => oval(y, 110, '#fff3d6', 0.5) + oval(y, 107, shadeColor(color, 0.93), 0.5) + oval(y, 98, color, 0.5) + oval(y, 44, shadeColor(color, 1.05), 0.5);
  // The rings end at y 269 and begin again at 290, which leaves room for the dividing line at 277.
  // The sand oval inside the cream one leaves a rim of 3 texels around the swords.
  const court = ring(214, '#e2a184') + ring(345, '#9dbfcf') + block(0, 277, WIDTH, 3, '#fff3d6') + oval(278, 20, '#fff3d6') + oval(278, 17, sand) + createIconMarkup('crossed-swords', MIDDLE, 278, 20);
  // The stand in the foreground has the same brown as `beyond` of this scene, so the colour goes
  // on past the picture's edge. Its rows of seats count down, from 4 to 0, the reverse of the far
  // stand.
  const near = block(0, 470, WIDTH, 90, '#8c5f4e') + block(0, 462, WIDTH, 10, '#e9d7b4') + block(0, 462, WIDTH, 2, '#fff3d6') + repeat(5, (n) => drawSeats(492 + n * 16, 4 - n, WIDTH, '#7d5446'));
  return draw([layer(0, HEIGHT, sky + ground), layer(46, 164, stand + wall), layer(160, 400, court), layer(460, HEIGHT, near)], [['trophy', 20, 176, 24], ['trophy', 212, 176, 24], ['drum', 24, 460, 24], ['drum', 208, 460, 24]]);
}

/** The hall of a gym. */
function hall(): Promise<Bitmap> {
  const floor = '#e3b983', line = '#f6ead0';
  const signs = [['fire', '#d9503f'], ['droplet', '#3f86c4'], ['herb', '#4c9a52'], ['high-voltage', '#e0a52e']] as const;
  const wall = block(0, 0, WIDTH, 160, '#4d4470') + repeat(9, (i) => block(i * 29 - 6, 0, 1, 132, '#453c66')) + block(0, 20, WIDTH, 6, '#6a5f92') + block(0, 26, WIDTH, 2, '#3c3459') + signs.map(([icon, cloth], i) => banner(20 + i * 55, 36, icon, cloth)).join('');
  const rail = block(0, 150, WIDTH, 5, '#fff1d6') + block(0, 155, WIDTH, 10, '#c9573f') + block(0, 163, WIDTH, 2, '#8f3b2c');
  // A chequerboard of 11 columns and 18 rows, in which only tiles with an odd sum of column and
  // row are painted; the court shows through the rest. The last column is 18 wide instead of 19,
  // so the tiles end at x 220 like the court.
  const tiles = repeat(198, (i) => (((i % 11) + Math.floor(i / 11)) % 2 ? block(12 + (i % 11) * 19, 169 + Math.floor(i / 11) * 12, i % 11 === 10 ? 18 : 19, 12, '#67a8ac') : ''));
  const court = block(5, 168, 222, 224, shadeColor(floor, 0.8)) + block(8, 165, 216, 224, line) + block(12, 169, 208, 216, '#5b9ca3') + tiles + block(12, 169, 208, 3, '#4a858c') + block(12, 276, 208, 3, line);
  const middle = oval(277, 34, line) + oval(277, 31, '#4b7f92') + oval(277, 12, '#ffd77a') + oval(277, 8, '#fff3d0');
  // Two frames, from y 173 to 267 and from 290 to 384. `middle` must be painted after them,
  // because its oval reaches from about 256 to 298 and covers their inner edges.
  const boxes = [[173, 92], [290, 92]].map(([y, h]) => block(20, y!, 192, 2, line) + block(20, y! + h!, 192, 2, line) + block(20, y!, 2, h!, line) + block(210, y!, 2, h!, line)).join('');
  return draw([layer(158, HEIGHT, block(0, 150, WIDTH, HEIGHT, floor) + drawPlanks(160, 37, WIDTH, floor)), layer(0, 166, wall), layer(96, 166, repeat(3, (n) => drawSeats(112 + n * 14, n, WIDTH)) + rail), layer(160, 398, court + boxes + middle), layer(0, 170, [2, 214].map((x) => column(x, 10, 158, '#f7efe0', 16)).join(''))], [['potted-plant', 18, 416, 26], ['potted-plant', 214, 416, 26], ['trophy', 116, 424, 26]]);
}

/** The round roof of the tower, above the clouds. */
function tower(): Promise<Bitmap> {
  const stone = '#dfe5f2';
  const cloud = (x: number, y: number, s: number, color = '#ffffff') => ellipse(x, y, 20 * s, color, 7 * s) + ellipse(x - 10 * s, y + 2 * s, 14 * s, color, 6 * s) + ellipse(x + 11 * s, y + 3 * s, 15 * s, color, 6 * s);
  const sky = repeat(16, (i) => cloud(randomAt(i, 41) * WIDTH, 20 + i * 36, 0.9 + randomAt(i, 42), i % 3 ? '#ffffff' : '#d9ecfa'));
  // `top` is the y of the roof's centre, not of its upper edge. `r` is half the picture's width,
  // so the roof touches both sides.
  const top = 277, r = 116;
  // The same oval, moved down by 22 and 12 texels, shows below the floor as the thickness of the
  // roof. The floor must therefore be painted after it.
  const side = ellipse(MIDDLE, top + 22, r, '#7c8fbb', r * 1.2) + ellipse(MIDDLE, top + 12, r, '#9fb0d4', r * 1.2);
  const floor = ellipse(MIDDLE, top, r, '#ffffff', r * 1.2) + ellipse(MIDDLE, top, r - 3, '#8fa5d6', r * 1.17) + ellipse(MIDDLE, top, r - 8, stone, r * 1.12);
  // 0.3927 is about an eighth of pi, so 16 lines make a full turn. They start on the inner ring,
  // whose height radius is 34 * 1.18, or about 40, and stop just inside the edge of the stone.
  const joints = [34, 60, 86].map((k) => `<ellipse cx="${MIDDLE}" cy="${top}" rx="${k}" ry="${k * 1.18}" fill="none" stroke="#c2cce2" stroke-width="1.4"/>`).join('') + repeat(16, (i) => { const [s, c] = [Math.sin(i * 0.3927), Math.cos(i * 0.3927)]; return `<line x1="${MIDDLE + s * 34}" y1="${top + c * 40}" x2="${MIDDLE + s * 107}" y2="${top + c * 128}" stroke="#c2cce2" stroke-width="1.4"/>`; });
  // Radii alternate between notches of 10 and points of 30 or 18, which gives four long and four
  // short points. The minus before the cosine puts the first point at the top, at y 247.
  const star = Array.from({ length: 16 }, (_, i) => { const k = i % 2 ? 10 : i % 4 ? 18 : 30; return `${MIDDLE + Math.sin(i * 0.3927) * k},${top - Math.cos(i * 0.3927) * k}`; }).join(' ');
  const pillars = [[6, 186], [215, 186]].map(([x, foot]) => column(x!, foot! - 66, 66, '#f7f9ff', 11) + ellipse(x! + 5, foot! - 70, 6, '#ffe27a')).join('');
  return draw([fade('#4f8fd6', '#a9dcf7'), layer(0, HEIGHT, sky), layer(104, 446, side + floor + joints + polygon(star, '#8fa5d6') + ellipse(MIDDLE, top, 7, '#ffe27a') + pillars), layer(400, HEIGHT, cloud(14, 440, 1.7) + cloud(220, 446, 1.6) + cloud(112, 476, 1.9, '#eaf4fd') + cloud(40, 500, 2) + cloud(190, 520, 2) + cloud(110, 548, 2.2))]);
}

/** Key: scene name. `beyond` is the colour outside the picture, which only screens longer than any phone show. */
export const halls = {
  Battle_pvp: { paint: arena, beyond: '#8c5f4e' },
  Battle_gym: { paint: hall, beyond: '#e3b983' },
  Battle_pata: { paint: tower, beyond: '#a9dcf7' },
};
