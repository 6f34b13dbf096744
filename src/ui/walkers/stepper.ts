import { Vector3 } from 'three';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import type { CharacterBase3D, CharacterDirection } from '../figures/index.ts';

/** Longest step of time, in seconds: when the page comes back after a pause, the figures must not jump. */
export const MAX_FRAME_SECONDS = 0.1;

/** A character or pet on the road. It has a position even before its figure has loaded, and can step aside while the land moves on. */
export abstract class Stepper<Figure extends CharacterBase3D> {
  /** Speed of a side step in world units per second. */
  abstract readonly SELF_MOVE_SPEED: number;
  avatar: Figure | null = null;
  isAutoMoving = false;
  private axis: 'x' | 'z' = 'x';
  private startPosition = 0;
  private displacement = 0;
  private progress = 0;
  private pace = 1;
  private onArrival: (() => void) | null = null;

  constructor(private readonly currentPosition = new Vector3()) {}

  get isInit(): boolean {
    return this.avatar?.isInit ?? false;
  }
  get position(): Vector3 {
    return this.currentPosition;
  }
  set position(to: Vector3) {
    this.currentPosition.copy(to);
    this.moveFigure();
  }
  moveX(distance: number): void {
    this.currentPosition.x += distance;
    this.moveFigure();
  }
  moveZ(distance: number): void {
    this.currentPosition.z += distance;
    this.moveFigure();
  }
  private moveFigure(): void {
    const root = this.isInit ? this.avatar!.root : null;
    if (root) root.position = this.currentPosition;
  }

  /** Walks `length` units along one axis. Meanwhile, `moveX` or `moveZ` can move the walker along the other axis, for example together with the land. */
  protected stepTo(direction: CharacterDirection, pace: number, length: number, onArrival?: () => void): void {
    const { avatar } = this;
    if (!avatar) return;
    if (avatar.direction !== direction) avatar.setDirection(direction);
    avatar.setPlay();
    const [x, , z] = avatar.directionReverseVector3;
    this.axis = x ? 'x' : 'z';
    this.displacement = (x || z) * length;
    this.startPosition = this.currentPosition[this.axis];
    this.progress = 0;
    this.pace = pace;
    this.onArrival = onArrival ?? null;
    this.isAutoMoving = true;
    gameTimer.frameLoop(1, this, this.step);
  }
  /** Whether the walker may move. Characters wait until their figure has loaded; pets don't. */
  protected get canStep(): boolean {
    return true;
  }
  private step(): void {
    if (!this.canStep) return;
    this.progress += this.SELF_MOVE_SPEED * this.pace * Math.min(gameTimer.delta / 1000, MAX_FRAME_SECONDS);
    const part = Math.min(1, this.progress / Math.abs(this.displacement));
    this.currentPosition[this.axis] = this.startPosition + this.displacement * part;
    this.moveFigure();
    if (part < 1) return;
    this.isAutoMoving = false;
    gameTimer.clear(this, this.step);
    this.onArrival?.();
  }

  /** Stops the walker without calling `onArrival`. */
  halt(): void {
    gameTimer.clear(this, this.step);
    this.isAutoMoving = false;
    this.onArrival = null;
  }

  disponse(): void {
    clearTimers(this);
    this.avatar?.disponse();
    this.avatar = this.onArrival = null;
    this.isAutoMoving = false;
  }
}
