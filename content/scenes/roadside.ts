/*
 * Draws the houses and landmarks beside the roads as markup, each with its size in texels.
 * `roads.ts` picks one by name for every sight that has no size of its own, and turns it into a
 * picture once per name. Within a drawing, later parts cover earlier ones, so the order of the
 * joined strings matters. Functions make the shapes that occur in several colours or sizes; the
 * rest is written out in the table. `satisfies` checks the entries but keeps their exact names,
 * which `drawHouse` uses as its key type.
 */
import { awning, block, bush, ellipse, door, flag, pane, plate, roof, polygon, shadeColor, wall } from '../../tools/content/scenes/masonry.ts';
import { createIconMarkup } from '../../tools/content/art/icons.ts';
import type { Building } from './buildings.ts';

/**
 * Drawn from back to front. The chimney comes first, so that the roof hides its foot, and the roof
 * starts after the wall because it overlaps the wall's top by two texels (the wall begins at 24,
 * the roof reaches 26). The bushes come last and cover the lower corners. `door` takes the y of
 * its foot: 52 is where the wall ends, 24 + 28.
 */
const cottage = (tiles: string, plaster: string, blossom: string): Building => ({
  size: [58, 54],
  markup: block(40, 4, 7, 14, '#a79a8c') + wall(6, 24, 46, 28, plaster) + roof(1, 8, 56, 18, tiles, 9) + pane(11, 32, 10, 9, '#ffe08a') + door(25, 52, 11, 16) + pane(41, 32, 7, 9, '#ffe08a') + bush(5, 50, 5, blossom) + bush(53, 50, 5, blossom),
});
/**
 * Three texels wide, the right one darker as the shaded side. Height comes before top: `post(11,
 * 24, 5)` reaches from y = 5 to 29.
 */
const post = (x: number, h: number, top: number) => block(x, top, 3, h, '#a9744b') + block(x + 2, top, 1, h, '#7f5537');
/** A flat-topped rock in layers, with a lit and a shaded side. */
const mesa = (w: number, h: number, stone: string, cap: string): Building => {
  // `l` and `r` are the corners of the flat top, and `side` runs from 0 at the top of the picture
  // to 1 at its foot. The outline also uses fixed steps of 4 to 6 texels, so `w` must stay above
  // about 16; otherwise `l + 6` passes `r - 4` and the top edge folds over.
  const [l, r, top] = [w * 0.16, w * 0.8, 3], side = (y: number) => 1 - (h - y) / h;
  // A layer three texels high that gets wider towards the foot. For the mesa of 84 by 74, the
  // layer at 0.52 lies at y = 38.5 and runs from x = 6.5 to 75.9, while the top runs only from
  // 13.4 to 67.2.
  const band = (y: number, color: string) => { const t = side(y); return polygon(`${l * (1 - t)},${y} ${r + (w - r) * t},${y} ${r + (w - r) * t},${y + 3} ${l * (1 - t)},${y + 3}`, color); };
  // The shaded right side is painted after the layers, so it covers their right ends and they show
  // only on the lit part. The cap follows, over the upper edge of both, and the dark cleft at the
  // foot comes last.
  return {
    size: [w, h],
    markup: polygon(`0,${h} ${l * 0.6},${h * 0.62} ${l},${top + 4} ${l + 6},${top} ${r - 4},${top} ${r},${top + 5} ${w - 5},${h * 0.6} ${w},${h}`, stone) + [0.3, 0.52, 0.76].map((t) => band(h * t, shadeColor(stone, 0.9))).join('')
      + polygon(`${r - 4},${top} ${r},${top + 5} ${w - 5},${h * 0.6} ${w},${h} ${w * 0.66},${h} ${w * 0.7},${h * 0.5} ${w * 0.62},${top + 6}`, shadeColor(stone, 0.78)) + polygon(`${l},${top + 4} ${l + 6},${top} ${r - 4},${top} ${r},${top + 5} ${w * 0.6},${top + 8} ${w * 0.4},${top + 5} ${l + 5},${top + 9}`, cap)
      + polygon(`${w * 0.3},${h} ${w * 0.35},${h * 0.74} ${w * 0.42},${h * 0.7} ${w * 0.44},${h}`, shadeColor(stone, 0.84)),
  };
};
/** Splinters of ice that lean on each other. */
const splinters = (w: number, h: number, light: string, dark: string): Building => ({
  size: [w, h],
  markup: [[0.02, 0.42, 0.26, 0.34], [0.6, 0.4, 0.82, 0.38], [0.24, 0.52, 0.46, 0.02]].map(([x, wide, peak, top]) => {
    // Each row holds fractions of the size: left edge, width, x of the tip, y of the tip. For the
    // glacier of 72 by 62, the last row gives a foot from 17.3 to 54.7 and a tip at (33.1, 1.2).
    // This tallest splinter is last so that it stands in front of the other two.
    const [a, b, c, y] = [x! * w, (x! + wide!) * w, peak! * w, top! * h];
    // The dark part reuses the corners of the right edge, so it covers the light shape exactly up
    // to there. The white glint starts at the tip and covers the upper end of the line between
    // light and dark.
    return polygon(`${a},${h} ${a + 3},${h * 0.7} ${c},${y} ${b - 3},${h * 0.66} ${b},${h}`, light) + polygon(`${c},${y} ${b - 3},${h * 0.66} ${b},${h} ${c + 4},${h}`, dark) + polygon(`${c},${y} ${c + 3},${y + h * 0.3} ${c - 4},${y + h * 0.24}`, '#ffffff');
  }).join(''),
});

