import { Rectangle, type TextureSource } from 'pixi.js';
import { getErrorMessage } from '../../error-reporting.ts';
import { loader } from '../../load/loader.ts';
import { destroySource, Picture } from '../../stage/texture.ts';
import { Art, createCanvasSource } from '../art.ts';
import { UIComponent } from '../component.ts';
import { logContentError } from '../config.ts';
import type { ClipData, ComponentData, PackageData } from './format.ts';
import type { UIObject } from '../object.ts';

type ComponentClass = new () => UIComponent;

/**
 * `packages` by name, `packagesByPath` by path. A package with `partOf` is replaced in `packages` once the whole package is loaded, but stays
 * in `packagesByPath`, because objects may still show its pictures.
 */
const packages = new Map<string, UIPackage>();
const packagesByPath = new Map<string, UIPackage>();
const boundClasses = new Map<string, ComponentClass>();
const UI_URL_PREFIX = 'ui://';

/** From now on, components with this address are created as objects of this class. The last binding wins. */
export function bindComponent(url: string, type: ComponentClass): void {
  boundClasses.set(url, type);
}

/** Functions that create the object for a component without a bound class, for a picture and for a clip. Set by `build.ts`. */
export const factories: {
  component(data: ComponentData): UIComponent;
  picture(art: Art): UIObject;
  clip(data: ClipData, owner: UIPackage): UIObject;
} = { component: () => new UIComponent(), picture: throwMissingFactory, clip: throwMissingFactory };

function throwMissingFactory(): never {
  throw new Error('import the UI classes from src/platform/ui/index.ts, which sets them up');
}

/** Components and pictures under one name. The pixels of the pictures can be freed, and are loaded again when next needed. */
export class UIPackage {
  readonly name: string;
  private arts = new Map<string, Art>();
  private atlases: (Picture | null)[];
  private referenceCount = 0;
  /** Whether the atlases stay in memory while no object shows them. */
  private keepsAtlases = true;
  private atlasLoad: Promise<boolean> | null = null;

  private constructor(readonly path: string, readonly data: PackageData) {
    this.name = data.name;
    this.atlases = Array.from({ length: data.atlases }, () => null);
  }

  /** Registers a package whose description the loader holds. `path`: `res/uipk/comm`, with or without `.txt`. */
  static add(path: string): UIPackage | null {
    const plain = path.replace(/\.txt$/, '');
    const known = packagesByPath.get(plain);
    if (known) return known;
    const file = loader.get(`${plain}.txt`) ?? loader.get(plain);
    if (!file) for (const p of packagesByPath.values()) if (!p.isComplete && plain.endsWith(`/${p.data.partOf}`)) return p;
    try {
      const data = parsePackage(file);
      const present = packages.get(data.name);
      if (present?.isComplete) return present;
      const made = new UIPackage(plain, data);
      packages.set(data.name, made);
      packagesByPath.set(plain, made);
      made.bindAssets();
      return made;
    } catch (error) {
      logContentError(`package ${plain}: ${getErrorMessage(error)}`);
      return null;
    }
  }
  static get(name: string): UIPackage | null {
    return packages.get(name) ?? null;
  }
  static all(): Iterable<UIPackage> {
    return packagesByPath.values();
  }
  /** Forgets a package, so that the next `add` reads its description again. Needed when there may be a new version of it. */
  static remove(name: string): void {
    packages.delete(name);
    for (const p of packagesByPath.values()) {
      if (p.name !== name) continue;
      packagesByPath.delete(p.path);
      for (const art of p.arts.values()) art.setPixels(null, null);
    }
  }

  static createObject(packageName: string, item: string): UIObject | null {
    return UIPackage.createByUrl(`${UI_URL_PREFIX}${packageName}/${item}`);
  }
  /** Returns null and logs the address once when there is no such item. */
  static createByUrl(url: string): UIObject | null {
    const found = locateItem(url);
    const made = found && found.owner.createItem(found.item, url);
    // A missing package is logged once, not once for each of its items.
    if (!made) logContentError(found ? `nothing at ${url}` : `no package ${url.split('/')[2]}`);
    return made;
  }
  static itemExists(url: string): boolean {
    const found = locateItem(url);
    if (!found) return false;
    const { components, pictures, clips, fonts } = found.owner.data;
    return [components, pictures, clips, fonts].some((kind) => kind && Object.hasOwn(kind, found.item));
  }

  /** Designed size of a component or picture. */
  static getItemSize(url: string): readonly [number, number] | null {
    const found = locateItem(url);
    if (!found) return null;
    const component = found.owner.data.components[found.item];
    if (component) return component.size;
    const art = found.owner.findPicture(found.item);
    return art && [art.width, art.height];
  }

  get isComplete(): boolean {
    return !this.data.partOf;
  }

  /** Returns the full address of `src`, which is either a full address or the name of an item in this package. */
  toFullAddress(src: string): string {
    return src.startsWith(UI_URL_PREFIX) ? src : `${UI_URL_PREFIX}${this.name}/${src}`;
  }

  findPicture(name: string): Art | null {
    const known = this.arts.get(name);
    if (known) return known;
    const data = Object.hasOwn(this.data.pictures, name) ? this.data.pictures[name]! : null;
    if (!data) return null;
    const [, x, y, w, h] = data.at;
    const art = new Art(new Rectangle(x, y, w, h), data.scale, data.nine, data.smooth, (delta) => this.updateReferenceCount(delta));
    this.arts.set(name, art);
    this.bindArt(name, art);
    return art;
  }

