import { type Node3D, worldToStage } from '@/platform/scene3d/index.ts';
import { updateTimer } from '@/platform/timer.ts';
import type { UIComponent } from '@/platform/ui/index.ts';

const stagePoint = { x: 0, y: 0 };

/** Pins a component over a node of the 3D scene. */
export class SimpleFollower {
  isFollower = true;
  offsetX = 0;
  offsetY = 0;

  constructor(readonly owner: Node3D, readonly com_follower: UIComponent, readonly camera: Node3D) {
    updateTimer.frameLoop(1, this, this.followLater);
  }
  /** Waits until node and camera have moved in this frame. Otherwise the component would lag behind them. */
  private followLater(): void {
    updateTimer.callLater(this, this.follow);
  }

  private follow(): void {
    if (!this.isFollower || this.owner.destroyed) return;
    worldToStage(this.camera, this.owner.position, stagePoint);
    this.com_follower.setXY(stagePoint.x + this.offsetX, stagePoint.y + this.offsetY);
  }

  remove(): void {
    updateTimer.clearAll(this);
    this.com_follower.dispose();
  }
}
