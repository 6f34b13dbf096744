import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { tables } from '@/framework/higher-layers.ts';
import { tableSource } from './table.ts';
import * as configTables from './tables/index.ts';

/** Lets Node read the tables from a folder of data files (the world server, tools, tests). The page never imports this. */
export function readTablesFrom(folder: string): void {
  // The framework's own look-ups need the tables too: without them `getPvpSectionByValue` would find no league section.
  Object.assign(tables, configTables);
  tableSource.getConfigJson = (file) => {
    const path = join(folder, file);
    return existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')) : undefined;
  };
}
