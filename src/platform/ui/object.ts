import { Container, Point } from 'pixi.js';
import { clearTimers } from '../timer.ts';
import { killTweens } from '../tween.ts';
import type { UIComponent } from './component.ts';
import { UIEvent } from './event.ts';
import type { NodeData } from './files/format.ts';
import type { Gears } from './gears.ts';
import type { UIGroup } from './elements/group.ts';
import { UIEventEmitter } from './event-emitter.ts';
import type { Pin } from './pins.ts';

interface Bounds {
  x: number;
  y: number;
  width: number;
  height: number;
}

const RADIANS_PER_DEGREE = Math.PI / 180;
const point = new Point();
let aliveCount = 0;

/** Number of objects not yet disposed, for leak checks. */
export function getObjectCount(): number {
  return aliveCount;
}

/** Anything that a package can place in a component. Holds its PixiJS node, its box and its listeners. */
export class UIObject extends UIEventEmitter {
  /** Name in its parent. */
  name = '';
  /** Any value that game code attaches to the object. */
  data: any = null;
  /** Text from the package, or any value that game code puts in its place. */
  customData: any = '';
  /** Text of the tooltip that appears while this object is pressed or pointed at. */
  tooltipText = '';
  /** Address of the package item that the object was made from: `ui://package/item`. */
  address = '';
  private disposeCallbacks: Set<() => void> | null = null;
  parent: UIComponent | null = null;
  group: UIGroup | null = null;
  display: Container;
  draggable = false;
  /** Area that a drag can't leave, in the parent's coordinates; null: no limit. */
  dragBounds: Bounds | null = null;
  /** `sourceWidth`, `sourceHeight`: size in the package. */
  sourceWidth = 0;
  sourceHeight = 0;
  /** Pins of other objects, which follow this object when it moves or changes its size. */
  attachedPins: Pin[] | null = null;
  gears: Gears | null = null;
  protected _x = 0;
  protected _y = 0;
  protected _width = 0;
  protected _height = 0;
  protected _scaleX = 1;
  protected _scaleY = 1;
  protected _pivotX = 0;
  protected _pivotY = 0;
  protected _anchored = false;
  private _visible = true;
  private _alpha = 1;
  private _grayed = false;
  private _touchable = true;
  private _isOnStage = false;

  constructor(display?: Container) {
    super();
    aliveCount++;
    this.display = display ?? new Container();
  }

  /** Replaces the PixiJS node. The new node takes over the position and look of the old one. */
  protected swapDisplay(node: Container): void {
    const old = this.display;
    node.alpha = old.alpha;
    node.visible = old.visible;
    node.rotation = old.rotation;
    this.display = node;
    this.applyTransform();
    if (old.parent) {
      old.parent.addChildAt(node, old.parent.getChildIndex(old));
    }
    old.destroy();
  }

  /** Applies name, position, size and look from the package. */
  applyDesign(node: NodeData): void {
    this.name = node.name;
    [this._x, this._y] = node.xy;
    if (node.pivot) [this._pivotX, this._pivotY] = node.pivot;
    this._anchored = !!node.anchor;
    if (node.scale) [this._scaleX, this._scaleY] = node.scale;
    [this.sourceWidth, this.sourceHeight] = node.size;
    this.resize(node.size[0], node.size[1]);
    this.applyTransform();
    if (node.rotation) this.rotation = node.rotation;
    if (node.alpha !== undefined) this.alpha = node.alpha;
    if (node.visible === false) this.visible = false;
    if (node.touchable === false) this.touchable = false;
    if (node.gray) this.grayed = true;
    if (node.tooltips) this.tooltipText = node.tooltips;
    if (node.data) this.customData = node.data;
  }

  // --- place and size -------------------------------------------------------------------------------------------

  get x(): number {
    return this._x;
  }
  set x(v: number) {
    this.setXY(v, this._y);
  }
  get y(): number {
    return this._y;
  }
  set y(v: number) {
    this.setXY(this._x, v);
  }
  setXY(x: number, y: number): void {
    const dx = x - this._x;
    const dy = y - this._y;
    if (!dx && !dy) return;
    this._x = x;
    this._y = y;
    this.applyTransform();
    if (this.gears) {
      if (dx) this.gears.storeValue('x', x);
      if (dy) this.gears.storeValue('y', y);
    }
    this.notifyMovedOrResized(dx, dy, 0, 0);
    if (this.events) this.emit('place');
  }

  get width(): number {
    return this._width;
  }
  set width(v: number) {
    this.setSize(v, this._height);
  }
  get height(): number {
    return this._height;
  }
  set height(v: number) {
    this.setSize(this._width, v);
  }
  setSize(width: number, height: number): void {
    this.resize(width, height);
  }
  /** `actualWidth`, `actualHeight`: size including the scale. */
  get actualWidth(): number {
    return this._width * Math.abs(this._scaleX);
  }
  get actualHeight(): number {
    return this._height * Math.abs(this._scaleY);
  }

