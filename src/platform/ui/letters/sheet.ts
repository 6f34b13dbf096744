import { DOMAdapter, extensions, ExtensionType, TextureSource } from 'pixi.js';

/** Width and height of a sheet in pixels: room for about a hundred texts. */
const SHEET_SIZE = 1024;
/** Heights are rounded up to multiples of this, so that a freed spot also fits texts of nearly the same size. */
const HEIGHT_STEP = 8;
/** Empty pixels between two texts, or smooth sampling would mix them. */
const TEXT_GAP = 1;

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
  readonly context: CanvasRenderingContext2D;
  readonly source: TextureSource;
  /** Painted areas that aren't on the GPU yet: one for each shelf, by the shelf's `y`. */
  readonly changedAreas = new Map<number, { from: number; to: number; height: number }>();
  private readonly shelves: Shelf[] = [];

  constructor(readonly width: number, readonly height: number) {
    const canvas = DOMAdapter.get().createCanvas(width, height);
    // Canvases that stay in main memory upload faster.
    this.context = canvas.getContext('2d', { willReadFrequently: true }) as unknown as CanvasRenderingContext2D;
    this.source = new TextureSource({ resource: canvas, width, height, scaleMode: 'linear', alphaMode: 'premultiply-alpha-on-upload' });
    this.source.uploadMethodId = 'sheet';
    sheetsBySource.set(this.source, this);
  }

  get usedHeight(): number {
    const last = this.shelves.at(-1);
    return last ? last.y + last.height : 0;
  }

  allocate(width: number, height: number): Spot | null {
    for (const shelf of this.shelves) {
      if (shelf.height < height || shelf.height > height * 1.5) continue;
      const free = shelf.free.find((f) => f.width >= width);
      if (free) return this.cutSpot(shelf, free, width);
    }
    const y = this.usedHeight;
    if (y + height > this.height || width > this.width) return null;
    const free = { x: 0, width: this.width }, shelf = { y, height, free: [free] };
    this.shelves.push(shelf);
    return this.cutSpot(shelf, free, width);
  }
  private cutSpot(shelf: Shelf, free: Shelf['free'][0], width: number): Spot {
    const { x } = free;
    free.x += width;
    free.width -= width;
    if (!free.width) shelf.free.splice(shelf.free.indexOf(free), 1);
    return { sheet: this, shelf, x, width };
  }

  release({ shelf, x, width }: Spot): void {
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

  /** Marks all texts on the sheet as changed, so that the next upload contains them all. Needed when the GPU has lost the sheet. */
  markAllChanged(): void {
    for (const { y, height, free } of this.shelves) {
      const last = free.at(-1), to = last && last.x + last.width === this.width ? last.x : this.width;
      if (to) this.changedAreas.set(y, { from: 0, to, height });
    }
  }
  markChanged(x: number, y: number, width: number, height: number): void {
    const known = this.changedAreas.get(y);
    this.changedAreas.set(y, { from: Math.min(x, known?.from ?? x), to: Math.max(x + width, known?.to ?? 0), height: Math.max(height, known?.height ?? 0) });
    changedSheets.add(this);
  }
}
const changedSheets = new Set<Sheet>();

/** Uploads the changed sheets. Paint many texts before each call: painting on a canvas after an upload makes the browser copy all of it. */
export function uploadSheets(): void {
  for (const sheet of changedSheets) sheet.source.update();
  changedSheets.clear();
}
const sheetsBySource = new WeakMap<TextureSource, Sheet>();

export function allocateSpot(width: number, height: number): Spot {
  const w = Math.ceil(width) + TEXT_GAP, h = Math.ceil((height + TEXT_GAP) / HEIGHT_STEP) * HEIGHT_STEP;
  for (const sheet of sheets) {
    const spot = sheet.allocate(w, h);
    if (spot) return spot;
  }
  const sheet = w > SHEET_SIZE || h > SHEET_SIZE ? new Sheet(w, h) : new Sheet(SHEET_SIZE, SHEET_SIZE);
  sheets.push(sheet);
  return sheet.allocate(w, h)!;
}

/**
 * Frees the spot of a text. Sheets that become empty are dropped, except for one: the next window needs it, and a new canvas costs more than
 * the painting. A batch that still uses a dropped sheet may draw it once more; the sheet is then uploaded again, and PixiJS frees it later.
 */
export function releaseSpot(spot: Spot): void {
  const { sheet } = spot;
  sheet.release(spot);
  const isSpare = sheet.height === SHEET_SIZE && !sheets.some((other) => other !== sheet && !other.usedHeight);
  if (sheet.usedHeight || isSpare) return;
  sheets.splice(sheets.indexOf(sheet), 1);
  sheet.source.unload();
}

/** Uploads only the newly painted areas, or the whole sheet if the GPU doesn't have it yet or has lost it. */
const uploader = {
  upload(source: TextureSource, texture: { target: number; internalFormat: number; format: number; type: number; width: number; height: number }, gl: WebGL2RenderingContext): void {
    const sheet = sheetsBySource.get(source)!, { target, format, type } = texture;
    if (texture.width !== sheet.width) {
      gl.texImage2D(target, 0, texture.internalFormat, sheet.width, sheet.height, 0, format, type, null);
      texture.width = sheet.width;
      texture.height = sheet.height;
      sheet.markAllChanged();
    }
    for (const [y, { from, to, height }] of sheet.changedAreas) {
      gl.pixelStorei(gl.UNPACK_SKIP_PIXELS, from);
      gl.pixelStorei(gl.UNPACK_SKIP_ROWS, y);
      gl.texSubImage2D(target, 0, from, y, to - from, height, format, type, source.resource as HTMLCanvasElement);
    }
    sheet.changedAreas.clear();
    gl.pixelStorei(gl.UNPACK_SKIP_PIXELS, 0);
    gl.pixelStorei(gl.UNPACK_SKIP_ROWS, 0);
  },
};
extensions.add({ type: ExtensionType.TextureUploaderWebGL, name: 'sheet', ref: uploader });
