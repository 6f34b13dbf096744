import { Bitmap, type Rgba } from '../art/bitmap.ts';
import { darken, hexToRgba } from '../art/color.ts';
import { randomAt, noise } from './ground.ts';

/*
 * Small animations for effects, drawn texel by texel as strips of square frames. A shape returns how bright a place is at a time:
 * x and y run from -1 to 1 (y upwards), t from 0 to 1. Places with a brightness of 0 or less stay empty.
 */

export const FRAME_COUNT = 10;
const { abs, cos, floor, hypot, max, min, PI, sin, sqrt } = Math;
const easeOut = (t: number) => 1 - (1 - t) ** 2;
/** How far a shape has fallen apart towards the end. */
const getDecay = (x: number, y: number, t: number, from = 0.5) => max(0, t - from) * 3.4 * (0.35 + noise(x * 6 + 9, y * 6 + 9, 3));
/** Brightness of the brightest of `n` parts. */
const maxOf = (n: number, part: (i: number) => number) => {
  let best = 0;
  for (let i = 0; i < n; i++) best = max(best, part(i));
  return best;
};
const randomSpread = (i: number, salt: number) => randomAt(i, salt, 77) * 2 - 1;

type BrightnessFunction = (x: number, y: number, t: number) => number;
export const flipbookShapes = {
  /** A cloud of fire that opens from within. */
  burst: (x, y, t) => {
    const r = hypot(x, y) / (0.3 + 0.62 * easeOut(t));
    return r > 1 ? 0 : 1.35 - r * 0.9 - noise(x * 4 + 5, y * 4 + 5 - t * 3, 1) * 0.55 - getDecay(x, y, t, 0.45) * (1.5 - r);
  },
  /** Tongues that lick upwards. */
  flames: (x, y, t) => {
    const up = (y + 0.9) / (1.7 * min(1, t * 3 + 0.2));
    const width = 0.62 * (1 - up) ** 0.6 * (0.75 + 0.45 * noise(x * 2 + 7, y * 3 - t * 9 + 20, 2));
    return up < 0 || up > 1 ? 0 : (1 - abs(x + sin(y * 5 + t * 12) * 0.08) / width) * 1.3 - up * 0.3 - getDecay(x, y, t, 0.62);
  },
  /** A crown of drops thrown up from the ground. */
  splash: (x, y, t) => max(
    maxOf(11, (i) => {
      const [vx, vy] = [((i - 5) / 5) * 0.95, 3.3 + randomAt(i, 5) * 1.5 - abs(i - 5) * 0.24];
      return 1.1 - hypot(x - vx * t, (y + 0.7 - vy * t + 3.6 * t * t) * 0.7) / (0.24 * (1.1 - t * 0.6));
    }),
    t < 0.5 ? 1.2 - hypot(x, (y + 0.72) * 2.2) / (0.36 + t * 1.1) - t : 0,
  ),
  /** Lightning that strikes from above, twice. */
  bolt: (x, y, t) => {
    const strike = floor(t * 4), path = (at: number) => randomSpread(floor(at * 3.5 + 20), strike) * 0.3 * (1 - ((at * 3.5 + 20) % 1)) + randomSpread(floor(at * 3.5 + 21), strike) * 0.3 * ((at * 3.5 + 20) % 1);
    const line = y > -0.75 ? 1.25 - abs(x - path(y)) / (0.13 * (1 - (t * 4) % 1 * 0.7)) : 0;
    return t > 0.85 ? 0 : max(line, 1 - hypot(x - path(-0.75), (y + 0.75) * 1.6) / (0.2 + ((t * 4) % 1) * 0.35));
  },
  /** Three cuts, one after the other. */
  slash: (x, y, t) => maxOf(3, (i) => {
    const [along, across] = [(x - y) / 1.5, x + y + (i - 1) * 0.56 + ((x - y) / 1.5) ** 2 * 0.4 - 0.2];
    const head = (t * 2.6 - i * 0.28) * 2 - 1.1, tail = head - 1.5;
    return along > head || along < tail ? 0 : 1.3 - abs(across) / (0.22 * sqrt(max(0.02, 1 - ((along - head + 0.75) / 0.75) ** 2)));
  }),
  /** A blow: a star of spikes. */
  blow: (x, y, t) => {
    const angle = Math.atan2(y, x), r = hypot(x, y) / (0.35 + 0.6 * easeOut(min(1, t * 2)));
    return 1.25 - r / (0.42 + 0.58 * abs(cos(angle * 4 + 0.4)) ** 3) - getDecay(x, y, t, 0.35);
  },
  /** Rings that run outwards. */
  rings: (x, y, t) => maxOf(3, (i) => {
    const at = t * 1.5 - i * 0.26;
    return at < 0 || at > 1 ? 0 : 1.2 - abs(hypot(x, y) - at * 0.95) / (0.11 * (1.2 - at)) - at * 0.35;
  }),
  /** Arms of wind that turn. */
  swirl: (x, y, t) => {
    const r = hypot(x, y * 1.25), turn = cos((Math.atan2(y * 1.25, x) - r * 4.4 + t * 9) * 3);
    return r > 0.25 + t * 0.8 || r < t * t * 0.9 ? 0 : turn * 1.2 + 0.1 - max(0, t - 0.7) * 3;
  },
  /** Spikes that break out of the ground. */
  shards: (x, y, t) => maxOf(7, (i) => {
    const foot = (i - 3) * 0.24, height = (1.45 - abs(i - 3) * 0.28 + randomSpread(i, 2) * 0.2) * min(1, t * 3.4 - abs(i - 3) * 0.16);
    const up = (y + 0.8) / max(0.01, height), side = (x - foot - (i - 3) * 0.09 * up) / (0.17 * (1 - up));
    return up < 0 || up > 1 || abs(side) > 1 ? 0 : (side < -0.1 ? 0.95 : side < 0.45 ? 0.62 : 0.3) - getDecay(x, y, t, 0.6);
  }),
  /** Bubbles that rise and burst. */
  bubbles: (x, y, t) => maxOf(9, (i) => {
    const at = t * 1.5 - randomAt(i, 3) * 0.5, r = 0.13 + randomAt(i, 4) * 0.15;
    if (at < 0 || at > 1) return 0;
    const far = hypot(x - randomSpread(i, 5) * 0.62, y + 0.75 - at * (1.1 + randomAt(i, 6) * 0.5)) / r;
    return at > 0.85 ? (abs(far - 1.2) < 0.2 ? 0.9 : 0) : far > 1 ? 0 : far > 0.72 ? 0.7 : hypot(x - randomSpread(i, 5) * 0.62 + r * 0.35, y + 0.75 - at * (1.1 + randomAt(i, 6) * 0.5) - r * 0.35) < r * 0.3 ? 1 : 0.4;
  }),
  /** A pillar of light. */
  beam: (x, y, t) => {
    const width = 0.42 * sin(min(1, t * 1.15) * PI) ** 0.5;
    return width < 0.02 ? 0 : max(1.3 - abs(x) / width - max(0, y) * 0.2, 1.1 - hypot(x, (y + 0.78) * 2.6) / (width * 2));
  },
  /** A vortex that draws everything in, then lets go. */
  vortex: (x, y, t) => {
    const r = hypot(x, y), edge = t < 0.6 ? 0.85 - t * 0.95 : (t - 0.6) * 2.2;
    return t < 0.6 ? (r < edge ? 0.35 + 0.5 * cos((Math.atan2(y, x) + r * 5 - t * 11) * 2) : 1.1 - (r - edge) / 0.12) : 1.2 - abs(r - edge) / 0.14;
  },
  /** A drop breaks on the ground: a flat ring, and for a moment its crown. */
  drip: (x, y, t) => max(
    abs(hypot(x, (y + 0.55) * 2.6) - 0.15 - t * 0.7) < 0.2 ? 0.9 - t * 0.5 : 0,
    t < 0.45 && abs(x) < 0.1 && abs(y - t * 1.4) < 0.12 ? 0.9 : 0,
  ),
  /** Dust that a foot stirs up. */
  puff: (x, y, t) => maxOf(8, (i) => {
    const [at, r] = [(i - 3.5) / 3.5, (0.26 - t * 0.12) * (0.8 + randomAt(i, 12) * 0.4)];
    return 1.05 - hypot(x - at * (0.3 + 0.55 * easeOut(t)), y + 0.74 - easeOut(t) * (0.08 + randomAt(i, 13) * 0.3)) / r - getDecay(x, y, t, 0.55);
  }),
  /** A halo on the ground from which light rises: somebody gathers strength. */
  aura: (x, y, t) => max(
    1.15 - abs(hypot(x, (y + 0.72) * 2.7) - 0.72 + t * 0.16) / 0.1 - max(0, t - 0.75) * 4,
    maxOf(12, (i) => {
      const at = t * 1.7 - randomAt(i, 8) * 0.7;
      return at < 0 || at > 1 ? 0 : abs(x - randomSpread(i, 9) * 0.68) < 0.045 && abs(y + 0.7 - at * 1.3) < 0.2 * (1 - at * 0.6) ? 1 - at * 0.5 : 0;
    }),
  ),
} satisfies Record<string, BrightnessFunction>;

