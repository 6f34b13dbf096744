/*
 * Draws the parts of a tower: a tall sky, a storey in two colourings and a treasure box in three.
 * `storey` and `chest` take colours and return functions, so drawing starts when a member of
 * `tower` is called. The sky is set pixel by pixel and then covered with layers of markup, while
 * storeys and boxes are each a single markup drawing copied into a bitmap of fixed size.
 */
import { Bitmap, rasterise } from '../../tools/content/art/bitmap.ts';
import { PIXELS_PER_TEXEL, pixelise } from '../../tools/content/art/pixelise.ts';
import { randomAt } from '../../tools/content/scenes/ground.ts';
import { block, drawMarkup, ellipse, polygon, shadeColor } from '../../tools/content/scenes/masonry.ts';

/** Size of a tower storey in texels. Storeys are stacked without a seam. */
const [W, H] = [188, 68];
const STONE = '#cdb9c9';

/** An alcove between x 9 and 65, with its floor at y 59. */
const alcove = (light: string, back: string, stone: string) => {
  // `grow` widens the arch on both sides, for the frame behind the opening. With 0, the radii 28
  // and 22 just span the 56 texels and the top is at y 6. With 3, the ends are 62 apart, so SVG
  // enlarges both radii to fit and the top rises to about 0.5.
  const arch = (grow: number) => `M${9 - grow},60 V${28 - grow / 2} A28,${22 + grow / 2} 0 0 1 ${65 + grow},${28 - grow / 2} V60 Z`;
  const glow = ellipse(37, 30, 20, shadeColor(back, 1.16), 18) + ellipse(37, 30, 11, shadeColor(back, 1.32), 10);
  const lamps = [14, 60].map((x) => block(x - 1, 22, 2, 6, '#8a6a4a') + ellipse(x, 21, 3, light, 3.4) + ellipse(x, 21.5, 1.4, '#fff6d8', 1.8)).join('');
  const rug = polygon('17,52 57,52 62,60 12,60', '#b8506a') + polygon('20,53 54,53 57,57 17,57', '#d9718a');
  // The clip holds glow, floor and rug inside the opening; the lamps come after it and are not
  // clipped. The id is fixed, which works because a storey's markup has one alcove.
  return `<path d="${arch(3)}" fill="${shadeColor(stone, 1.14)}"/><path d="${arch(0)}" fill="${back}"/><defs><clipPath id="in"><path d="${arch(0)}"/></clipPath></defs><g clip-path="url(#in)">${glow}${block(9, 51, 56, 9, shadeColor(back, 0.72))}${rug}</g>${lamps}`;
};

function storey(light: string, back: string, stone = STONE) {
  return async (): Promise<Bitmap> => {
    // Bricks of 15 by 7 on a grid of 16 by 8 leave joints where the darker wall shows. Odd rows
    // shift by half a brick, and starting at -8 keeps the left edge filled in even rows.
    const bricks = Array.from({ length: 8 }, (_, row) => Array.from({ length: 13 }, (__, i) => block(i * 16 - 8 + (row % 2) * 8, row * 8, 15, 7, shadeColor(stone, 0.95 + Math.floor(randomAt(i, row, 5) * 4) * 0.03))).join('')).join('');
    const posts = [0, W - 7].map((x) => block(x, 0, 7, 62, shadeColor(stone, 1.12)) + block(x + 5, 0, 2, 62, shadeColor(stone, 0.86)) + [6, 26, 46].map((y) => block(x, y, 7, 1, shadeColor(stone, 0.86))).join('')).join('');
    const ledge = block(0, 60, W, 8, shadeColor(stone, 0.8)) + block(0, 60, W, 2, shadeColor(stone, 1.2)) + block(0, 66, W, 2, shadeColor(stone, 0.62)) + Array.from({ length: 24 }, (_, i) => block(i * 8 + 1, 63, 4, 3, shadeColor(stone, 0.96))).join('');
    const ivy = [[70, 3], [176, 4], [172, 9], [74, 8]].map(([x, y]) => ellipse(x!, y!, 4, '#6ba65e', 3) + ellipse(x! - 1, y! - 1, 2, '#8fcb62', 1.6)).join('');
    // The ledge must come last: it hides the lowest bricks and the ends of the posts from row 60
    // down.
    const drawn = await drawMarkup(W, H, block(0, 0, W, 62, shadeColor(stone, 0.8)) + bricks + posts + ivy + alcove(light, back, stone) + ledge);
    const picture = new Bitmap(W, H);
    // Cuts off the drawing's outline, which would show as a line between the storeys.
    picture.draw(drawn, -1, -1);
    return picture;
  };
}

