import { type Camera, Matrix4, Mesh, Object3D, Quaternion, Vector3 } from 'three';
import type { Animator } from './animator.ts';
import { startUpdating, stopUpdating } from './frame-updates.ts';
import { UnlitMaterial } from './material.ts';
import type { Particles } from './particles.ts';
import type { Script } from './script.ts';

const scratchVector = new Vector3();
const scratchRotation = new Quaternion();
const scratchMatrix = new Matrix4();
let aliveCount = 0;

/** Number of nodes not yet destroyed, for leak checks. */
export function getNodeCount(): number {
  return aliveCount;
}

/**
 * A node of a 3D scene, with its mesh or camera, particles, animator and scripts.
 * `position` is in the world and must be set as a whole; `localPosition` is relative to the parent, and its fields can be set one by one.
 */
export class Node3D {
  /** Address of the document that the node came from. */
  url = '';
  parent: Node3D | null = null;
  readonly children: Node3D[] = [];
  animator: Animator | null = null;
  particles: Particles | null = null;
  destroyed = false;
  private scripts: Script[] = [];
  private isActive = true;
  private _isVisible = false;
  private hasOwnMaterial = false;
  private readonly world = new Vector3();

  constructor(name = '', readonly object: Object3D = new Object3D()) {
    object.name = name;
    aliveCount++;
  }

  get name(): string {
    return this.object.name;
  }
  set name(name: string) {
    this.object.name = name;
  }

  // --- parents and children ---

  add<T extends Node3D>(child: T, index = this.children.length): T {
    child.detach();
    child.parent = this;
    this.children.splice(index, 0, child);
    this.object.add(child.object);
    child.updateVisibility(this._isVisible);
    return child;
  }

  /** Removes the node from its parent without destroying it, so that it can be added elsewhere. */
  removeSelf(): void {
    this.detach();
    this.updateVisibility(false);
  }

  child(name: string): Node3D | null {
    return this.children.find((c) => c.name === name) ?? null;
  }

  /** Finds a descendant by its path of names: `find('Static/house/title')`. */
  find(path: string): Node3D | null {
    return path.split('/').reduce<Node3D | null>((node, name) => node && node.child(name), this);
  }

  /** The node and everything below it. */
  *all(): Generator<Node3D> {
    yield this;
    for (const c of this.children) yield* c.all();
  }

  // --- position, rotation, scale ---

  get localPosition(): Vector3 {
    return this.object.position;
  }
  set localPosition(p: Vector3) {
    this.object.position.copy(p);
  }
  get localRotation(): Quaternion {
    return this.object.quaternion;
  }
  get localScale(): Vector3 {
    return this.object.scale;
  }

  /** Position in the world. The getter always returns the same vector with new values: copy it to keep them. */
  get position(): Vector3 {
    return this.object.getWorldPosition(this.world);
  }
  set position(p: Vector3) {
    this.setPosition(p.x, p.y, p.z);
  }
  setPosition(x: number, y: number, z: number): void {
    this.object.position.set(x, y, z);
    if (!this.parent) return;
    this.parent.object.updateWorldMatrix(true, false);
    this.object.position.applyMatrix4(scratchMatrix.copy(this.parent.object.matrixWorld).invert());
  }

  /** Sets the scale in the world. It is only approximate if parents are both rotated and scaled unevenly. */
  setScale(x: number, y = x, z = x): void {
    scratchVector.set(1, 1, 1);
    for (let p = this.parent; p; p = p.parent) scratchVector.multiply(p.object.scale);
    this.object.scale.set(x / (scratchVector.x || 1), y / (scratchVector.y || 1), z / (scratchVector.z || 1));
  }
  get scale(): Vector3 {
    return this.object.getWorldScale(new Vector3());
  }

  /** Turns the node upright in the world, however its parents are rotated. */
  resetRotation(): void {
    this.object.quaternion.identity();
    if (this.parent) this.object.quaternion.copy(this.parent.object.getWorldQuaternion(scratchRotation)).invert();
  }

  // --- camera, material, scripts ---

  get cameraObject(): Camera | null {
    return (this.object as Camera).isCamera ? (this.object as Camera) : null;
  }

