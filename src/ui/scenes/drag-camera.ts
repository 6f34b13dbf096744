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

  constructor(readonly touchpanel: UIObject) {
    super();
  }
  override onAwake(): void {
    this.addTouchTarget(this.touchpanel);
    this.touchpanel.on('out', this, this.onPointerOut);
  }

  /** Moves the scene by a distance in pixels of the stage. */
  protected abstract follow(dx: number, dy: number): void;
  protected onTouchStart(): void {}
  /** Called when the finger is lifted. */
  protected onTouchEnd(_wasTap: boolean): void {}

  protected addTouchTarget(o: UIObject): void {
    o.on('down', this, this.onLeftMouseDown);
    o.on('up', this, this.offMoving);
    o.on('over', this, this.onPointerOver);
  }
  protected removeTouchTarget(o: UIObject): void {
    o.off('down', this, this.onLeftMouseDown);
    o.off('up', this, this.offMoving);
    o.off('over', this, this.onPointerOver);
    o.off('out', this, this.onPointerOut);
  }

  private onLeftMouseDown(): void {
    systemTimer.clear(this, this.offMoving);
    this.isMoving = true;
    this.isCanClick = false;
    for (const at of [this.start, this.lastPointer]) Object.assign(at, uiRoot.pointer);
    this.hasDragged = false;
    this.onTouchStart();
  }
  override onUpdate(): void {
    if (this.isMoving) this.move();
  }
  private move(): void {
    const { lastPointer: last, start } = this, { x, y } = uiRoot.pointer, dx = x - last.x, dy = y - last.y;
    if (!dx && !dy) return;
    last.x = x;
    last.y = y;
    this.hasDragged ||= uiRoot.hasWandered(start);
    this.follow(dx, dy);
  }

  private onPointerOut(): void {
    if (this.isMoving) systemTimer.frameOnce(1, this, this.offMoving);
  }
  private onPointerOver(): void {
    systemTimer.clear(this, this.offMoving);
  }
  private offMoving(): void {
    if (!this.isMoving) return;
    this.isMoving = false;
    this.move();
    systemTimer.clear(this, this.offMoving);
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
