import { data } from '@/data/index.ts';
import { CatchBall } from './ball.ts';

/** Unused balls, which are kept for the next throws. */
export class CatchBallPool {
  private static instance: CatchBallPool | null = null;
  static getInstance(): CatchBallPool {
    return (this.instance ??= new CatchBallPool());
  }

  readonly maxCount = 70;
  /** `ballIndex` of the latest throw. */
  ballIndex = 1;
  /** Key: kind of ball. */
  private readonly pool = new Map<number, CatchBall[]>();

  get(kind: number): CatchBall {
    const { scene } = data().roomData;
    const ball = this.pool.get(kind)?.shift() ?? new CatchBall(kind);
    if (!ball.root.parent) scene?.add(ball.root);
    ball.ballIndex = ++this.ballIndex;
    ball.active = true;
    return ball;
  }
  /** Takes back a ball that is no longer needed. */
  save(ball: CatchBall): void {
    ball.active = false;
    ball.reInit();
    const free = this.pool.get(ball.typeId) ?? [];
    this.pool.set(ball.typeId, free);
    if (free.length > this.maxCount) free.shift()!.destroy();
    if (!free.includes(ball)) free.push(ball);
  }
  clear(): void {
    for (const free of this.pool.values()) for (const ball of free) ball.destroy();
    this.pool.clear();
  }
}