/** Pictures that don't change. Each function returns how opaque a place is. */
export const stillShapes = {
  /** A falling drop's trace. */
  streak: (x, y) => (abs(x - y * 0.16) < 0.05 ? 0.9 - (y + 1) * 0.35 : 0),
  /** A breath of wind. */
  gust: (x, y) => (y > 0 && y < 0.09 && abs(x) < 0.95 ? 0.5 + x * 0.5 : 0),
  /** Dust that catches the light. */
  glint: (x, y) => (abs(x) < 0.2 || abs(y) < 0.2 ? 1.1 - abs(x) * 0.6 - abs(y) * 0.6 : 0),
  /** Light that falls in from the right above. */
  shaft: (x, y) => (abs(x - y * 0.55) < 0.1 + (1 - y) * 0.045 ? floor((y + 1) * 5) / 10 : 0),
  /** A piece of a cloud, thinner towards its rim. */
  bank: (x, y) => {
    const thick = 1.25 - hypot(x, y * 1.9) * 1.25 - noise(x * 4 + 9, y * 6 + 9, 6) * 0.5;
    return thick > 0.42 ? 0.95 : thick > 0.2 ? 0.9 : 0;
  },
} satisfies Record<string, (x: number, y: number) => number>;

export type FlipbookShape = keyof typeof flipbookShapes;

