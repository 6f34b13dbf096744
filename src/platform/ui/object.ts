import { Container, Point } from 'pixi.js';
import { clearTimers } from '../timer.ts';
import { killTweens } from '../tween.ts';
import type { UIComponent } from './component.ts';
import { UIEvent } from './event.ts';
import type { NodeData } from './files/format.ts';
import type { Gears } from './gears.ts';
import type { UIGroup } from './elements/group.ts';
import { Listening } from './listening.ts';
import type { Pin } from './pins.ts';

interface Bounds {
  x: number;
  y: number;
  width: number;
  height: number;
}

const DEGREE = Math.PI / 180;
const point = new Point();
let live = 0;

/** Objects made and not yet disposed; for leak checks. */
export function objectCount(): number {
  return live;
}

/** Anything that a package can place: its node in PixiJS, its box, its listeners. */
export class UIObject extends Listening {
  /** Name in its parent. */
  name = '';
  /** For the program. */
  data: any = null;
  /** Text from the package, or whatever the program keeps here. */
  customData: any = '';
  /** Text that the tooltip component shows while this is pressed or pointed at. */
  tooltips = '';
  /** `ui://package/item` that it was made from. */
  address = '';
  private ends: Set<() => void> | null = null;
  parent: UIComponent | null = null;
  group: UIGroup | null = null;
  display: Container;
  draggable = false;
  /** Where a drag may take it, in the parent's points; everywhere when null. */
  dragBounds: Bounds | null = null;
  /** Size in the package. */
  sourceWidth = 0;
  sourceHeight = 0;
  /** Who moves along when this changes its place or size. */
  pinned: Pin[] | null = null;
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
  private _staged = false;

  constructor(display?: Container) {
    super();
    live++;
    this.display = display ?? new Container();
  }

  /** Puts another node in the place of the present one. */
  protected swapDisplay(node: Container): void {
    const old = this.display;
    node.alpha = old.alpha;
    node.visible = old.visible;
    node.rotation = old.rotation;
    this.display = node;
    this.place();
    if (old.parent) {
      old.parent.addChildAt(node, old.parent.getChildIndex(old));
    }
    old.destroy();
  }

  /** Takes name, place and look from the package. */
  design(node: NodeData): void {
    this.name = node.name;
    [this._x, this._y] = node.xy;
    if (node.pivot) [this._pivotX, this._pivotY] = node.pivot;
    this._anchored = !!node.anchor;
    if (node.scale) [this._scaleX, this._scaleY] = node.scale;
    [this.sourceWidth, this.sourceHeight] = node.size;
    this.resize(node.size[0], node.size[1]);
    this.place();
    if (node.rotation) this.rotation = node.rotation;
    if (node.alpha !== undefined) this.alpha = node.alpha;
    if (node.visible === false) this.visible = false;
    if (node.touchable === false) this.touchable = false;
    if (node.gray) this.grayed = true;
    if (node.tooltips) this.tooltips = node.tooltips;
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
    this.place();
    if (this.gears) {
      if (dx) this.gears.note('x', x);
      if (dy) this.gears.note('y', y);
    }
    this.moved(dx, dy, 0, 0);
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
  /** Width and height with the scale. */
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
    this.sizeChanged();
    this.place();
    if (this.gears) {
      if (dw) this.gears.note('width', width);
      if (dh) this.gears.note('height', height);
    }
    this.moved(this._anchored ? -dw * this._pivotX : 0, this._anchored ? -dh * this._pivotY : 0, dw, dh);
    if (this.events) this.emit('size');
  }
  /** Brings the node to the new size. */
  protected sizeChanged(): void {}

  private moved(dx: number, dy: number, dw: number, dh: number): void {
    if (this.pinned) for (const p of this.pinned) p.follow(this, dx, dy, dw, dh);
    this.group?.memberMoved();
    if (dw || dh) this.parent?.childChanged(this);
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
    this.place();
    if (this.gears) {
      this.gears.note('scaleX', x);
      this.gears.note('scaleY', y);
    }
  }

  get pivotX(): number {
    return this._pivotX;
  }
  get pivotY(): number {
    return this._pivotY;
  }
  /** x and y name the pivot point in place of the left top corner. */
  get pivotAsAnchor(): boolean {
    return this._anchored;
  }
  /** Fractions of the size about which it turns and scales. */
  setPivot(x: number, y: number, asAnchor = false): void {
    this._pivotX = x;
    this._pivotY = y;
    this._anchored = asAnchor;
    this.place();
  }
  /** Degrees, clockwise. */
  get rotation(): number {
    return this.display.rotation / DEGREE;
  }
  set rotation(v: number) {
    if (!this.isDisposed) this.display.rotation = v * DEGREE;
    this.gears?.note('rotation', v);
  }

  /** Left top corner in the parent, whatever the pivot. */
  get left(): number {
    return this._anchored ? this._x - this._pivotX * this._width : this._x;
  }
  get top(): number {
    return this._anchored ? this._y - this._pivotY * this._height : this._y;
  }

  /** Writes place, pivot and scale into the node. */
  protected place(): void {
    if (this.isDisposed) return;
    const { display } = this;
    const px = this._pivotX * this._width;
    const py = this._pivotY * this._height;
    if (px || py || display.pivot.x || display.pivot.y) display.pivot.set(px, py);
    if (this._anchored) display.position.set(this._x, this._y);
    else display.position.set(this._x + px, this._y + py);
    if (display.scale.x !== this._scaleX || display.scale.y !== this._scaleY) display.scale.set(this._scaleX, this._scaleY);
  }

