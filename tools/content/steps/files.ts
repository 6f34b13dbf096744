/*
 * Checks the finished world against the tables, and writes nothing itself. The tables are read
 * back from the built JSON files, and each fault is reported as a problem instead of stopping the
 * step.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { checkFiles } from '../check/files.ts';
import { type Output, ROOT, listWorldFiles, WORLD_FOLDER } from '../step.ts';
import type { TableFile } from '../tables/file.ts';

const MAP_SOURCE = 'content/ui/comm/scenes/地图.xml';
const TABLE_FILE_PATTERN = /^res\/config_data\/(\w+)\.json$/;

/** Runs after everything else is built, and checks that the files named in the tables exist. */
export function run(out: Output): void {
  const world = listWorldFiles(), tables = new Map<string, TableFile>();
  for (const path of world) {
    const [, name] = TABLE_FILE_PATTERN.exec(path) ?? [];
    if (name) tables.set(name, JSON.parse(readFileSync(join(WORLD_FOLDER, path), 'utf8')) as TableFile);
  }
  for (const [source, fault] of checkFiles(tables, world)) out.reportProblem(source, fault);
  const signs = readFileSync(join(ROOT, MAP_SOURCE), 'utf8');
  // The quotes are part of the search, so that btn_12 doesn't pass for btn_1. Without a mainMap
  // table this throws.
  for (const { MapId, MapName } of Object.values(tables.get('mainMap')!._Datas)) if (!signs.includes(`"btn_${MapId}"`)) out.reportProblem(MAP_SOURCE, `the map has no button btn_${MapId} for ${MapName}; content/pictures/world.ts paints the ground around it`);
}