  /** Called by `createByUrl`. `url` is the full address of the item. */
  createItem(item: string, url: string): UIObject | null {
    const { components, pictures, clips } = this.data;
    if (!this.assetsLoaded) this.bindAssets();
    let made: UIObject | null = null;
    if (Object.hasOwn(components, item)) {
      const data = components[item]!;
      const type = boundClasses.get(url);
      const component = type ? new type() : factories.component(data);
      component.definition = data;
      component.owner = this;
      component.address = url;
      component.constructFromXML();
      return component;
    }
    if (Object.hasOwn(pictures, item)) made = factories.picture(this.findPicture(item)!);
    else if (clips && Object.hasOwn(clips, item)) made = factories.clip(clips[item]!, this);
    if (made) made.address = url;
    return made;
  }

  // --- pixels -----------------------------------------------------------------------------------------------------

  private getAtlasUrl(i: number): string {
    return `${this.path}_atlas${i}.png`;
  }

  /** Loads the atlases and keeps them until `unloadAssets`. Objects that are already visible get their pictures when the atlases arrive. */
  loadAssets(): Promise<boolean> {
    this.keepsAtlases = true;
    return this.fetchAssets();
  }
  private fetchAssets(): Promise<boolean> {
    this.atlasLoad ??= loader.load(this.atlases.map((_, i) => ({ url: this.getAtlasUrl(i), type: 'image', priority: 2 }))).then((ok) => {
      this.atlasLoad = null;
      this.bindAssets(false);
      this.dropIfUnused();
      return ok;
    });
    return this.atlasLoad;
  }
  /** Frees the atlases as soon as no object shows any of their pictures. */
  unloadAssets(): void {
    this.keepsAtlases = false;
    this.dropIfUnused();
  }
  private dropIfUnused(): void {
    if (this.keepsAtlases || this.referenceCount > 0) return;
    this.atlases.forEach((_, i) => loader.drop(this.getAtlasUrl(i), true));
    this.dropAssets();
  }
  get assetsLoaded(): boolean {
    return !this.atlases.includes(null);
  }

  private updateReferenceCount(delta: number): void {
    this.referenceCount += delta;
    if (delta > 0 && !this.assetsLoaded) void this.fetchAssets();
    if (this.referenceCount === 0 && !this.keepsAtlases) queueMicrotask(() => this.dropIfUnused());
  }

  private bindAssets(loadMissing = true): void {
    this.atlases = this.atlases.map((old, i) => {
      const picture = loader.get<Picture>(this.getAtlasUrl(i)) ?? null;
      if (!picture || picture === old) return picture;
      picture.pixelated = !this.isAtlasSmooth(i);
      picture.ui().once('destroy', () => this.onAtlasDestroyed(picture));
      return picture;
    });
    for (const [name, art] of this.arts) this.bindArt(name, art);
    if (loadMissing && !this.assetsLoaded) void this.fetchAssets();
  }
  /** Called when an atlas was destroyed from outside. Loads it again if objects still show it. */
  private onAtlasDestroyed(picture: Picture): void {
    if (!this.atlases.includes(picture)) return;
    this.dropAssets();
    if (this.referenceCount > 0) queueMicrotask(() => this.fetchAssets());
  }
  private dropAssets(): void {
    this.atlases = this.atlases.map(() => null);
    for (const source of this.resampledSources.values()) destroySource(source);
    this.resampledSources.clear();
    for (const art of this.arts.values()) art.setPixels(null, null);
  }

  private isAtlasSmooth(atlas: number): boolean {
    return Object.values(this.data.pictures).every((p) => p.at[0] !== atlas || p.smooth);
  }
  private resampledSources = new Map<Picture, TextureSource>();

  private bindArt(name: string, art: Art): void {
    const picture = this.atlases[this.data.pictures[name]!.at[0]] ?? null;
    if (!picture) return art.setPixels(null, null);
    let source = picture.ui();
    // Sampling is a setting of the whole texture, so the few smooth pictures of a pixel atlas use a second texture.
    if (art.isSmooth === picture.pixelated) {
      source = this.resampledSources.get(picture) ?? createCanvasSource(picture.image, art.isSmooth);
      this.resampledSources.set(picture, source);
    }
    art.setPixels(source, picture.image);
  }
}

function parsePackage(file: unknown): PackageData {
  if (!file) throw new Error('the description is not loaded');
  let data = file;
  if (file instanceof ArrayBuffer || ArrayBuffer.isView(file)) data = new TextDecoder().decode(file);
  if (typeof data === 'string') data = JSON.parse(data);
  const p = data as PackageData;
  if (typeof p.name !== 'string' || !p.components || !p.pictures) throw new Error('this is not a package description');
  return p;
}

function locateItem(url: string): { owner: UIPackage; item: string } | null {
  if (!url.startsWith(UI_URL_PREFIX)) return null;
  const slash = url.indexOf('/', UI_URL_PREFIX.length);
  const owner = packages.get(url.slice(UI_URL_PREFIX.length, slash));
  return owner ? { owner, item: url.slice(slash + 1) } : null;
}

/** The package picture at an address, or null. */
export function findArt(url: string): Art | null {
  const found = locateItem(url);
  return found ? found.owner.findPicture(found.item) : null;
}

export function findClip(url: string): { data: ClipData; owner: UIPackage } | null {
  const found = locateItem(url);
  const data = found && found.owner.data.clips?.[found.item];
  return data ? { data, owner: found.owner } : null;
}

export function findFont(url: string): { letter(char: string): Art | null; size: number } | null {
  const found = locateItem(url);
  const data = found && found.owner.data.fonts?.[found.item];
  return data ? { letter: (c) => found.owner.findPicture(data.chars[c] ?? ''), size: data.size } : null;
}
