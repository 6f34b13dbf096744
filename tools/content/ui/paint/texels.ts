import { Bitmap, type Rgba } from '../../art/bitmap.ts';
import { hexToRgba } from '../../art/color.ts';

/** Colours from dark to light. */
export type Tones = readonly string[];

const BAYER = [0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5].map((n) => (n + 0.5) / 16);
const rgbaCache = new Map<string, Rgba>();

function rgba(color: string): Rgba {
  let found = rgbaCache.get(color);
  if (!found) rgbaCache.set(color, (found = hexToRgba(color)));
  return found;
}

/** One of the balls that make up a cloud or a tree top. */
export interface Ball {
  x: number;
  y: number;
  r: number;
}

/** A small picture, painted texel by texel in few colours, with a dither pattern where two of them meet. */
export class Texels {
  readonly picture: Bitmap;

  constructor(readonly w: number, readonly h: number) {
    this.picture = new Bitmap(w, h);
  }

  set(x: number, y: number, color: string): void {
    this.picture.set(Math.floor(x), Math.floor(y), rgba(color));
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
  /** Adds light to a texel that is already painted. */
  glow(x: number, y: number, color: readonly [number, number, number], strength: number): void {
    x = Math.floor(x);
    y = Math.floor(y);
    if (x < 0 || y < 0 || x >= this.w || y >= this.h) return;
    // Light is added in steps, because all other colours here have steps too.
    const { data } = this.picture, part = Math.round(strength * 8 + BAYER[(y & 3) * 4 + (x & 3)]! - 0.5) / 8, i = (y * this.w + x) * 4;
    color.forEach((light, c) => (data[i + c]! += (light - data[i + c]!) * part));
  }

  /** Paints balls that merge into one shape, lit from the top left. Nothing is painted below `floor`. `leaves`: how rough the surface is. */
  paintBalls(balls: readonly Ball[], tones: Tones, floor = Infinity, leaves = 0): void {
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
}
