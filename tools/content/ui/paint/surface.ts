import { type Canvas, createCanvas, type SKRSContext2D } from '@napi-rs/canvas';
import { glyphs } from '../../../../content/ui/glyphs.ts';
import type { Surface } from '../../../../content/ui/skin.ts';
import type { Picture } from './picture.ts';

/** Size of a texel in pixels of the designed screen. */
const TEXEL_PIXELS = 3;
/** Margin around a surface with a shadow, in texels. */
const SHADOW_MARGIN = 2;
const SHADOW_COLOR = 'rgba(30, 20, 14, 0.4)';
/** How far the ends of a ribbon stand out and hang down, in texels. */
const RIBBON_END = 3;

type Shape = (x: number, y: number) => boolean;

/** By how many texels a row of a round corner is shorter. */
const step = (r: number, row: number) => (row >= r ? 0 : Math.round(r - Math.sqrt(r * r - (r - row - 0.5) ** 2)));

function box(x: number, y: number, w: number, h: number, radius: number): Shape {
  const r = Math.min(radius, Math.floor(w / 2), Math.floor(h / 2));
  return (px, py) => {
    const row = Math.min(py - y, y + h - 1 - py);
    return row >= 0 && Math.min(px - x, x + w - 1 - px) >= step(r, row);
  };
}
const shrink = (shape: Shape, by: number): Shape => (by ? shrink((x, y) => shape(x, y) && shape(x - 1, y) && shape(x + 1, y) && shape(x, y - 1) && shape(x, y + 1), by - 1) : shape);

/** Draws a surface in texels as a nine-slice picture: outline, rim, highlight, face and foot. */
export function createSurfacePicture(name: string, s: Surface): Picture & { paint(pen: SKRSContext2D): void } {
  const margin = s.shadow ? SHADOW_MARGIN : 0, texels = (pixels = 0) => Math.round(pixels / TEXEL_PIXELS);
  const foot = texels(s.foot?.[0]), lift = texels(s.lift), around = Math.max(texels(s.radius), s.ribbon ? 5 : 3, texels(s.rim?.[0]) + 1) + margin;
  const ends = s.ribbon ? RIBBON_END : 0, below = around + foot + lift + ends;
  const w = s.size?.[0] ?? (around * 2 + 1) * TEXEL_PIXELS, h = s.size?.[1] ?? (around + 1 + below) * TEXEL_PIXELS;
  return {
    name, w, h, scale: 2, smooth: true, nine: s.size ? undefined : [around * TEXEL_PIXELS, around * TEXEL_PIXELS, around * TEXEL_PIXELS, below * TEXEL_PIXELS], key: JSON.stringify(s),
    paint(pen) {
      const wide = Math.round(w / TEXEL_PIXELS), high = Math.round(h / TEXEL_PIXELS);
      const whole = box(margin, margin, wide - margin * 2, high - margin * 2 - lift - ends, texels(s.radius));
      const inner = shrink(whole, s.edge ? 1 : 0), core = shrink(inner, texels(s.rim?.[0]));
      const face: Shape = (x, y) => core(x, y) && core(x, y + foot);
      const hole = s.hollow ? shrink(whole, texels(s.hollow)) : undefined;
      const tone = (x: number, y: number): string | undefined => {
        if (ends && y >= high - ends) return Math.min(x, wide - 1 - x) < ends && Math.min(x, wide - 1 - x) >= y - (high - ends) ? s.ribbon![0] : undefined;
        if (!whole(x, y)) return s.shadow && whole(x, y - SHADOW_MARGIN) ? SHADOW_COLOR : undefined;
        if (hole) return hole(x, y) ? undefined : s.fill;
        if (!inner(x, y)) return s.edge;
        if (!core(x, y)) return getRimColor(s.rim!, !inner(x, y - 1) || !inner(x - 1, y), core(x, y + 1) || core(x + 1, y), !inner(x, y + 1) || !inner(x + 1, y));
        if (!face(x, y)) return s.foot![1];
        if (s.shine && !face(x, y - 1)) return s.shine;
        if (ends && (face(x, y - 2) !== face(x, y - 3) || face(x, y + 2) !== face(x, y + 3))) return s.ribbon![1];
        return s.low && !face(x, y + 1) ? s.low : s.fill;
      };
      pen.save();
      pen.scale(w / wide, h / high);
      pen.globalAlpha = s.alpha ?? 1;
      for (let y = 0; y < high; y++) drawRow(pen, y, wide, (x) => tone(x, y));
      pen.restore();
    },
  };
}

