import type { Vector3 } from 'three';

/** The height over a time that is 0 at `from` and `to` and `top` halfway between them. */
export class parabola {
  private readonly h: number;
  private readonly a: number;

  constructor(from: number, to: number, private readonly top: number) {
    this.h = (from + to) / 2;
    this.a = top / ((this.h - from) * (this.h - to));
  }
  getY(t: number): number {
    return this.top + this.a * (t - this.h) ** 2;
  }
  /** The earlier time at which that height is reached; heights above the top count as the top. */
  getTime(y: number): number {
    return this.h - Math.sqrt(Math.max(0, (y - this.top) / this.a));
  }
}

const SMALL = 1, LARGE = 1.3;
const GROUND = 0.005;
/** Flat distances above which a throw goes higher. */
const HEIGHTS = [[14, 7], [10, 6], [6, 5]] as const;

/** The way of a thrown ball: it rises in a third of its flight and falls in the rest. */
export class Trace {
  maxY = 6;
  tProgress = 0;
  private seconds = 0;
  private rise = new parabola(0, 1, 1);
  private fall = this.rise;
  private readonly from = { x: 0, z: 0 };
  private readonly pace = { x: 0, z: 0 };

  init(start: Vector3, end: { x: number; z: number }, speed = 30): void {
    const distance = Math.hypot(end.x - start.x, end.z - start.z);
    this.setMaxY(distance);
    const t = (this.seconds = Math.max(0.05, distance / speed));
    this.rise = new parabola(0, (2 * t) / 3, this.maxY);
    this.fall = new parabola(-t / 3, t, this.maxY);
    this.tProgress = this.rise.getTime(start.y);
    this.from.x = start.x;
    this.from.z = start.z;
    this.pace.x = (end.x - start.x) / t;
    this.pace.z = (end.z - start.z) / t;
  }
  setMaxY(distance: number): void {
    this.maxY = HEIGHTS.find(([far]) => distance > far)?.[1] ?? 4;
  }

  /** A ball looks larger near the eye. */
  getScale(y: number): number {
    return ((LARGE - SMALL) / this.maxY ** 2) * y * y + SMALL;
  }
  /** How dark its shadow is. */
  getShade(y: number): number {
    return ((0.17 - 1) / this.maxY ** 2) * y * y + 1;
  }

  startThrow(seconds: number, place: Vector3): void {
    const t = (this.tProgress += seconds);
    const y = (t < this.seconds / 3 ? this.rise : this.fall).getY(t);
    place.set(this.from.x + this.pace.x * t, Math.max(GROUND, y), this.from.z + this.pace.z * t);
  }
  isEnd(): boolean {
    return this.tProgress >= this.seconds;
  }
}
