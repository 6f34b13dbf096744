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
  pane: ScrollPane | null = null;
  /** Whether the component also takes taps where it has no children. */
  solid = false;
  /** Mask: the component is visible and takes taps only inside the shape of this child, or with `hole` only outside of it. */
  maskChild: UIObject | null = null;
  hole = false;
  /** Whether the contents are cut off at the component's rectangle. Taps outside of it are then ignored. */
  clips = false;
  fitClip: (() => void) | null = null;
  /** Parent of the children's PixiJS nodes: `display`, or the container that a scroll pane moves. */
  host: Container = this.display;

  get scroll(): ScrollPane | null {
    return this.pane;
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
    if (at === this.children.length && this.host.children.length === at) this.host.addChild(child.display);
    else this.host.addChildAt(child.display, Math.min(at, this.host.children.length));
    this.children.splice(at, 0, child);
    child.parent = this;
    if (this.graysChildren) child.grayChanged();
    if (this.onStage) child.setStaged(true);
    return child;
  }
  removeChild(child: UIObject, dispose = false): void {
    const at = this.children.indexOf(child);
    if (at < 0) return;
    this.children.splice(at, 1);
    this.host.removeChild(child.display);
    child.parent = null;
    if (this.graysChildren) child.grayChanged();
    child.setStaged(false);
    if (dispose) child.dispose();
  }
  setChildIndex(child: UIObject, index: number): void {
    const from = this.children.indexOf(child);
    const to = Math.max(0, Math.min(index, this.children.length - 1));
    if (from < 0 || from === to) return;
    this.children.splice(from, 1);
    this.children.splice(to, 0, child);
    this.host.setChildIndex(child.display, Math.min(to, this.host.children.length - 1));
  }

  /** Called when a child has changed its size or visibility. */
  childChanged(_child: UIObject): void {}
  /** Applies pending layout changes at once instead of at the end of the frame. */
  settle(): void {
    this.parent?.settle();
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
  override grayChanged(): void {
    for (const c of this.children) c.grayChanged();
  }

  /** `scrolledX`, `scrolledY`: how far the children are scrolled. */
  protected get scrolledX(): number {
    return this.host === this.display ? 0 : -this.host.x;
  }
  protected get scrolledY(): number {
    return this.host === this.display ? 0 : -this.host.y;
  }

  protected override sizeChanged(): void {
    this.fitClip?.();
    this.pane?.fit();
  }

  override hitTest(x: number, y: number): UIObject | null {
    const inside = x >= 0 && y >= 0 && x < this.width && y < this.height;
    if (this.clips && !inside) return null;
    const cx = x + this.scrolledX;
    const cy = y + this.scrolledY;
    if (this.maskChild && !!this.hitChild(this.maskChild, cx, cy) === this.hole) return null;
    let soft = false;
    for (let i = this.children.length - 1; i >= 0; i--) {
      const child = this.children[i]!;
      if (!child.touchable || !child.display.visible || child === this.maskChild) continue;
      const hit = this.hitChild(child, cx, cy);
      if (!hit) continue;
      if (hit !== child || !child.soft || child.listensToTouch) return hit;
      soft = true;
    }
    return soft || (inside && (this.solid || !!this.pane || this.listensToTouch)) ? this : null;
  }

  private hitChild(child: UIObject, x: number, y: number): UIObject | null {
    const node = child.display;
    node.updateLocalTransform();
    const m = node.localTransform;
    const det = m.a * m.d - m.b * m.c;
    if (!det) return null;
    const dx = x - m.tx;
    const dy = y - m.ty;
    return child.hitTest((m.d * dx - m.c * dy) / det, (m.a * dy - m.b * dx) / det);
  }

  override setStaged(on: boolean): void {
    if (this.onStage === on) return;
    super.setStaged(on);
    for (const c of this.children.slice()) c.setStaged(on);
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
    this.pane?.dispose();
    super.dispose();
  }
  protected override destroyDisplay(): void {
    this.display.destroy({ children: true });
  }
}
