import type { Rgba } from './bitmap.ts';

type Lab = [light: number, a: number, b: number];

const toLinear = (c: number) => (c <= 0.04045 ? c / 12.92 : ((c + 0.055) / 1.055) ** 2.4);
const toGamma = (c: number) => (c <= 0.0031308 ? c * 12.92 : 1.055 * c ** (1 / 2.4) - 0.055);

/** Converts a colour to OKLab, where equal distances look equally large. */
function toLab([r8, g8, b8]: Rgba): Lab {
  const [r, g, b] = [toLinear(r8 / 255), toLinear(g8 / 255), toLinear(b8 / 255)];
  const l = Math.cbrt(0.4122214708 * r + 0.5363325363 * g + 0.0514459929 * b);
  const m = Math.cbrt(0.2119034982 * r + 0.6806995451 * g + 0.1073969566 * b);
  const s = Math.cbrt(0.0883024619 * r + 0.2817188376 * g + 0.6299787005 * b);
  return [0.2104542553 * l + 0.793617785 * m - 0.0040720468 * s, 1.9779984951 * l - 2.428592205 * m + 0.4505937099 * s, 0.0259040371 * l + 0.7827717662 * m - 0.808675766 * s];
}

function fromLab([light, a, b]: Lab): Rgba {
  const l = (light + 0.3963377774 * a + 0.2158037573 * b) ** 3;
  const m = (light - 0.1055613458 * a - 0.0638541728 * b) ** 3;
  const s = (light - 0.0894841775 * a - 1.291485548 * b) ** 3;
  const rgb = [4.0767416621 * l - 3.3077115913 * m + 0.2309699292 * s, -1.2684380046 * l + 2.6097574011 * m - 0.3413193965 * s, -0.0041960863 * l - 0.7034186147 * m + 1.707614701 * s];
  const [r, g, blue] = rgb.map((c) => Math.round(255 * toGamma(Math.min(1, Math.max(0, c)))));
  return [r!, g!, blue!, 255];
}

export interface Tint {
  hue?: number;
  sat?: number;
  light?: number;
  /** Warmth added to every colour, greys too. */
  gild?: number;
}

export function recolor(color: Rgba, { hue = 0, sat = 1, light = 1, gild = 0 }: Tint): Rgba {
  const [l, a, b] = toLab(color);
  const angle = (hue * Math.PI) / 180;
  const [cos, sin] = [Math.cos(angle) * sat, Math.sin(angle) * sat];
  return fromLab([Math.min(1, l * light), a * cos - b * sin, a * sin + b * cos + gild * l * l]);
}

export function darken(color: Rgba, factor: number): Rgba {
  const [l, a, b] = toLab(color);
  return fromLab([l * factor, a * factor, b * factor]);
}

export function hexToRgba(text: string): Rgba {
  const n = Number.parseInt(text.slice(1), 16);
  return [n >> 16, (n >> 8) & 255, n & 255, 255];
}

const getDistance = (p: Lab, q: Lab) => (p[0] - q[0]) ** 2 + (p[1] - q[1]) ** 2 + (p[2] - q[2]) ** 2;

/** Returns up to `count` colours that best represent many (k-means). The darkest one is always kept, because eyes are drawn in it. */
export function findMainColors(colors: readonly Rgba[], count: number): Rgba[] {
  const labs = colors.map(toLab);
  if (!labs.length) return [];
  const centres: Lab[] = [labs.reduce((d, c) => (c[0] < d[0] ? c : d))];
  /** Distance from each colour to the nearest centre so far. */
  const gaps = labs.map(() => Infinity);
  while (centres.length < count) {
    labs.forEach((c, i) => (gaps[i] = Math.min(gaps[i]!, getDistance(c, centres.at(-1)!))));
    const farthest = gaps.reduce((best, gap, i) => (gap > gaps[best]! ? i : best), 0);
    if (gaps[farthest]! <= 0.0006) break;
    centres.push(labs[farthest]!);
  }
  for (let round = 0; round < 6; round++) {
    const sums = centres.map(() => [0, 0, 0, 0]);
    for (const c of labs) {
      const s = sums[findNearestLab(centres, c)]!;
      for (let i = 0; i < 3; i++) s[i]! += c[i]!;
      s[3]!++;
    }
    sums.forEach((s, i) => {
      if (i > 0 && s[3]) centres[i] = [s[0]! / s[3], s[1]! / s[3], s[2]! / s[3]];
    });
  }
  return centres.map(fromLab);
}

function findNearestLab(centres: readonly Lab[], c: Lab): number {
  let best = 0;
  for (let i = 1; i < centres.length; i++) if (getDistance(centres[i]!, c) < getDistance(centres[best]!, c)) best = i;
  return best;
}

/** Returns a function that finds the index of the nearest of these colours. */
export function createNearestFinder(colors: readonly Rgba[]): (color: Rgba) => number {
  const labs = colors.map(toLab);
  return (color) => findNearestLab(labs, toLab(color));
}
