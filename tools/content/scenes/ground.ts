import { Bitmap, type Rgba } from '../art/bitmap.ts';
import { darken, hexToRgba } from '../art/color.ts';
import { CAMERA_PITCH } from './shape.ts';

type GroundPoint = readonly [x: number, z: number];

export interface GroundPlan {
  /** World units: left, far edge, width, depth. */
  area: readonly [x: number, z: number, w: number, d: number];
  /** Texels per world unit along x. There are fewer along z, so that they look square to the slanted camera. */
  density: number;
  /** Whether the right edge continues at the left one without a seam. The width must then be a multiple of 20 units. */
  endless?: boolean;
  /** Colours of the grass: light, middle, dark. */
  grass?: [string, string, string];
  path?: string;
  /** Flower colours. */
  flowers?: string[];
  paths?: { along: GroundPoint[]; width: number }[];
  /** Paved areas: centre, half width, half depth. */
  squares?: { at: GroundPoint; size: readonly [number, number]; stone?: string }[];
  ponds?: { at: GroundPoint; size: readonly [number, number] }[];
  /** Shadows of the things that stand on the ground. */
  shadows?: { at: GroundPoint; size: readonly [number, number] }[];
}

/** A number from 0 to 1 that depends on the place alone, so that every build draws the same ground. */
export function randomAt(x: number, y: number, salt = 0): number {
  let h = Math.imul(x | 0, 374761393) ^ Math.imul(y | 0, 668265263) ^ Math.imul(salt + 1, 2246822519);
  h = Math.imul(h ^ (h >>> 13), 1274126177);
  return ((h ^ (h >>> 16)) >>> 0) / 4294967296;
}

const smoothstep = (t: number) => t * t * (3 - 2 * t);

/** Smooth random heights between 0 and 1. `period`: whole number after which they repeat along x. */
export function noise(x: number, y: number, salt: number, period = Infinity): number {
  const ix = Math.floor(x), iy = Math.floor(y);
  const fx = smoothstep(x - ix), fy = smoothstep(y - iy);
  const [here, next] = period === Infinity ? [ix, ix + 1] : [ix - Math.floor(ix / period) * period, ix + 1 - Math.floor((ix + 1) / period) * period];
  const far = randomAt(here, iy, salt) * (1 - fx) + randomAt(next, iy, salt) * fx;
  const near = randomAt(here, iy + 1, salt) * (1 - fx) + randomAt(next, iy + 1, salt) * fx;
  return far * (1 - fy) + near * fy;
}

function getDistanceToLine([px, pz]: GroundPoint, along: readonly GroundPoint[]): number {
  let best = Infinity;
  for (let i = 1; i < along.length; i++) {
    const [[ax, az], [bx, bz]] = [along[i - 1]!, along[i]!];
    const [dx, dz] = [bx - ax, bz - az];
    const t = Math.max(0, Math.min(1, ((px - ax) * dx + (pz - az) * dz) / (dx * dx + dz * dz || 1)));
    best = Math.min(best, Math.hypot(px - ax - dx * t, pz - az - dz * t));
  }
  return best;
}

