import { Container } from 'pixi.js';
import { builder } from './files/builder.ts';
import type { Controller } from './controller.ts';
import type { ComponentData } from './files/format.ts';
import { UIObject } from './object.ts';
import type { UIPackage } from './files/package.ts';
import type { ScrollPane } from './scroll.ts';
import type { Transition } from './transition.ts';

/** Holds other objects. What is missing is absent: look-ups answer null. */
export class UIComponent extends UIObject {
  /** What the package says about it; null for components made by code. */
  definition: ComponentData | null = null;
  owner: UIPackage | null = null;
  readonly children: UIObject[] = [];
  readonly controllers: Controller[] = [];
  readonly transitions: Transition[] = [];
  /** The scrolling in use; lists begin one only when their rows don't fit. */
  pane: ScrollPane | null = null;
  /** Takes taps on its empty area too. */
  solid = false;
  /** Shows and takes taps only where this child is, or with `hole` only where it isn't. */
  maskChild: UIObject | null = null;
  hole = false;
  /** Nothing outside the rectangle can be tapped. */
  clips = false;
  fitClip: (() => void) | null = null;
  /** Where the nodes of the children hang. */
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

  /** A child has changed its size or shows or hides. */
  childChanged(_child: UIObject): void {}
  /** Does at once what a layout has put off until the frame's end. */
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

  /** Makes the children, controllers and transitions of the package; overriders call it first. */
  override constructFromXML(): void {
    if (this.definition && this.owner) builder.fill(this, this.definition, this.owner);
  }

  // --- look and touch ---------------------------------------------------------------------------------------------

  /** Children look gray; a kind with a gray page of its own says no. */
  get graysChildren(): boolean {
    return this.looksGray;
  }
  override grayChanged(): void {
    for (const c of this.children) c.grayChanged();
  }

  /** The place of a child's parent point under scrolling. */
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
    // First: pages that are turned on the way out bring nothing more.
    for (const c of this.controllers) c.dispose();
    for (let i = this.children.length - 1; i >= 0; i--) this.children[i]?.dispose();
    this.pane?.dispose();
    super.dispose();
  }
  protected override destroyDisplay(): void {
    this.display.destroy({ children: true });
  }
}
