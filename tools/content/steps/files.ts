import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { checkFiles } from '../check/files.ts';
import { type Output, ROOT, worldFiles, WORLD } from '../step.ts';
import type { TableFile } from '../tables/file.ts';

const MAP = 'content/ui/comm/scenes/地图.xml';
const TABLE = /^res\/config_data\/(\w+)\.json$/;

/** Runs after everything else is built, and checks that the files named in the tables exist. */
export function run(out: Output): void {
  const world = worldFiles(), tables = new Map<string, TableFile>();
  for (const path of world) {
    const [, name] = TABLE.exec(path) ?? [];
    if (name) tables.set(name, JSON.parse(readFileSync(join(WORLD, path), 'utf8')) as TableFile);
  }
  for (const [source, fault] of checkFiles(tables, world)) out.problem(source, fault);
  const signs = readFileSync(join(ROOT, MAP), 'utf8');
  for (const { MapId, MapName } of Object.values(tables.get('mainMap')!._Datas)) if (!signs.includes(`"btn_${MapId}"`)) out.problem(MAP, `${MapName} has no sign btn_${MapId}; the ground around it is painted in content/pictures/world.ts`);
}
