import { DOMAdapter, extensions, ExtensionType, TextureSource } from 'pixi.js';

/** Pixels a side: about a hundred texts. */
const SIDE = 1024;
/** Heights are rounded up, so that texts of nearly one size take each other's places. */
const STEP = 8;
/** Free columns between neighbours, or smooth sampling would mix them. */
const GAP = 1;

interface Shelf {
  y: number;
  height: number;
  /** Free stretches from left to right. */
  free: { x: number; width: number }[];
}
export interface Spot {
  sheet: Sheet;
  shelf: Shelf;
  x: number;
  width: number;
}

const sheets: Sheet[] = [];

/**
 * Canvas and texture for many texts. One for each text would cost many times the painting itself, and break the
 * drawing of a window into a batch for every sixteen.
 */
class Sheet {
  readonly pen: CanvasRenderingContext2D;
  readonly source: TextureSource;
  /** What the video card doesn't have yet: one stretch of each shelf, by its top. */
  readonly fresh = new Map<number, { from: number; to: number; height: number }>();
  private readonly shelves: Shelf[] = [];

  constructor(readonly width: number, readonly height: number) {
    const canvas = DOMAdapter.get().createCanvas(width, height);
    // Canvases that stay in main memory upload faster.
    this.pen = canvas.getContext('2d', { willReadFrequently: true }) as unknown as CanvasRenderingContext2D;
    this.source = new TextureSource({ resource: canvas, width, height, scaleMode: 'linear', alphaMode: 'premultiply-alpha-on-upload' });
    this.source.uploadMethodId = 'sheet';
    ofSource.set(this.source, this);
  }

  get filled(): number {
    const last = this.shelves.at(-1);
    return last ? last.y + last.height : 0;
  }

  take(width: number, height: number): Spot | null {
    for (const shelf of this.shelves) {
      if (shelf.height < height || shelf.height > height * 1.5) continue;
      const free = shelf.free.find((f) => f.width >= width);
      if (free) return this.cut(shelf, free, width);
    }
    const y = this.filled;
    if (y + height > this.height || width > this.width) return null;
    const free = { x: 0, width: this.width }, shelf = { y, height, free: [free] };
    this.shelves.push(shelf);
    return this.cut(shelf, free, width);
  }
  private cut(shelf: Shelf, free: Shelf['free'][0], width: number): Spot {
    const { x } = free;
    free.x += width;
    free.width -= width;
    if (!free.width) shelf.free.splice(shelf.free.indexOf(free), 1);
    return { sheet: this, shelf, x, width };
  }

  give({ shelf, x, width }: Spot): void {
    const { free } = shelf;
    let at = free.findIndex((f) => f.x > x);
    if (at < 0) at = free.length;
    free.splice(at, 0, { x, width });
    for (const i of [at, at - 1]) {
      const [left, right] = [free[i], free[i + 1]];
      if (!left || !right || left.x + left.width !== right.x) continue;
      left.width += right.width;
      free.splice(i + 1, 1);
    }
    while (this.shelves.at(-1)?.free[0]?.width === this.width) this.shelves.pop();
  }

  /** The card has nothing of it. */
  allFresh(): void {
    for (const { y, height, free } of this.shelves) {
      const last = free.at(-1), to = last && last.x + last.width === this.width ? last.x : this.width;
      if (to) this.fresh.set(y, { from: 0, to, height });
    }
  }
  painted(x: number, y: number, width: number, height: number): void {
    const known = this.fresh.get(y);
    this.fresh.set(y, { from: Math.min(x, known?.from ?? x), to: Math.max(x + width, known?.to ?? 0), height: Math.max(height, known?.height ?? 0) });
    stale.add(this);
  }
}
const stale = new Set<Sheet>();

/** Many texts together: the browser copies the whole canvas when it is painted on again after an upload. */
export function sendSheets(): void {
  for (const sheet of stale) sheet.source.update();
  stale.clear();
}
const ofSource = new WeakMap<TextureSource, Sheet>();

export function takeSpot(width: number, height: number): Spot {
  const w = Math.ceil(width) + GAP, h = Math.ceil((height + GAP) / STEP) * STEP;
  for (const sheet of sheets) {
    const spot = sheet.take(w, h);
    if (spot) return spot;
  }
  const sheet = w > SIDE || h > SIDE ? new Sheet(w, h) : new Sheet(SIDE, SIDE);
  sheets.push(sheet);
  return sheet.take(w, h)!;
}

/** An emptied sheet goes, but for one: the next window needs it, and a new canvas costs more than the painting. A batch that still names it may draw once more: it is uploaded again then, and forgotten by PixiJS in time. */
export function giveSpot(spot: Spot): void {
  const { sheet } = spot;
  sheet.give(spot);
  const isSpare = sheet.height === SIDE && !sheets.some((other) => other !== sheet && !other.filled);
  if (sheet.filled || isSpare) return;
  sheets.splice(sheets.indexOf(sheet), 1);
  sheet.source.unload();
}

/** Brings only what was painted to the video card; all of it when the card knows nothing of the sheet yet, or has lost it. */
const uploader = {
  upload(source: TextureSource, texture: { target: number; internalFormat: number; format: number; type: number; width: number; height: number }, gl: WebGL2RenderingContext): void {
    const sheet = ofSource.get(source)!, { target, format, type } = texture;
    if (texture.width !== sheet.width) {
      gl.texImage2D(target, 0, texture.internalFormat, sheet.width, sheet.height, 0, format, type, null);
      texture.width = sheet.width;
      texture.height = sheet.height;
      sheet.allFresh();
    }
    for (const [y, { from, to, height }] of sheet.fresh) {
      gl.pixelStorei(gl.UNPACK_SKIP_PIXELS, from);
      gl.pixelStorei(gl.UNPACK_SKIP_ROWS, y);
      gl.texSubImage2D(target, 0, from, y, to - from, height, format, type, source.resource as HTMLCanvasElement);
    }
    sheet.fresh.clear();
    gl.pixelStorei(gl.UNPACK_SKIP_PIXELS, 0);
    gl.pixelStorei(gl.UNPACK_SKIP_ROWS, 0);
  },
};
extensions.add({ type: ExtensionType.TextureUploaderWebGL, name: 'sheet', ref: uploader });
