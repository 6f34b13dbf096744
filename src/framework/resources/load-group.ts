import { type Callback, tell } from '@/platform/handler.ts';
import { loader } from '@/platform/load/loader.ts';
import { CopyrightMgr } from '../host/copyright.ts';
import { runSteps } from './load-run.ts';
import { addPackage, packageFileOf } from './packages.ts';
import { tableArchives } from '../paths/table-archives.ts';
import { type Class3d, LoadType, PackType, type ResInfo, takeResInfo } from './res-info.ts';
import { ResMgr } from './res-mgr.ts';

/** Pictures that are drawn texel by texel; those marked true are also kept from clean-ups. */
const PIXEL_PICTURES: Record<string, boolean> = {
  'res/uipk/petsprites_atlas0.png': true,
  'res/uipk/kivaicon_atlas0.png': true,
  'res/sprites/character/character.png': true,
  'res/bigpic/bg_map.png': false,
};

type TableArchive = keyof typeof tableArchives;
const tableUrl = (name: string) => `res/config_data/${name}.json`;

/** A list of resources that load together, with one answer. Builders return the group. */
export class LoadGruopInfo {
  /** Last reported progress, 0 to 1; it ends below 1, the owner closes its display on completion. */
  Progress = 0;
  needLoad: ResInfo[] = [];
  readonly loadedUrls: string[] = [];
  /** Everything asked for, also what was there already. */
  readonly wanted = new Set<string>();
  private finish: Callback<[ok: boolean]> = null;
  private loadItem: Callback<[fraction: number]> = null;
  private autoAddUipkPackageUrls: string[] = [];
  private running = false;
  private startAgain = false;
  /** A stop ends the run that is under way: it sees that its number is no longer the current one. */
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
    return this.queue({ url, type, myType: null, clas: null, isKeepMemory: json || isKeepMemory, isUIPKPack, uipkPackageName, uipkAutoAddPackage, priority });
  }

  add3d(url: string, clas: Class3d, isKeepMemory = false, priority = 1): this {
    if (!url) return this;
    return this.queue({ url, type: null, myType: null, clas, isKeepMemory, isUIPKPack: false, uipkPackageName: null, uipkAutoAddPackage: false, priority });
  }

  /** A UI package: description and pictures. */
  addPackage(file: string, packageName: string, isKeepMemory = false, autoAdd = true, priority = 1): this {
    this.add(`res/uipk/${file}.txt`, LoadType.BUFFER, isKeepMemory, true, packageName, autoAdd, priority);
    const atlas = (i: number) => `res/uipk/${file}_atlas${i}.png`;
    // All that the manifest knows, or the further ones would only be asked for once the description has been read.
    for (let i = 0; i === 0 || atlas(i) in loader.manifest; i++) this.add(atlas(i), LoadType.IMAGE, isKeepMemory, false, '', false, priority);
    return this;
  }
  /** Data tables by name, as "item". Several of one archive come in that. */
  addTables(...names: string[]): this {
    const isMissing = (name: string) => !loader.has(CopyrightMgr.getInstance().configUrl(tableUrl(name)));
    let missing = names.filter(isMissing);
    for (const archive of Object.keys(tableArchives) as TableArchive[]) {
      if (archive === 'login' || archive === 'common') continue;
      const others = missing.filter((name) => !tableArchives[archive].includes(name));
      if (missing.length - others.length < 2) continue;
      this.addArchiveFile(archive);
      missing = others;
    }
    for (const name of names) this.add(tableUrl(name), LoadType.JSON, true);
    return this;
  }
  /** All tables of an archive. */
  addTableArchive(name: TableArchive): this {
    this.addArchiveFile(name);
    for (const table of tableArchives[name]) this.add(tableUrl(table), LoadType.JSON, true);
    return this;
  }
  /** Not where the host has an archive of all tables. */
  private addArchiveFile(name: TableArchive): void {
    const edition = CopyrightMgr.getInstance().isCopyright ? '_review' : '';
    if (!ResMgr.getInstance().useConfigZipFile) this.add(`res/plf/tables_${name}${edition}.zip`, PackType.PLFZIP, true);
  }

  addOtherGroup(other: LoadGruopInfo | null): this {
    for (const url of other?.wanted ?? []) this.wanted.add(url);
    for (const r of other?.needLoad ?? []) {
      if (r.clas) this.add3d(r.url, r.clas, r.isKeepMemory, r.priority);
      else this.add(r.url, r.myType ?? r.type!, r.isKeepMemory, r.isUIPKPack, r.uipkPackageName ?? '', r.uipkAutoAddPackage);
    }
    return this;
  }

  /** Called with true when everything is there, with false when the group can be started again for the rest. */
  onCompletion(handler: Callback<[ok: boolean]>): this {
    this.finish = handler;
    return this;
  }
  onItemCompletion(handler: Callback<[fraction: number]>): this {
    if (typeof handler === 'object' && handler?.once) console.warn('设置的onItemCompletion的handler是一次性的不对!');
    this.loadItem = handler ?? this.loadItem;
    return this;
  }

  /** A start during a run joins it: what was added since follows, then one answer comes. Nothing to load answers at once. */
  start(): void {
    if (this.running) this.startAgain = true;
    else void this.load(this.run);
  }

  private async load(run: number): Promise<void> {
    this.running = true;
    let ok: boolean;
    do {
      this.startAgain = false;
      ok = !this.needLoad.length || (await runSteps(this, () => run === this.run));
      if (run !== this.run) return;
    } while (ok && this.startAgain);
    this.running = this.startAgain = false;
    tell(this.finish, ok);
  }

  /** Ends the run silently and forgets what was asked for. */
  stop(): void {
    this.run++;
    this.running = this.startAgain = false;
    this.finish = this.loadItem = null;
    this.needLoad = [];
  }

  /** Frees what this group has loaded; what is kept in memory only with `force`. */
  clearRes(force = false): void {
    this.stop();
    ResMgr.getInstance().pops(this.loadedUrls, force);
  }

  getResInfoByUrl(url: string): ResInfo | null {
    return this.needLoad.find((r) => r.url === url) ?? null;
  }

  /** Called by the owner after a successful run. */
  startAddUipkPackagesAfterDone(): void {
    for (const [url, locked] of Object.entries(PIXEL_PICTURES)) {
      const picture = loader.get<{ pixelated: boolean; locked: boolean }>(url);
      if (picture) {
        picture.pixelated = true;
        picture.locked ||= locked;
      }
    }
    for (const url of this.autoAddUipkPackageUrls) void addPackage(packageFileOf(url));
    this.autoAddUipkPackageUrls = [];
  }

  /** For the run: a resource is there. */
  loaded(info: ResInfo): void {
    const at = this.needLoad.indexOf(info);
    if (at < 0) return;
    this.needLoad.splice(at, 1);
    this.loadedUrls.push(info.url);
    if (info.uipkAutoAddPackage) this.autoAddUipkPackageUrls.push(info.url);
    if (info.isKeepMemory && info.type === LoadType.IMAGE) {
      const picture = loader.get<{ locked: boolean }>(info.url);
      if (picture) picture.locked = true;
    }
    ResMgr.getInstance().record(info);
  }
  report(fraction: number): void {
    this.Progress = fraction;
    tell(this.loadItem, fraction);
  }

  private queue(info: ResInfo): this {
    this.wanted.add(info.url);
    if (!loader.has(info.url) && !this.getResInfoByUrl(info.url)) this.needLoad.push(takeResInfo(info));
    return this;
  }
}
