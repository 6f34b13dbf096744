/*
 * Paints layered landscapes from a table of named colour sets, and supplies the seeded random
 * numbers and colour mixing that this needs. A picture is built from back to front: air, stars,
 * light, clouds, then hills. One random sequence runs through all the layers, so an added, removed
 * or moved draw changes everything after it.
 */
import { hexToRgba } from '../../art/color.ts';
import { Texels } from './texels.ts';

/** Landscapes for big pictures: sky from top to horizon, then hills from far to near. */
export const skies: Record<string, { sky: [string, string]; hills: string[]; light?: string; stars?: boolean }> = {
  day: { sky: ['#79c4ea', '#e9f6ea'], hills: ['#a9d8b4', '#7fc08b', '#5aa56f'], light: '#fff6d0' },
  dawn: { sky: ['#8fa9dc', '#ffdfb8'], hills: ['#d9b3a8', '#b58a93', '#84697f'], light: '#fff0c9' },
  dusk: { sky: ['#5b5b9b', '#ffb487'], hills: ['#b06d7c', '#7e5270', '#55405f'], light: '#ffe2a8' },
  night: { sky: ['#1d2547', '#5a5f93'], hills: ['#454a78', '#333861', '#242848'], light: '#f6f1d4', stars: true },
  forest: { sky: ['#9fd6c4', '#f2f5d4'], hills: ['#8cbf8f', '#5f9c72', '#3f7a5c'], light: '#ffffe2' },
  sea: { sky: ['#7cc8ee', '#e6f7f6'], hills: ['#7fc9d6', '#56afc7', '#3a93b3'], light: '#fffbe0' },
  cave: { sky: ['#3c3a52', '#8a7a86'], hills: ['#6a5c70', '#514660', '#39324a'] },
  gold: { sky: ['#f5c462', '#fff1c9'], hills: ['#f2cf85', '#e6b35f', '#d29443'], light: '#ffffff' },
  snow: { sky: ['#a9cbe6', '#f5fafc'], hills: ['#dcebf3', '#c3dae8', '#a4c3d8'], light: '#ffffff' },
  violet: { sky: ['#7d68b8', '#f0cfe6'], hills: ['#b48cc4', '#8f6cae', '#684f8e'], light: '#fff2fb', stars: true },
};

/** Returns random numbers from 0 to 1 that are always the same for the same seed. All pictures depend on these very numbers, so don't replace them. */
export function createSeededRandom(seed: string): () => number {
  // An FNV-1a style hash of the seed's code points gives the starting state. An empty seed works
  // too and leaves the start value as it is.
  let n = 2166136261;
  for (const c of seed) n = Math.imul(n ^ c.codePointAt(0)!, 16777619);
  return () => {
    // The sum may leave the 32-bit range; the bit operations that follow wrap it again.
    n = Math.imul(n ^ (n >>> 15), 0x2c1b3c6d) + 0x9e3779b9;
    return ((n ^ (n >>> 13)) >>> 0) / 2 ** 32;
  };
}

/**
 * Needs `n` of at least 2, since a single step would divide zero by zero.
 */
const createGradient = (from: string, to: string, n: number): string[] => Array.from({ length: n }, (_, i) => mixColors(from, to, i / (n - 1)));

/** Hills under clouds, `w` x `h` texels. */
export function paintSky(w: number, h: number, name: string, seed: string): Texels {
  const look = skies[name]!, next = createSeededRandom(seed), t = new Texels(w, h), air = createGradient(look.sky[0], look.sky[1], 7), shine = look.light ?? '#ffffff';
  for (let y = 0; y < h; y++) for (let x = 0; x < w; x++) t.shade(x, y, air, y / h / 0.75);
  if (look.stars) for (let i = 0; i < 60; i++) t.set(next() * w, next() * h * 0.6, mixColors(look.sky[0], '#ffffff', 0.3 + next() * 0.6));
  // Drawn even when the sky has no light, because the clouds below keep their distance from this
  // position.
  const cx = w * (0.2 + next() * 0.6);
  if (look.light) {
    const cy = h * (0.2 + next() * 0.12), r = Math.max(4, Math.min(w, h) * 0.09), [red, green, blue] = hexToRgba(shine);
    for (let y = -r * 2; y <= r * 2; y++) for (let x = -r * 2; x <= r * 2; x++) {
      const far = Math.hypot(x, y) / r;
      // A solid disc up to radius 1, then a glow that falls from 0.35 at its rim to 0 at twice the
      // radius.
      if (far < 1) t.set(cx + x, cy + y, shine);
      else t.glow(cx + x, cy + y, [red, green, blue], Math.max(0, 1 - far / 2) * 0.7);
    }
  }
  const cloud = createGradient(air[3]!, mixColors(air[4]!, shine, look.stars ? 0.45 : 0.9), 5);
  for (let i = 0; i < 4; i++) {
    const at = next() * w, floor = h * (0.2 + next() * 0.3), r = Math.min(w, h * 2) * (0.05 + next() * 0.03);
    // Moves clouds aside that would hide the sun.
    const left = Math.abs(at - cx) < w * 0.2 ? (at + w / 2) % w : at;
    t.paintBalls([-1.7, -0.7, 0.5, 1.6].map((dx, j) => ({ x: left + dx * r, y: floor - r * 0.35, r: r * [0.6, 1, 0.85, 0.55][j]! })), cloud, floor);
  }
  look.hills.forEach((tone, i) => {
    const base = h * (0.6 + i * 0.13), tall = h * 0.1, a = next() * 9, b = next() * 9, long = w * (0.35 + next() * 0.2), tones = [mixColors(tone, look.sky[0], 0.2), tone, mixColors(tone, shine, 0.16)];
    for (let x = 0; x < w; x++) {
      // The wave weights add up to 1, so a crest stays within `tall` of its base: with h = 100 the
      // farthest hill lies between rows 50 and 70.
      const top = Math.floor(base - tall * (Math.sin((x / long) * 3 + a) * 0.7 + Math.sin((x / long) * 7 + b) * 0.3));
      for (let y = top; y < h; y++) t.shade(x, y, tones, 1 - (y - top) / (h * 0.2));
    }
  });
  return t;
}

/**
 * Takes colours as # and six hex digits only. `t` isn't clamped, so keep it from 0 to 1. Black and
 * white at 0.5 give 127.5 per channel, rounded to 128: #808080.
 */
export function mixColors(a: string, b: string, t: number): string {
  const at = (hex: string, i: number) => parseInt(hex.slice(1 + i * 2, 3 + i * 2), 16);
  return `#${[0, 1, 2].map((i) => Math.round(at(a, i) + (at(b, i) - at(a, i)) * t).toString(16).padStart(2, '0')).join('')}`;
}
