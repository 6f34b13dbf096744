import 'pixi.js/events';
import { type Container, EventBoundary, FederatedPointerEvent, FederatedWheelEvent } from 'pixi.js';
import { updateTimer } from '../timer.ts';
import type { Stage } from './stage.ts';

/** A pointer in stage pixels. */
export interface StagePointer {
  x: number;
  y: number;
  id: number;
  button: number;
  /** Distance scrolled by the mouse wheel; 0 for other events. */
  deltaY: number;
  /** Time of the finger's movement, as in `performance.now()`. A busy page handles the event later than that. */
  at: number;
  /** True for an "up" event that the system caused by cancelling the touch, for a call or a system gesture. The player hasn't lifted the finger. */
  isCancelled: boolean;
  /** Topmost object under the pointer that takes pointer events, or null. Looked up when first read. */
  readonly target: Container | null;
}

type PointerKind = 'down' | 'move' | 'up' | 'cancel' | 'over' | 'out';

const PIXI_EVENT_TYPES: Record<PointerKind, string> = {
  down: 'pointerdown', move: 'pointermove', up: 'pointerup', cancel: 'pointerupoutside', over: 'pointerover', out: 'pointerout',
};

/** A finger that is down for longer isn't expected to tap any more. */
const MAX_TAP_MS = 500;

/** Event timestamps older than this are ignored: some hosts count them from another origin. */
const MAX_EVENT_AGE_MS = 2000;
function getEventTime(e?: PointerEvent): number {
  const now = performance.now(), late = e ? now - e.timeStamp : 0;
  return late > 0 && late < MAX_EVENT_AGE_MS ? now - late : now;
}

/** Passes pointer events from the canvas, or from a test, to the objects under the pointer and to the stage's listeners. */
export class Input {
  private boundary: EventBoundary;
  private pressedPointers = new Set<number>();
  /** Time of the last press, by the clock of `updateTimer`. */
  private pressedAt = 0;

  constructor(private readonly stage: Stage) {
    this.boundary = new EventBoundary(stage.ui);
  }

  listen(canvas: HTMLCanvasElement): void {
    canvas.style.touchAction = 'none';
    const pass = (kind: PointerKind) => (e: PointerEvent) => {
      const { x, y } = this.toStage(canvas, e);
      this.handlePointer(kind, x, y, { id: e.pointerId, button: Math.max(0, e.button), type: e.pointerType, native: e });
      canvas.style.cursor = this.boundary.cursor ?? '';
    };
    canvas.addEventListener('pointerdown', pass('down'));
    canvas.addEventListener('pointerenter', pass('over'));
    canvas.addEventListener('pointerleave', pass('out'));
    canvas.addEventListener('contextmenu', (e) => e.preventDefault());
    // A press that began on the canvas is also tracked outside of it.
    addEventListener('pointermove', (e) => (e.target === canvas || this.pressedPointers.has(e.pointerId)) && pass('move')(e));
    addEventListener('pointerup', (e) => this.pressedPointers.has(e.pointerId) && pass('up')(e));
    addEventListener('pointercancel', (e) => this.pressedPointers.has(e.pointerId) && pass('cancel')(e));
    canvas.addEventListener('wheel', (e) => {
      const { x, y } = this.toStage(canvas, e);
      this.handleWheel(x, y, e.deltaY, e);
    }, { passive: true });
  }

  /** Handles one pointer event at a stage point. At a release, all "up" listeners run before the "click" ones. */
  handlePointer(kind: PointerKind, x: number, y: number, more: { id?: number; button?: number; type?: string; native?: PointerEvent } = {}): void {
    const { id = 1, button = 0 } = more;
    // A system dialog can swallow the release of a finger. A new first finger means that no other is down, so earlier presses are cancelled.
    if (kind === 'down' && more.native?.isPrimary) for (const lost of this.pressedPointers) this.handlePointer('cancel', x, y, { id: lost, type: more.type });
    if (!this.stage.multiTouch && this.pressedPointers.size && !this.pressedPointers.has(id)) return;
    if (kind === 'down') {
      this.pressedPointers.add(id);
      this.pressedAt = updateTimer.now;
    }
    const e = this.createStagePointer(x, y, id, button, 0, more.native);
    if (kind === 'up' || kind === 'cancel') {
      this.pressedPointers.delete(id);
      e.isCancelled = kind === 'cancel';
      this.stage.emit('up', e);
    }
    this.dispatchToObjects(PIXI_EVENT_TYPES[kind], x, y, id, button, more.type ?? 'mouse', more.native);
    if (kind === 'up') this.stage.emit('click', e);
    else if (kind !== 'cancel') this.stage.emit(kind, e);
  }

  /** Whether a finger is down and may still be tapping. */
  get isTapping(): boolean {
    return this.pressedPointers.size > 0 && updateTimer.now - this.pressedAt < MAX_TAP_MS;
  }

  /** Simulates a whole tap: move, press, release. */
  tap(x: number, y: number): void {
    for (const kind of ['move', 'down', 'up'] as const) this.handlePointer(kind, x, y);
  }

  handleWheel(x: number, y: number, deltaY: number, native?: WheelEvent): void {
    const e = new FederatedWheelEvent(this.boundary);
    e.type = 'wheel';
    e.deltaX = native?.deltaX ?? 0;
    e.deltaY = deltaY;
    e.nativeEvent = native as WheelEvent;
    e.screen.set(x, y);
    e.global.set(x, y);
    this.boundary.mapEvent(e);
    this.stage.emit('wheel', this.createStagePointer(x, y, 1, 0, deltaY));
  }

  /** The topmost object that takes pointers at a stage point. */
  hit(x: number, y: number): Container | null {
    return this.boundary.hitTest(x, y) ?? null;
  }

  private dispatchToObjects(type: string, x: number, y: number, id: number, button: number, pointerType: string, native?: PointerEvent): void {
    const e = new FederatedPointerEvent(this.boundary);
    e.type = type;
    e.pointerId = id;
    e.pointerType = pointerType;
    e.isPrimary = native?.isPrimary ?? true;
    e.button = button;
    e.buttons = native?.buttons ?? 0;
    e.nativeEvent = native as PointerEvent;
    e.timeStamp = performance.now();
    e.screen.set(x, y);
    e.global.set(x, y);
    e.client.set(native?.clientX ?? x, native?.clientY ?? y);
    this.boundary.mapEvent(e);
  }

  private createStagePointer(x: number, y: number, id: number, button: number, deltaY: number, native?: PointerEvent): StagePointer {
    let target: Container | null | undefined;
    const hit = () => (target === undefined ? (target = this.hit(x, y)) : target);
    return { x, y, id, button, deltaY, at: getEventTime(native), isCancelled: false, get target() { return hit(); } };
  }

  private toStage(canvas: HTMLCanvasElement, e: MouseEvent): { x: number; y: number } {
    const box = canvas.getBoundingClientRect();
    return { x: (e.clientX - box.left) / this.stage.scale, y: (e.clientY - box.top) / this.stage.scale };
  }
}
