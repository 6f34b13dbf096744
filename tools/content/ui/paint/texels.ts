import { createCanvas, type Canvas } from '@napi-rs/canvas';

type Rgb = readonly [number, number, number];
/** Colours from dark to light. */
export type Tones = readonly string[];

const BAYER = [0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5].map((n) => (n + 0.5) / 16);
const known = new Map<string, Rgb>();

function rgb(hex: string): Rgb {
  let found = known.get(hex);
  if (!found) known.set(hex, (found = [1, 3, 5].map((i) => Number.parseInt(hex.slice(i, i + 2), 16)) as unknown as Rgb));
  return found;
}

/** A ball of a cloud or a tree top. */
export interface Ball {
  x: number;
  y: number;
  r: number;
}

/** A small picture painted texel by texel in few colours, with a pattern where two of them meet. */
export class Texels {
  private readonly data: Uint8ClampedArray;

  constructor(readonly w: number, readonly h: number) {
    this.data = new Uint8ClampedArray(w * h * 4);
  }

  set(x: number, y: number, color: string): void {
    x = Math.floor(x);
    y = Math.floor(y);
    if (x < 0 || y < 0 || x >= this.w || y >= this.h) return;
    const [r, g, b] = rgb(color);
    this.data.set([r, g, b, 255], (y * this.w + x) * 4);
  }
  /** `light` from 0 to 1 chooses the tone. */
  shade(x: number, y: number, tones: Tones, light: number): void {
    const at = Math.max(0, Math.min(tones.length - 1, light * (tones.length - 1)));
    const whole = Math.floor(at);
    const up = at - whole > BAYER[(Math.floor(y) & 3) * 4 + (Math.floor(x) & 3)]! ? 1 : 0;
    this.set(x, y, tones[Math.min(tones.length - 1, whole + up)]!);
  }
  rect(x: number, y: number, w: number, h: number, color: string): void {
    for (let j = 0; j < h; j++) for (let i = 0; i < w; i++) this.set(x + i, y + j, color);
  }
  /** Adds light to what is there. */
  glow(x: number, y: number, [r, g, b]: Rgb, strength: number): void {
    x = Math.floor(x);
    y = Math.floor(y);
    if (x < 0 || y < 0 || x >= this.w || y >= this.h) return;
    // In steps, like everything else here.
    const part = Math.round(strength * 8 + BAYER[(y & 3) * 4 + (x & 3)]! - 0.5) / 8, i = (y * this.w + x) * 4;
    [r, g, b].forEach((light, c) => (this.data[i + c]! += (light - this.data[i + c]!) * part));
  }
  stamp(other: Texels, left: number, top: number): void {
    for (let y = 0; y < other.h; y++) for (let x = 0; x < other.w; x++) {
      const from = (y * other.w + x) * 4, tx = left + x, ty = top + y;
      if (other.data[from + 3] && tx >= 0 && ty >= 0 && tx < this.w && ty < this.h) this.data.set(other.data.subarray(from, from + 4), (ty * this.w + tx) * 4);
    }
  }

  /** Balls that grow together, lit from the left top. Nothing is painted below `floor`; `leaves` roughens them. */
  puff(balls: readonly Ball[], tones: Tones, floor = Infinity, leaves = 0): void {
    const left = Math.min(...balls.map((b) => b.x - b.r)), right = Math.max(...balls.map((b) => b.x + b.r));
    const top = Math.min(...balls.map((b) => b.y - b.r)), bottom = Math.min(floor, Math.max(...balls.map((b) => b.y + b.r)));
    for (let y = Math.floor(top); y < bottom; y++) for (let x = Math.floor(left); x <= right; x++) {
      let near = 0, light = 0;
      for (const b of balls) {
        const dx = (x + 0.5 - b.x) / b.r, dy = (y + 0.5 - b.y) / b.r, flat = 1 - dx * dx - dy * dy;
        if (flat <= 0) continue;
        const z = Math.sqrt(flat);
        if (z * b.r + b.r * 0.2 < near) continue;
        near = z * b.r + b.r * 0.2;
        light = -dx * 0.45 - dy * 0.7 + z * 0.42;
      }
      if (!near) continue;
      const leaf = ((Math.imul(x >> 1, 73856093) ^ Math.imul((y + (x >> 1)) >> 1, 19349663)) >>> 4) % 16 / 15 - 0.5;
      this.shade(x, y, tones, 0.42 + light * 0.62 - ((y - top) / (bottom - top)) * 0.22 + leaf * leaves * 2);
    }
  }

  canvas(times = 1): Canvas {
    const small = createCanvas(this.w, this.h);
    const image = small.getContext('2d').createImageData(this.w, this.h);
    image.data.set(this.data);
    small.getContext('2d').putImageData(image, 0, 0);
    if (times === 1) return small;
    const large = createCanvas(this.w * times, this.h * times), pen = large.getContext('2d');
    pen.imageSmoothingEnabled = false;
    pen.drawImage(small, 0, 0, large.width, large.height);
    return large;
  }
}
