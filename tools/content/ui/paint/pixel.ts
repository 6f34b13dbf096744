import { createCanvas, type Canvas } from '@napi-rs/canvas';
import { loadDrawing } from './drawing.ts';
import { mixColors } from './sky.ts';

const OUTLINE_COLOR = [58, 42, 40];

/** Turns what stands on the canvas into pixel art: hard edges, few colours, one dark outline. */
export function pixelate(canvas: Canvas, levels = 7, outline = true): void {
  const { width: w, height: h } = canvas, pen = canvas.getContext('2d');
  const image = pen.getImageData(0, 0, w, h), d = image.data, solid = new Uint8Array(w * h);
  const step = 255 / levels;
  for (let i = 0; i < w * h; i++) {
    solid[i] = d[i * 4 + 3]! > 110 ? 1 : 0;
    for (let c = 0; c < 3; c++) d[i * 4 + c] = Math.round(d[i * 4 + c]! / step) * step;
    d[i * 4 + 3] = solid[i] ? 255 : 0;
  }
  if (outline) for (let i = 0; i < w * h; i++) {
    const x = i % w;
    if (solid[i] || !((x > 0 && solid[i - 1]) || (x < w - 1 && solid[i + 1]) || solid[i - w] || solid[i + w])) continue;
    d.set([...OUTLINE_COLOR, 255], i * 4);
  }
  pen.putImageData(image, 0, 0);
}

/** Filters for drawings that are dark all over: nobody could recognise them on the ribbons of windows. */
const lightFilters: Record<string, string> = {
  'noto:paw-prints': 'hue-rotate(180deg) brightness(1.9)',
  'noto:busts-in-silhouette': 'saturate(0.45) brightness(2.1)',
};

/** A drawing of the icon sets as pixel art of `size` pixels, its colours turned by `hue` degrees, `mark` on top. */
export async function drawPixelIcon(size: number, drawing: string, hue = 0, mark?: string): Promise<Canvas> {
  const canvas = createCanvas(size, size), pen = canvas.getContext('2d');
  const inner = size - 4;
  const image = await loadDrawing(drawing, inner * 4, '#f3e3c2');
  if (!image) throw new Error(`the icon sets have no drawing ${drawing}`);
  pen.imageSmoothingQuality = 'high';
  pen.filter = `${lightFilters[drawing] ?? ''} hue-rotate(${hue}deg)`;
  pen.drawImage(image, 2, 2, inner, inner);
  pen.filter = 'none';
  if (mark) {
    const coloured = !mark.startsWith('gi:'), side = size * (coloured ? 0.5 : 0.48);
    const top = await loadDrawing(mark, Math.round(side * 4), '#5a3a1a');
    const at = coloured ? size - side - 2 : (size - side) / 2;
    if (top) pen.drawImage(top, at, at, side, side);
  }
  pixelate(canvas);
  return canvas;
}

/** A catching ball: a lantern of coloured gores between two caps. */
export function drawPixelBall(size: number, [shell, dark, band]: [string, string, string]): Canvas {
  const canvas = createCanvas(size, size), pen = canvas.getContext('2d'), r = size / 2 - 2, c = size / 2 - 0.5;
  for (let y = 0; y < size; y++) for (let x = 0; x < size; x++) {
    const dx = x - c, dy = y - c, far = Math.hypot(dx, dy);
    if (far > r) continue;
    const along = Math.asin(Math.max(-1, Math.min(1, dx / Math.sqrt(r * r - dy * dy)))) / Math.PI + 0.5;
    const base = Math.abs(dy) > r * 0.8 ? dark : Math.floor(along * 5) % 2 ? band : shell;
    const light = Math.hypot(dx + r * 0.38, dy + r * 0.42) / r;
    pen.fillStyle = light < 0.24 ? mixColors(base, '#ffffff', 0.7) : light > 1.25 ? mixColors(base, dark, 0.45) : base;
    pen.fillRect(x, y, 1, 1);
  }
  pixelate(canvas, 16);
  return canvas;
}

/** A cut stone in the colours of a ball: an upper face, and facets that darken to the right and below. */
export function drawPixelStone(size: number, [shell, dark]: [string, string, string]): Canvas {
  const canvas = createCanvas(size, size), pen = canvas.getContext('2d'), at = (x: number, y: number) => [x * size, y * size] as const;
  const face = (color: string, ...corners: (readonly [number, number])[]) => {
    pen.fillStyle = color;
    pen.beginPath();
    for (const corner of corners) pen.lineTo(...corner);
    pen.fill();
  };
  const rim = [at(0.3, 0.08), at(0.68, 0.06), at(0.94, 0.36), at(0.9, 0.68), at(0.62, 0.94), at(0.26, 0.9), at(0.06, 0.6), at(0.1, 0.3)] as const;
  const top = [at(0.36, 0.26), at(0.62, 0.24), at(0.74, 0.46), at(0.56, 0.68), at(0.32, 0.62), at(0.25, 0.42)] as const;
  face(shell, ...rim);
  face(mixColors(shell, dark, 0.5), rim[2], rim[3], top[3], top[2]);
  face(dark, rim[3], rim[4], rim[5], top[4], top[3]);
  face(mixColors(shell, '#ffffff', 0.35), rim[7], rim[0], rim[1], top[1], top[0], top[5]);
  face(mixColors(shell, '#ffffff', 0.65), ...top);
  pixelate(canvas, 16);
  return canvas;
}