  protected resize(width: number, height: number): void {
    const dw = width - this._width;
    const dh = height - this._height;
    if (!dw && !dh) return;
    this._width = width;
    this._height = height;
    if (this.isDisposed) return;
    this.onSizeChanged();
    this.applyTransform();
    if (this.gears) {
      if (dw) this.gears.storeValue('width', width);
      if (dh) this.gears.storeValue('height', height);
    }
    this.notifyMovedOrResized(this._anchored ? -dw * this._pivotX : 0, this._anchored ? -dh * this._pivotY : 0, dw, dh);
    if (this.events) this.emit('size');
  }
  /** Called after a change of size, to fit the PixiJS node to it. */
  protected onSizeChanged(): void {}

  private notifyMovedOrResized(dx: number, dy: number, dw: number, dh: number): void {
    if (this.attachedPins) for (const p of this.attachedPins) p.follow(this, dx, dy, dw, dh);
    this.group?.onMemberChanged();
    if (dw || dh) this.parent?.onChildChanged(this);
  }

  get scaleX(): number {
    return this._scaleX;
  }
  set scaleX(v: number) {
    this.setScale(v, this._scaleY);
  }
  get scaleY(): number {
    return this._scaleY;
  }
  set scaleY(v: number) {
    this.setScale(this._scaleX, v);
  }
  setScale(x: number, y: number): void {
    this._scaleX = x;
    this._scaleY = y;
    this.applyTransform();
    if (this.gears) {
      this.gears.storeValue('scaleX', x);
      this.gears.storeValue('scaleY', y);
    }
  }

  get pivotX(): number {
    return this._pivotX;
  }
  get pivotY(): number {
    return this._pivotY;
  }
  /** Whether `x` and `y` are the position of the pivot instead of the top left corner. */
  get pivotAsAnchor(): boolean {
    return this._anchored;
  }
  /** Sets the point about which the object turns and scales, as fractions of its size. */
  setPivot(x: number, y: number, asAnchor = false): void {
    this._pivotX = x;
    this._pivotY = y;
    this._anchored = asAnchor;
    this.applyTransform();
  }
  /** Degrees, clockwise. */
  get rotation(): number {
    return this.display.rotation / RADIANS_PER_DEGREE;
  }
  set rotation(v: number) {
    if (!this.isDisposed) this.display.rotation = v * RADIANS_PER_DEGREE;
    this.gears?.storeValue('rotation', v);
  }

  /** `left`, `top`: top left corner in the parent, wherever the pivot is. */
  get left(): number {
    return this._anchored ? this._x - this._pivotX * this._width : this._x;
  }
  get top(): number {
    return this._anchored ? this._y - this._pivotY * this._height : this._y;
  }

  /** Writes position, pivot and scale into the PixiJS node. */
  protected applyTransform(): void {
    if (this.isDisposed) return;
    const { display } = this;
    const px = this._pivotX * this._width;
    const py = this._pivotY * this._height;
    if (px || py || display.pivot.x || display.pivot.y) display.pivot.set(px, py);
    if (this._anchored) display.position.set(this._x, this._y);
    else display.position.set(this._x + px, this._y + py);
    if (display.scale.x !== this._scaleX || display.scale.y !== this._scaleY) display.scale.set(this._scaleX, this._scaleY);
  }

  /** Moves the object to the middle of its parent, or of the stage if it has none. */
  center(): void {
    const host = this.parent ?? roots.main;
    if (!host) return;
    const x = (host.width - this._width) / 2;
    const y = (host.height - this._height) / 2;
    if (this._anchored) this.setXY(x + this._pivotX * this._width, y + this._pivotY * this._height);
    else this.setXY(x, y);
  }
  makeFullScreen(): void {
    if (roots.main) this.setSize(roots.main.width, roots.main.height);
  }

  // --- look -------------------------------------------------------------------------------------------------------

  get alpha(): number {
    return this._alpha;
  }
  set alpha(v: number) {
    this._alpha = v;
    if (!this.isDisposed) this.display.alpha = v;
    this.gears?.storeValue('alpha', v);
  }
  get visible(): boolean {
    return this._visible;
  }
  set visible(v: boolean) {
    if (this._visible === v) return;
    this._visible = v;
    this.updateVisible();
  }
  /** Whether the object's own setting, its group and the current pages let it be visible. An ancestor may still be hidden. */
  get isShown(): boolean {
    return this._visible && (!this.gears || this.gears.isShown) && (!this.group || this.group.isShown);
  }
  updateVisible(): void {
    if (this.isDisposed) return;
    const shown = this.isShown;
    if (this.display.visible === shown) return;
    this.display.visible = shown;
    this.group?.onMemberChanged();
    this.parent?.onChildChanged(this);
  }

  /** Whether the object is drawn without colour. A gray object still takes taps. */
  get grayed(): boolean {
    return this._grayed;
  }
  set grayed(v: boolean) {
    if (this._grayed === v) return;
    this._grayed = v;
    this.gears?.storeValue('gray', v);
    if (!this.isDisposed) this.onGrayChanged();
  }
  /** Whether the object is gray by itself or because of an ancestor. */
  get looksGray(): boolean {
    return this._grayed || !!this.parent?.graysChildren;
  }
  onGrayChanged(): void {}

