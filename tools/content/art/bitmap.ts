import { type Canvas, createCanvas, loadImage } from '@napi-rs/canvas';
import { encodeFlatPng } from './png.ts';

export type Rgba = readonly [number, number, number, number];

/** A small picture made of texels that are either there or not. */
export class Bitmap {
  readonly data: Uint8ClampedArray;
  /** The same texels as in `data`, but one number each. 0 is an empty texel. */
  private readonly texels: Uint32Array;

  constructor(readonly width: number, readonly height: number, data?: Uint8ClampedArray) {
    this.data = data ?? new Uint8ClampedArray(width * height * 4);
    this.texels = new Uint32Array(this.data.buffer);
  }

  has(x: number, y: number): boolean {
    return x >= 0 && y >= 0 && x < this.width && y < this.height && this.texels[y * this.width + x] !== 0;
  }
  get(x: number, y: number): Rgba {
    const i = (y * this.width + x) * 4;
    return [this.data[i]!, this.data[i + 1]!, this.data[i + 2]!, this.data[i + 3]!];
  }
  set(x: number, y: number, color: Rgba): void {
    if (x < 0 || y < 0 || x >= this.width || y >= this.height) return;
    const i = (y * this.width + x) * 4;
    for (let c = 0; c < 4; c++) this.data[i + c] = color[c]!;
  }

  /** Returns a new picture. For each of its texels, `from` returns the place in this picture from which it is copied. */
  map(width: number, height: number, from: (x: number, y: number) => readonly [number, number]): Bitmap {
    const made = new Bitmap(width, height);
    for (let y = 0; y < height; y++) {
      for (let x = 0; x < width; x++) {
        const [sx, sy] = from(x, y);
        if (this.has(sx, sy)) made.texels[y * width + x] = this.texels[sy * this.width + sx]!;
      }
    }
    return made;
  }

  mirror(): Bitmap {
    return this.map(this.width, this.height, (x, y) => [this.width - 1 - x, y]);
  }
  enlarge(times: number): Bitmap {
    const made = new Bitmap(this.width * times, this.height * times);
    for (let y = 0, i = 0; y < made.height; y++) {
      const row = Math.floor(y / times) * this.width;
      for (let x = 0; x < made.width; x++) made.texels[i++] = this.texels[row + Math.floor(x / times)]!;
    }
    return made;
  }
  /** Returns this picture in a frame of another size, with its top left corner at (dx, dy). */
  reframe(width: number, height: number, dx: number, dy: number): Bitmap {
    return new Bitmap(width, height).draw(this, dx, dy);
  }
  /** Draws another picture over this one. */
  draw(other: Bitmap, dx = 0, dy = 0): this {
    for (let y = Math.max(0, -dy); y < Math.min(other.height, this.height - dy); y++) {
      for (let x = Math.max(0, -dx); x < Math.min(other.width, this.width - dx); x++) {
        const texel = other.texels[y * other.width + x]!;
        if (texel) this.texels[(y + dy) * this.width + x + dx] = texel;
      }
    }
    return this;
  }

  /** The smallest rectangle that holds everything. */
  bounds(): { x: number; y: number; w: number; h: number } {
    let [left, top, right, bottom] = [this.width, this.height, -1, -1];
    for (let y = 0; y < this.height; y++) {
      for (let x = 0; x < this.width; x++) {
        if (!this.has(x, y)) continue;
        left = Math.min(left, x);
        right = Math.max(right, x);
        top = Math.min(top, y);
        bottom = y;
      }
    }
    return right < 0 ? { x: 0, y: 0, w: 1, h: 1 } : { x: left, y: top, w: right - left + 1, h: bottom - top + 1 };
  }
  crop({ x, y, w, h } = this.bounds()): Bitmap {
    return this.reframe(w, h, -x, -y);
  }

  canvas(): Canvas {
    const canvas = createCanvas(this.width, this.height);
    const context = canvas.getContext('2d');
    const image = context.createImageData(this.width, this.height);
    image.data.set(this.data);
    context.putImageData(image, 0, 0);
    return canvas;
  }
  png(): Buffer {
    return encodeFlatPng(this.width, this.height, this.data);
  }
}

/** Draws SVG markup at a size. */
export async function rasterise(body: string, viewBox: string, width: number, height: number): Promise<Bitmap> {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="${width}" height="${height}" viewBox="${viewBox}">${body}</svg>`;
  const canvas = createCanvas(width, height);
  const context = canvas.getContext('2d');
  context.drawImage(await loadImage(Buffer.from(svg)), 0, 0, width, height);
  return new Bitmap(width, height, new Uint8ClampedArray(context.getImageData(0, 0, width, height).data));
}
