import { Rectangle, Texture } from 'pixi.js';
import { releaseSpot, type Spot, allocateSpot } from './sheet.ts';

/** A text painted on a texture. Objects that show the same words in the same style share it. */
export class PaintedText {
  userCount = 0;
  private spot: Spot | null = null;
  readonly texture = new Texture({ source: Texture.EMPTY.source, frame: new Rectangle(0, 0, 1, 1) });

  constructor(public key: string) {}

  /** Paints into a new spot on a sheet. `width` and `height` are in logical pixels. */
  paint(width: number, height: number, resolution: number, draw: (pen: CanvasRenderingContext2D) => void): void {
    if (this.spot) releaseSpot(this.spot);
    const { texture } = this, { frame } = texture;
    frame.width = width * resolution;
    frame.height = height * resolution;
    const { sheet, shelf, x } = (this.spot = allocateSpot(frame.width, frame.height)), { context: pen } = sheet, { y } = shelf;
    const w = this.spot.width, h = shelf.height;
    pen.save();
    pen.beginPath();
    pen.rect(x, y, w, h);
    pen.clip();
    pen.clearRect(x, y, w, h);
    pen.translate(x, y);
    pen.scale(resolution, resolution);
    draw(pen);
    pen.restore();
    sheet.markChanged(x, y, w, h);
    frame.x = x;
    frame.y = y;
    if (texture.source !== sheet.source) texture.source = sheet.source;
    texture.updateUvs();
  }
  /** Frees the spot on the sheet and the texture. */
  destroy(): void {
    if (this.spot) releaseSpot(this.spot);
    this.spot = null;
    this.texture.destroy();
  }
}

/** Most unused texts that are kept, because the same words often come again: in rows of a list, as numbers in battle. */
const MAX_SPARE_TEXTS = 64;
const paintedTextsByKey = new Map<string, PaintedText>();
const spareTexts = new Set<PaintedText>();

export function findPaintedText(key: string): PaintedText | undefined {
  return paintedTextsByKey.get(key);
}
/** Empties the cache: texts are painted anew, even if the same words were painted before. */
export function clearPaintedTexts(): void {
  paintedTextsByKey.clear();
  for (const p of spareTexts) p.destroy();
  spareTexts.clear();
}
export function retain(painted: PaintedText): void {
  painted.userCount++;
  spareTexts.delete(painted);
}
export function release(painted: PaintedText): void {
  if (--painted.userCount > 0) return;
  if (paintedTextsByKey.get(painted.key) !== painted) return painted.destroy();
  spareTexts.add(painted);
  if (spareTexts.size <= MAX_SPARE_TEXTS) return;
  const [oldest] = spareTexts;
  spareTexts.delete(oldest!);
  paintedTextsByKey.delete(oldest!.key);
  oldest!.destroy();
}
/** Changes the cache key because the texture gets other words. With an empty key, the texture isn't shared. */
export function changeKey(painted: PaintedText, key: string): void {
  if (paintedTextsByKey.get(painted.key) === painted) paintedTextsByKey.delete(painted.key);
  painted.key = key;
  if (key) paintedTextsByKey.set(key, painted);
}
