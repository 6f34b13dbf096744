import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathCatalogue } from '../../../src/framework/paths/index.ts';
import { filesBelow, isMainModule, relativePath, ROOT, listWorldFiles } from '../step.ts';

const pathByKey: Record<string, string> = pathCatalogue;
const CATALOGUE_FILE = 'src/framework/url-const.ts';
const KEY = /\b(?:UrlConst|paths|templates)\.([\p{L}\w]+)/gu;
/** A whole path with its ending, written in code. */
const PATH_PATTERN = /['"`]((?:res|scene)\/[^'"`$\s]+\.\w+)['"`]/gu;
/** A getter of the catalogue, on one line. Its path counts only where the getter is called. */
const GETTER_PATTERN = /^ {2}(get\w+): .*?\bpaths\.([\p{L}\w]+).*$/gmu;
const PACKAGE_PATTERN = /\bresName = '(\w+)'/g;
/** Lists of data tables that windows and scenes load. */
const TABLE_LIST_PATTERN = /\b(?:configRes|TABLE_NAMES) = \[([^\]]*)\]|\.addTables\(([^)]*)\)/g;

/** Paths that the client's code names but the world lacks, one line each. A template needs one file that fits it. */
export function checkPaths(world = listWorldFiles()): string[] {
  const missing: string[] = [];
  const reportedPaths = new Set<string>();
  const checkPath = (file: string, path: string) => {
    if (!path || reportedPaths.has(path) || isInWorld(world, path)) return;
    reportedPaths.add(path);
    missing.push(`${relativePath(ROOT, file)}: ${path} is not in the world`);
  };
  const getters = new Map([...readFileSync(join(ROOT, CATALOGUE_FILE), 'utf8').matchAll(GETTER_PATTERN)].map(([, getter, key]) => [getter!, key!]));
  for (const file of filesBelow(join(ROOT, 'src'))) {
    if (!file.endsWith('.ts') || file.endsWith('.test.ts') || file.includes('/framework/paths/') || file.includes('/gen/')) continue;
    let code = readFileSync(file, 'utf8');
    if (file.endsWith(CATALOGUE_FILE)) code = code.replace(GETTER_PATTERN, '');
    for (const [, name] of code.matchAll(KEY)) {
      const key = getters.get(name!) ?? name!;
      if (Object.hasOwn(pathByKey, key)) checkPath(file, pathByKey[key]!);
    }
    for (const [, path] of code.matchAll(PATH_PATTERN)) checkPath(file, path!);
    for (const [, name] of code.matchAll(PACKAGE_PATTERN)) checkPath(file, `res/uipk/${name}.txt`);
    for (const [, list, more = list] of code.matchAll(TABLE_LIST_PATTERN)) for (const [, name] of more!.matchAll(/'(\w+)'/g)) checkPath(file, `res/config_data/${name}.json`);
  }
  return missing;
}

function isInWorld(world: ReadonlySet<string>, path: string): boolean {
  if (world.has(path)) return true;
  const places = path.replace('comm/id.png', 'comm/{id}.png').split(/\{\w+\}/);
  if (places.length === 1) return false;
  const form = new RegExp(`^${places.map((p) => p.replace(/[.*+?^$()[\]\\|]/g, '\\$&')).join('[^/]+')}`);
  for (const file of world) if (form.test(file)) return true;
  return false;
}

if (isMainModule(import.meta)) {
  const missing = checkPaths();
  for (const line of missing) console.error(line);
  process.exitCode = missing.length ? 1 : 0;
}