/** Houses and things beside the roads of the main line. An adult is about 32 texels high. */
export const roadside = {
  redHouse: cottage('#e8735a', '#ffe9c4', '#f79ab6'),
  blueHouse: cottage('#5f8fd6', '#f3ecdf', '#ffd75e'),
  logCabin: cottage('#5f8a5a', '#c98f58', '#d9d0f5'),
  snowCabin: cottage('#eaf4fb', '#b98559', '#bfe0f5'),
  windmill: {
    size: [64, 84],
    markup: polygon('22,82 26,34 40,34 44,82', '#f3ecdf') + polygon('36,34 40,34 44,82 36,82', '#d9cdb9') + polygon('23,35 33,20 43,35', '#e8735a') + pane(30, 48, 6, 7, '#ffe08a') + door(28, 82, 10, 14)
      + [45, 135, 225, 315].map((a) => `<g transform="rotate(${a} 33 36)">${block(32, 8, 2, 28, '#8a6a4a')}${block(34, 8, 7, 22, '#fff8ea')}${[13, 18, 23].map((y) => block(34, y, 7, 1, '#d9c6a4')).join('')}</g>`).join('') + ellipse(33, 36, 3, '#8a6a4a'),
  },
  signpost: { size: [26, 30], markup: post(11, 24, 5) + block(2, 4, 20, 8, '#d9a066', 1) + polygon('22,4 26,8 22,12', '#d9a066') + block(4, 7, 14, 1, '#a9744b') + block(5, 14, 18, 7, '#c98f58', 1) + block(8, 17, 11, 1, '#8f5f3b') },
  fence: { size: [40, 15], markup: block(0, 4, 40, 3, '#e6c79a') + block(0, 9, 40, 2, '#c9a26f') + [2, 14, 26].map((x) => block(x, 0, 4, 15, '#f0d8ae', 1) + block(x + 3, 1, 1, 14, '#b98d5e')).join('') },
  lamp: { size: [12, 36], markup: block(5, 10, 2, 26, '#5a5f75') + block(2, 3, 8, 9, '#ffe08a', 2) + block(1, 1, 10, 3, '#44496b', 1) + block(3, 34, 6, 2, '#44496b') },
  stall: { size: [54, 46], markup: block(7, 14, 40, 30, '#8f5f3b') + block(10, 20, 34, 12, '#5f3f2b') + ['#f0705a', '#ffcf4f', '#7ac568', '#f79a4a'].map((c, i) => ellipse(15 + i * 8, 29, 3.4, c)).join('') + block(5, 31, 44, 13, '#d9a066') + block(5, 31, 44, 2, '#f0c48a') + awning(2, 8, 50, '#7ac568', 10) + flag(6, 0, '#ffcf4f', 9) },
  camp: { size: [60, 44], markup: polygon('30,4 57,42 3,42', '#f2a65a') + polygon('30,4 40,42 57,42', '#d98842') + polygon('30,12 38,42 22,42', '#5f3f2b') + polygon('30,12 22,42 17,42', '#ffd79b') + block(29, 0, 2, 6, '#8a6a4a') },
  gate: { size: [66, 58], markup: block(9, 10, 6, 47, '#d9543f') + block(51, 10, 6, 47, '#d9543f') + block(13, 10, 2, 47, '#a93a2e') + block(55, 10, 2, 47, '#a93a2e') + block(5, 18, 56, 5, '#d9543f') + polygon('0,2 66,2 61,9 5,9', '#4a3f52') + block(4, 9, 58, 4, '#ef7a5f') + plate(33, 16, 6, createIconMarkup('leaf-fluttering-in-wind', 33, 16, 9)) },
  hut: { size: [50, 52], markup: [10, 38].map((x) => post(x, 18, 32)).join('') + block(8, 22, 34, 18, '#c98f58') + [26, 31, 36].map((y) => block(8, y, 34, 1, '#a9744b')).join('') + polygon('25,2 49,25 1,25', '#e6c06f') + polygon('25,2 49,25 33,25', '#c99f52') + block(19, 26, 12, 14, '#7b5236') + block(6, 40, 38, 3, '#8f5f3b') },
  lighthouse: { size: [42, 100], markup: polygon('10,98 14,26 28,26 32,98', '#fff8ea') + [40, 60, 80].map((y) => polygon(`${12.4 - (y - 40) / 24},${y} ${29.6 + (y - 40) / 24},${y} ${30.2 + (y - 40) / 24},${y + 10} ${11.8 - (y - 40) / 24},${y + 10}`, '#e8604c')).join('') + polygon('24,26 28,26 32,98 25,98', 'rgba(60,70,110,0.18)') + block(9, 23, 24, 4, '#44496b') + block(14, 11, 14, 12, '#ffe27a') + block(20, 11, 2, 12, '#44496b') + polygon('11,12 21,2 31,12', '#d9543f') + door(16, 98, 10, 13) },
  mesa: mesa(84, 74, '#c9774a', '#e8a066'),
  pillar: mesa(40, 66, '#bd6f45', '#dd9560'),
  glacier: splinters(72, 62, '#cfe9f7', '#8fc2e2'),
  crystal: { size: [30, 34], markup: polygon('12,2 18,10 16,33 6,33 5,10', '#b79af0') + polygon('12,2 12,33 6,33 5,10', '#dccbff') + polygon('22,14 27,19 25,33 17,33 17,20', '#8f74d6') + polygon('22,14 21,33 17,33 17,20', '#c3aef5') },
} satisfies Record<string, Building>;
