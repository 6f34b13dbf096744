import { loader, type LoadType as LoaderType } from '@/platform/load/loader.ts';
import { startup } from '../higher-layers.ts';
import type { LoadGruopInfo } from './load-group.ts';
import { loadPackage, getPackageFile } from './packages.ts';
import { readScenePack, readTexturePack } from './packs.ts';
import { isPackType, LoadType, PackType, READ_PACK, type ResInfo } from './res-info.ts';
import { ResMgr } from './res-mgr.ts';
import { ZipArchive } from './zip.ts';

/** Loads one kind of resource of a group. Resolves to false when something is missing or the group was stopped. */
type LoadStep = (group: LoadGruopInfo, batch: readonly ResInfo[], alive: () => boolean, progress: (fraction: number) => void) => Promise<boolean>;

/** Loads the pending resources of a group, packs first. Resolves to false when something is missing. `alive` returns false once the group is stopped. */
export async function runSteps(group: LoadGruopInfo, alive: () => boolean): Promise<boolean> {
  const { packs, ...others } = groupByKind(group.needLoad);
  const units = 1 + [packs, others.typed, others.three].filter((l) => l.length).length;
  let done = 0;
  const progress = (fraction: number) => {
    if (alive()) group.reportProgress((done + fraction) / units);
  };
  const run = async (step: LoadStep, batch: readonly ResInfo[]) => {
    if (!batch.length) return true;
    const ok = await step(group, batch, alive, progress);
    done++;
    return ok;
  };

  if (packs.length) loadAhead(others.typed, alive);
  if (!(await run(loadPacks, packs))) return false;
  // Sort the resources by kind again, because only now is it known which tables were in the packs.
  const { archived, zipped, typed, three } = packs.length ? groupByKind(group.needLoad) : others;
  const res = ResMgr.getInstance();
  for (const info of archived) {
    readJson(info, res.configZipFile, info.url.replace('res/', ''), '读取不到配置表文件在zip里面:');
    group.onResourceLoaded(info);
  }
  for (const info of zipped) {
    readJson(info, res.cachedZipFile.get(info.url) ?? null, info.url, '读取json从zip对象中读取不到:');
    group.onResourceLoaded(info);
  }
  return (await run(load2d, typed)) && run(load3d, three);
}

/** Starts to load the 2D files while the packs are loading, except JSON files, which may be inside a pack. */
function loadAhead(typed: readonly ResInfo[], alive: () => boolean): void {
  const ahead = typed.filter((info) => info.type !== LoadType.JSON);
  void loader.load(ahead.map(toLoadItem)).then(() => alive() || recordLateResources(ahead));
}

const loadPacks: LoadStep = async (group, packs, alive, progress) => {
  if (!(await loadBatch(packs, progress)) || !alive()) return false;
  for (const info of packs) {
    const ok = await unpackArchive(info);
    if (!alive() || !ok) return false;
    group.onResourceLoaded(info);
  }
  return true;
};

/** Loads everything that isn't 3D: pictures, sounds, tables and UI packages. */
const load2d: LoadStep = async (group, typed, alive, progress) => {
  const addAll = () => Promise.all(typed.filter((r) => r.uipkAutoAddPackage).map((r) => loadPackage(getPackageFile(r.url))));
  const ok = (await loadBatch(typed, progress)) && alive() && !(await addAll()).includes(false);
  if (!alive()) recordLateResources(typed);
  if (!ok || !alive()) return false;
  for (const info of typed) group.onResourceLoaded(info);
  return true;
};

const load3d: LoadStep = async (group, three, alive, progress) => {
  // The parser for 3D scenes is part of the game's code, which loads after the login page.
  if (!loader.parser3d) await startup.gameReady().catch((error: unknown) => console.error('[am]', error));
  if (!alive()) return false;
  const ok = await loader.create3d(three, progress);
  if (!alive()) recordLateResources(three.map((info) => Object.assign(info, { isKeepMemory: false })));
  if (!alive() || (!ok && !areOnlySkillsMissing(three))) return false;
  for (const info of three) group.onResourceLoaded(info);
  return true;
};

