import { Container } from 'pixi.js';
import { builder } from './files/builder.ts';
import type { Controller } from './controller.ts';
import type { ComponentData } from './files/format.ts';
import { UIObject } from './object.ts';
import type { UIPackage } from './files/package.ts';
import type { ScrollPane } from './scroll.ts';
import type { Transition } from './transition.ts';

/** An object that holds other objects. Look-ups return null when nothing has the name. */
export class UIComponent extends UIObject {
  /** Description from the package; null for components made by code. */
  definition: ComponentData | null = null;
  owner: UIPackage | null = null;
  readonly children: UIObject[] = [];
  readonly controllers: Controller[] = [];
  readonly transitions: Transition[] = [];
  /** Scroll pane in use, or null. Lists create theirs only when needed. */
  scrollPane: ScrollPane | null = null;
  /** Whether the component also takes taps where it has no children. */
  solid = false;
  /** Mask: the component is visible and takes taps only inside the shape of this child, or with `isMaskInverted` only outside of it. */
  maskChild: UIObject | null = null;
  isMaskInverted = false;
  /** Whether the contents are cut off at the component's rectangle. Taps outside of it are then ignored. */
  isClipped = false;
  updateClip: (() => void) | null = null;
  /** Parent of the children's PixiJS nodes: `display`, or the container that a scroll pane moves. */
  childContainer: Container = this.display;

  get scroll(): ScrollPane | null {
    return this.scrollPane;
  }

  // --- children ---------------------------------------------------------------------------------------------------

  get numChildren(): number {
    return this.children.length;
  }
  getChild(name: string): UIObject | null {
    for (const c of this.children) if (c.name === name) return c;
    return null;
  }
  getChildAt(index: number): UIObject | null {
    return this.children[index] ?? null;
  }
  getChildIndex(child: UIObject): number {
    return this.children.indexOf(child);
  }
  addChild<T extends UIObject>(child: T): T {
    return this.addChildAt(child, this.children.length);
  }
  addChildAt<T extends UIObject>(child: T, index: number): T {
    if (this.isDisposed) return child;
    if (child.parent === this) {
      this.setChildIndex(child, index);
      return child;
    }
    child.removeFromParent();
    const at = Math.max(0, Math.min(index, this.children.length));
    if (at === this.children.length && this.childContainer.children.length === at) this.childContainer.addChild(child.display);
    else this.childContainer.addChildAt(child.display, Math.min(at, this.childContainer.children.length));
    this.children.splice(at, 0, child);
    child.parent = this;
    if (this.graysChildren) child.onGrayChanged();
    if (this.isOnStage) child.setOnStage(true);
    return child;
  }
  removeChild(child: UIObject, dispose = false): void {
    const at = this.children.indexOf(child);
    if (at < 0) return;
    this.children.splice(at, 1);
    this.childContainer.removeChild(child.display);
    child.parent = null;
    if (this.graysChildren) child.onGrayChanged();
    child.setOnStage(false);
    if (dispose) child.dispose();
  }
  setChildIndex(child: UIObject, index: number): void {
    const from = this.children.indexOf(child);
    const to = Math.max(0, Math.min(index, this.children.length - 1));
    if (from < 0 || from === to) return;
    this.children.splice(from, 1);
    this.children.splice(to, 0, child);
    this.childContainer.setChildIndex(child.display, Math.min(to, this.childContainer.children.length - 1));
  }

  /** Called when a child has changed its size or visibility. */
  onChildChanged(_child: UIObject): void {}
  /** Applies pending layout changes at once instead of at the end of the frame. */
  flushLayout(): void {
    this.parent?.flushLayout();
  }

  // --- controllers, transitions -----------------------------------------------------------------------------------

  getController(name: string): Controller | null {
    for (const c of this.controllers) if (c.name === name) return c;
    return null;
  }
  getTransition(name: string): Transition | null {
    for (const t of this.transitions) if (t.name === name) return t;
    return null;
  }

  // --- build ------------------------------------------------------------------------------------------------------

  /** Creates the children, controllers and transitions that the package describes. Overrides must call `super` before they use them. */
  override constructFromXML(): void {
    if (this.definition && this.owner) builder.fill(this, this.definition, this.owner);
  }

  // --- look and touch ---------------------------------------------------------------------------------------------

  /** Whether the children are drawn gray too. False for buttons that have a page of their own for the gray state. */
  get graysChildren(): boolean {
    return this.looksGray;
  }
  override onGrayChanged(): void {
    for (const c of this.children) c.onGrayChanged();
  }

  /** `scrollOffsetX`, `scrollOffsetY`: how far the children are scrolled. */
  protected get scrollOffsetX(): number {
    return this.childContainer === this.display ? 0 : -this.childContainer.x;
  }
  protected get scrollOffsetY(): number {
    return this.childContainer === this.display ? 0 : -this.childContainer.y;
  }

  protected override onSizeChanged(): void {
    this.updateClip?.();
    this.scrollPane?.onOwnerResized();
  }

  override hitTest(x: number, y: number): UIObject | null {
    const inside = x >= 0 && y >= 0 && x < this.width && y < this.height;
    if (this.isClipped && !inside) return null;
    const cx = x + this.scrollOffsetX;
    const cy = y + this.scrollOffsetY;
    if (this.maskChild && !!this.hitTestChild(this.maskChild, cx, cy) === this.isMaskInverted) return null;
    let soft = false;
    for (let i = this.children.length - 1; i >= 0; i--) {
      const child = this.children[i]!;
      if (!child.touchable || !child.display.visible || child === this.maskChild) continue;
      const hit = this.hitTestChild(child, cx, cy);
      if (!hit) continue;
      if (hit !== child || !child.letsTapsThrough || child.listensToTouch) return hit;
      soft = true;
    }
    return soft || (inside && (this.solid || !!this.scrollPane || this.listensToTouch)) ? this : null;
  }

  private hitTestChild(child: UIObject, x: number, y: number): UIObject | null {
    const node = child.display;
    node.updateLocalTransform();
    const m = node.localTransform;
    const det = m.a * m.d - m.b * m.c;
    if (!det) return null;
    const dx = x - m.tx;
    const dy = y - m.ty;
    return child.hitTest((m.d * dx - m.c * dy) / det, (m.a * dy - m.b * dx) / det);
  }

  override setOnStage(on: boolean): void {
    if (this.isOnStage === on) return;
    super.setOnStage(on);
    for (const c of this.children.slice()) c.setOnStage(on);
    for (const t of this.transitions) {
      if (on && t.auto) t.play();
      else if (!on) t.stop();
    }
  }

  override dispose(): void {
    if (this.isDisposed) return;
    this.removeFromParent();
    for (const t of this.transitions) t.stop();
    // Controllers go first: a page change during the disposal would create new children.
    for (const c of this.controllers) c.dispose();
    for (let i = this.children.length - 1; i >= 0; i--) this.children[i]?.dispose();
    this.scrollPane?.dispose();
    super.dispose();
  }
  protected override destroyDisplay(): void {
    this.display.destroy({ children: true });
  }
}
