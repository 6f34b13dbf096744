import { DOMAdapter, extensions, ExtensionType, TextureSource } from 'pixi.js';

/** Width and height of a sheet in pixels: room for about a hundred texts. */
const SIDE = 1024;
/** Heights are rounded up to multiples of this, so that a freed spot also fits texts of nearly the same size. */
const STEP = 8;
/** Empty pixels between two texts, or smooth sampling would mix them. */
const GAP = 1;

interface Shelf {
  y: number;
  height: number;
  /** A shelf is a horizontal strip of a sheet. `free`: its unused parts, from left to right. */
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
 * Canvas and texture for many texts. Creating a texture for each text would take much longer than painting it, and a window
 * would need a draw call for every sixteen texts.
 */
class Sheet {
  readonly pen: CanvasRenderingContext2D;
  readonly source: TextureSource;
  /** Painted areas that aren't on the GPU yet: one for each shelf, by the shelf's `y`. */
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

  /** Marks everything painted for upload, because the GPU has none of it. */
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

/** Uploads the changed sheets. Paint many texts before each call: painting on a canvas after an upload makes the browser copy all of it. */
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

/**
 * Frees the spot of a text. Sheets that become empty are dropped, except for one: the next window needs it, and a new canvas costs more than
 * the painting. A batch that still uses a dropped sheet may draw it once more; the sheet is then uploaded again, and PixiJS frees it later.
 */
export function giveSpot(spot: Spot): void {
  const { sheet } = spot;
  sheet.give(spot);
  const isSpare = sheet.height === SIDE && !sheets.some((other) => other !== sheet && !other.filled);
  if (sheet.filled || isSpare) return;
  sheets.splice(sheets.indexOf(sheet), 1);
  sheet.source.unload();
}

/** Uploads only the newly painted areas, or the whole sheet if the GPU doesn't have it yet or has lost it. */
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
