import type { Node3D } from '@/platform/scene3d/index.ts';
import { gameTimer } from '@/platform/timer.ts';

/** Effects that are removed after some game time, or all at once with `endAll`. */
export class PassingEffects {
  private readonly shown = new Set<Node3D>();

  add(effect: Node3D, ms: number): void {
    this.shown.add(effect);
    gameTimer.once(ms, effect, this.end, [this, effect]);
  }
  private end(all: PassingEffects, effect: Node3D): void {
    all.shown.delete(effect);
    effect.destroy();
  }
  endAll(): void {
    for (const effect of this.shown) {
      gameTimer.clearAll(effect);
      effect.destroy();
    }
    this.shown.clear();
  }
}
