import { DOMAdapter, type ICanvas, Rectangle, Texture } from 'pixi.js';
import { canvasSource } from '../art.ts';

/** Words on a texture. Equal words in an equal look share one. */
export class Painted {
  users = 0;
  private canvas: ICanvas | null = null;
  readonly texture = new Texture({ source: Texture.EMPTY.source, frame: new Rectangle(0, 0, 1, 1) });

  constructor(public key: string) {}

  /** Paints a box of that size. The source stays the same one, for PixiJS has its place in a batch by now. */
  paint(width: number, height: number, resolution: number, draw: (pen: CanvasRenderingContext2D) => void): void {
    const { texture } = this;
    const canvas = (this.canvas ??= DOMAdapter.get().createCanvas(1, 1));
    canvas.width = Math.max(1, Math.ceil(width * resolution));
    canvas.height = Math.max(1, Math.ceil(height * resolution));
    // Small canvases that stay in main memory upload faster.
    const pen = canvas.getContext('2d', { willReadFrequently: true }) as unknown as CanvasRenderingContext2D;
    pen.scale(resolution, resolution);
    draw(pen);
    if (texture.source === Texture.EMPTY.source) texture.source = canvasSource(canvas, true);
    else texture.source.update();
    texture.frame.width = width * resolution;
    texture.frame.height = height * resolution;
    texture.updateUvs();
  }
  /** Gives the video memory back. A batch that still names it may draw once more: it is uploaded again then, and forgotten by PixiJS in time. */
  unload(): void {
    if (this.texture.source !== Texture.EMPTY.source) this.texture.source.unload();
  }
}

/** Unused ones kept for the next who says the same: rows of a list, numbers in battle. */
const MOST_SPARE = 64;
const known = new Map<string, Painted>();
const spare = new Set<Painted>();

export function findPainted(key: string): Painted | undefined {
  return known.get(key);
}
/** Equal words are painted anew from now on. */
export function forgetPainted(): void {
  known.clear();
  for (const p of spare) p.unload();
  spare.clear();
}
export function hold(painted: Painted): void {
  painted.users++;
  spare.delete(painted);
}
export function release(painted: Painted): void {
  if (--painted.users > 0) return;
  if (known.get(painted.key) !== painted) return retire(painted);
  spare.add(painted);
  if (spare.size <= MOST_SPARE) return;
  const [oldest] = spare;
  spare.delete(oldest!);
  known.delete(oldest!.key);
  retire(oldest!);
}
/** The texture gets other words; an empty key keeps it to itself. */
export function rename(painted: Painted, key: string): void {
  if (known.get(painted.key) === painted) known.delete(painted.key);
  painted.key = key;
  if (key) known.set(key, painted);
}

const free: Painted[] = [];
function retire(painted: Painted): void {
  if (free.length < 128) free.push(painted);
  else painted.unload();
}
export const fresh = (): Painted => free.pop() ?? new Painted('');
