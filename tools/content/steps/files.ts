import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { checkFiles } from '../check/files.ts';
import { type Output, worldFiles, WORLD } from '../step.ts';
import type { TableFile } from '../tables/file.ts';

const TABLE = /^res\/config_data\/(\w+)\.json$/;

/** When everything has been drawn and composed: what the tables name must be there. */
export function run(out: Output): void {
  const world = worldFiles(), tables = new Map<string, TableFile>();
  for (const path of world) {
    const [, name] = TABLE.exec(path) ?? [];
    if (name) tables.set(name, JSON.parse(readFileSync(join(WORLD, path), 'utf8')) as TableFile);
  }
  for (const fault of checkFiles(tables, world)) out.problem('content/tables', fault);
}
