import type { Vector3 } from 'three';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { Script, verticalSize } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage.ts';
import { gameTimer, systemTimer } from '@/platform/timer.ts';
import { killTweens, tweenValues } from '@/platform/tween.ts';
import { uiConfig, uiRoot, type UIObject } from '@/platform/ui/index.ts';

/** The window whose buttons lie over the city. */
export interface CityWindow {
  readonly btns: readonly UIObject[];
  onCameraMove(): void;
}

/** On a device that stutters the view still keeps to the finger. */
const LONGEST_FRAME_MS = 34;
/** A quicker release than this flings the view on. */
const FLING_MS = 300;
const LONGEST_FLING_MS = 700;
const FLING_STEP = 0.075;
/** A fling takes at most this part of what is left to the edge in one frame, and so comes to rest there. */
const BRAKE = 0.15;

/** Drags the city's view sideways, with a fling, and tells whether a touch was a tap. */
export class SimpleCameraMove extends Script {
  minX = -99;
  maxX = 187;
  readonly speed = 4;
  /** World units for a pixel and a millisecond. */
  moveSpeed = 0;
  isMoving = false;
  isCanClick = false;
  mainUI: CityWindow | null = null;
  private releaseMayClick = true;
  private lastX = 0;
  /** All the way of the finger: many small steps are a drag too. */
  private wandered = 0;
  private lastTime = 0;
  private pressedAt = 0;

  constructor(readonly touchpanel: UIObject) {
    super();
  }

  override onAwake(): void {
    this.setFrameRate();
    ListenerMgr.inst.on(GameEventType.SETTING_FRAMERATE, this, this.setFrameRate);
    this.touchpanel.on('down', this, this.onLeftMouseDown);
    this.touchpanel.on('up', this, this.offMoving);
    this.touchpanel.on('over', this, this.comeBack);
    this.touchpanel.on('out', this, this.leave);
  }
  private setFrameRate(): void {
    this.moveSpeed = stage.frameMode === 'slow' ? 0.008 : 0.03;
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
    killTweens(this);
    systemTimer.clear(this, this.offMoving);
    this.isMoving = this.releaseMayClick = true;
    this.isCanClick = false;
    this.pressedAt = this.lastTime = performance.now();
    this.lastX = uiRoot.pointer.x;
    this.wandered = 0;
  }

  override onUpdate(): void {
    this.lastTime = performance.now();
    if (!this.isMoving) return;
    killTweens(this);
    const moved = this.follow();
    if (!moved) return;
    const offset = -moved * this.moveSpeed * Math.min(gameTimer.delta, LONGEST_FRAME_MS);
    this.cameraTranslate(offset);
    this.mainUI?.onCameraMove();
    if (Math.abs(offset) > 1) this.releaseMayClick = false;
  }
  /** How far the pointer has gone since the last look. */
  private follow(): number {
    const moved = uiRoot.pointer.x - this.lastX;
    this.lastX += moved;
    this.wandered += Math.abs(moved);
    if (this.wandered > uiConfig.tapSlop) this.releaseMayClick = false;
    return moved;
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
    const now = performance.now();
    const moved = this.follow();
    const force = Math.abs(moved * this.moveSpeed * (now - this.lastTime));
    if (force > 1 && now - this.pressedAt <= FLING_MS) this.fling(Math.sign(moved), force);
    else if (this.releaseMayClick) {
      this.isCanClick = true;
      systemTimer.clear(this, this.offMoving);
    }
  }
  private fling(direction: number, force: number): void {
    killTweens(this);
    tweenValues(this, 0, 1, Math.min(100 * force, LONGEST_FLING_MS) / 1000, () => {
      if (this.isMoving) return;
      const x = this.node.localPosition.x;
      const room = direction > 0 ? x - this.minX : this.maxX - x;
      this.cameraTranslate(-direction * Math.min(this.speed * systemTimer.delta * FLING_STEP, room * BRAKE));
      this.mainUI?.onCameraMove();
    }).ease('linear');
  }

  destroy(): void {
    this.node.removeScript(this);
  }
  override onDestroy(): void {
    this.offMainUI();
    this.silence(this.touchpanel);
    killTweens(this);
    systemTimer.clearAll(this);
    ListenerMgr.inst.offAllCaller(this);
  }
}
