import { Rectangle, type TextureSource } from 'pixi.js';
import { messageOf } from '../../fault.ts';
import { loader } from '../../load/loader.ts';
import { endSource, Picture } from '../../stage/texture.ts';
import { Art, canvasSource } from '../art.ts';
import { UIComponent } from '../component.ts';
import { contentFault } from '../config.ts';
import type { ClipData, ComponentData, PackageData } from './format.ts';
import type { UIObject } from '../object.ts';

type ComponentClass = new () => UIComponent;

/**
 * `packages` by name, `byPath` by path. A package with `partOf` is replaced in `packages` once the whole package is loaded, but stays
 * in `byPath`, because objects may still show its pictures.
 */
const packages = new Map<string, UIPackage>();
const byPath = new Map<string, UIPackage>();
const bindings = new Map<string, ComponentClass>();
const PREFIX = 'ui://';

/** From now on, components with this address are created as objects of this class. The last binding wins. */
export function bindComponent(url: string, type: ComponentClass): void {
  bindings.set(url, type);
}

/** Functions that create the object for a component without a bound class, for a picture and for a clip. Set by `build.ts`. */
export const kinds: {
  component(data: ComponentData): UIComponent;
  picture(art: Art): UIObject;
  clip(data: ClipData, owner: UIPackage): UIObject;
} = { component: () => new UIComponent(), picture: missing, clip: missing };

function missing(): never {
  throw new Error('import the UI runtime through its index');
}

/** Components and pictures under one name. The pixels of the pictures can be freed, and are loaded again when next needed. */
export class UIPackage {
  readonly name: string;
  private arts = new Map<string, Art>();
  private held: (Picture | null)[];
  private users = 0;
  /** Whether the atlases stay in memory while no object shows them. */
  private stay = true;
  private loading: Promise<boolean> | null = null;

  private constructor(readonly path: string, readonly data: PackageData) {
    this.name = data.name;
    this.held = Array.from({ length: data.atlases }, () => null);
  }

  /** Registers a package whose description the loader holds. `path`: `res/uipk/comm`, with or without `.txt`. */
  static add(path: string): UIPackage | null {
    const plain = path.replace(/\.txt$/, '');
    const known = byPath.get(plain);
    if (known) return known;
    const file = loader.get(`${plain}.txt`) ?? loader.get(plain);
    if (!file) for (const p of byPath.values()) if (!p.isWhole && plain.endsWith(`/${p.data.partOf}`)) return p;
    try {
      const data = readPackage(file);
      const present = packages.get(data.name);
      if (present?.isWhole) return present;
      const made = new UIPackage(plain, data);
      packages.set(data.name, made);
      byPath.set(plain, made);
      made.bindAssets();
      return made;
    } catch (error) {
      contentFault(`package ${plain}: ${messageOf(error)}`);
      return null;
    }
  }
  static get(name: string): UIPackage | null {
    return packages.get(name) ?? null;
  }
  static all(): Iterable<UIPackage> {
    return byPath.values();
  }
  /** Forgets a package. The gallery does this before it reads a new build. */
  static remove(name: string): void {
    const p = packages.get(name);
    if (!p) return;
    packages.delete(name);
    byPath.delete(p.path);
    for (const art of p.arts.values()) art.bind(null, null);
  }

  static createObject(packageName: string, item: string): UIObject | null {
    return UIPackage.createByUrl(`${PREFIX}${packageName}/${item}`);
  }
  /** Returns null and logs the address once when there is no such item. */
  static createByUrl(url: string): UIObject | null {
    const found = locate(url);
    const made = found && found.owner.make(found.item, url);
    // A missing package is logged once, not once for each of its items.
    if (!made) contentFault(found ? `nothing at ${url}` : `no package ${url.split('/')[2]}`);
    return made;
  }
  static itemExists(url: string): boolean {
    const found = locate(url);
    if (!found) return false;
    const { components, pictures, clips, fonts } = found.owner.data;
    return [components, pictures, clips, fonts].some((kind) => kind && Object.hasOwn(kind, found.item));
  }

  /** Designed size of a component or picture. */
  static sizeOf(url: string): readonly [number, number] | null {
    const found = locate(url);
    if (!found) return null;
    const component = found.owner.data.components[found.item];
    if (component) return component.size;
    const art = found.owner.picture(found.item);
    return art && [art.width, art.height];
  }

  get isWhole(): boolean {
    return !this.data.partOf;
  }

  /** Returns the full address of an item that is named inside this package. */
  address(src: string): string {
    return src.startsWith(PREFIX) ? src : `${PREFIX}${this.name}/${src}`;
  }

  picture(name: string): Art | null {
    const known = this.arts.get(name);
    if (known) return known;
    const data = Object.hasOwn(this.data.pictures, name) ? this.data.pictures[name]! : null;
    if (!data) return null;
    const [, x, y, w, h] = data.at;
    const art = new Art(new Rectangle(x, y, w, h), data.scale, data.nine, data.smooth, (delta) => this.use(delta));
    this.arts.set(name, art);
    this.bindArt(name, art);
    return art;
  }

