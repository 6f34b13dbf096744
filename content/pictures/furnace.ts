/*
 * Draws a brick furnace as one picture. The constants at module level hold ready markup for its
 * parts, built once on loading, and `furnace` joins them, clips the bricks to the dome and the
 * fire to the mouth, and renders the result. The puzzle pieces are separate bitmaps that go onto
 * the canvas before the furnace, so the hopper hides their lower ends.
 */
import { Bitmap } from '../../tools/content/art/bitmap.ts';
import { createIconMarkup } from '../../tools/content/art/icons.ts';
import { block, drawMarkup, ellipse, polygon, shadeColor } from '../../tools/content/scenes/masonry.ts';
import { drawThing } from '../../tools/content/scenes/scenery.ts';

const [W, H] = [120, 153];
const BRICK = '#cf7a55', STONE = '#a99ba6', IRON = '#5d5a70';

/** Rows of bricks, each row half a brick further, a few of them burnt darker. */
const bricks = Array.from({ length: 15 }, (_, row) => Array.from({ length: 8 }, (_, i) => block(i * 16 - 8 + (row % 2) * 8, 40 + row * 7, 15, 6, shadeColor(BRICK, [1, 1.1, 0.93, 1.04, 0.86][(i * 3 + row * 2) % 5]!))).join('')).join('');
const dome = 'M13,146 V92 A47,48 0 0 1 107,92 V146 Z', mouth = 'M36,138 V112 A24,23 0 0 1 84,112 V138 Z';
/** The stones of the arch around the mouth. */
const arch = Array.from({ length: 9 }, (_, i) => {
  // `turn` counts ninths of a half circle: 0 is the left end, 4.5 the top, 9 the right end. At
  // radius 24 the top lies at 112 - 23.28 = 88.72, close to the mouth's top at 89. Stones run from
  // 0.06 to 0.94 of a step, which leaves the joints.
  const at = (turn: number, r: number) => `${60 - Math.cos((turn * Math.PI) / 9) * r},${112 - Math.sin((turn * Math.PI) / 9) * r * 0.97}`;
  return polygon([at(i + 0.06, 24), at(i + 0.06, 33), at(i + 0.94, 33), at(i + 0.94, 24)].join(' '), shadeColor(STONE, i % 2 ? 1.12 : 0.98));
}).join('');
const hopper = polygon('34,22 86,22 74,46 46,46', IRON) + polygon('34,22 48,22 54,46 46,46', shadeColor(IRON, 1.3)) + block(31, 18, 58, 5, shadeColor(IRON, 1.5)) + block(31, 22, 58, 2, shadeColor(IRON, 0.8));
const fire = block(36, 88, 48, 50, '#4a1f2b') + ellipse(60, 138, 26, '#a8322c', 26) + ellipse(60, 140, 21, '#e8622f', 20) + createIconMarkup('fire', 49, 122, 30) + createIconMarkup('fire', 70, 123, 28, { flip: true }) + createIconMarkup('fire', 60, 119, 36);

/** A brick furnace with pet fragments in its hopper. */
export async function furnace(): Promise<Bitmap> {
  // The dark block under the bricks shows through their gaps as mortar. Rows reach past the dome
  // on both sides, so they need the clip path.
  const body = `<defs><clipPath id="dome"><path d="${dome}"/></clipPath><clipPath id="mouth"><path d="${mouth}"/></clipPath></defs><g clip-path="url(#dome)">${block(0, 36, W, 112, shadeColor(BRICK, 0.66))}${bricks}<rect x="92" y="30" width="20" height="120" fill="#3a1c2c" opacity="0.25"/><rect x="8" y="30" width="12" height="120" fill="#ffe2b0" opacity="0.2"/></g>`;
  const front = `${arch}${block(27, 112, 9, 26, STONE)}${block(84, 112, 9, 26, shadeColor(STONE, 0.92))}<g clip-path="url(#mouth)">${fire}</g>`;
  const foot = block(4, 138, 112, 13, shadeColor(STONE, 0.9)) + block(4, 138, 112, 3, shadeColor(STONE, 1.25)) + [22, 46, 70, 94].map((x) => block(x, 141, 1, 10, shadeColor(STONE, 0.7))).join('');
  // Order matters: later markup covers earlier, so the body overlaps the hopper's foot and the
  // base covers the lower edge of the body.
  const drawn = await drawMarkup(W - 2, H - 2, hopper + body + front + foot), picture = new Bitmap(W, H);
  for (const [x, y, hue] of [[36, 0, 0], [64, 1, 90], [50, 4, 180]] as const) picture.draw(await drawThing('puzzle-piece', 21, { hue }), x, y);
  return picture.draw(drawn, Math.floor((W - drawn.width) / 2), H - drawn.height);
}
