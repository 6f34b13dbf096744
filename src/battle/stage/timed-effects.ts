import type { Node3D } from '@/platform/scene3d/index.ts';
import { gameTimer } from '@/platform/timer.ts';

/** Effects that are removed after some game time, or all at once with `endAll`. */
export class TimedEffects {
  private readonly activeEffects = new Set<Node3D>();

  add(effect: Node3D, ms: number): void {
    this.activeEffects.add(effect);
    gameTimer.once(ms, effect, this.remove, [this, effect]);
  }
  private remove(all: TimedEffects, effect: Node3D): void {
    all.activeEffects.delete(effect);
    effect.destroy();
  }
  endAll(): void {
    for (const effect of this.activeEffects) {
      gameTimer.clearAll(effect);
      effect.destroy();
    }
    this.activeEffects.clear();
  }
}
