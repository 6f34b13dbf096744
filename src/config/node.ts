import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { tableSource } from './table.ts';

/** Lets Node read the tables from a folder of data files (the world server, tools, tests). The page never imports this. */
export function readTablesFrom(folder: string): void {
  tableSource.getConfigJson = (file) => {
    const path = join(folder, file);
    return existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')) : undefined;
  };
}
