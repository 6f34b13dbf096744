import type { Vector3 } from 'three';

/** Height as a function of time: 0 at the times `from` and `to`, and `top` halfway between them. */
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
  /** The earlier of the two times at which the height is `y`. For heights above the top, the time of the top. */
  getTime(y: number): number {
    return this.h - Math.sqrt(Math.max(0, (y - this.top) / this.a));
  }
}

const SMALL = 1, LARGE = 1.3;
const GROUND = 0.005;
/** Height of a throw by its distance: throws longer than the first number rise to the second. */
const HEIGHTS = [[14, 7], [10, 6], [6, 5]] as const;

/** Flight path of a ball: it rises during the first third of the time and falls during the rest. */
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

  /** Scale of the ball at height `y`: the higher it is, the nearer to the camera, and the larger it looks. */
  getScale(y: number): number {
    return ((LARGE - SMALL) / this.maxY ** 2) * y * y + SMALL;
  }
  /** Size of the ball's shadow, as a factor: the higher the ball, the smaller. */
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
