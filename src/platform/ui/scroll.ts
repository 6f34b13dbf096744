import { Container, Graphics } from 'pixi.js';
import { updateTimer } from '../timer.ts';
import { killTweens, tween } from '../tween.ts';
import type { UIComponent } from './component.ts';
import { uiConfig } from './config.ts';
import type { Listener } from './event.ts';
import type { UIObject } from './object.ts';

/** Share of the speed that is left after a millisecond. */
const FRICTION = 0.9975;
/** Speed below which a moving pane stops, in pixels per millisecond. */
const MIN_SPEED = 0.02;
/** Milliseconds in which a pane that was pulled past its end springs back most of the way. */
const SPRING_MS = 90;
const OVERSCROLL_FACTOR = 0.4;
const GLIDE_SECONDS = 0.35;

/** Hides what lies outside a component's rectangle. */
export function clipTo(owner: UIComponent): Graphics {
  const mask = new Graphics();
  const fit = () => mask.clear().rect(0, 0, owner.width, owner.height).fill(0);
  fit();
  owner.display.addChild(mask);
  owner.display.mask = mask;
  owner.updateClip = fit;
  return mask;
}

/** Scrolls the contents of a component that are larger than the component. Positions are in pixels: 0 is the start, `maxX` and `maxY` the end. */
export class ScrollPane {
  /** Called at every move before the `scroll` event. Virtual lists use it to update their rows. */
  onMoved: (() => void) | null = null;
  /** Whether the pane stops only at whole pages, each as large as the view. */
  snapsToPages = false;
  touchable = true;
  private x = 0;
  private y = 0;
  private contentWidth = 0;
  private contentHeight = 0;
  /** Whether `setContentSize` has set the size of the contents, as lists do. If not, it is calculated from the children. */
  private isContentSizeSet = false;
  private speedX = 0;
  private speedY = 0;
  private isGliding = false;

  constructor(readonly owner: UIComponent, readonly canScrollX: boolean, readonly canScrollY: boolean) {
    const host = new Container({ isRenderGroup: true });
    while (owner.display.children.length) host.addChild(owner.display.children[0]!);
    owner.childContainer = host;
    owner.display.addChild(host);
    clipTo(owner);
  }

  /** Called when the size of the component has changed. */
  onOwnerResized(): void {
    if (!this.isGliding) this.applyPosition(this.x, this.y);
  }
  setContentSize(width: number, height: number): void {
    this.isContentSizeSet = true;
    this.contentWidth = width;
    this.contentHeight = height;
    if (!this.isGliding && !this.isGrabbed) this.applyPosition(this.x, this.y);
  }
  get contentSize(): { width: number; height: number } {
    if (!this.isContentSizeSet) {
      this.contentWidth = this.contentHeight = 0;
      for (const c of this.owner.children) {
        if (!c.isShown) continue;
        this.contentWidth = Math.max(this.contentWidth, c.left + c.actualWidth);
        this.contentHeight = Math.max(this.contentHeight, c.top + c.actualHeight);
      }
    }
    return { width: this.contentWidth, height: this.contentHeight };
  }
  get maxX(): number {
    return this.canScrollX ? Math.max(0, this.contentSize.width - this.owner.width) : 0;
  }
  get maxY(): number {
    return this.canScrollY ? Math.max(0, this.contentSize.height - this.owner.height) : 0;
  }

  get posX(): number {
    return this.x;
  }
  set posX(x: number) {
    this.setPos(x, this.y);
  }
  get posY(): number {
    return this.y;
  }
  set posY(y: number) {
    this.setPos(this.x, y);
  }
  get fractionY(): number {
    return this.maxY ? Math.max(0, Math.min(1, this.y / this.maxY)) : 0;
  }
  set fractionY(f: number) {
    this.setPos(this.x, f * this.maxY);
  }
  setPos(x: number, y: number, animated = false): void {
    this.stop();
    const to = { glideX: clamp(x, this.maxX), glideY: clamp(y, this.maxY) };
    if (!animated) this.applyPosition(to.glideX, to.glideY);
    else if (to.glideX !== this.x || to.glideY !== this.y) {
      const toEnd = this.canScrollY && to.glideY === this.maxY;
      this.isGliding = true;
      tween(this, to, GLIDE_SECONDS).onEnd(() => {
        // Rows that came into view on the way may be longer than expected, so that the end is further away.
        for (let round = 0; toEnd && this.y < this.maxY && round < 4; round++) this.applyPosition(this.x, this.maxY);
        this.finishGlide();
      });
    }
  }
  scrollToTop(animated = false): void {
    this.setPos(this.x, 0, animated);
  }
  scrollToBottom(animated = false): void {
    this.setPos(this.x, this.maxY, animated);
  }
  /** Scrolls until an object inside the component is in view. With `first`, it is put at the start of the view. */
  scrollToView(child: UIObject, animated = false, first = false): void {
    const at = child.localToLocal(this.owner);
    this.scrollToBox(at.x + this.x, at.y + this.y, child.actualWidth, child.actualHeight, animated, first);
  }
  scrollToBox(x: number, y: number, width: number, height: number, animated = false, first = false): void {
    const { owner } = this;
    this.setPos(getScrollTarget(this.x, x, width, owner.width, first), getScrollTarget(this.y, y, height, owner.height, first), animated);
  }
  onScroll(owner: unknown, fn: Listener, args?: readonly unknown[]): void {
    this.owner.on('scroll', owner, fn, args);
  }
  onScrollEnd(owner: unknown, fn: Listener, args?: readonly unknown[]): void {
    this.owner.on('scrollEnd', owner, fn, args);
  }

