import type { Vector3 } from 'three';

/** Height as a function of time: 0 at the times `from` and `to`, and `top` halfway between them. */
export class parabola {
  /** Constants of the height at the time t: `top + a * (t - h)²`. */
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

const MIN_SCALE = 1, MAX_SCALE = 1.3;
const GROUND_Y = 0.005;
/** Height of a throw by its distance: throws longer than the first number rise to the second. */
const HEIGHT_BY_DISTANCE = [[14, 7], [10, 6], [6, 5]] as const;

/** Flight path of a ball: it rises during the first third of the time and falls during the rest. */
export class Trace {
  maxY = 6;
  tProgress = 0;
  private seconds = 0;
  private risePath = new parabola(0, 1, 1);
  private fallPath = this.risePath;
  private readonly from = { x: 0, z: 0 };
  private readonly velocity = { x: 0, z: 0 };

  init(start: Vector3, end: { x: number; z: number }, speed = 30): void {
    const distance = Math.hypot(end.x - start.x, end.z - start.z);
    this.setMaxY(distance);
    const t = (this.seconds = Math.max(0.05, distance / speed));
    this.risePath = new parabola(0, (2 * t) / 3, this.maxY);
    this.fallPath = new parabola(-t / 3, t, this.maxY);
    this.tProgress = this.risePath.getTime(start.y);
    this.from.x = start.x;
    this.from.z = start.z;
    this.velocity.x = (end.x - start.x) / t;
    this.velocity.z = (end.z - start.z) / t;
  }
  /** Sets the height of a throw over this distance. */
  setMaxY(distance: number): void {
    this.maxY = HEIGHT_BY_DISTANCE.find(([far]) => distance > far)?.[1] ?? 4;
  }

  /** Scale of the ball at height `y`: the higher it is, the nearer to the camera, and the larger it looks. */
  getScale(y: number): number {
    return ((MAX_SCALE - MIN_SCALE) / this.maxY ** 2) * y * y + MIN_SCALE;
  }
  /** Size of the ball's shadow, as a factor: the higher the ball, the smaller. */
  getShadowScale(y: number): number {
    return ((0.17 - 1) / this.maxY ** 2) * y * y + 1;
  }

  /** Moves the ball on by one step: writes its new position to `place`. */
  startThrow(seconds: number, place: Vector3): void {
    const t = (this.tProgress += seconds);
    const y = (t < this.seconds / 3 ? this.risePath : this.fallPath).getY(t);
    place.set(this.from.x + this.velocity.x * t, Math.max(GROUND_Y, y), this.from.z + this.velocity.z * t);
  }
  isEnd(): boolean {
    return this.tProgress >= this.seconds;
  }
}