/** Records resources that arrived after their group was stopped, so that the next scene change frees them. */
function recordLateResources(batch: readonly ResInfo[]): void {
  for (const info of batch) if (loader.has(info.url)) ResMgr.getInstance().addRecord(info);
}

function groupByKind(pending: readonly ResInfo[]) {
  const res = ResMgr.getInstance();
  const lists = { packs: [] as ResInfo[], archived: [] as ResInfo[], zipped: [] as ResInfo[], typed: [] as ResInfo[], three: [] as ResInfo[] };
  for (const info of pending) {
    res.removeOldResByUrl(info.url);
    if (info.type === null) lists.three.push(info);
    else if (isPackType(info.type) || info.url.endsWith('.zip')) {
      if (isPackType(info.type)) info.myType = info.type;
      info.type = LoadType.BUFFER;
      lists.packs.push(info);
    } else if (info.type === LoadType.JSON && res.useConfigZipFile && res.checkUrlIsConfigData(info.url)) lists.archived.push(info);
    else if (info.type === LoadType.JSON && res.checkJsonFileInZipCached(info.url)) lists.zipped.push(info);
    else lists.typed.push(info);
  }
  return lists;
}

const toLoadItem = ({ url, type, priority }: ResInfo) => ({ url, type: type as LoaderType, priority });

async function loadBatch(batch: readonly ResInfo[], progress: (f: number) => void): Promise<boolean> {
  const ok = await loader.load(batch.map(toLoadItem), progress);
  if (!ok) console.error('[am]加载2d资源失败:', batch.filter((r) => !loader.has(r.url)).map((r) => r.url));
  return ok;
}

/** Whether only effects with "/skill" in their path are missing, which any group can do without. Battles do without effects of other names too, see `BattleLoad`. */
function areOnlySkillsMissing(batch: readonly ResInfo[]): boolean {
  const missing = batch.filter((r) => !loader.has(r.url)).map((r) => r.url);
  console.error('[am]加载3d资源失败:', missing);
  return missing.every((url) => url.indexOf('/skill') > 0 && !url.endsWith('.ls'));
}

/** Reads a loaded archive. If it is damaged, drops its bytes, so that a retry downloads it again, and resolves to false. */
async function unpackArchive({ url, myType }: ResInfo): Promise<boolean> {
  if (!myType) return true;
  try {
    const content = loader.get(url);
    if (content instanceof Uint8Array) {
      const reading = readPack(url, myType, new ZipArchive(content));
      // The promise replaces the bytes in the loader: another group that needs the pack waits for it.
      loader.set(url, reading);
      await reading;
      if (loader.get(url) === reading) loader.set(url, READ_PACK);
    } else await content;
    return true;
  } catch (error) {
    console.error(`解压文件报错: ${url}`, error);
    loader.markDamaged(url);
    return false;
  }
}

async function readPack(url: string, type: PackType, archive: ZipArchive): Promise<void> {
  const res = ResMgr.getInstance();
  if (type === PackType.TEXTUREZIP) await readTexturePack(url, archive);
  else if (type === PackType.PLFBZIP) await readScenePack(url, archive);
  else if (url.endsWith('/config_data.zip')) res.configZipFile = archive;
  else for (const name of archive.entryNames) if (/\.(json|txt)$/.test(name)) res.initZipFileToName(name, archive);
}

/** A table that is missing or broken in the archive is logged; the rest goes on without it. */
function readJson(info: ResInfo, archive: ZipArchive | null, name: string, complaint: string): void {
  try {
    const content = archive?.json(name);
    if (content == null) throw new Error('no such entry');
    loader.set(info.url, content);
  } catch (error) {
    console.error(complaint + info.url, error);
  }
}