/** Returns four tones of a colour, from the dark edge to the white core. */
function createTones(color: string): Rgba[] {
  const base = hexToRgba(color), mix = (part: number) => base.map((c, i) => (i < 3 ? c + (255 - c) * part : 255)) as unknown as Rgba;
  return [darken(base, 0.55), base, mix(0.45), mix(0.9)];
}

export function drawStillShape(shape: keyof typeof stillShapes, color: string, side: number): Bitmap {
  const picture = new Bitmap(side, side), base = hexToRgba(color);
  for (let py = 0; py < side; py++) for (let px = 0; px < side; px++) {
    const level = stillShapes[shape](((px + 0.5) / side) * 2 - 1, 1 - ((py + 0.5) / side) * 2);
    if (level > 0.04) picture.set(px, py, [base[0], base[1], base[2], 255 * min(1, level)]);
  }
  return picture;
}

/** Draws all frames of an animation side by side. */
export function drawFlipbook(shape: FlipbookShape, color: string, side = 64): Bitmap {
  const strip = new Bitmap(side * FRAME_COUNT, side), colors = createTones(color);
  for (let f = 0; f < FRAME_COUNT; f++) for (let py = 0; py < side; py++) for (let px = 0; px < side; px++) {
    const bright = flipbookShapes[shape](((px + 0.5) / side) * 2 - 1, 1 - ((py + 0.5) / side) * 2, f / (FRAME_COUNT - 1));
    if (bright > 0.04) strip.set(f * side + px, py, colors[bright > 0.85 ? 3 : bright > 0.58 ? 2 : bright > 0.22 ? 1 : 0]!);
  }
  return strip;
}
