import { ByteReader } from '@/platform/bytes.ts';
import { decodeImage } from '@/platform/load/decoder.ts';
import { loader } from '@/platform/load/loader.ts';
import { Picture } from '@/platform/stage/texture.ts';
import type { ZipArchive } from './zip.ts';

/** The description inside a scene's texture pack. */
interface TextureManifest {
  comm_textures?: string[];
  all_textures?: string[];
  mesh_output_path: string;
}

/** Paths that each pack has added to the loader. `shared`: the picture itself belongs to the common pack. */
const contentsByPack = new Map<string, { path: string; shared: boolean }[]>();

function recordContent(pack: string, path: string, shared = false): void {
  const list = contentsByPack.get(pack);
  if (list) list.push({ path, shared });
  else contentsByPack.set(pack, [{ path, shared }]);
}

/** Removes everything that a pack has added to the loader. Pictures of the common pack only lose the path that this pack gave them. */
export function dropPackContent(pack: string): void {
  for (const { path, shared } of contentsByPack.get(pack) ?? []) {
    loader.preloadedFiles.delete(path);
    loader.drop(path, !shared);
  }
  contentsByPack.delete(pack);
}

export function clearPackContents(): void {
  contentsByPack.clear();
}

/** Reads all the entries. A broken one is logged and doesn't stop the others. */
async function readEntries(names: readonly string[], what: string, read: (name: string) => unknown): Promise<void> {
  await Promise.all(
    names.map(async (name) => {
      try {
        await read(name);
      } catch (error) {
        console.error(`${what}${name}`, error);
      }
    }),
  );
}

async function addPicture(pack: string, archive: ZipArchive, entry: string, path: string): Promise<Picture> {
  const bytes = archive.read(entry);
  if (!bytes) throw new Error(`读取不到场景贴图zip里面的对象：${entry}`);
  const picture = new Picture(path, await decodeImage(bytes));
  picture.pixelated = picture.repeat = true;
  loader.set(path, picture);
  recordContent(pack, path);
  return picture;
}

/** Reads a texture pack. The common pack holds only pictures, the pack of a scene also a JSON manifest. */
export async function readTexturePack(pack: string, archive: ZipArchive): Promise<void> {
  const manifests = archive.entryNames.filter((n) => n.includes('.json'));
  if (manifests.length > 1) return console.error('一个zip多个3d对象信息加载还没实现.');
  if (manifests.length) return readSceneTextures(pack, archive.json(manifests[0]!) as TextureManifest, archive);
  await readEntries(archive.entryNames.filter((n) => /\.(png|jpg)/.test(n)), '加载贴图报错:', async (name) => {
    (await addPicture(pack, archive, name, name.replace(/^\//, ''))).isLocked = true;
  });
}

async function readSceneTextures(pack: string, manifest: TextureManifest, archive: ZipArchive): Promise<void> {
  const { comm_textures = [], all_textures = [], mesh_output_path } = manifest;
  for (const name of comm_textures) {
    const picture = loader.get<Picture>(name);
    if (!picture) {
      console.error(`通用场景资源${name}未加载:${pack}`);
      continue;
    }
    loader.set(mesh_output_path + name, picture);
    recordContent(pack, mesh_output_path + name, true);
  }
  await readEntries(all_textures, '解析贴图报错=', (name) => addPicture(pack, archive, `/${name}`, mesh_output_path + name));
}

/** Reads a scene pack. The loader then serves its files without a download. */
export async function readScenePack(pack: string, archive: ZipArchive): Promise<void> {
  await readEntries(archive.entryNames.filter((n) => n.endsWith('.json')), '加载zip的场景文件文本plf解析文件json报错:', (name) => {
    const kinds = archive.json(name) as Record<string, Record<string, unknown>>;
    for (const files of Object.values(kinds)) for (const [path, content] of Object.entries(files)) addPreloadedFile(pack, path, content);
  });
  await readEntries(archive.entryNames.filter((n) => n.endsWith('.zip')), '加载zip的场景文件二进制plfb解析文件报错:', (name) => readSceneFiles(pack, archive.read(name)!));
}

/** File format: number of files, then for each file path length, path, content length, content. Files before a broken one are kept. */
function readSceneFiles(pack: string, bytes: Uint8Array): void {
  const reader = new ByteReader(bytes);
  const count = reader.readI32();
  for (let i = 0; i < count; i++) {
    const path = reader.readText(reader.readU16());
    addPreloadedFile(pack, path, reader.readBytes(reader.readI32()));
  }
}

function addPreloadedFile(pack: string, path: string, content: unknown): void {
  loader.preloadedFiles.set(path, content);
  recordContent(pack, path);
}
