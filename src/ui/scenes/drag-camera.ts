import { Script } from '@/platform/scene3d/index.ts';
import { systemTimer } from '@/platform/timer.ts';
import { uiRoot, type UIObject } from '@/platform/ui/index.ts';

/**
 * Moves a 3D scene with the finger, and tells whether a touch was a tap. A drag may begin on the panel over the scene or on any object
 * that was passed to `addTouchTarget`.
 */
export abstract class DragCamera extends Script {
  /** Whether a finger is on the scene, even if the finger rests. */
  isMoving = false;
  /** Whether the last touch was a tap. After a drag, buttons over the scene ignore the click. */
  isCanClick = false;
  private readonly lastPointer = { x: 0, y: 0 };
  private readonly start = { x: 0, y: 0 };
  private hasDragged = false;
  /** Whether the finger was beside all touch targets in the last frame, for example on a menu that lies over the scene. */
  private isOutside = false;
  private readonly touchTargets = new Set<UIObject>();

  constructor(readonly touchpanel: UIObject) {
    super();
  }
  override onAwake(): void {
    this.addTouchTarget(this.touchpanel);
  }

  /** Moves the scene by a distance in pixels of the stage. */
  protected abstract follow(dx: number, dy: number): void;
  protected onTouchStart(): void {}
  /** Called when the finger is lifted or has left the scene. */
  protected onTouchEnd(_wasTap: boolean): void {}

  protected addTouchTarget(o: UIObject): void {
    this.touchTargets.add(o);
    o.on('down', this, this.onLeftMouseDown);
    o.on('up', this, this.offMoving);
  }
  protected removeTouchTarget(o: UIObject): void {
    this.touchTargets.delete(o);
    o.off('down', this, this.onLeftMouseDown);
    o.off('up', this, this.offMoving);
  }

  private onLeftMouseDown(): void {
    this.isMoving = true;
    this.isCanClick = this.isOutside = false;
    for (const at of [this.start, this.lastPointer]) Object.assign(at, uiRoot.pointer);
    this.hasDragged = false;
    this.onTouchStart();
  }
  override onUpdate(): void {
    if (!this.isMoving) return;
    this.move();
    // While a finger is down, the engine raises no "out" event for the objects that it leaves.
    const wasOutside = this.isOutside;
    this.isOutside = !this.isPointerOnScene;
    // A quick finger may cross a small button in one frame. That doesn't end the drag.
    if (wasOutside && this.isOutside) this.offMoving();
  }
  private get isPointerOnScene(): boolean {
    const { x, y } = uiRoot.pointer;
    for (let o = uiRoot.hitTest(x, y); o; o = o.parent) if (this.touchTargets.has(o)) return true;
    return false;
  }
  private move(): void {
    const { lastPointer: last, start } = this, { x, y } = uiRoot.pointer, dx = x - last.x, dy = y - last.y;
    if (!dx && !dy) return;
    last.x = x;
    last.y = y;
    this.hasDragged ||= uiRoot.hasWandered(start);
    this.follow(dx, dy);
  }

  private offMoving(): void {
    if (!this.isMoving) return;
    this.isMoving = false;
    this.move();
    this.isCanClick = !this.hasDragged;
    this.onTouchEnd(this.isCanClick);
  }

  destroy(): void {
    this.node.removeScript(this);
  }
  override onDestroy(): void {
    this.removeTouchTarget(this.touchpanel);
    systemTimer.clearAll(this);
  }
}
