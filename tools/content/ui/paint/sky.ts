import type { SKRSContext2D } from '@napi-rs/canvas';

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

/** A repeatable stream of numbers from 0 to 1. */
export function dice(seed: string): () => number {
  let n = 2166136261;
  for (const c of seed) n = Math.imul(n ^ c.codePointAt(0)!, 16777619);
  return () => {
    n = Math.imul(n ^ (n >>> 15), 0x2c1b3c6d) + 0x9e3779b9;
    return ((n ^ (n >>> 13)) >>> 0) / 2 ** 32;
  };
}

/** Stepped hills in large pixels, in keeping with the creatures. */
export function paintSky(pen: SKRSContext2D, w: number, h: number, name: string, seed: string): void {
  const look = skies[name]!, next = dice(seed), cell = Math.max(4, Math.round(w / 80));
  const band = Math.max(1, Math.round(h / 28 / cell)) * cell;
  for (let y = 0; y < h; y += band) {
    pen.fillStyle = mix(look.sky[0], look.sky[1], y / h);
    pen.fillRect(0, y, w, band);
  }
  if (look.stars) for (let i = 0; i < 60; i++) {
    pen.fillStyle = `rgba(255,255,255,${0.3 + next() * 0.6})`;
    pen.fillRect(snap(next() * w, cell), snap(next() * h * 0.6, cell), cell * 0.6, cell * 0.6);
  }
  if (look.light) {
    const x = w * (0.2 + next() * 0.6), y = h * (0.18 + next() * 0.12), r = Math.min(w, h) * 0.09;
    disc(pen, x, y, r * 1.7, cell, look.light, 0.25);
    disc(pen, x, y, r, cell, look.light, 0.95);
  }
  for (let i = 0; i < 4; i++) cloud(pen, next() * w, h * (0.12 + next() * 0.3), Math.min(w, h * 2) * (0.06 + next() * 0.05), cell);
  look.hills.forEach((tone, i) => {
    const base = h * (0.6 + i * 0.13), tall = h * 0.1, a = next() * 9, b = next() * 9, long = w * (0.35 + next() * 0.2);
    for (let x = 0; x < w; x += cell) {
      const y = base - tall * (Math.sin(x / long * 3 + a) * 0.7 + Math.sin(x / long * 7 + b) * 0.3);
      const top = Math.round(y / cell) * cell;
      pen.fillStyle = tone;
      pen.fillRect(x, top, cell + 0.5, h - top);
      pen.fillStyle = 'rgba(255,255,255,0.16)';
      pen.fillRect(x, top, cell + 0.5, cell);
    }
  });
}

const snap = (n: number, cell: number) => Math.round(n / cell) * cell;

function disc(pen: SKRSContext2D, cx: number, cy: number, r: number, cell: number, color: string, alpha: number): void {
  pen.fillStyle = color;
  pen.globalAlpha = alpha;
  for (let y = -r; y <= r; y += cell) {
    const half = Math.round(Math.sqrt(Math.max(0, r * r - y * y)) / cell) * cell;
    pen.fillRect(snap(cx, cell) - half, snap(cy + y, cell), half * 2, cell);
  }
  pen.globalAlpha = 1;
}

function cloud(pen: SKRSContext2D, x: number, y: number, r: number, cell: number): void {
  disc(pen, x, y, r * 0.6, cell, '#ffffff', 0.45);
  pen.fillStyle = 'rgba(255,255,255,0.45)';
  pen.fillRect(snap(x - r * 1.5, cell), snap(y + r * 0.2, cell), snap(r * 3, cell), snap(r * 0.5, cell));
}

export function mix(a: string, b: string, t: number): string {
  const at = (hex: string, i: number) => parseInt(hex.slice(1 + i * 2, 3 + i * 2), 16);
  return `rgb(${[0, 1, 2].map((i) => Math.round(at(a, i) + (at(b, i) - at(a, i)) * t)).join(',')})`;
}