  /** Puts it into the middle of its parent, or of the stage. */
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
    this.gears?.note('alpha', v);
  }
  get visible(): boolean {
    return this._visible;
  }
  set visible(v: boolean) {
    if (this._visible === v) return;
    this._visible = v;
    this.updateVisible();
  }
  /** Shown as far as itself, its pages and its group go. */
  get shown(): boolean {
    return this._visible && (!this.gears || this.gears.shown) && (!this.group || this.group.shown);
  }
  updateVisible(): void {
    if (this.isDisposed) return;
    const shown = this.shown;
    if (this.display.visible === shown) return;
    this.display.visible = shown;
    this.group?.memberMoved();
    this.parent?.childChanged(this);
  }

  /** Drawn without colour; it takes taps all the same. */
  get grayed(): boolean {
    return this._grayed;
  }
  set grayed(v: boolean) {
    if (this._grayed === v) return;
    this._grayed = v;
    this.gears?.note('gray', v);
    if (!this.isDisposed) this.grayChanged();
  }
  /** Gray by itself or by an ancestor. */
  get looksGray(): boolean {
    return this._grayed || !!this.parent?.graysChildren;
  }
  grayChanged(): void {}

  get touchable(): boolean {
    return this._touchable;
  }
  set touchable(v: boolean) {
    this._touchable = v;
    this.gears?.note('touchable', v);
  }
  get enabled(): boolean {
    return !this._grayed && this._touchable;
  }
  set enabled(v: boolean) {
    this.grayed = !v;
    this.touchable = v;
  }

  /** The texts and pictures that some kinds have; the others ignore them. */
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
    this.parent?.settle();
    point.set(x, y);
    const at = this.display.toGlobal(point, undefined, false);
    return { x: at.x, y: at.y };
  }
  stageToLocal(x: number, y: number): { x: number; y: number } {
    if (this.isDisposed) return { x, y };
    this.parent?.settle();
    point.set(x, y);
    const at = this.display.toLocal(point, undefined, undefined, false);
    return { x: at.x, y: at.y };
  }
  localToLocal(other: UIObject, x = 0, y = 0): { x: number; y: number } {
    const at = this.localToStage(x, y);
    return other.stageToLocal(at.x, at.y);
  }

  /** Whether a local point is taken by this object; `soft` parts only keep taps from what lies behind the parent. */
  hitTest(x: number, y: number): UIObject | null {
    return x >= 0 && y >= 0 && x < this._width && y < this._height ? this : null;
  }
  /** Pictures and words let a tap through to a neighbour behind them, unless somebody listens to them. */
  get soft(): boolean {
    return false;
  }
  get listensToTouch(): boolean {
    const e = this.events;
    return this.draggable || !!this.tooltips || (!!e && (e.has('click') || e.has('down') || e.has('up') || e.has('over') || e.has('out')));
  }

  // --- stage ------------------------------------------------------------------------------------------------------

  get onStage(): boolean {
    return this._staged;
  }
  /** When it came onto the stage. */
  cameAt = 0;
  /** Called when it comes onto the stage or leaves it, with all that is inside. */
  setStaged(on: boolean): void {
    if (this._staged === on) return;
    this._staged = on;
    if (on) this.cameAt = performance.now();
    if (this.events) this.emit(on ? 'added' : 'removed');
  }
  removeFromParent(): void {
    this.parent?.removeChild(this);
  }

  // --- taps ------------------------------------------------------------------------------------------------------

  /** Runs an event here and then in the ancestors, until somebody stops it. */
  bubble(event: UIEvent): void {
    for (const o of lineage(this)) {
      if (event.stopped) return;
      if (o.isDisposed) continue;
      event.sender = o;
      if (event.type === 'click') o.clicked(event);
      else o.hear(event);
    }
  }

  /** Does all that a player's tap does. */
  click(): void {
    const at = this.localToStage(this._width / 2, this._height / 2);
    this.bubble(new UIEvent('click', this, at.x, at.y));
  }
  /** A tap has reached this object, or something inside it. */
  protected clicked(event: UIEvent): void {
    this.hear(event);
  }

  // --- life -------------------------------------------------------------------------------------------------------

  /** Children, controllers and transitions exist after the base call. */
  constructFromXML(): void {}
  /** Placed in its parent: name, parent and the parent's settings are known. */
  setup_afterAdd(): void {}

  /** For what lives in the object without being a child: a figure, a model. Answers how to take it back. */
  onDispose(end: () => void): () => void {
    (this.ends ??= new Set()).add(end);
    return () => this.ends?.delete(end);
  }
  dispose(): void {
    if (this.isDisposed) return;
    this.removeFromParent();
    this.isDisposed = true;
    live--;
    for (const end of this.ends ?? []) end();
    this.ends = null;
    this.events = null;
    this.gears?.dispose();
    this.gears = null;
    if (this.pinned) for (const p of this.pinned) p.drop();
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
export function lineage(o: UIObject | null): UIObject[] {
  const line: UIObject[] = [];
  for (; o; o = o.parent) line.push(o);
  return line;
}

/** The root object announces itself here, so that this file needs not know it. */
export const roots: { main: UIComponent | null } = { main: null };