  // --- by finger and wheel ----------------------------------------------------------------------------------------

  private isGrabbed = false;
  private isFlung = false;
  get isMoving(): boolean {
    return this.isGliding;
  }
  /** Whether the player is dragging the pane, or has flung it and it hasn't stopped yet. */
  get isScrolledByPlayer(): boolean {
    return this.isGrabbed || this.isFlung;
  }
  /** Whether a drag in this direction can scroll the pane. */
  canDrag(dx: number, dy: number): boolean {
    if (!this.touchable) return false;
    return Math.abs(dx) > Math.abs(dy) ? this.canScrollX && this.maxX > 0 : this.canScrollY && this.maxY > 0;
  }
  grab(): void {
    this.stop();
    this.isGrabbed = true;
    this.speedX = this.speedY = 0;
  }
  drag(dx: number, dy: number, ms: number): void {
    const x = this.canScrollX ? this.x - dx * (isOutside(this.x, this.maxX) ? OVERSCROLL_FACTOR : 1) : this.x;
    const y = this.canScrollY ? this.y - dy * (isOutside(this.y, this.maxY) ? OVERSCROLL_FACTOR : 1) : this.y;
    const t = Math.max(ms, 4);
    this.speedX = this.speedX * 0.4 + ((x - this.x) / t) * 0.6;
    this.speedY = this.speedY * 0.4 + ((y - this.y) / t) * 0.6;
    this.applyPosition(x, y, true);
  }
  release(restedMs = 0): void {
    if (!this.isGrabbed || this.owner.isDisposed) return;
    this.isGrabbed = false;
    // If the finger rested before it lifted, the contents stay where they are.
    if (restedMs > 80) this.speedX = this.speedY = 0;
    if (this.snapsToPages) return this.snap();
    this.isGliding = this.isFlung = true;
    updateTimer.frameLoop(1, this, this.step);
  }
  scrollByWheel(delta: number): void {
    const by = Math.sign(delta) * uiConfig.wheelStep;
    if (this.canScrollY) this.setPos(this.x, this.y + by);
    else this.setPos(this.x + by, this.y);
    this.owner.emit('scrollEnd', this);
  }
  stop(): void {
    if (!this.isGliding) return;
    this.isGliding = this.isFlung = false;
    killTweens(this);
    updateTimer.clear(this, this.step);
  }

  private snap(): void {
    const page = (at: number, v: number, size: number) => Math.round(at / size + (Math.abs(v) > 0.3 ? Math.sign(v) * 0.5 : 0)) * size;
    const { owner } = this;
    this.setPos(this.canScrollX ? page(this.x, this.speedX, owner.width) : 0, this.canScrollY ? page(this.y, this.speedY, owner.height) : 0, true);
  }

  private step(): void {
    const ms = Math.min(updateTimer.delta, 50);
    const [x, vx] = stepGlide(this.x, this.speedX, this.maxX, ms);
    const [y, vy] = stepGlide(this.y, this.speedY, this.maxY, ms);
    this.speedX = vx;
    this.speedY = vy;
    this.applyPosition(x, y, true);
    if (vx || vy || isOutside(x, this.maxX) || isOutside(y, this.maxY)) return;
    this.finishGlide();
  }
  private finishGlide(): void {
    this.stop();
    // Rows that came into view on the way may be shorter than expected, so that the position is now past the end.
    this.applyPosition(this.x, this.y);
    this.owner.emit('scrollEnd', this);
  }

  get glideX(): number {
    return this.x;
  }
  set glideX(x: number) {
    this.applyPosition(x, this.y);
  }
  get glideY(): number {
    return this.y;
  }
  set glideY(y: number) {
    this.applyPosition(this.x, y);
  }

  private applyPosition(x: number, y: number, free = false): void {
    const nx = free ? x : clamp(x, this.maxX);
    const ny = free ? y : clamp(y, this.maxY);
    const changed = nx !== this.x || ny !== this.y;
    this.x = nx;
    this.y = ny;
    if (!changed || this.owner.isDisposed) return;
    this.owner.childContainer.position.set(-nx, -ny);
    this.onMoved?.();
    this.owner.emit('scroll', this);
  }

  /** Called when contents before the view have grown by this much: moves the position along, so that the visible part stays where it is. */
  shift(dx: number, dy: number): void {
    this.x += dx;
    this.y += dy;
    this.owner.childContainer.position.set(-this.x, -this.y);
  }

  dispose(): void {
    this.stop();
    this.onMoved = null;
  }
}

function clamp(v: number, max: number): number {
  return Math.max(0, Math.min(v, max));
}
function isOutside(v: number, max: number): boolean {
  return v < 0 || v > max;
}
function getScrollTarget(now: number, at: number, size: number, view: number, first: boolean): number {
  if (first || at < now || size > view) return at;
  return at + size > now + view ? at + size - view : now;
}

/** Moves a released pane by one frame along one axis: friction slows it down, and beyond its end a spring pulls it back. Returns position and speed. */
function stepGlide(at: number, v: number, max: number, ms: number): [at: number, v: number] {
  if (isOutside(at, max)) {
    const end = clamp(at, max);
    const speed = v * Math.exp(-ms / 30);
    const next = end + (at + speed * ms - end) * Math.exp(-ms / SPRING_MS);
    return Math.abs(next - end) < 0.5 ? [end, 0] : [next, Math.abs(speed) < MIN_SPEED ? 0 : speed];
  }
  const speed = v * FRICTION ** ms;
  return Math.abs(speed) < MIN_SPEED ? [at, 0] : [at + speed * ms, speed];
}