  /** Called by `createByUrl`. `url` is the full address of the item. */
  make(item: string, url: string): UIObject | null {
    const { components, pictures, clips } = this.data;
    if (!this.assetsLoaded) this.bindAssets();
    let made: UIObject | null = null;
    if (Object.hasOwn(components, item)) {
      const data = components[item]!;
      const type = bindings.get(url);
      const component = type ? new type() : kinds.component(data);
      component.definition = data;
      component.owner = this;
      component.address = url;
      component.constructFromXML();
      return component;
    }
    if (Object.hasOwn(pictures, item)) made = kinds.picture(this.picture(item)!);
    else if (clips && Object.hasOwn(clips, item)) made = kinds.clip(clips[item]!, this);
    if (made) made.address = url;
    return made;
  }

  // --- pixels -----------------------------------------------------------------------------------------------------

  private atlasUrl(i: number): string {
    return `${this.path}_atlas${i}.png`;
  }

  /** Loads the atlases and keeps them until `unloadAssets`. Objects that are already visible get their pictures when the atlases arrive. */
  loadAssets(): Promise<boolean> {
    this.stay = true;
    return this.bringAssets();
  }
  private bringAssets(): Promise<boolean> {
    this.loading ??= loader.load(this.held.map((_, i) => ({ url: this.atlasUrl(i), type: 'image', priority: 2 }))).then((ok) => {
      this.loading = null;
      this.bindAssets(false);
      this.dropWhenFree();
      return ok;
    });
    return this.loading;
  }
  /** Frees the atlases as soon as no object shows any of their pictures. */
  unloadAssets(): void {
    this.stay = false;
    this.dropWhenFree();
  }
  private dropWhenFree(): void {
    if (this.stay || this.users > 0) return;
    this.held.forEach((_, i) => loader.drop(this.atlasUrl(i), true));
    this.dropAssets();
  }
  get assetsLoaded(): boolean {
    return !this.held.includes(null);
  }

  private use(delta: number): void {
    this.users += delta;
    if (delta > 0 && !this.assetsLoaded) void this.bringAssets();
    if (this.users === 0 && !this.stay) queueMicrotask(() => this.dropWhenFree());
  }

  private bindAssets(loadMissing = true): void {
    this.held = this.held.map((old, i) => {
      const picture = loader.get<Picture>(this.atlasUrl(i)) ?? null;
      if (!picture || picture === old) return picture;
      picture.pixelated = !this.allSmooth(i);
      picture.ui().once('destroy', () => this.lost(picture));
      return picture;
    });
    for (const [name, art] of this.arts) this.bindArt(name, art);
    if (loadMissing && !this.assetsLoaded) void this.bringAssets();
  }
  /** Called when an atlas was destroyed from outside. Loads it again if objects still show it. */
  private lost(picture: Picture): void {
    if (!this.held.includes(picture)) return;
    this.dropAssets();
    if (this.users > 0) queueMicrotask(() => this.bringAssets());
  }
  private dropAssets(): void {
    this.held = this.held.map(() => null);
    for (const source of this.otherSampling.values()) endSource(source);
    this.otherSampling.clear();
    for (const art of this.arts.values()) art.bind(null, null);
  }

  private allSmooth(atlas: number): boolean {
    return Object.values(this.data.pictures).every((p) => p.at[0] !== atlas || p.smooth);
  }
  private otherSampling = new Map<Picture, TextureSource>();

  private bindArt(name: string, art: Art): void {
    const picture = this.held[this.data.pictures[name]!.at[0]] ?? null;
    if (!picture) return art.bind(null, null);
    let source = picture.ui();
    // Sampling is a setting of the whole texture, so the few smooth pictures of a pixel atlas use a second texture.
    if (art.smooth === picture.pixelated) {
      source = this.otherSampling.get(picture) ?? canvasSource(picture.image, art.smooth);
      this.otherSampling.set(picture, source);
    }
    art.bind(source, picture.image);
  }
}

function readPackage(file: unknown): PackageData {
  if (!file) throw new Error('the description is not loaded');
  let data = file;
  if (file instanceof ArrayBuffer || ArrayBuffer.isView(file)) data = new TextDecoder().decode(file);
  if (typeof data === 'string') data = JSON.parse(data);
  const p = data as PackageData;
  if (typeof p.name !== 'string' || !p.components || !p.pictures) throw new Error('this is no package description');
  return p;
}

function locate(url: string): { owner: UIPackage; item: string } | null {
  if (!url.startsWith(PREFIX)) return null;
  const slash = url.indexOf('/', PREFIX.length);
  const owner = packages.get(url.slice(PREFIX.length, slash));
  return owner ? { owner, item: url.slice(slash + 1) } : null;
}

/** The package picture at an address, or null. */
export function findArt(url: string): Art | null {
  const found = locate(url);
  return found ? found.owner.picture(found.item) : null;
}

export function findClip(url: string): { data: ClipData; owner: UIPackage } | null {
  const found = locate(url);
  const data = found && found.owner.data.clips?.[found.item];
  return data ? { data, owner: found.owner } : null;
}

export function findFont(url: string): { letter(char: string): Art | null; size: number } | null {
  const found = locate(url);
  const data = found && found.owner.data.fonts?.[found.item];
  return data ? { letter: (c) => found.owner.picture(data.chars[c] ?? ''), size: data.size } : null;
}
