/*
 * Moves a pooled icon along a list of points. `New` takes an object from the pool and `init` sets
 * all its fields afresh, then repeated `move` calls each set one position. `dispose` drops the
 * references and gives the object back, so its holder must not use it afterwards.
 */
import { returnToPool, takeFromPool } from '@/platform/pool.ts';
import type { UIObject } from '@/platform/ui/index.ts';

const POOL_KEY = 'FlyRewardItem';
interface Point {
  x: number;
  y: number;
}

/** Moves one icon along its path, one point per call of `move`. */
export class FlyRewardItem {
  target: UIObject | null = null;
  movePoints: readonly Point[] = [];
  moveStep = 0;
  callback: (() => void) | null = null;
  isend = false;

  static New(icon: UIObject, onArrival: () => void, points: readonly Point[]): FlyRewardItem {
    const item = takeFromPool(POOL_KEY, () => new FlyRewardItem());
    item.init(icon, points, onArrival);
    return item;
  }
  init(icon: UIObject, points: readonly Point[], onArrival: () => void): void {
    this.target = icon;
    this.movePoints = points;
    this.callback = onArrival;
    this.moveStep = 0;
    this.isend = false;
  }

  move(): void {
    if (this.isend) return;
    const point = this.movePoints[this.moveStep];
    if (point) {
      this.target?.setXY(point.x, point.y);
      this.moveStep++;
      return;
    }
    // With two points, calls one and two place the icon and call three runs the callback; `isend`
    // keeps later calls from running it again.
    this.isend = true;
    this.callback?.();
  }

  dispose(): void {
    this.target = this.callback = null;
    this.movePoints = [];
    returnToPool(POOL_KEY, this);
  }
}
