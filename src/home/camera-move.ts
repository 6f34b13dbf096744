import type { Vector3 } from 'three';
import { Script, verticalSize } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage.ts';
import { systemTimer } from '@/platform/timer.ts';
import { uiConfig, uiRoot, type UIObject } from '@/platform/ui/index.ts';

/** The window whose buttons lie over the city. */
export interface CityWindow {
  readonly btns: readonly UIObject[];
  onCameraMove(): void;
}

/** What a fling keeps of its speed in 16 milliseconds. */
const GLIDE = 0.94;
const FRAME_MS = 16;
/** World units a millisecond: slower than this nothing flies on. */
const STILL = 0.012;
/** A finger that has rested so long before it lifts flings nothing. */
const REST_MS = 80;

/** Drags the city's view sideways, with a fling, and tells whether a touch was a tap. */
export class SimpleCameraMove extends Script {
  minX = -99;
  maxX = 187;
  isMoving = false;
  isCanClick = false;
  mainUI: CityWindow | null = null;
  private releaseMayClick = true;
  private lastX = 0;
  /** All the way of the finger: many small steps are a drag too. */
  private wandered = 0;
  /** When the finger last moved, and how fast the view went then. */
  private movedAt = 0;
  private pace = 0;

  constructor(readonly touchpanel: UIObject) {
    super();
  }

  override onAwake(): void {
    this.touchpanel.on('down', this, this.onLeftMouseDown);
    this.touchpanel.on('up', this, this.offMoving);
    this.touchpanel.on('over', this, this.comeBack);
    this.touchpanel.on('out', this, this.leave);
  }

  /** The view's edges never pass the two markers. Both vectors are changed. */
  initLimitPos(left: Vector3, right: Vector3): void {
    const half = (stage.width / stage.height) * (verticalSize(this.node) / 2);
    left.x += half;
    right.x -= half;
    this.minX = left.x;
    this.maxX = right.x;
  }

  initMainUI(window: CityWindow): void {
    this.mainUI = window;
    for (const button of window.btns) {
      button.on('down', this, this.onLeftMouseDown);
      button.on('up', this, this.offMoving);
      button.on('over', this, this.comeBack);
    }
  }
  offMainUI(): void {
    for (const button of this.mainUI?.btns ?? []) this.silence(button);
    this.mainUI = null;
  }
  private silence(o: UIObject): void {
    o.off('down', this, this.onLeftMouseDown);
    o.off('up', this, this.offMoving);
    o.off('over', this, this.comeBack);
    o.off('out', this, this.leave);
  }

  moveTo(x: number): void {
    const { localPosition } = this.node;
    localPosition.x = Math.min(Math.max(x, this.minX), this.maxX);
  }
  /** A step over a limit is left out as a whole. */
  cameraTranslate(dx: number): void {
    const { localPosition } = this.node;
    const x = localPosition.x + dx;
    if (dx && x >= this.minX && x <= this.maxX) localPosition.x = x;
  }

  private onLeftMouseDown(): void {
    this.stop();
    systemTimer.clear(this, this.offMoving);
    this.isMoving = this.releaseMayClick = true;
    this.isCanClick = false;
    this.movedAt = performance.now();
    this.pace = 0;
    this.lastX = uiRoot.pointer.x;
    this.wandered = 0;
  }

  override onUpdate(): void {
    if (this.isMoving) this.follow();
  }
  /** The city stays under the finger. */
  private follow(): void {
    const moved = uiRoot.pointer.x - this.lastX;
    if (!moved) return;
    const now = performance.now(), way = (-moved * verticalSize(this.node)) / stage.height;
    this.lastX += moved;
    this.wandered += Math.abs(moved);
    if (this.wandered > uiConfig.tapSlop) this.releaseMayClick = false;
    this.pace = (this.pace + way / Math.max(FRAME_MS / 2, now - this.movedAt)) / 2;
    this.movedAt = now;
    this.moveTo(this.node.localPosition.x + way);
    this.mainUI?.onCameraMove();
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
    this.follow();
    if (this.releaseMayClick) {
      this.isCanClick = true;
      systemTimer.clear(this, this.offMoving);
    } else if (performance.now() - this.movedAt < REST_MS) this.fling();
  }
  /** Goes on as fast as the finger went, ever slower. */
  private fling(): void {
    if (Math.abs(this.pace) < STILL) return;
    systemTimer.frameLoop(1, this, this.glide);
  }
  private glide(): void {
    const { delta } = systemTimer, { x } = this.node.localPosition;
    this.moveTo(x + this.pace * delta);
    this.pace *= GLIDE ** (delta / FRAME_MS);
    this.mainUI?.onCameraMove();
    if (Math.abs(this.pace) < STILL || this.node.localPosition.x === x) this.stop();
  }
  private stop(): void {
    systemTimer.clear(this, this.glide);
  }

  destroy(): void {
    this.node.removeScript(this);
  }
  override onDestroy(): void {
    this.offMainUI();
    this.silence(this.touchpanel);
    systemTimer.clearAll(this);
  }
}
