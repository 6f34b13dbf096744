import type { Vector3 } from 'three';
import type { Handler } from '@/platform/handler.ts';
import { loader } from '@/platform/load/loader.ts';
import { type Animator, loadPrefab, type Node3D } from '@/platform/scene3d/index.ts';

interface EffectEntry {
  url: string;
  size: number;
}

/** The prefabs of an effect, and the node that they are added to. */
export class EffectInfo {
  readonly loadInfo: EffectEntry[] = [];
  scene: Node3D | null = null;
  /** Free for the caller's use. */
  tag = '';

  addUrl(url: string, size: number): this {
    this.loadInfo.push({ url, size });
    return this;
  }
  setScene(scene: Node3D): this {
    this.scene = scene;
    return this;
  }
}

/** An effect of one or more prefabs, which load, play and end together. */
export class Effect {
  scene: Node3D | null = null;
  /** Number of prefabs whose load has ended, also of those that failed. */
  loadProgress = 0;
  /** Prefabs that have loaded, in the order in which they arrived. */
  hasLoad: EffectEntry[] = [];
  onLoadComplictCallBack: Handler | null = null;
  /** One root for each loaded prefab; null until `create` is called. */
  effectGroup: EffectRoot[] | null = null;
  /** The info whose prefabs are being loaded. Prefabs that arrive for an earlier info, or after `destroy`, are ignored. */
  private loadingInfo: EffectInfo | null = null;

  /** Runs the handler with the effect when all loads have ended, also when some of them failed. */
  init(info: EffectInfo | null | undefined, handler: Handler): void {
    if (!info) return console.log('特效信息为空');
    if (!info.loadInfo.length) return console.log('特效资源为空');
    if (!info.scene) return console.log('场景为空');
    this.scene = info.scene;
    this.onLoadComplictCallBack = handler;
    this.loadProgress = 0;
    this.hasLoad = [];
    this.loadingInfo = info;
    for (const entry of info.loadInfo) void loader.create3d([entry.url]).then((ok) => this.onLoaded(info, entry, ok));
  }

  private onLoaded(info: EffectInfo, entry: EffectEntry, ok: boolean): void {
    if (info !== this.loadingInfo) return;
    this.loadProgress++;
    if (ok) this.hasLoad.push(entry);
    else console.log('加载该特效失败', entry.url);
    if (this.loadProgress === info.loadInfo.length) this.onLoadComplictCallBack?.runWith(this);
  }

  /** Puts the prefabs into the scene, once. */
  create(): void {
    if (this.effectGroup || !this.scene) return;
    this.effectGroup = [];
    for (const { url, size } of this.hasLoad) {
      const clone = loadPrefab(url);
      if (!clone) continue;
      this.scene.add(clone);
      const root = new EffectRoot(clone);
      root.setSize(size);
      this.effectGroup.push(root);
    }
  }

  playAt(position: Vector3): this {
    this.create();
    for (const { root } of this.effectGroup ?? []) {
      root.position = position;
      root.active = false;
      root.active = true;
    }
    return this;
  }
  playAni(stateName?: string, layer?: number): this {
    for (const effect of this.effectGroup ?? []) {
      effect.root.active = true;
      effect.play(stateName, layer);
    }
    return this;
  }
  setLoop(loop: boolean): this {
    for (const effect of this.effectGroup ?? []) effect.setLoop(loop);
    return this;
  }
  stop(): this {
    for (const effect of this.effectGroup ?? []) {
      effect.stop();
      effect.root.active = false;
    }
    return this;
  }
  setSize(factor: number): void {
    for (const effect of this.effectGroup ?? []) effect.setSize(factor);
  }

  destroy(): void {
    for (const effect of this.effectGroup ?? []) effect.destroy();
    this.scene = this.onLoadComplictCallBack = this.effectGroup = this.loadingInfo = null;
    this.hasLoad = [];
    this.loadProgress = 0;
  }
}

/** One prefab of an effect. It is stopped until `play` is called. */
export class EffectRoot {
  readonly effectNodes: EffectChild[];

  constructor(readonly root: Node3D) {
    this.effectNodes = root.children.map((c) => new EffectChild(c));
    this.stop();
  }
  get url(): string {
    return this.root.url;
  }
  setPosition(position: Vector3): void {
    this.root.position = position;
  }
  setLoop(loop: boolean): void {
    for (const n of this.effectNodes) n.setLoop(loop);
  }
  play(stateName?: string, layer?: number): void {
    for (const n of this.effectNodes) n.play(stateName, layer);
  }
  stop(): void {
    for (const n of this.effectNodes) n.stop();
  }
  setSize(factor: number): void {
    for (const n of this.effectNodes) n.setSize(factor);
  }
  destroy(): void {
    this.root.destroy();
  }
}

/** One part of a prefab: particles, an animated node, or both. */
export class EffectChild {
  readonly animator: Animator | null;
  /** Authored start size of the particles: `_size`, or a random one between `_sizeMin` and `_sizeMax`. */
  readonly _size: number | null = null;
  readonly _sizeMin: number | null = null;
  readonly _sizeMax: number | null = null;

  constructor(readonly effectObj: Node3D) {
    this.animator = effectObj.animator;
    this.setLoop(false);
    const size = effectObj.particles?.size;
    if (Array.isArray(size)) [this._sizeMin, this._sizeMax] = size;
    else this._size = size ?? null;
  }

  /** `_layer` is ignored: clips have only one layer. */
  play(stateName?: string, _layer?: number): void {
    this.effectObj.particles?.play();
    if (!this.animator) return;
    if (this.animator.speed === 0) this.animator.speed = 1;
    this.effectObj.active = true;
    this.animator.play(stateName);
  }
  setLoop(loop: boolean): void {
    this.animator?.setLoop(loop);
  }
  /** Stops the particles and freezes the animation. */
  stop(): void {
    this.effectObj.particles?.stop();
    if (this.animator) this.animator.speed = 0;
  }
  /** Random sizes ignore the factor and are always doubled: the prefabs are made for that. */
  setSize(factor: number): void {
    const { particles } = this.effectObj;
    if (!particles) return;
    if (this._size !== null) particles.size = this._size * factor;
    else particles.size = [2 * this._sizeMin!, 2 * this._sizeMax!];
  }
}
