import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathCatalogue } from '../../../src/framework/paths/index.ts';
import { filesBelow, isStarted, pathFrom, ROOT, worldFiles } from '../step.ts';

const catalogue: Record<string, string> = pathCatalogue;
const CATALOGUE = 'src/framework/url-const.ts';
const KEY = /\b(?:UrlConst|paths|templates)\.([\p{L}\w]+)/gu;
/** A whole path with its ending, written in code. */
const LITERAL = /['"`]((?:res|scene)\/[^'"`$\s]+\.\w+)['"`]/gu;
/** A getter of the catalogue, on one line. Its path counts only where the getter is called. */
const GETTER = /^ {2}(get\w+): .*?\bpaths\.([\p{L}\w]+).*$/gmu;
const PACKAGE = /\bresName = '(\w+)'/g;
/** Lists of data tables that windows and scenes load. */
const TABLES = /\b(?:configRes|TABLES) = \[([^\]]*)\]|\.addTables\(([^)]*)\)/g;

/** Paths that the client's code names but the world lacks, one line each. A template needs one file that fits it. */
export function checkPaths(world = worldFiles()): string[] {
  const missing: string[] = [];
  const told = new Set<string>();
  const need = (file: string, path: string) => {
    if (!path || told.has(path) || exists(world, path)) return;
    told.add(path);
    missing.push(`${pathFrom(ROOT, file)}: ${path} is not in the world`);
  };
  const getters = new Map([...readFileSync(join(ROOT, CATALOGUE), 'utf8').matchAll(GETTER)].map(([, getter, key]) => [getter!, key!]));
  for (const file of filesBelow(join(ROOT, 'src'))) {
    if (!file.endsWith('.ts') || file.endsWith('.test.ts') || file.includes('/framework/paths/') || file.includes('/gen/')) continue;
    let code = readFileSync(file, 'utf8');
    if (file.endsWith(CATALOGUE)) code = code.replace(GETTER, '');
    for (const [, name] of code.matchAll(KEY)) {
      const key = getters.get(name!) ?? name!;
      if (Object.hasOwn(catalogue, key)) need(file, catalogue[key]!);
    }
    for (const [, path] of code.matchAll(LITERAL)) need(file, path!);
    for (const [, name] of code.matchAll(PACKAGE)) need(file, `res/uipk/${name}.txt`);
    for (const [, list, more = list] of code.matchAll(TABLES)) for (const [, name] of more!.matchAll(/'(\w+)'/g)) need(file, `res/config_data/${name}.json`);
  }
  return missing;
}

function exists(world: ReadonlySet<string>, path: string): boolean {
  if (world.has(path)) return true;
  const places = path.replace('comm/id.png', 'comm/{id}.png').split(/\{\w+\}/);
  if (places.length === 1) return false;
  const form = new RegExp(`^${places.map((p) => p.replace(/[.*+?^$()[\]\\|]/g, '\\$&')).join('[^/]+')}`);
  for (const file of world) if (form.test(file)) return true;
  return false;
}

if (isStarted(import.meta)) {
  const missing = checkPaths();
  for (const line of missing) console.error(line);
  process.exitCode = missing.length ? 1 : 0;
}
