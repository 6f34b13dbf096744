import { Rectangle, Texture } from 'pixi.js';
import { giveSpot, type Spot, takeSpot } from './sheet.ts';

/** A text painted on a texture. Objects that show the same words in the same style share it. */
export class Painted {
  users = 0;
  private spot: Spot | null = null;
  readonly texture = new Texture({ source: Texture.EMPTY.source, frame: new Rectangle(0, 0, 1, 1) });

  constructor(public key: string) {}

  /** Paints into a new spot on a sheet. `width` and `height` are in logical pixels. */
  paint(width: number, height: number, resolution: number, draw: (pen: CanvasRenderingContext2D) => void): void {
    if (this.spot) giveSpot(this.spot);
    const { texture } = this, { frame } = texture;
    frame.width = width * resolution;
    frame.height = height * resolution;
    const { sheet, shelf, x } = (this.spot = takeSpot(frame.width, frame.height)), { pen } = sheet, { y } = shelf;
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
    sheet.painted(x, y, w, h);
    frame.x = x;
    frame.y = y;
    if (texture.source !== sheet.source) texture.source = sheet.source;
    texture.updateUvs();
  }
  /** Frees the spot on the sheet and the texture. */
  end(): void {
    if (this.spot) giveSpot(this.spot);
    this.spot = null;
    this.texture.destroy();
  }
}

/** Number of unused texts that are kept, because the same words often come again: in rows of a list, as numbers in battle. */
const MOST_SPARE = 64;
const known = new Map<string, Painted>();
const spare = new Set<Painted>();

export function findPainted(key: string): Painted | undefined {
  return known.get(key);
}
/** Empties the cache: texts are painted anew, even if the same words were painted before. */
export function forgetPainted(): void {
  known.clear();
  for (const p of spare) p.end();
  spare.clear();
}
export function hold(painted: Painted): void {
  painted.users++;
  spare.delete(painted);
}
export function release(painted: Painted): void {
  if (--painted.users > 0) return;
  if (known.get(painted.key) !== painted) return painted.end();
  spare.add(painted);
  if (spare.size <= MOST_SPARE) return;
  const [oldest] = spare;
  spare.delete(oldest!);
  known.delete(oldest!.key);
  oldest!.end();
}
/** Changes the cache key because the texture gets other words. With an empty key, the texture isn't shared. */
export function rename(painted: Painted, key: string): void {
  if (known.get(painted.key) === painted) known.delete(painted.key);
  painted.key = key;
  if (key) known.set(key, painted);
}
