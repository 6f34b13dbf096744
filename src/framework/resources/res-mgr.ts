import { loader } from '@/platform/load/loader.ts';
import { freePicture } from '@/platform/ui/index.ts';
import { CopyrightMgr } from '../host/copyright.ts';
import { dropPackContent, clearPackContents } from './packs.ts';
import { forgetPackages, isPackagePicture, getPackageFile, unloadPackage } from './packages.ts';
import { releaseResInfo, PackType, type ResInfo } from './res-info.ts';
import { isLoadingPackage } from '../host/settings.ts';
import type { ZipArchive } from './zip.ts';

/** Records what load groups have loaded, decides what a scene change frees, and counts the users of shared pictures. */
export class ResMgr {
  private static instance: ResMgr | null = null;
  /** Whether all data tables come from one archive, `configZipFile`, as on mini-game hosts. */
  useConfigZipFile = false;
  configZipFile: ZipArchive | null = null;
  /** Archives that are kept after loading. Key: path of a JSON or text file in the archive. */
  readonly cachedZipFile = new Map<string, ZipArchive>();
  private resDic = new Map<string, ResInfo>();
  private mOldRes: string[] = [];
  /** Number of users of each shared picture or file, by URL. */
  private resLoadCount = new Map<string, number>();
  private loadedConfigs = new Set<string>();
  /** Raised at every scene change, to recognise and ignore a release that comes from an earlier scene. */
  private sceneGeneration = 0;

  static getInstance(): ResMgr {
    return (this.instance ??= new ResMgr());
  }
  static getRes<T = unknown>(url: string): T | null {
    return loader.get<T>(url) ?? null;
  }

  /** Records a loaded resource. If its URL is recorded already, the first record stays. The resource is kept in memory if either record asks for that. */
  addRecord(info: ResInfo): void {
    const held = this.resDic.get(info.url);
    if (!held) return void this.resDic.set(info.url, info);
    held.isKeepMemory ||= info.isKeepMemory;
    if (held !== info) releaseResInfo(info);
  }
  getRecord(url: string): ResInfo | null {
    return this.resDic.get(this.toEditionUrl(url)) ?? null;
  }
  checkUrlIsKeepMemory(url: string): boolean {
    return this.getRecord(url)?.isKeepMemory ?? false;
  }

  /** Marks everything that isn't kept in memory; `pop` frees what is marked. */
  push(): void {
    for (const r of this.resDic.values()) if (!r.isKeepMemory) this.mOldRes.push(r.url);
  }
  pop(all = false): void {
    if (all) this.mOldRes = [...this.resDic.keys()];
    while (this.mOldRes.length) this.release(this.mOldRes.pop()!);
  }
  /** Removes the mark that `push` has set, so that `pop` doesn't free the resource. */
  removeOldResByUrl(url: string): void {
    const at = this.mOldRes.indexOf(this.toEditionUrl(url));
    if (at >= 0) this.mOldRes.splice(at, 1);
  }
  /** Frees these resources. Those to be kept in memory are freed only with `force`. */
  pops(urls: readonly string[], force: boolean): void {
    for (const url of urls) {
      if (this.checkUrlIsKeepMemory(url) && !force) continue;
      this.release(url);
      this.removeOldResByUrl(url);
    }
  }

  release(path: string): void {
    const url = this.toEditionUrl(path);
    const info = this.resDic.get(url);
    if (!info) return;
    if (info.isUIPKPack) {
      if (getPackageFile(url) === 'loading') return;
      unloadPackage(getPackageFile(url));
      // Drop the description too, so that the next group that needs the package loads all of its pictures.
      return loader.drop(url);
    }
    const kind = info.myType ?? info.type;
    this.removeRecord(info);
    if (isPackagePicture(url)) return;
    if (kind === PackType.TEXTUREZIP || kind === PackType.PLFBZIP) dropPackContent(url);
    loader.drop(url, true);
  }

  /** Counts one more user of a shared picture or file. The returned function ends this use; after a scene change it does nothing. */
  addResCount(url: string): () => void {
    const { sceneGeneration } = this;
    this.resLoadCount.set(url, (this.resLoadCount.get(url) ?? 0) + 1);
    let used = true;
    return () => {
      if (used && sceneGeneration === this.sceneGeneration) this.delResCount(url);
      used = false;
    };
  }
  /** Counts one user less, and frees the picture when none is left. `force` frees it in any case. */
  delResCount(url: string, force = false): void {
    const left = (this.resLoadCount.get(url) ?? 0) - 1;
    if (!force) {
      // If no user was counted, `clearResCount` has freed the picture already. The new scene may show it again, so don't free it a second time.
      if (left < 0) return;
      if (left > 0) {
        this.resLoadCount.set(url, left);
        return;
      }
      this.resLoadCount.delete(url);
    }
    const info = this.resDic.get(url);
    if (info) this.removeRecord(info);
    this.removeOldResByUrl(url);
    if (url.endsWith('.png')) loader.drop(url, true);
  }
  /** Frees all counted pictures. Functions that `addResCount` has returned before do nothing from then on. */
  clearResCount(): void {
    for (const url of this.resLoadCount.keys()) this.delResCount(url, true);
    this.resLoadCount.clear();
    this.sceneGeneration++;
  }

  /** Frees a big picture that a window has shown. */
  clearBigTexture(url: string): void {
    freePicture(url);
  }

  addLoadedConfig(path: string): void {
    this.loadedConfigs.add(path);
  }
  checkIsLoadedConfig(path: string): boolean {
    return this.loadedConfigs.has(path);
  }
  checkUrlIsConfigData(url: string): boolean {
    return url.includes('res/config_data/');
  }

  /** Records which archive contains the file `name`. */
  initZipFileToName(name: string, archive: ZipArchive): void {
    if (this.cachedZipFile.has(name)) console.warn(`zip资源的缓存已经存在了=${name}`);
    else this.cachedZipFile.set(name, archive);
  }
  checkJsonFileInZipCached(url: string): boolean {
    return this.cachedZipFile.has(url);
  }

  /** Frees everything except the loading package and the fonts. Start-up loads the rest again. */
  destroyAll(): void {
    this.loadedConfigs.clear();
    this.clearResCount();
    this.configZipFile = null;
    this.cachedZipFile.clear();
    clearPackContents();
    forgetPackages();
    loader.cancelUnfinished();
    // The page keeps a registered font, so loading it again would only add a duplicate.
    for (const [url] of loader.entries()) if (!isLoadingPackage(url) && !url.startsWith('res/font/')) loader.drop(url, true);
    loader.preloadedFiles.clear();
  }

  private removeRecord(info: ResInfo): void {
    this.resDic.delete(info.url);
    releaseResInfo(info);
  }
  private toEditionUrl(url: string): string {
    return CopyrightMgr.getInstance().configUrl(url);
  }
}