/** Paints a meadow with paths, paved squares and ponds, texel by texel. Ponds stay empty, because the water is below the ground. */
export function paintGround(plan: GroundPlan): Bitmap {
  const { area: [left, far, w, d], density, grass = ['#a5d86e', '#8fcb62', '#7bbb57'], path = '#ecd3a0', flowers = ['#fff6df', '#ffd75e', '#f7a1b5', '#b9a2f0'] } = plan;
  const picture = new Bitmap(Math.round(w * density), Math.round(d * density * Math.sin(CAMERA_PITCH)));
  const greens = grass.map(hexToRgba);
  const sand = { plain: hexToRgba(path), speck: darken(hexToRgba(path), 0.93), edge: darken(hexToRgba(path), 0.8) };
  const texel = w / picture.width;
  const period = plan.endless ? w : Infinity;
  const rough = (x: number, z: number, fine: number, salt: number) => noise(x * fine, z * fine, salt, Math.round(period * fine));
  const oval = ({ at, size }: { at: GroundPoint; size: readonly [number, number] }, x: number, z: number) => Math.hypot((x - at[0]) / size[0], (z - at[1]) / size[1]);
  /** Positive inside a pond, and growing from its shore to its middle. */
  const pondAt = (x: number, z: number) => Math.max(-1, ...(plan.ponds ?? []).map((p) => 1 - oval(p, x, z) + (rough(x, z, 0.9, 5) - 0.5) * 0.22));
  const wayAt = (x: number, z: number) => Math.max(-9, ...(plan.paths ?? []).map((p) => p.width / 2 - getDistanceToLine([x, z], p.along) + (rough(x, z, 1.7, 9) - 0.5) * 8 * texel));
  const colorAt = (px: number, py: number, x: number, z: number): Rgba | null => {
    const pond = pondAt(x, z);
    if (pond > 0) return pondAt(x, z - 5 * texel) < 0 ? hexToRgba(pondAt(x, z - 2 * texel) < 0 ? '#a97f55' : '#8a6444') : null;
    if (pond > -0.05) return sand.edge;
    if (pond > -0.13) return sand.plain;
    const square = plan.squares?.find((s) => Math.abs(x - s.at[0]) < s.size[0] && Math.abs(z - s.at[1]) < s.size[1]);
    if (square) return getPavingColor(px, py, square.stone ?? '#e6dccb');
    const way = wayAt(x, z);
    if (way > 0) return way < 1.4 * texel ? sand.edge : randomAt(px, py, 3) < 0.05 ? sand.speck : sand.plain;
    const height = rough(x, z, 0.35, 1) + (randomAt(px >> 1, py, 2) - 0.5) * 0.12;
    return greens[height > 0.66 ? 0 : height > 0.3 ? 1 : 2]!;
  };
  for (let py = 0; py < picture.height; py++) {
    for (let px = 0; px < picture.width; px++) {
      const [x, z] = [left + (px + 0.5) * texel, far + ((py + 0.5) / picture.height) * d];
      const color = colorAt(px, py, x, z);
      if (color) picture.set(px, py, color);
    }
  }
  castShadows(picture, plan);
  const free = (px: number, py: number) => {
    const [x, z] = [left + px * texel, far + (py / picture.height) * d];
    return pondAt(x, z) < -0.2 && wayAt(x, z) < -6 * texel && !plan.squares?.some((s) => Math.abs(x - s.at[0]) < s.size[0] + 4 * texel && Math.abs(z - s.at[1]) < s.size[1] + 4 * texel);
  };
  paintPlants(picture, free, greens, flowers.map(hexToRgba));
  return picture;
}

function castShadows(picture: Bitmap, { area: [left, far, w, d], shadows = [] }: GroundPlan): void {
  const { width, height } = picture;
  const shaded = new Set<number>();
  for (const { at: [x, z], size: [rx, rz] } of shadows) {
    const [column, row, across, along] = [((x - left) / w) * width, ((z - far) / d) * height, (rx / w) * width, (rz / d) * height];
    for (let py = Math.max(0, Math.floor(row - along)); py < Math.min(height, row + along); py++) {
      for (let px = Math.max(0, Math.floor(column - across)); px < Math.min(width, column + across); px++) {
        if (picture.has(px, py) && Math.hypot((px + 0.5 - column) / across, (py + 0.5 - row) / along) < 1) shaded.add(py * width + px);
      }
    }
  }
  for (const i of shaded) picture.set(i % width, Math.floor(i / width), darken(picture.get(i % width, Math.floor(i / width)), 0.84));
}

function getPavingColor(px: number, py: number, stone: string): Rgba {
  const row = Math.floor(py / 5);
  const joint = py % 5 === 0 || (px + (row % 2) * 5) % 10 === 0;
  return darken(hexToRgba(stone), joint ? 0.86 : 0.96 + 0.06 * randomAt(Math.floor((px + (row % 2) * 5) / 10), row, 4));
}

/** Tufts of grass and small flowers, in groups. */
function paintPlants(picture: Bitmap, free: (x: number, y: number) => boolean, [light, , dark]: Rgba[], flowers: Rgba[]): void {
  for (let y = 3; y < picture.height - 3; y += 5) {
    for (let x = 3; x < picture.width - 3; x += 6) {
      const [px, py] = [x + Math.floor(randomAt(x, y, 11) * 5), y + Math.floor(randomAt(x, y, 12) * 4)];
      const kind = randomAt(x, y, 13);
      if (kind > 0.42 || !free(px, py)) continue;
      const garden = noise(px / 40, py / 28, 14) > 0.6;
      if (kind < 0.2 && garden) {
        const petals = flowers[Math.floor(randomAt(px >> 5, py >> 4, 15) * flowers.length)]!;
        for (const [dx, dy] of [[0, -1], [-1, 0], [1, 0], [0, 1]]) picture.set(px + dx!, py + dy!, petals);
        picture.set(px, py, hexToRgba('#f2b233'));
        picture.set(px, py + 2, darken(dark!, 0.8));
      } else {
        for (const [dx, dy] of [[-1, -1], [0, 0], [1, -1]]) picture.set(px + dx!, py + dy!, darken(dark!, 0.86));
        picture.set(px + 2, py, light!);
      }
    }
  }
}
