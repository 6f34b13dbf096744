import type { Vector3 } from 'three';
import { getVerticalSize } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';
import { systemTimer } from '@/platform/timer.ts';
import type { UIObject } from '@/platform/ui/index.ts';
import { DragCamera } from '@/ui/scenes/drag-camera.ts';

/** The window whose buttons lie over the city. */
interface CityWindow {
  readonly btns: readonly UIObject[];
  onCameraMove(): void;
}

/** Fraction of its speed that a fling keeps in each `FRAME_MS`. */
const FLING_DECAY = 0.94;
const FRAME_MS = 16;
/** Speed in world units per millisecond. Slower flings end or don't begin. */
const MIN_FLING_SPEED = 0.012;
/** A finger that has rested for this long before it is lifted doesn't start a fling. */
const MAX_REST_MS = 80;

/** Lets the player drag the city sideways. After a quick drag the view glides on (a fling). */
export class SimpleCameraMove extends DragCamera {
  minX = -99;
  maxX = 187;
  mainUI: CityWindow | null = null;
  /** `lastMoveTime`: when the finger last moved; `speed`: speed of the view, in world units per millisecond. */
  private lastMoveTime = 0;
  private speed = 0;

  /** Limits the camera, so that the edges of the view never pass the two markers. Changes both vectors. */
  initLimitPos(left: Vector3, right: Vector3): void {
    const half = (stage.width / stage.height) * (getVerticalSize(this.node) / 2);
    left.x += half;
    right.x -= half;
    this.minX = left.x;
    this.maxX = right.x;
  }

  /** Lets the player drag the city by its buttons too. */
  initMainUI(window: CityWindow): void {
    this.mainUI = window;
    for (const button of window.btns) this.addTouchTarget(button);
  }
  offMainUI(): void {
    for (const button of this.mainUI?.btns ?? []) this.removeTouchTarget(button);
    this.mainUI = null;
  }

  /** Moves the view to this position, or as near as the limits allow. Ends a fling. */
  moveTo(x: number): void {
    this.stop();
    this.setX(x);
  }
  private setX(x: number): void {
    this.node.localPosition.x = Math.min(Math.max(x, this.minX), this.maxX);
  }
  /** Moves the camera by `dx`, or not at all if that would pass a limit. */
  cameraTranslate(dx: number): void {
    const { localPosition } = this.node;
    const x = localPosition.x + dx;
    if (dx && x >= this.minX && x <= this.maxX) localPosition.x = x;
  }

  protected override onTouchStart(): void {
    this.stop();
    this.lastMoveTime = performance.now();
    this.speed = 0;
  }
  /** Moves the camera so that the city stays under the finger. */
  protected override follow(dx: number): void {
    if (!dx) return;
    const now = performance.now(), distance = (-dx * getVerticalSize(this.node)) / stage.height, elapsed = Math.max(FRAME_MS / 2, now - this.lastMoveTime);
    // Smoothed speed: after one frame of `FRAME_MS` the old value counts for half, after a slower frame for less.
    this.speed += (distance / elapsed - this.speed) * (1 - 0.5 ** (elapsed / FRAME_MS));
    this.lastMoveTime = now;
    this.setX(this.node.localPosition.x + distance);
    this.mainUI?.onCameraMove();
  }
  /** Starts a fling: the view goes on at the finger's speed and slows down. */
  protected override onTouchEnd(wasTap: boolean): void {
    if (wasTap || performance.now() - this.lastMoveTime >= MAX_REST_MS || Math.abs(this.speed) < MIN_FLING_SPEED) return;
    systemTimer.frameLoop(1, this, this.glide);
  }
  private glide(): void {
    const { delta } = systemTimer, { x } = this.node.localPosition;
    this.setX(x + this.speed * delta);
    this.speed *= FLING_DECAY ** (delta / FRAME_MS);
    this.mainUI?.onCameraMove();
    if (Math.abs(this.speed) < MIN_FLING_SPEED || this.node.localPosition.x === x) this.stop();
  }
  private stop(): void {
    systemTimer.clear(this, this.glide);
  }

  override onDestroy(): void {
    this.offMainUI();
    super.onDestroy();
  }
}
