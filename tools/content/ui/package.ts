import type { BitmapFontData, ClipData, ComponentData, PackageData, TextData } from '@/platform/ui/files/format.ts';
import { surfaces } from '../../../content/ui/skin.ts';
import { skinPart } from '../../../content/ui/parts.ts';
import { compileComponent } from './component.ts';
import type { Scope } from './node.ts';
import { isDrawing } from './paint/drawing.ts';
import { createDrawingPicture } from './paint/drawing-picture.ts';
import type { Picture } from './paint/picture.ts';
import { createGlyphPicture, createSurfacePicture } from './paint/surface.ts';
import type { Placement } from './place.ts';
import { lineHeight, measureText } from './text.ts';
import { parseXml, SourceError, type Element } from './xml.ts';

export interface Source {
  file: string;
  el: Element;
}

/** All packages of the build. Components are compiled when they are first needed, so that their sizes are known in any order. */
export class World {
  readonly packages = new Map<string, PackageBuild>();
  /** Packages that other steps build (item icons, pet heads). Addresses in them aren't checked. */
  readonly externalPackages = new Set<string>();
  readonly problems: { file: string; reason: string }[] = [];

  get commonPackage(): PackageBuild {
    return this.packages.get('通用')!;
  }
  reportProblem(file: string, error: unknown): void {
    const line = error instanceof SourceError ? `:${error.line}` : '';
    this.problems.push({ file: file + line, reason: error instanceof SourceError ? error.message : String((error as Error)?.stack ?? error) });
  }
}

export class PackageBuild {
  readonly sources = new Map<string, Source>();
  readonly components = new Map<string, ComponentData>();
  readonly pictures = new Map<string, Picture>();
  readonly clips = new Map<string, ClipData>();
  readonly fonts = new Map<string, BitmapFontData>();
  readonly neededFiles = new Set<string>();
  /** Extra files that hold only what another package shows of this one. */
  readonly parts: { file: string; user: string; names: string[] }[] = [];
  /** Drawing on the ribbon of windows that name none of their own. */
  emblem: string | undefined;
  private readonly compilingNames = new Set<string>();
  private generatedNameCount = 0;

  constructor(readonly world: World, readonly name: string, readonly file: string, readonly isStandalone: boolean) {}

  /** Package that holds the skin parts used in this one. */
  private get home(): PackageBuild {
    return this.isStandalone ? this : this.world.commonPackage;
  }
  createUniqueName(): string {
    return `_${++this.generatedNameCount}`;
  }

  /** Returns the full address of what a source calls by a short name. Pictures and skin parts are made when they are first named. */
  resolveAddress(name: string, el: Element, size = 64): string {
    if (!name || name.startsWith('ui://') || name.startsWith('res/')) return name;
    if (isDrawing(name)) return this.addPicture(createDrawingPicture(name, size, el));
    const slash = name.indexOf('/');
    if (slash > 0) {
      const other = this.world.packages.get(name.slice(0, slash));
      if (!other && !this.world.externalPackages.has(name.slice(0, slash))) throw new SourceError(el.line, `no package ${name.slice(0, slash)}`);
      if (other && !other.has(name.slice(slash + 1))) throw new SourceError(el.line, `no component or picture ${name}`);
      if (other) this.neededFiles.add(other.file);
      return `ui://${name}`;
    }
    if (this.has(name)) return `ui://${this.name}/${name}`;
    const home = this.home;
    if (home !== this) this.neededFiles.add(home.file);
    if (home.has(name) || home.addSkinPart(name)) return `ui://${home.name}/${name}`;
    throw new SourceError(el.line, `no component or picture ${name}, here or in 通用`);
  }

  getItemIconAddress = (id: string) => `ui://道具装备/${id}`;

  /** Returns the address of a drop-down box. Its choices are part of the component, so each set of choices has a component of its own. */
  getComboAddress(items: string[], el: Element): string {
    const name = items.length ? `combo_${items.join('_')}` : 'combo';
    if (items.length && !this.has(name)) {
      const source = parseXml(skinPart('combo')!);
      source.attrs.items = items.join(',');
      this.sources.set(name, { file: this.file, el: source });
    }
    return this.resolveAddress(name, el);
  }

