import { type Callback, runCallback } from '@/platform/handler.ts';
import { loader } from '@/platform/load/loader.ts';
import type { Picture } from '@/platform/stage/texture.ts';
import { CopyrightMgr } from '../host/copyright.ts';
import { runSteps } from './load-run.ts';
import { addPackage, getPackageFile } from './packages.ts';
import { tableArchives } from '../paths/table-archives.ts';
import { type Class3d, isPackType, LoadType, PackType, READ_PACK, type ResInfo, acquireResInfo } from './res-info.ts';
import { ResMgr } from './res-mgr.ts';

/** Pictures drawn without smoothing. Those marked true are also locked, so that clean-ups keep them. */
const PIXEL_PICTURES: Record<string, boolean> = {
  'res/uipk/petsprites_atlas0.png': true,
  'res/uipk/kivaicon_atlas0.png': true,
  'res/sprites/character/character.png': true,
  'res/bigpic/bg_map.png': false,
};

type TableArchive = keyof typeof tableArchives;
const getTableUrl = (name: string) => `res/config_data/${name}.json`;

/** A list of resources that load together and report their completion once. The `add` methods return the group, for chaining. */
export class LoadGruopInfo {
  /** Last reported progress, from 0 to 1. It never reaches 1: completion is reported to the `onCompletion` handler. */
  Progress = 0;
  needLoad: ResInfo[] = [];
  readonly loadedUrls: string[] = [];
  /** URLs of everything that was added, including files that were loaded already. */
  readonly addedUrls = new Set<string>();
  /** `finish`, `loadItem`: the handlers set by `onCompletion` and `onItemCompletion`. */
  private finish: Callback<[ok: boolean]> = null;
  private loadItem: Callback<[fraction: number]> = null;
  private autoAddUipkPackageUrls: string[] = [];
  private isRunning = false;
  private needsRestart = false;
  /** Number of the current run. `stop` raises it, and a run with an older number ends. */
  private run = 0;

  add(path: string, type: LoadType | PackType, isKeepMemory = false, isUIPKPack = false, uipkPackageName = '', uipkAutoAddPackage = false, priority = 1): this {
    if (!path) return this;
    if (!type) {
      console.error(`添加了一个空类型2d资源:${path}`);
      return this;
    }
    const json = type === LoadType.JSON;
    const url = json ? CopyrightMgr.getInstance().configUrl(path) : path;
    if (json && ResMgr.getInstance().checkIsLoadedConfig(url)) return this;
    // The group that loaded this package may have failed because of another file, before the package was usable.
    if (uipkAutoAddPackage && loader.has(url)) this.autoAddUipkPackageUrls.push(url);
    return this.queue({ url, type, myType: null, clas: null, isKeepMemory: json || isKeepMemory, isUIPKPack, uipkPackageName, uipkAutoAddPackage, priority });
  }

  add3d(url: string, clas: Class3d, isKeepMemory = false, priority = 1): this {
    if (!url) return this;
    return this.queue({ url, type: null, myType: null, clas, isKeepMemory, isUIPKPack: false, uipkPackageName: null, uipkAutoAddPackage: false, priority });
  }

  /** Adds a UI package: its description file and its pictures. */
  addPackage(file: string, packageName: string, isKeepMemory = false, autoAdd = true, priority = 1): this {
    this.add(`res/uipk/${file}.txt`, LoadType.BUFFER, isKeepMemory, true, packageName, autoAdd, priority);
    const atlas = (i: number) => `res/uipk/${file}_atlas${i}.png`;
    // Adds every picture that the manifest lists. Otherwise all but the first would load only after the description has been read.
    for (let i = 0; i === 0 || atlas(i) in loader.manifest; i++) this.add(atlas(i), LoadType.IMAGE, isKeepMemory, false, '', false, priority);
    return this;
  }
  /** Adds data tables by name, such as "item". If several of them are in one archive, that archive is loaded instead. */
  addTables(...names: string[]): this {
    const isMissing = (name: string) => !loader.has(CopyrightMgr.getInstance().configUrl(getTableUrl(name)));
    let missing = names.filter(isMissing);
    for (const archive of Object.keys(tableArchives) as TableArchive[]) {
      if (archive === 'login' || archive === 'common') continue;
      const others = missing.filter((name) => !tableArchives[archive].includes(name));
      if (missing.length - others.length < 2) continue;
      this.addArchiveFile(archive);
      missing = others;
    }
    for (const name of names) this.add(getTableUrl(name), LoadType.JSON, true);
    return this;
  }
  addTableArchive(name: TableArchive): this {
    this.addArchiveFile(name);
    for (const table of tableArchives[name]) this.add(getTableUrl(table), LoadType.JSON, true);
    return this;
  }
  /** Adds the archive's file, unless the host has a single archive with all tables. */
  private addArchiveFile(name: TableArchive): void {
    const edition = CopyrightMgr.getInstance().isCopyright ? '_review' : '';
    if (!ResMgr.getInstance().useConfigZipFile) this.add(`res/plf/tables_${name}${edition}.zip`, PackType.PLFZIP, true);
  }