  /** The material in use: the one that all clones of a prefab share, or the node's own if it has one. */
  get currentMaterial(): UnlitMaterial | null {
    const material = this.object instanceof Mesh ? this.object.material : null;
    return material instanceof UnlitMaterial ? material : null;
  }
  /** The node's own material, copied from the shared one when it is first read. */
  get material(): UnlitMaterial | null {
    const shared = this.currentMaterial;
    if (!shared || this.hasOwnMaterial) return shared;
    return this.setMaterial(shared.createCopy());
  }
  /** Gives the node its own material, which is disposed of together with the node. */
  setMaterial(material: UnlitMaterial): UnlitMaterial {
    if (this.hasOwnMaterial) this.currentMaterial?.dispose();
    (this.object as Mesh).material = material;
    this.hasOwnMaterial = true;
    return material;
  }

  addScript<T extends Script>(script: T): T {
    script.node = this;
    this.scripts.push(script);
    script.onAwake();
    if (this._isVisible) this.enableScript(script);
    return script;
  }
  removeScript(script: Script): void {
    const i = this.scripts.indexOf(script);
    if (i < 0) return;
    this.scripts.splice(i, 1);
    if (this._isVisible) this.disableScript(script);
    script.onDestroy();
  }
  getScript<T extends Script>(type: abstract new (...args: any[]) => T): T | null {
    return (this.scripts.find((s) => s instanceof type) as T | undefined) ?? null;
  }

  // --- life cycle ---

  /** An inactive node isn't drawn or updated, nor is anything below it. Activating it restarts its particles and its default animation. */
  get active(): boolean {
    return this.isActive;
  }
  set active(on: boolean) {
    if (on === this.isActive) return;
    this.isActive = on;
    this.object.visible = on;
    this.updateVisibility(this.parent ? this.parent._isVisible : this.isShownRoot);
  }
  /** Whether the node is visible: it and all its parents are active, and their scene is shown. */
  get isVisible(): boolean {
    return this._isVisible;
  }
  private isShownRoot = false;

  /** Called on the root node when its scene is shown or hidden. */
  protected setShown(on: boolean): void {
    this.isShownRoot = on;
    this.updateVisibility(on);
  }

  private updateVisibility(isParentVisible: boolean): void {
    const isVisible = isParentVisible && this.isActive;
    if (isVisible === this._isVisible) return;
    this._isVisible = isVisible;
    if (isVisible) {
      this.particles?.play();
      this.animator?.enable();
      for (const s of this.scripts.slice()) this.enableScript(s);
    } else {
      this.particles?.stop();
      this.animator?.disable();
      for (const s of this.scripts.slice()) this.disableScript(s);
    }
    for (const c of this.children.slice()) c.updateVisibility(isVisible);
  }

  /** Copies the node and everything below it. The copy shares geometry, pictures and shared materials; scripts aren't copied. */
  clone(): Node3D {
    const object = this.object.clone(false);
    const copy = new Node3D(this.name, object);
    copy.url = this.url;
    if (this.hasOwnMaterial) copy.setMaterial(this.currentMaterial!.createCopy());
    copy.isActive = this.isActive;
    for (const c of this.children) copy.add(c.clone());
    this.particles?.copyTo(copy);
    this.animator?.copyTo(copy);
    return copy;
  }

  destroy(): void {
    if (this.destroyed) return;
    this.destroyed = true;
    aliveCount--;
    this.isShownRoot = false;
    this.detach();
    this.updateVisibility(false);
    for (const s of this.scripts.slice()) this.removeScript(s);
    for (const c of this.children.slice()) c.destroy();
    this.particles?.destroy();
    this.particles = this.animator = null;
    if (this.hasOwnMaterial) this.currentMaterial?.dispose();
  }

  private detach(): void {
    if (!this.parent) return;
    const { children } = this.parent;
    children.splice(children.indexOf(this), 1);
    this.parent = null;
    this.object.removeFromParent();
  }

  private enableScript(s: Script): void {
    s.onEnable();
    startUpdating(s);
  }
  private disableScript(s: Script): void {
    stopUpdating(s);
    s.onDisable();
  }
}