  private has(name: string): boolean {
    return this.components.has(name) || this.sources.has(name) || this.pictures.has(name) || this.clips.has(name);
  }
  private addPicture(picture: Picture): string {
    if (!this.pictures.has(picture.name)) this.pictures.set(picture.name, picture);
    return `ui://${this.name}/${picture.name}`;
  }
  addSkinPart(name: string): boolean {
    const surface = surfaces[name], picture = surface ? createSurfacePicture(name, surface) : createGlyphPicture(name);
    if (picture) this.pictures.set(name, picture);
    const xml = picture ? undefined : skinPart(name);
    if (xml) this.sources.set(name, { file: `content/ui/parts.ts (${name})`, el: parseXml(xml) });
    return Boolean(picture ?? xml);
  }

  /** Compiles a component that is written inside another one. Returns its address. */
  compileInnerComponent(el: Element, scope: Scope, as: string | undefined, suffix = ''): string {
    const base = as ?? `${scope.name}.${suffix || `${el.attrs.name ?? ''}.`}`.replace(/\.$/, '');
    let name = base;
    for (let n = 2; !as && this.components.has(name); n++) name = `${base}${n}`;
    this.components.set(name, compileComponent(el, this, name, scope));
    return `ui://${this.name}/${name}`;
  }

  component(name: string): ComponentData | undefined {
    const done = this.components.get(name), source = this.sources.get(name);
    if (done || !source) return done;
    if (this.compilingNames.has(name)) throw new SourceError(source.el.line, `${name} contains itself`);
    this.compilingNames.add(name);
    try {
      const data = compileComponent(source.el, this, name);
      this.components.set(name, data);
      for (const el of source.el.all()) for (const a of el.getUnreadAttributes()) this.world.reportProblem(source.file, new SourceError(el.line, `<${el.tag}> has no attribute ${a}`));
      return data;
    } catch (error) {
      this.world.reportProblem(source.file, error);
      this.sources.delete(name);
      return undefined;
    } finally {
      this.compilingNames.delete(name);
    }
  }
  compileAll(): void {
    // The map grows during this loop, because compiling a component can add skin parts.
    for (const name of this.sources.keys()) this.component(name);
  }

  private findByAddress(address: string): [PackageBuild | undefined, string] {
    const [name, ...item] = address.slice(5).split('/');
    return [this.world.packages.get(name!), item.join('/')];
  }
  componentSize(address: string): { w: number; h: number } {
    const [build, name] = this.findByAddress(address);
    const size = build?.component(name)?.size;
    return size ? { w: size[0], h: size[1] } : this.pictureSize(address);
  }
  pictureSize(address: string): { w: number; h: number } {
    const [build, name] = this.findByAddress(address);
    const picture = build?.pictures.get(build.clips.get(name)?.frames[0] ?? name);
    return { w: picture?.w ?? 64, h: picture?.h ?? 64 };
  }

  reportFault(el: Element, scope: Scope, reason: string): void {
    this.world.reportProblem(this.sources.get(scope.name.split('.')[0]!)?.file ?? `${this.file}/${scope.name}`, new SourceError(el.line, reason));
  }
  /** Returns a function that reports a row or column whose children need more room than it has. */
  createOverflowReporter(el: Element, scope: Scope, kind: string) {
    return (needed: number, has: number): void =>
      this.reportFault(el, scope, `<${el.tag}> ${kind === 'row' ? 'is' : 'has'} ${has} pixels ${kind === 'row' ? 'wide' : 'of height'}, but its children need ${needed}`);
  }

  checkText(el: Element, scope: Scope, text: TextData, place: Placement): void {
    if (text.fit === 'shrink' || text.fit === undefined || !text.value) return;
    const { w, h } = measureText(text.value, text.size, place.w);
    if (h > place.h + lineHeight(text.size) / 2 || w > place.w + 2) this.reportFault(el, scope, `text "${text.value.slice(0, 12)}" needs ${w}x${h} pixels, but its box is ${place.w}x${place.h}`);
  }

  data(at: PackageData['pictures'], atlases: number): PackageData {
    const data: PackageData = { name: this.name, file: this.file, atlases, pictures: at, components: Object.fromEntries(this.components) };
    if (this.clips.size) data.clips = Object.fromEntries(this.clips);
    if (this.fonts.size) data.fonts = Object.fromEntries(this.fonts);
    if (this.neededFiles.size) data.needs = [...this.neededFiles].sort();
    return data;
  }
}
