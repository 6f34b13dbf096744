import { zipSync, type Zippable } from 'fflate';
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { tableArchives } from '../../../src/framework/paths/table-archives.ts';
import { filesBelow, relativePath, WORLD_FOLDER, type Output } from '../step.ts';
import { hashedNamePattern } from './manifest.ts';

const picturePattern = /\.(png|jpg)$/;
/** A fixed time keeps the archives the same in each build. Zip files know no time before 1980. */
const zipOptions = { level: 6, mtime: new Date('2020-01-01T12:00:00') } as const;
const createVariant = (...defineNames: string[]) => ({ subShaderIndex: 0, passIndex: 0, defineNames });
/**
 * Shader variants for the surfaces and particles of scenes, which the game compiles in advance.
 * A variant that is missing here would stop the game for a moment when it is first used.
 */
const shaderVariants = { Unlit: [createVariant(), createVariant('INSTANCING')], Particle: [createVariant(), createVariant('TRAIL')] };
const json = (value: unknown) => new TextEncoder().encode(JSON.stringify(value));

/** Writes an archive of all tables, and for each 3D scene a texture pack and a scene pack. Textures that several scenes use are in a common pack. */
export function run(out: Output): void {
  // Written first, because the archive below contains this file too.
  out.write('res/config_data/shadercompile.json', JSON.stringify(shaderVariants));
  const tables = join(WORLD_FOLDER, 'res');
  const entries = listUnhashedFiles(join(tables, 'config_data')).map((f) => [relativePath(tables, f), readFileSync(f)] as const);
  out.write('res/plf/config_data.zip', zipSync(Object.fromEntries(entries), zipOptions));
  packTables(out);
  packScenes(out);
}

function packTables(out: Output): void {
  for (const [name, tables] of Object.entries(tableArchives)) {
    for (const [edition, folder] of [['', 'res/config_data/'], ['_review', 'res/config_data/copy_right/']]) {
      const files = tables.map((table) => `${folder}${table}.json`);
      out.write(`res/plf/tables_${name}${edition}.zip`, zipSync(Object.fromEntries(files.map((f) => [f, readFileSync(join(WORLD_FOLDER, f))])), zipOptions));
    }
  }
}

const listUnhashedFiles = (folder: string) => filesBelow(folder).filter((f) => !hashedNamePattern.test(f));

interface SceneFiles {
  name: string;
  /** Folder of the scene's files, with a slash at the end. */
  folder: string;
  files: Map<string, Buffer>;
}

function packScenes(out: Output): void {
  const scenes = findScenes();
  const seen = new Map<string, Buffer>(), shared = new Map<string, Buffer>();
  for (const { files } of scenes) for (const [name, data] of files) {
    if (!picturePattern.test(name)) continue;
    if (seen.get(name)?.equals(data)) shared.set(name, data);
    else if (!seen.has(name)) seen.set(name, data);
  }
  out.write('res/plf/comm.texture.zip', zipSync(Object.fromEntries(shared), zipOptions));
  for (const scene of scenes) {
    const pictures = [...scene.files.keys()].filter((n) => picturePattern.test(n));
    const common = pictures.filter((n) => shared.get(n)?.equals(scene.files.get(n)!)), own = pictures.filter((n) => !common.includes(n));
    const textures: Zippable = { 'textures.json': json({ comm_textures: common, all_textures: own, mesh_output_path: scene.folder }) };
    for (const n of own) textures[`/${n}`] = scene.files.get(n)!;
    out.write(`res/plf/${scene.name}.texture.zip`, zipSync(textures, zipOptions));
    out.write(`res/plf/${scene.name}.plfb.zip`, zipSync(packDocuments(scene.folder, scene.files), zipOptions));
  }
  // Scenes use some of about a hundred small prefabs. On slow connections, a request for each takes longer than one archive with all of them.
  const small = new Map(PREFAB_FOLDERS.flatMap((name) => listUnhashedFiles(join(WORLD_FOLDER, 'scene', name))).map((f) => [relativePath(WORLD_FOLDER, f), readFileSync(f)]));
  out.write('res/plf/effects.plfb.zip', zipSync(packDocuments('', small), zipOptions));
}
/** Folders of small prefabs and their pictures. */
const PREFAB_FOLDERS = ['MeshScene_Sky_effect', 'MeshScene_effect', 'MeshScene_Prefab', 'particles'];

/** Finds all scenes: folders `MeshScene_<name>` that contain `<name>.ls`. Folders of prefabs have no such file. */
function findScenes(): SceneFiles[] {
  const root = join(WORLD_FOLDER, 'scene');
  if (!existsSync(root)) return [];
  return readdirSync(root).sort().flatMap((entry) => {
    const name = entry.replace('MeshScene_', ''), folder = join(root, entry, 'Conventional');
    if (!existsSync(join(folder, `${name}.ls`))) return [];
    const files = new Map(listUnhashedFiles(folder).map((f) => [relativePath(folder, f), readFileSync(f)]));
    return [{ name, folder: `scene/${entry}/Conventional/`, files }];
  });
}

/** Packs documents as text and all other files as bytes. A scene's own document is left out, because it is loaded by its name. */
function packDocuments(folder: string, files: ReadonlyMap<string, Buffer>): Zippable {
  const texts: Record<string, unknown> = {}, binary: [string, Buffer][] = [];
  for (const [file, data] of files) {
    if ((folder && picturePattern.test(file)) || file.endsWith('.ls')) continue;
    if (/\.(lh|json)$/.test(file)) texts[folder + file] = JSON.parse(data.toString('utf8'));
    else binary.push([folder + file, data]);
  }
  const entries: Zippable = {};
  if (Object.keys(texts).length) entries['scene.json'] = json({ json: texts });
  if (binary.length) entries['files.zip'] = encodeFiles(binary);
  return entries;
}

/** Binary format, little-endian: the number of files, then for each file the length of its path, its path, the length of its content and its content. */
function encodeFiles(files: [string, Buffer][]): Buffer {
  const int = (n: number, size: 2 | 4) => {
    const b = Buffer.alloc(size);
    if (size === 2) b.writeUInt16LE(n);
    else b.writeInt32LE(n);
    return b;
  };
  return Buffer.concat([int(files.length, 4), ...files.flatMap(([path, data]) => {
    const name = Buffer.from(path);
    return [int(name.length, 2), name, int(data.length, 4), data];
  })]);
}
