import { tableSource } from '../../src/config/table.ts';
import type { Row } from '../../content/tables/source.ts';
import { createTableFile } from '../content/tables/file.ts';
import { readSchema } from './schema.ts';

/** Gives a test the rows of the tables that it needs. Key: name of the table. A table that was read before keeps its rows. */
export function useTables(rows: Record<string, readonly Row[]>): void {
  const schema = new Map(readSchema().map((table) => [table.file, table]));
  for (const name of Object.keys(rows)) if (!schema.has(`${name}.json`)) throw new Error(`There is no table ${name}. The files in tools/tables/schema/ list all tables.`);
  tableSource.getConfigJson = (file) => {
    const made = rows[file.slice(0, -'.json'.length)];
    const fault = (text: string) => {
      throw new Error(`${file}: ${text}`);
    };
    return made && createTableFile(schema.get(file)!, made, fault);
  };
}