  get touchable(): boolean {
    return this._touchable;
  }
  set touchable(v: boolean) {
    this._touchable = v;
    this.gears?.storeValue('touchable', v);
  }
  get enabled(): boolean {
    return !this._grayed && this._touchable;
  }
  set enabled(v: boolean) {
    this.grayed = !v;
    this.touchable = v;
  }

  /** `text` and `icon` do nothing here. Subclasses that have a text or a picture override them. */
  get text(): string {
    return '';
  }
  set text(_: string) {}
  get icon(): string {
    return '';
  }
  set icon(_: string) {}

  // --- geometry ---------------------------------------------------------------------------------------------------

  localToStage(x = 0, y = 0): { x: number; y: number } {
    if (this.isDisposed) return { x, y };
    this.parent?.flushLayout();
    point.set(x, y);
    const at = this.display.toGlobal(point, undefined, false);
    return { x: at.x, y: at.y };
  }
  stageToLocal(x: number, y: number): { x: number; y: number } {
    if (this.isDisposed) return { x, y };
    this.parent?.flushLayout();
    point.set(x, y);
    const at = this.display.toLocal(point, undefined, undefined, false);
    return { x: at.x, y: at.y };
  }
  localToLocal(other: UIObject, x = 0, y = 0): { x: number; y: number } {
    const at = this.localToStage(x, y);
    return other.stageToLocal(at.x, at.y);
  }

  /** Returns the object that takes a tap at a local point: this one, something inside it, or null. */
  hitTest(x: number, y: number): UIObject | null {
    return x >= 0 && y >= 0 && x < this._width && y < this._height ? this : null;
  }
  /**
   * Whether a tap goes on to siblings behind this object unless it has listeners: true for pictures and texts.
   * If no sibling takes the tap, their parent does.
   */
  get letsTapsThrough(): boolean {
    return false;
  }
  get listensToTouch(): boolean {
    const e = this.events;
    return this.draggable || !!this.tooltipText || (!!e && (e.has('click') || e.has('down') || e.has('up') || e.has('over') || e.has('out')));
  }

  // --- stage ------------------------------------------------------------------------------------------------------

  get isOnStage(): boolean {
    return this._isOnStage;
  }
  /** Time at which the object last came onto the stage, as in `performance.now()`. */
  addedToStageAt = 0;
  /** Called when the object comes onto the stage or leaves it. Components pass the call on to their children. */
  setOnStage(on: boolean): void {
    if (this._isOnStage === on) return;
    this._isOnStage = on;
    if (on) this.addedToStageAt = performance.now();
    if (this.events) this.emit(on ? 'added' : 'removed');
  }
  removeFromParent(): void {
    this.parent?.removeChild(this);
  }

  // --- taps ------------------------------------------------------------------------------------------------------

  /** Runs the listeners of this object, then those of its ancestors, until one of them stops the event. */
  bubble(event: UIEvent): void {
    for (const o of getLineage(this)) {
      if (event.isStopped) return;
      if (o.isDisposed) continue;
      event.sender = o;
      if (event.type === 'click') o.handleClick(event);
      else o.dispatch(event);
    }
  }

  /** Does the same as a player's tap on this object. */
  click(): void {
    const at = this.localToStage(this._width / 2, this._height / 2);
    this.bubble(new UIEvent('click', this, at.x, at.y));
  }
  /** Called when this object or something inside it was tapped. */
  protected handleClick(event: UIEvent): void {
    this.dispatch(event);
  }

  // --- life -------------------------------------------------------------------------------------------------------

  /** Called once to build the object. Its children, controllers and transitions exist after the call of `super`. */
  constructFromXML(): void {}
  /** Called once, after the object was added to its parent. By then it has its name and the settings that the parent's description gives it. */
  setup_afterAdd(): void {}

  /**
   * Calls `callback` when the object is disposed. For things that belong to the object without being its children, such as a 3D figure.
   * Returns a function that cancels this.
   */
  onDispose(callback: () => void): () => void {
    (this.disposeCallbacks ??= new Set()).add(callback);
    return () => this.disposeCallbacks?.delete(callback);
  }
  dispose(): void {
    if (this.isDisposed) return;
    this.removeFromParent();
    this.isDisposed = true;
    aliveCount--;
    for (const end of this.disposeCallbacks ?? []) end();
    this.disposeCallbacks = null;
    this.events = null;
    this.gears?.dispose();
    this.gears = null;
    if (this.attachedPins) for (const p of this.attachedPins) p.drop();
    this.group?.remove(this);
    killTweens(this);
    clearTimers(this);
    this.destroyDisplay();
  }
  protected destroyDisplay(): void {
    this.display.destroy();
  }
}

/** An object and its ancestors, innermost first. */
export function getLineage(o: UIObject | null): UIObject[] {
  const line: UIObject[] = [];
  for (; o; o = o.parent) line.push(o);
  return line;
}

/** `main` is the root object. It sets itself here, because importing it would be circular. */
export const roots: { main: UIComponent | null } = { main: null };