/**
 * Colour of a wooden rim that is lit from the top left: light at the outer edges
 * on that side, dark at the other outer edges and at the inner edge, next to the panel.
 */
function getRimColor([, color, light = color, shade = color]: NonNullable<Surface['rim']>, outerLit: boolean, innerShaded: boolean, outerShaded: boolean): string {
  return outerLit ? light : innerShaded || outerShaded ? shade : color;
}

/** Draws adjacent texels of one colour as one rectangle, because seams would show between single ones. */
function drawRow(pen: SKRSContext2D, y: number, wide: number, tone: (x: number) => string | undefined): void {
  for (let from = 0, x = 0; x <= wide; x++) {
    const last = x ? tone(x - 1) : undefined;
    if (x < wide && x && tone(x) === last) continue;
    if (last) {
      pen.fillStyle = last;
      pen.fillRect(from, y, x - from, 1);
    }
    from = x;
  }
}

/** A white sign for buttons, which is tinted where it is shown. */
export function createGlyphPicture(name: string): Picture | undefined {
  const rows = glyphs[name.replace(/^glyph_/, '')]?.trim().split(/\s+/);
  if (!name.startsWith('glyph_') || !rows) return undefined;
  return {
    name, w: rows[0]!.length * TEXEL_PIXELS, h: rows.length * TEXEL_PIXELS, scale: 2, smooth: true, key: rows.join(),
    paint(pen) {
      pen.scale(TEXEL_PIXELS, TEXEL_PIXELS);
      rows.forEach((line, y) => drawRow(pen, y, line.length, (x) => (line[x] === '#' ? '#ffffff' : undefined)));
    },
  };
}

/** Draws a sign for buttons in the colour `tone`, to be shown in texts. */
export function drawGlyph(name: string, tone: string): Canvas {
  const rows = glyphs[name]!.trim().split(/\s+/), canvas = createCanvas(rows[0]!.length * TEXEL_PIXELS, rows.length * TEXEL_PIXELS), pen = canvas.getContext('2d');
  pen.scale(TEXEL_PIXELS, TEXEL_PIXELS);
  rows.forEach((line, y) => drawRow(pen, y, line.length, (x) => (line[x] === '#' ? tone : undefined)));
  return canvas;
}

/** Traces a rectangle whose corners are rounded in steps of a texel. */
export function traceRounded(pen: SKRSContext2D, x: number, y: number, w: number, h: number, radius: number): void {
  const r = radius / TEXEL_PIXELS, corner: [number, number][] = [];
  for (let row = 0; row < r; row++) corner.push([step(r, row) * TEXEL_PIXELS, row * TEXEL_PIXELS], [step(r, row) * TEXEL_PIXELS, (row + 1) * TEXEL_PIXELS]);
  const back = corner.toReversed();
  pen.beginPath();
  for (const [dx, dy] of corner) pen.lineTo(x + w - dx, y + dy);
  for (const [dx, dy] of back) pen.lineTo(x + w - dx, y + h - dy);
  for (const [dx, dy] of corner) pen.lineTo(x + dx, y + h - dy);
  for (const [dx, dy] of back) pen.lineTo(x + dx, y + dy);
  pen.closePath();
}

/** Fills a rectangle whose corners are rounded in steps of a texel. */
export function fillRounded(pen: SKRSContext2D, x: number, y: number, w: number, h: number, r: number, fill: string | CanvasGradient): void {
  pen.fillStyle = fill as string;
  const round = Math.max(0, Math.min(r, w / 2, h / 2)) / TEXEL_PIXELS, rows = Math.ceil(round);
  for (let i = 0; i < rows; i++) {
    const d = step(round, i) * TEXEL_PIXELS;
    pen.fillRect(x + d, y + i * TEXEL_PIXELS, w - 2 * d, TEXEL_PIXELS);
    pen.fillRect(x + d, y + h - (i + 1) * TEXEL_PIXELS, w - 2 * d, TEXEL_PIXELS);
  }
  pen.fillRect(x, y + rows * TEXEL_PIXELS, w, h - 2 * rows * TEXEL_PIXELS);
}
