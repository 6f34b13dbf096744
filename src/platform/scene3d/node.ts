import { type Camera, Matrix4, Mesh, Object3D, Quaternion, Vector3 } from 'three';
import type { Animator } from './animator.ts';
import { startLive, stopLive } from './live.ts';
import { UnlitMaterial } from './material.ts';
import type { Particles } from './particles.ts';
import type { Script } from './script.ts';

const scratch = new Vector3();
const turn = new Quaternion();
const matrix = new Matrix4();
let alive = 0;

/** Nodes made and not yet destroyed; for leak checks. */
export function nodeCount(): number {
  return alive;
}

/**
 * A place in a 3D scene with what stands there: a mesh, a camera, particles, an animator, scripts.
 * `position` is in the world, `localPosition` in the parent; both may be set as a whole or by their fields only for the local one.
 */
export class Node3D {
  /** The document that the node came from. */
  url = '';
  parent: Node3D | null = null;
  readonly children: Node3D[] = [];
  animator: Animator | null = null;
  particles: Particles | null = null;
  destroyed = false;
  private scripts: Script[] = [];
  private on = true;
  private isLive = false;
  private ownMaterial = false;
  private readonly world = new Vector3();

  constructor(name = '', readonly object: Object3D = new Object3D()) {
    object.name = name;
    alive++;
  }

  get name(): string {
    return this.object.name;
  }
  set name(name: string) {
    this.object.name = name;
  }

  // --- the tree ---

  add<T extends Node3D>(child: T, index = this.children.length): T {
    child.leave();
    child.parent = this;
    this.children.splice(index, 0, child);
    this.object.add(child.object);
    child.refresh(this.isLive);
    return child;
  }

  /** Takes the node out of its parent; it can be added elsewhere. */
  removeSelf(): void {
    this.leave();
    this.refresh(false);
  }

  child(name: string): Node3D | null {
    return this.children.find((c) => c.name === name) ?? null;
  }

  /** By names from here on: `find('Static/house/title')`. */
  find(path: string): Node3D | null {
    return path.split('/').reduce<Node3D | null>((node, name) => node && node.child(name), this);
  }

  /** The node and everything below it. */
  *all(): Generator<Node3D> {
    yield this;
    for (const c of this.children) yield* c.all();
  }

  // --- place ---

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
  set localScale(s: Vector3) {
    this.object.scale.copy(s);
  }

  /** In the world. The vector is the node's own and is filled anew at each reading: copy it to keep it. */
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
    this.object.position.applyMatrix4(matrix.copy(this.parent.object.matrixWorld).invert());
  }

  /** Scale in the world, as far as turned parents allow one. */
  setScale(x: number, y = x, z = x): void {
    scratch.set(1, 1, 1);
    for (let p = this.parent; p; p = p.parent) scratch.multiply(p.object.scale);
    this.object.scale.set(x / (scratch.x || 1), y / (scratch.y || 1), z / (scratch.z || 1));
  }
  get scale(): Vector3 {
    return this.object.getWorldScale(new Vector3());
  }

  /** Stands upright in the world, however its parents are turned. */
  resetRotation(): void {
    this.object.quaternion.identity();
    if (this.parent) this.object.quaternion.copy(this.parent.object.getWorldQuaternion(turn)).invert();
  }

  // --- what stands here ---

  get lens(): Camera | null {
    return (this.object as Camera).isCamera ? (this.object as Camera) : null;
  }

  /** The surface, shared by all clones of a prefab. */
  get sharedMaterial(): UnlitMaterial | null {
    const material = this.object instanceof Mesh ? this.object.material : null;
    return material instanceof UnlitMaterial ? material : null;
  }
  /** The surface of this node alone; the first reading parts it from the shared one. */
  get material(): UnlitMaterial | null {
    const shared = this.sharedMaterial;
    if (!shared || this.ownMaterial) return shared;
    return this.setMaterial(shared.copyOf());
  }
  /** Gives the node a surface that ends with it. */
  setMaterial(material: UnlitMaterial): UnlitMaterial {
    if (this.ownMaterial) this.sharedMaterial?.dispose();
    (this.object as Mesh).material = material;
    this.ownMaterial = true;
    return material;
  }

  addScript<T extends Script>(script: T): T {
    script.node = this;
    this.scripts.push(script);
    script.onAwake();
    if (this.isLive) this.wake(script);
    return script;
  }
  removeScript(script: Script): void {
    const i = this.scripts.indexOf(script);
    if (i < 0) return;
    this.scripts.splice(i, 1);
    if (this.isLive) this.sleep(script);
    script.onDestroy();
  }
  getScript<T extends Script>(type: abstract new (...args: any[]) => T): T | null {
    return (this.scripts.find((s) => s instanceof type) as T | undefined) ?? null;
  }

  // --- life ---

  /** Off: neither drawn nor moved, with all below it. Switching on restarts particles and the default animation. */
  get active(): boolean {
    return this.on;
  }
  set active(on: boolean) {
    if (on === this.on) return;
    this.on = on;
    this.object.visible = on;
    this.refresh(this.parent ? this.parent.isLive : this.isRoot);
  }
  /** Active with all above it, in a scene that shows. */
  get live(): boolean {
    return this.isLive;
  }
  private isRoot = false;

  /** For the top of a scene: whether it is drawn at all. */
  protected setShown(on: boolean): void {
    this.isRoot = on;
    this.refresh(on);
  }

  private refresh(parentLive: boolean): void {
    const live = parentLive && this.on;
    if (live === this.isLive) return;
    this.isLive = live;
    if (live) {
      this.particles?.play();
      this.animator?.enable();
      for (const s of this.scripts.slice()) this.wake(s);
    } else {
      this.particles?.stop();
      this.animator?.disable();
      for (const s of this.scripts.slice()) this.sleep(s);
    }
    for (const c of this.children.slice()) c.refresh(live);
  }

  /** A copy with everything below it. Geometry, pictures and shared surfaces are the same objects; scripts stay behind. */
  clone(): Node3D {
    const object = this.object.clone(false);
    const copy = new Node3D(this.name, object);
    copy.url = this.url;
    if (this.ownMaterial) copy.setMaterial(this.sharedMaterial!.copyOf());
    copy.on = this.on;
    for (const c of this.children) copy.add(c.clone());
    this.particles?.copyTo(copy);
    this.animator?.copyTo(copy);
    return copy;
  }

  destroy(): void {
    if (this.destroyed) return;
    this.destroyed = true;
    alive--;
    this.isRoot = false;
    this.leave();
    this.refresh(false);
    for (const s of this.scripts.slice()) this.removeScript(s);
    for (const c of this.children.slice()) c.destroy();
    this.particles?.destroy();
    this.particles = this.animator = null;
    if (this.ownMaterial) this.sharedMaterial?.dispose();
  }

  private leave(): void {
    if (!this.parent) return;
    const { children } = this.parent;
    children.splice(children.indexOf(this), 1);
    this.parent = null;
    this.object.removeFromParent();
  }

  private wake(s: Script): void {
    s.onEnable();
    startLive(s);
  }
  private sleep(s: Script): void {
    stopLive(s);
    s.onDisable();
  }
}
