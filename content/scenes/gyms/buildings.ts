/*
 * Draws gym buildings as markup, from a land's style and a tier. The tier fixes the size of the
 * picture and the layout of its parts, while the style gives the colours, the sign and the roof.
 * Parts are joined from back to front, so their order decides what covers what.
 */
import { createIconMarkup } from '../../../tools/content/art/icons.ts';
import { block, bush, column, ellipse, door, flag, pane, plate, roof, polygon, shadeColor, wall } from '../../../tools/content/scenes/masonry.ts';
import type { Building } from '../buildings.ts';

/** How the buildings of a land look: colours, sign and shape of the roof. */
export interface Style {
  tiles: string;
  plaster: string;
  cloth: string;
  sign: string;
  top: 'gable' | 'dome' | 'spire' | 'flat';
  /**
   * Colour of the flowers on the hut's bushes. Other tiers do not use it.
   */
  blossom?: string;
}

/** Draws the roof between x and x + w. Its lower edge is at y + h. */
function drawRoof({ top, tiles }: Style, x: number, y: number, w: number, h: number): string {
  const [c, foot] = [x + w / 2, y + h];
  // The last value grows with the width up to 12: a roof 42 wide gives 7.56, one 84 wide would
  // give 15.12 and is held at 12.
  if (top === 'gable') return roof(x, y, w, h, tiles, Math.min(12, w * 0.18));
  if (top === 'dome') return `<path d="M${x + 2} ${foot}a${w / 2 - 2} ${h} 0 0 1 ${w - 4} 0z" fill="${tiles}"/>` + ellipse(c - w * 0.16, foot - h * 0.55, w * 0.12, shadeColor(tiles, 1.18), h * 0.2) + ellipse(c, y, 2.5, '#ffd75e') + block(x, foot - 3, w, 4, shadeColor(tiles, 0.76));
  // The tip rises half of h above y, so the picture needs room there: a tower roof with y 18 and h
  // 18 ends at 9.
  if (top === 'spire') return polygon(`${c},${y - h * 0.5} ${x + w},${foot} ${x},${foot}`, tiles) + polygon(`${c},${y - h * 0.5} ${x + w},${foot} ${c + w * 0.12},${foot}`, shadeColor(tiles, 0.8)) + ellipse(c, y - h * 0.5, 2.2, '#ffd75e') + block(x, foot - 2, w, 3, shadeColor(tiles, 0.7));
  // One tooth for each full 8 units: a width of 42 gives 5 teeth, 8.4 apart and 5.4 wide.
  const teeth = Math.floor(w / 8);
  return block(x, foot - h * 0.45, w, h * 0.45, tiles) + Array.from({ length: teeth }, (_, i) => block(x + 1 + (i * w) / teeth, foot - h * 0.45 - 5, w / teeth - 3, 6, tiles)).join('') + block(x, foot - 3, w, 3, shadeColor(tiles, 0.74)) + block(x, foot - h * 0.45, w, 2, shadeColor(tiles, 1.15));
}
/**
 * The sign is 1.6 times the radius, so it stays inside the plate, whose diameter is twice the
 * radius.
 */
const emblem = ({ sign, cloth }: Style, x: number, y: number, r: number) => plate(x, y, r, createIconMarkup(sign, x, y, r * 1.6), shadeColor(cloth, 1.25));

/** Draws the gym building of a tier: 1 is a hut, 2 a house with flags, 3 a hall, 4 a castle. */
export function gymHouse(style: Style, type: number): Building {
  const { tiles, plaster, cloth, blossom = '#fff6df' } = style;
  if (type === 1) return { size: [46, 46], markup: wall(7, 22, 32, 22, plaster) + drawRoof(style, 2, 8, 42, 17) + door(17, 44, 11, 14, shadeColor(tiles, 0.7)) + emblem(style, 23, 18, 7) + bush(5, 42, 4, blossom) + bush(41, 42, 4, blossom) };
  if (type === 2) return { size: [60, 58], markup: flag(4, 6, cloth) + flag(48, 6, cloth) + wall(7, 32, 46, 24, plaster) + block(5, 30, 50, 3, shadeColor(tiles, 0.8)) + wall(16, 20, 28, 12, shadeColor(plaster, 0.97)) + drawRoof(style, 11, 7, 38, 15) + pane(11, 38, 8, 8, '#ffe08a') + pane(41, 38, 8, 8, '#ffe08a') + door(24, 56, 12, 16, shadeColor(tiles, 0.7)) + emblem(style, 30, 25, 8) };
  if (type === 3) {
    const columns = [8, 20, 48, 60].map((x) => column(x, 36, 32, '#fbf3e4')).join('');
    return { size: [74, 76], markup: flag(10, 8, cloth) + flag(56, 8, cloth) + block(2, 68, 70, 6, '#cfc2b0') + wall(6, 34, 62, 35, plaster) + block(3, 31, 68, 5, '#fbf3e4') + drawRoof(style, 4, 12, 66, 20) + columns + door(31, 69, 14, 20, shadeColor(tiles, 0.66)) + emblem(style, 37, 27, 10) };
  }
  // Reached for any tier other than 1 to 3. Towers take a spire where the land has gables. At x 4
  // and 94, with walls 22 wide, they leave 4 units free on both sides of the 120.
  const tower = (x: number) => wall(x, 34, 22, 62, plaster) + drawRoof({ ...style, top: style.top === 'gable' ? 'spire' : style.top }, x - 3, 18, 28, 18) + pane(x + 7, 46, 8, 10, '#ffe08a') + pane(x + 7, 68, 8, 10, '#ffe08a');
  return {
    size: [120, 106],
    markup: flag(59, style.top === 'flat' ? 16 : 0, '#ffcf4f', 20) + block(0, 96, 120, 8, '#cfc2b0') + wall(20, 48, 80, 49, plaster) + block(17, 45, 86, 5, '#ffd75e') + drawRoof(style, 18, 20, 84, 27) + tower(4) + tower(94)
      + [34, 78].map((x) => column(x, 56, 40, '#fbf3e4', 8)).join('') + door(50, 97, 20, 28, shadeColor(tiles, 0.62)) + emblem(style, 60, 50, 13),
  };
}
