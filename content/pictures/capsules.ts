/*
 * Draws gacha capsules, gacha machines and a shop counter as SVG markup, which `drawMarkup` turns
 * into bitmaps. Shapes are joined into one string, so later ones cover earlier ones. The exports
 * hold functions, and nothing is drawn until one is called. Lid and bowl are separate pictures of
 * equal size that meet at the middle line.
 */
import type { Bitmap } from '../../tools/content/art/bitmap.ts';
import { block, drawMarkup, ellipse, shadeColor } from '../../tools/content/scenes/masonry.ts';

const SIZE = 54, MIDDLE = 27, R = 24;
/** Colours of the lid, as vertical bands from left to right. */
const colors = { blue: ['#4f9fe0'], gold: ['#f6b73c'], rainbow: ['#ef6a5a', '#f6b73c', '#7ac568', '#58aee0', '#a67ddb'] };

/** One half of a gacha capsule: the coloured lid, or the clear bowl. */
function half(color: keyof typeof colors, isLid: boolean): () => Promise<Bitmap> {
  // A single colour gives one band of 48, and the five rainbow colours give bands of 9.6.
  const bands = colors[color], w = (2 * R) / bands.length;
  // Each band is one unit too wide and the next one covers the excess, so no gap shows between
  // them. The clip path cuts off what the last band has too much.
  const lid = bands.map((c, i) => block(MIDDLE - R + i * w, 0, w + 1, SIZE, c)).join('') + ellipse(MIDDLE - 9, 13, 7, 'rgba(255,255,255,0.55)', 5) + block(MIDDLE - R, 22, 2 * R, 5, 'rgba(0,0,0,0.16)');
  const bowl = block(0, 0, SIZE, SIZE, '#f4f8fb') + block(0, MIDDLE, SIZE, 4, shadeColor(bands[0]!, 0.8)) + ellipse(MIDDLE + 10, 41, 10, '#d7e4ec', 7);
  // The ends lie exactly 2 * R apart, so the arc is a half circle. From left to right, sweep flag
  // 1 leads over the top and 0 under the bottom.
  const clip = `<defs><clipPath id="half"><path d="M${MIDDLE - R},${MIDDLE} A${R},${R} 0 0 ${isLid ? 1 : 0} ${MIDDLE + R},${MIDDLE} Z"/></clipPath></defs>`;
  return () => drawMarkup(SIZE, SIZE, `${clip}<g clip-path="url(#half)">${isLid ? lid : bowl}</g>`);
}

export const capsules = {
  capsuleBlueLid: half('blue', true), capsuleBlueBowl: half('blue', false),
  capsuleGoldLid: half('gold', true), capsuleGoldBowl: half('gold', false),
  capsuleRainbowLid: half('rainbow', true), capsuleRainbowBowl: half('rainbow', false),
};

const BALLS = ['#ef6a5a', '#f6b73c', '#7ac568', '#58aee0', '#a67ddb', '#f79ab6'];
/** A small closed capsule. */
const ball = (x: number, y: number, color: string) => ellipse(x, y, 9, shadeColor(color, 0.55)) + ellipse(x, y, 8, color) + `<path d="M${x - 8},${y} A8,8 0 0 0 ${x + 8},${y} Z" fill="#f4f8fb"/>` + block(x - 8, y - 1, 16, 1, shadeColor(color, 0.7)) + block(x - 4, y - 6, 3, 2, 'rgba(255,255,255,0.7)');

/** A gacha machine full of capsules, 120 by 153 texels. */
const machine = (color: string) => () => {
  const dark = shadeColor(color, 0.62), light = shadeColor(color, 1.2);
  // Steps of 5 modulo 6 walk backwards through `BALLS` (1, 0, 5, 4, 3, 2, 1), so consecutive
  // capsules differ in colour. The 6 must equal the length of `BALLS`.
  const heap = [[32, 80], [50, 82], [70, 82], [88, 80], [24, 66], [41, 66], [60, 67], [79, 66], [96, 66], [33, 51], [51, 51], [69, 51], [87, 52], [44, 37], [62, 36]].map(([x, y], i) => ball(x!, y!, BALLS[(i * 5 + 1) % 6]!)).join('');
  // The clip radius of 43 keeps the heap inside the glass of radius 44: the capsule at (32, 80)
  // would otherwise reach about 49 from the centre.
  const glass = ellipse(60, 52, 47, dark) + ellipse(60, 52, 44, '#d9eef7') + ellipse(60, 56, 40, '#c3e2f0') + `<defs><clipPath id="bowl"><circle cx="60" cy="52" r="43"/></clipPath></defs><g clip-path="url(#bowl)">${heap}</g>` + ellipse(38, 26, 9, 'rgba(255,255,255,0.65)', 6) + block(24, 38, 4, 10, 'rgba(255,255,255,0.5)');
  const top = block(42, 0, 36, 6, light) + block(38, 5, 44, 5, color) + block(38, 9, 44, 2, dark);
  const body = block(16, 88, 88, 60, color, 4) + block(16, 88, 88, 3, light) + block(96, 91, 8, 54, shadeColor(color, 0.82)) + block(10, 84, 100, 8, light, 2) + block(10, 90, 100, 3, dark) + block(12, 144, 96, 8, dark, 2);
  const crank = ellipse(60, 110, 14, dark) + ellipse(60, 110, 12, '#fff6e2') + block(50, 107, 20, 6, '#b98a58', 2) + block(50, 107, 20, 2, '#dcb27c', 1) + block(80, 100, 8, 12, dark, 1) + block(83, 102, 2, 8, '#2a1f2b');
  const flap = block(40, 128, 40, 16, dark, 3) + block(43, 131, 34, 13, '#2f2533', 2) + ball(60, 141, BALLS[1]!) + block(40, 143, 40, 3, light);
  // The body must follow the glass, because it hides the lower edge of the globe and of the heap
  // from y = 84 down.
  return drawMarkup(118, 152, glass + top + body + crank + flap);
};
export const machines = { machinePets: machine('#e8735a'), machineGear: machine('#5aa5d6'), machineStudy: machine('#72bd6a'), machineEvent: machine('#a67ddb') };

/** The front of a shop's counter. */
export const counter = () =>
  drawMarkup(216, 36, block(0, 0, 216, 36, '#8d5d3a') + block(0, 0, 216, 4, '#d9a066') + block(0, 4, 216, 2, '#5f3d26') + Array.from({ length: 9 }, (_, i) => block(i * 24 + 2, 9, 20, 24, '#a06c45') + block(i * 24 + 2, 9, 20, 1, '#bd8558') + block(i * 24 + 2, 32, 20, 1, '#6f4a30')).join(''));