/** Background of the tower: the sky above the clouds at dusk. */
async function heights(): Promise<Bitmap> {
  const sky = ['#34305f', '#463b74', '#5d4a86', '#7b5b92', '#a06f98', '#c98797', '#eaa98f', '#f8cb98'], picture = new Bitmap(216, 480);
  const band = (y: number) => {
    // The eight colours are spread over 430 rows, about 61 for each step. Rows below that stay in
    // the last colour, because the index is capped when the pixel is set.
    const at = (y / 430) * (sky.length - 1);
    return [Math.min(sky.length - 1, Math.floor(at)), at % 1] as const;
  };
  const colors = sky.map((color) => color.match(/\w\w/g)!.map((part) => parseInt(part, 16)));
  for (let y = 0; y < 480; y++) for (let x = 0; x < 216; x++) {
    // Mixes neighbouring colours in a 2 by 2 pattern instead of blending them. At y 92, `part` is
    // about 0.5, so even x (0.12) take the next colour and odd x (0.62) keep the current one.
    const [step, part] = band(y), weave = [[0.12, 0.62], [0.87, 0.37]][y & 1]![x & 1]!;
    const [r = 0, g = 0, b = 0] = colors[Math.min(colors.length - 1, step + (part > weave ? 1 : 0))]!;
    picture.set(x, y, [r, g, b, 255]);
  }
  // The power of 1.6 gathers the stars near the top: 0.5 gives row 79, not 120. One star in nine
  // is two texels wide and high.
  const stars = Array.from({ length: 70 }, (_, i) => block(Math.floor(randomAt(i, 1) * 214), Math.floor(randomAt(i, 2) ** 1.6 * 240), 1 + (i % 9 ? 0 : 1), 1 + (i % 9 ? 0 : 1), i % 4 ? '#cfc6ee' : '#fff6d8')).join('');
  const cloud = (x: number, y: number, size: number, color: string) => [[0, 0, 13], [-13, 3, 9], [13, 3, 10], [-23, 6, 6], [24, 6, 7]].map(([dx, dy, r]) => ellipse(x + dx! * size, y + dy! * size, r! * size, color, r! * size * 0.62)).join('') + block(x - 28 * size, y + 5 * size, 58 * size, 5 * size, color, 3);
  const far = Array.from({ length: 9 }, (_, i) => cloud(randomAt(i, 3) * 216, 90 + i * 38, 0.6 + randomAt(i, 4) * 0.6, ['#8b6ba0', '#a57aa6', '#c58fa8', '#e0aaa8'][Math.min(3, Math.floor(i / 2))]!)).join('');
  // Each row of puffs begins lower than the one before and covers its base. The blocks run past
  // row 480, so no sky shows below.
  const sea = [['#f3c3ae', 404], ['#f9d7bd', 424], ['#fdebd6', 446]].map(([color, y], row) => Array.from({ length: 7 }, (_, i) => ellipse(i * 38 - 6 + row * 13, Number(y) + randomAt(i, row, 6) * 8, 27, String(color), 16)).join('') + block(0, Number(y) + 6, 216, 80, String(color))).join('');
  const moon = '<path d="M172,43 A17,17 0 1 0 189,64 A15,15 0 1 1 172,43 Z" fill="#ffeec2"/>';
  for (const part of [stars, moon, far, sea]) picture.draw(await drawWithoutOutline(part));
  return picture;
}

/** Draws markup without the dark outline that `drawMarkup` adds. */
const drawWithoutOutline = async (markup: string): Promise<Bitmap> => pixelise(await rasterise(markup, '0 0 216 480', 216 * PIXELS_PER_TEXEL, 480 * PIXELS_PER_TEXEL), 30);

/** A treasure box of 40 by 34 texels. */
const chest = (wood: string, metal: string, gem: string) => async (): Promise<Bitmap> => {
  const bands = [5, 28].map((x) => block(x, 4, 4, 27, metal) + block(x, 4, 1, 27, shadeColor(metal, 1.25))).join('');
  const boards = [11, 19, 26].map((y) => block(2, y, 34, 1, shadeColor(wood, 0.78))).join('');
  const lid = `<path d="M2,15 V10 Q2,3 10,3 H28 Q36,3 36,10 V15 Z" fill="${shadeColor(wood, 1.12)}"/>`;
  const lock = block(14, 12, 10, 10, metal) + block(14, 12, 10, 2, shadeColor(metal, 1.3)) + ellipse(19, 17, 2.6, gem) + block(18, 16, 1, 1, '#ffffff');
  const drawn = await drawMarkup(38, 32, block(2, 14, 34, 17, wood) + lid + boards + block(2, 14, 34, 2, shadeColor(wood, 0.62)) + bands + lock), picture = new Bitmap(40, 34);
  // Centres the box and puts its bottom on the last row, whatever size the drawing comes back
  // with.
  return picture.draw(drawn, Math.floor((40 - drawn.width) / 2), 34 - drawn.height);
};

/**
 * These calls run while the module loads, so `STONE` and `chest` must be defined above this point.
 */
export const tower = {
  heights, storey: storey('#ffd26b', '#6c5590'), storeyDark: storey('#77709a', '#4a4268', '#958aa8'),
  chestCommon: chest('#b07a48', '#9aa3b5', '#7fd0ee'), chestRare: chest('#4f7fbd', '#e9edf5', '#8be08a'), chestLegend: chest('#8a4fae', '#f6c646', '#ff7d8e'),
};