  addOtherGroup(other: LoadGruopInfo | null): this {
    for (const url of other?.addedUrls ?? []) this.addedUrls.add(url);
    for (const r of other?.needLoad ?? []) {
      if (r.clas) this.add3d(r.url, r.clas, r.isKeepMemory, r.priority);
      else this.add(r.url, r.myType ?? r.type!, r.isKeepMemory, r.isUIPKPack, r.uipkPackageName ?? '', r.uipkAutoAddPackage);
    }
    return this;
  }

  /** The handler gets true when everything is loaded, false when something failed. After a failure, `start` can be called again to load the rest. */
  onCompletion(handler: Callback<[ok: boolean]>): this {
    this.finish = handler;
    return this;
  }
  /** The handler gets the progress of the whole group (0 to 1), also while a file is still loading. */
  onItemCompletion(handler: Callback<[fraction: number]>): this {
    if (typeof handler === 'object' && handler?.once) console.warn('设置的onItemCompletion的handler是一次性的不对!');
    this.loadItem = handler ?? this.loadItem;
    return this;
  }

  /**
   * Starts loading; with nothing to load, the completion handler is called at once.
   * When called during a run, the run also loads what was added since, and the handler is still called only once.
   */
  start(): void {
    if (this.isRunning) this.needsRestart = true;
    else void this.load(this.run);
  }

  private async load(run: number): Promise<void> {
    this.isRunning = true;
    let ok: boolean;
    do {
      this.needsRestart = false;
      ok = !this.needLoad.length || (await runSteps(this, () => run === this.run));
      if (run !== this.run) return;
    } while (ok && this.needsRestart);
    this.isRunning = this.needsRestart = false;
    runCallback(this.finish, ok);
  }

  /** Ends the run without calling a handler, and empties the list. */
  stop(): void {
    this.run++;
    this.isRunning = this.needsRestart = false;
    this.finish = this.loadItem = null;
    this.needLoad = [];
  }

  /** Frees what this group has loaded, except resources to be kept in memory. `force` frees those too. */
  clearRes(force = false): void {
    this.stop();
    ResMgr.getInstance().pops(this.loadedUrls, force);
  }

  getResInfoByUrl(url: string): ResInfo | null {
    return this.needLoad.find((r) => r.url === url) ?? null;
  }

  /** Makes the loaded UI packages usable. The group's owner calls it after a successful run. */
  startAddUipkPackagesAfterDone(): void {
    for (const [url, locked] of Object.entries(PIXEL_PICTURES)) {
      const picture = loader.get<Picture>(url);
      if (picture) {
        picture.pixelated = true;
        picture.isLocked ||= locked;
      }
    }
    for (const url of this.autoAddUipkPackageUrls) void addPackage(getPackageFile(url));
    this.autoAddUipkPackageUrls = [];
  }

  /** Called by the run for each resource that has loaded. */
  onResourceLoaded(info: ResInfo): void {
    const at = this.needLoad.indexOf(info);
    if (at < 0) return;
    this.needLoad.splice(at, 1);
    this.loadedUrls.push(info.url);
    if (info.uipkAutoAddPackage) this.autoAddUipkPackageUrls.push(info.url);
    if (info.isKeepMemory && info.type === LoadType.IMAGE) {
      const picture = loader.get<Picture>(info.url);
      if (picture) picture.isLocked = true;
    }
    ResMgr.getInstance().addRecord(info);
  }
  reportProgress(fraction: number): void {
    this.Progress = fraction;
    runCallback(this.loadItem, fraction);
  }

  private queue(info: ResInfo): this {
    this.addedUrls.add(info.url);
    // A pack may have been downloaded for another group that hasn't read it yet, or was stopped before it could.
    const isLoaded = isPackType(info.type) ? loader.get(info.url) === READ_PACK : loader.has(info.url);
    if (!isLoaded && !this.getResInfoByUrl(info.url)) this.needLoad.push(acquireResInfo(info));
    return this;
  }
}
