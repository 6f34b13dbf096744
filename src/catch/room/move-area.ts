import { updateTimer } from '@/platform/timer.ts';
import { type UIObject, uiRoot } from '@/platform/ui/index.ts';
import { CharacterDirection } from '@/ui/figures/index.ts';

interface Point {
  x: number;
  y: number;
}
/** Pixels that the finger has to move before the player walks in its direction. */
const MIN_DRAG_PIXELS = 50;
const MAX_TAP_MS = 150;

/** Handles touches of the ground on which the players walk: a tap walks to the tapped point; a drag walks in its direction until the finger lifts. */
export class Extension_捕捉移动区域 {
  moveCallBack: ((direction: CharacterDirection | null) => void) | null = null;
  gotoCallBack: ((point: Point) => void) | null = null;
  private readonly lastPoint = { x: 0, y: 0 };
  private isDown = false;
  private wasDragged = false;
  private pressTime = 0;

  constructor(readonly view: UIObject) {
    view.on('down', this, this.down);
    view.on('up', this, this.up);
    view.on('out', this, this.out);
    view.onDispose(() => this.onDestory());
  }

  private down(): void {
    this.isDown = true;
    this.wasDragged = false;
    this.pressTime = performance.now();
    Object.assign(this.lastPoint, uiRoot.pointer);
    updateTimer.frameLoop(1, this, this.follow);
  }
  private follow(): void {
    const { x, y } = uiRoot.pointer, { lastPoint } = this;
    if (Math.hypot(x - lastPoint.x, y - lastPoint.y) <= MIN_DRAG_PIXELS) return;
    const direction = x < lastPoint.x ? CharacterDirection.Left : CharacterDirection.Right;
    this.wasDragged = true;
    lastPoint.x = x;
    lastPoint.y = y;
    this.moveCallBack?.(direction);
  }
  private up(): void {
    if (!this.isDown) return;
    this.release();
    // A slow tap also counts as a tap if the finger hasn't been dragged.
    if (!this.wasDragged || performance.now() - this.pressTime < MAX_TAP_MS) this.gotoCallBack?.(uiRoot.pointer);
    else this.moveCallBack?.(null);
  }
  private out(): void {
    if (!this.isDown) return;
    this.release();
    this.moveCallBack?.(null);
  }
  private release(): void {
    this.isDown = false;
    updateTimer.clear(this, this.follow);
  }

  onDestory(): void {
    this.moveCallBack = this.gotoCallBack = null;
    this.release();
  }
}
