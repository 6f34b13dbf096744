import { darken, hexToRgba } from '../art/color.ts';

export type Point = readonly [x: number, y: number, z: number];
/** Left top and right bottom of a part of the picture, as fractions of it. */
export type Area = readonly [u0: number, v0: number, u1: number, v1: number];

/** `SUN`: direction of the light, which comes from the upper left in front. `SHADE`: brightness of surfaces that face away from it. */
const SUN: Point = [-0.42, 0.78, 0.46];
const SHADE = 0.72;
const WHOLE: Area = [0, 0, 1, 1];

const minus = (a: Point, b: Point): Point => [a[0] - b[0], a[1] - b[1], a[2] - b[2]];
const dot = (a: Point, b: Point) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];

function normal(a: Point, b: Point, c: Point): Point {
  const [p, q] = [minus(b, a), minus(c, a)];
  const n: Point = [p[1] * q[2] - p[2] * q[1], p[2] * q[0] - p[0] * q[2], p[0] * q[1] - p[1] * q[0]];
  const length = Math.hypot(...n) || 1;
  return [n[0] / length, n[1] / length, n[2] / length];
}

/** Collects faces that share one surface. Their colours include the daylight, so nothing has to be lit at run time. */
export class Shape {
  readonly positions: number[] = [];
  readonly uvs: number[] = [];
  readonly colors: number[] = [];
  readonly indices: number[] = [];

  /**
   * Adds a rectangle. Its corners run counterclockwise, seen from outside: bottom
   * left, bottom right, top right, top left. `lit`: false keeps the colour as it is.
   */
  quad(a: Point, b: Point, c: Point, d: Point, color = '#ffffff', [u0, v0, u1, v1]: Area = WHOLE, lit = true): this {
    return this.face([a, b, c, d], [[u0, v1], [u1, v1], [u1, v0], [u0, v0]], color, lit);
  }
  triangle(a: Point, b: Point, c: Point, color = '#ffffff', [u0, v0, u1, v1]: Area = WHOLE): this {
    return this.face([a, b, c], [[u0, v1], [u1, v1], [(u0 + u1) / 2, v0]], color, true);
  }

  private face(corners: Point[], uvs: [number, number][], color: string, lit: boolean): this {
    const light = lit ? SHADE + (1 - SHADE) * 1.25 * Math.max(0, dot(normal(corners[0]!, corners[1]!, corners[2]!), SUN)) : 1;
    const [r, g, b] = lit ? darken(hexToRgba(color), Math.min(1.04, light)) : hexToRgba(color);
    const first = this.positions.length / 3;
    corners.forEach((c, i) => {
      this.positions.push(...c);
      this.uvs.push(...uvs[i]!);
      this.colors.push(r / 255, g / 255, b / 255);
    });
    for (let i = 2; i < corners.length; i++) this.indices.push(first, first + i - 1, first + i);
    return this;
  }

  /** Adds a box that stands on the point (x, y, z). `sides` and `top`: parts of the picture that it shows. */
  box([x, y, z]: Point, [w, h, d]: Point, color = '#ffffff', sides: Area = WHOLE, top = sides): this {
    const [l, r, n, f, t] = [x - w / 2, x + w / 2, z + d / 2, z - d / 2, y + h];
    this.quad([l, y, n], [r, y, n], [r, t, n], [l, t, n], color, sides);
    this.quad([r, y, n], [r, y, f], [r, t, f], [r, t, n], color, sides);
    this.quad([l, y, f], [l, y, n], [l, t, n], [l, t, f], color, sides);
    return this.quad([l, t, n], [r, t, n], [r, t, f], [l, t, f], color, top);
  }

  /** A roof with its ridge along x, standing over the walls by `eaves`. */
  roof([x, y, z]: Point, [w, h, d]: Point, color: string, eaves = 0.3, tiles: Area = WHOLE, gable = color): this {
    const [l, r, n, f, t] = [x - w / 2 - eaves, x + w / 2 + eaves, z + d / 2 + eaves, z - d / 2 - eaves, y + h];
    this.quad([l, y, n], [r, y, n], [r, t, z], [l, t, z], color, tiles);
    this.quad([r, y, f], [l, y, f], [l, t, z], [r, t, z], color, tiles);
    this.triangle([r - eaves, y, n], [r - eaves, y, f], [r - eaves, t, z], gable);
    return this.triangle([l + eaves, y, f], [l + eaves, y, n], [l + eaves, t, z], gable);
  }

  /** A column, or a cone when the upper radius is 0. */
  column([x, y, z]: Point, radius: number, height: number, color = '#ffffff', upper = radius, sides = 10): this {
    const at = (i: number, r: number, up: number): Point => [x + Math.sin((i / sides) * 2 * Math.PI) * r, up, z + Math.cos((i / sides) * 2 * Math.PI) * r];
    for (let i = 0; i < sides; i++) {
      if (upper > 0) {
        this.quad(at(i, radius, y), at(i + 1, radius, y), at(i + 1, upper, y + height), at(i, upper, y + height), color);
        this.triangle(at(i, upper, y + height), at(i + 1, upper, y + height), [x, y + height, z], color);
      } else this.triangle(at(i, radius, y), at(i + 1, radius, y), [x, y + height, z], color);
    }
    return this;
  }

  /** Adds a rectangle that lies flat on the ground. */
  plane([x, y, z]: Point, w: number, d: number, color = '#ffffff', area: Area = WHOLE): this {
    return this.quad([x - w / 2, y, z + d / 2], [x + w / 2, y, z + d / 2], [x + w / 2, y, z - d / 2], [x - w / 2, y, z - d / 2], color, area, false);
  }

  /** A picture that stands at (x, y, z) and leans towards cameras that look down at `CAMERA_PITCH`, as the figures do. */
  sprite([x, y, z]: Point, w: number, h: number, area: Area = WHOLE, color = '#ffffff'): this {
    const [up, back] = [Math.cos(CAMERA_PITCH) * h, -Math.sin(CAMERA_PITCH) * h];
    return this.quad([x - w / 2, y, z], [x + w / 2, y, z], [x + w / 2, y + up, z + back], [x - w / 2, y + up, z + back], color, area, false);
  }

  /** Adds an upright picture that faces the front, for small scenes in windows. */
  card([x, y, z]: Point, w: number, h: number, area: Area = WHOLE, color = '#ffffff'): this {
    return this.quad([x - w / 2, y - h / 2, z], [x + w / 2, y - h / 2, z], [x + w / 2, y + h / 2, z], [x - w / 2, y + h / 2, z], color, area, false);
  }
}

/** Cameras of all scenes look down by this angle (38.5 degrees). */
export const CAMERA_PITCH = 0.672;
