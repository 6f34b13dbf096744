import { Script } from '@/platform/scene3d/index.ts';
import { systemTimer } from '@/platform/timer.ts';
import { uiRoot, type UIObject } from '@/platform/ui/index.ts';

/**
 * Moves a 3D scene with the finger, and tells whether a touch was a tap. A drag may begin on the panel over the scene or on any object
 * that was passed to `hear`.
 */
export abstract class DragCamera extends Script {
  isMoving = false;
  /** Whether the last touch was a tap. After a drag, buttons over the scene ignore the click. */
  isCanClick = false;
  private readonly last = { x: 0, y: 0 };
  private readonly start = { x: 0, y: 0 };
  private wandered = false;

  constructor(readonly touchpanel: UIObject) {
    super();
  }
  override onAwake(): void {
    this.hear(this.touchpanel);
    this.touchpanel.on('out', this, this.leave);
  }

  /** Moves the scene by a distance in pixels of the stage. */
  protected abstract follow(dx: number, dy: number): void;
  protected began(): void {}
  /** Called when the finger is lifted. */
  protected ended(_wasTap: boolean): void {}

  protected hear(o: UIObject): void {
    o.on('down', this, this.onLeftMouseDown);
    o.on('up', this, this.offMoving);
    o.on('over', this, this.comeBack);
  }
  protected silence(o: UIObject): void {
    o.off('down', this, this.onLeftMouseDown);
    o.off('up', this, this.offMoving);
    o.off('over', this, this.comeBack);
    o.off('out', this, this.leave);
  }

  private onLeftMouseDown(): void {
    systemTimer.clear(this, this.offMoving);
    this.isMoving = true;
    this.isCanClick = false;
    for (const at of [this.start, this.last]) Object.assign(at, uiRoot.pointer);
    this.wandered = false;
    this.began();
  }
  override onUpdate(): void {
    if (this.isMoving) this.move();
  }
  private move(): void {
    const { last, start } = this, { x, y } = uiRoot.pointer, dx = x - last.x, dy = y - last.y;
    if (!dx && !dy) return;
    last.x = x;
    last.y = y;
    this.wandered ||= uiRoot.hasWandered(start);
    this.follow(dx, dy);
  }

  private leave(): void {
    if (this.isMoving) systemTimer.frameOnce(1, this, this.offMoving);
  }
  private comeBack(): void {
    systemTimer.clear(this, this.offMoving);
  }
  private offMoving(): void {
    if (!this.isMoving) return;
    this.isMoving = false;
    this.move();
    systemTimer.clear(this, this.offMoving);
    this.isCanClick = !this.wandered;
    this.ended(this.isCanClick);
  }

  destroy(): void {
    this.node.removeScript(this);
  }
  override onDestroy(): void {
    this.silence(this.touchpanel);
    systemTimer.clearAll(this);
  }
}
