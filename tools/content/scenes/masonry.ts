import { rasterise, type Bitmap } from '../art/bitmap.ts';
import { darken, hexToRgba } from '../art/color.ts';
import { PIXELS_PER_TEXEL, getOutlineColor, addOutline, pixelise } from '../art/pixelise.ts';

/* Parts of houses as SVG markup. Positions are in texels from the top left. Straight edges on whole numbers stay crisp. */

export const shadeColor = (color: string, light: number): string => `rgb(${darken(hexToRgba(color), light).slice(0, 3).map(Math.round).join()})`;
export const block = (x: number, y: number, w: number, h: number, fill: string, round = 0): string => `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${round}" fill="${fill}"/>`;
export const polygon = (points: string, fill: string): string => `<polygon points="${points}" fill="${fill}"/>`;
export const ellipse = (x: number, y: number, rx: number, fill: string, ry = rx): string => `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}"/>`;
const times = (n: number, part: (i: number) => string): string => Array.from({ length: n }, (_, i) => part(i)).join('');

/** A front with a stone foot; its right edge lies in the shade. */
export function wall(x: number, y: number, w: number, h: number, color: string): string {
  return block(x, y, w, h, color) + block(x, y, w, 2, shadeColor(color, 0.8)) + block(x + w - 3, y, 3, h, shadeColor(color, 0.88)) + block(x, y + h - 4, w, 4, '#a79a8c') + times(Math.floor(w / 8), (i) => block(x + 3 + i * 8, y + h - 3, 4, 1, '#c3b8a9'));
}

/** Rows of tiles that grow narrower towards the ridge. `inset`: how much narrower the ridge is on either side. */
export function roof(x: number, y: number, w: number, h: number, color: string, inset = 8): string {
  const rows = Math.floor(h / 4);
  const row = (i: number) => {
    const [a, b] = [(inset * (h - i * 4 - 4)) / h, w - (inset * (h - i * 4 - 4)) / h];
    return block(x + a, y + i * 4 + 3, b - a, 1, shadeColor(color, 0.84)) + times(Math.floor((b - a) / 6), (k) => block(x + a + 2 + k * 6 + (i % 2) * 3, y + i * 4, 1, 3, shadeColor(color, 0.9)));
  };
  return polygon(`${x + inset},${y} ${x + w - inset},${y} ${x + w},${y + h} ${x},${y + h}`, color) + times(rows, row) + block(x + inset, y, w - 2 * inset, 2, shadeColor(color, 1.14)) + block(x, y + h - 2, w, 2, shadeColor(color, 0.7));
}

export function pane(x: number, y: number, w = 9, h = 10, glass = '#8fd6ee'): string {
  const cross = w > 7 ? block(x + Math.floor(w / 2), y, 1, h, '#fff6e2') + block(x, y + Math.floor(h / 2), w, 1, '#fff6e2') : '';
  return block(x - 1, y - 1, w + 2, h + 2, '#fff6e2') + block(x, y, w, h, glass) + block(x + 1, y + 1, 2, 3, '#d9f4fb') + cross + block(x - 2, y + h + 1, w + 4, 2, '#b98d5e');
}

/** A door whose lower edge is at `floor`. */
export function door(x: number, floor: number, w = 12, h = 17, color = '#9a6540'): string {
  return block(x - 2, floor - h - 2, w + 4, h + 2, '#fff0d2', 4) + block(x, floor - h, w, h, color, 3) + block(x + w / 2, floor - h + 2, 1, h - 2, shadeColor(color, 0.8)) + block(x + w - 4, floor - 8, 2, 2, '#ffd75e') + block(x - 4, floor - 2, w + 8, 2, '#d8cbb8');
}

/** Cloth in stripes over a shop's front. */
export function awning(x: number, y: number, w: number, color: string, h = 9): string {
  const n = Math.round(w / 6);
  return times(n, (i) => {
    const cloth = i % 2 ? '#fff8ea' : color;
    return block(x + (i * w) / n, y, w / n, h - 2, cloth) + ellipse(x + ((i + 0.5) * w) / n, y + h - 2.5, w / n / 2, cloth, 2.6);
  }) + block(x, y, w, 2, shadeColor(color, 0.8));
}

export function column(x: number, y: number, h: number, color = '#f7efe0', w = 6): string {
  return block(x, y, w, h, color) + block(x + w - 2, y, 2, h, shadeColor(color, 0.86)) + block(x - 1, y, w + 2, 3, shadeColor(color, 1.04)) + block(x - 1, y + h - 3, w + 2, 3, shadeColor(color, 0.9));
}

export function flag(x: number, y: number, color: string, h = 14): string {
  return block(x, y, 1.5, h, '#8a6a4a') + polygon(`${x + 1.5},${y} ${x + 11},${y + 3} ${x + 1.5},${y + 7}`, color) + ellipse(x + 0.8, y, 1.4, '#ffd75e');
}

/** A round plate that carries a sign. */
export const plate = (x: number, y: number, r: number, sign: string, color = '#fff8ea'): string => ellipse(x, y, r + 1.5, '#c9893a') + ellipse(x, y, r, color) + sign;

export function bush(x: number, y: number, r = 5, blossom = ''): string {
  const spots = blossom ? ellipse(x - r * 0.5, y - r * 0.3, 1, blossom) + ellipse(x + r * 0.4, y - r * 0.6, 1, blossom) + ellipse(x + r * 0.2, y + r * 0.2, 1, blossom) : '';
  return ellipse(x, y, r, '#5fa84e', r * 0.8) + ellipse(x - r * 0.2, y - r * 0.25, r * 0.7, '#7cc25f', r * 0.5) + spots;
}

/** Draws markup of this size as pixel art with one dark outline. */
export async function drawMarkup(width: number, height: number, markup: string): Promise<Bitmap> {
  const fine = await rasterise(markup, `0 0 ${width} ${height}`, width * PIXELS_PER_TEXEL, height * PIXELS_PER_TEXEL);
  const flat = pixelise(fine, 30);
  return addOutline(flat.reframe(width + 2, height + 2, 1, 1), getOutlineColor(flat)).crop();
}
/** Position for drawings that fill a whole picture: their outline is then outside of it. */
export const BORDERLESS_POSITION = [-1, -1] as const;
