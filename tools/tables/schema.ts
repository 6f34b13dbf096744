import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

const SCHEMA_FOLDER = join(import.meta.dirname, 'schema');
const COLUMN_KINDS = ['number', 'text', 'list', 'texts'] as const;

export interface Column {
  name: string;
  kind: (typeof COLUMN_KINDS)[number];
}
interface Index {
  getter: string;
  /** Name of the index in the `_Group` of the data file. */
  name: string;
  columns: string[];
}
export interface TableSchema {
  /** The table's name, such as `Item`. The names of its types are made from it: `ItemTable`. */
  name: string;
  /** Data file: "item.json". */
  file: string;
  /** Name of the schema file, without its ending. */
  subject: string;
  /** The first column is the row's id. */
  columns: Column[];
  /** Columns as written in the schema: a range such as `Lv2..200` is one word. */
  words: string[];
  indexes: Index[];
}

/** Reads the descriptions of all tables. */
export function readSchema(): TableSchema[] {
  return readdirSync(SCHEMA_FOLDER)
    .filter((f) => f.endsWith('.txt'))
    .sort()
    .flatMap((f) => parseTables(readFileSync(join(SCHEMA_FOLDER, f), 'utf8'), f.slice(0, -4)));
}

function parseTables(text: string, subject: string): TableSchema[] {
  return text
    .trim()
    .split(/\n\s*\n/)
    .map((block) => {
      const [name, file, ...rest] = block.trim().split(/\s+/) as [string, string, ...string[]];
      const words = rest.filter((w) => !w.startsWith('Get_'));
      const columns = words.flatMap((word) => columnsOf(word, file));
      const getters = rest.filter((w) => w.startsWith('Get_'));
      return { name, file, subject, words, columns, indexes: getters.map((g) => parseIndex(g, columns, file)) };
    });
}

function columnsOf(word: string, file: string): Column[] {
  const [, name, from, to, kind = 'number'] = /^-?(\w+?)(?:(\d+)\.\.(\d+))?(?::(\w+))?$/.exec(word) ?? [];
  if (!name || !COLUMN_KINDS.includes(kind as Column['kind'])) throw new Error(`${file}: can't read the column "${word}"; tools/tables/schema/README.md says how to write columns`);
  const column = (n: string): Column => ({ name: n, kind: kind as Column['kind'] });
  if (!to) return [column(name)];
  return Array.from({ length: +to - +from! + 1 }, (_, i) => column(`${name}${+from! + i}`));
}

function parseIndex(getter: string, columns: Column[], file: string): Index {
  const rest = getter.slice(4);
  const found = splitColumnNames(rest, columns.filter((c) => c.kind === 'number' || c.kind === 'text').map((c) => c.name));
  if (!found) throw new Error(`${file}: the name of the getter ${getter} must be "Get_" and names of columns, joined by "_"`);
  return { getter, name: rest[0]!.toUpperCase() + rest.slice(1), columns: found };
}

/** Splits a text into column names joined by "_". The names may contain "_" too, so all possibilities are tried. */
function splitColumnNames(text: string, names: string[]): string[] | null {
  for (const name of names) {
    const head = text.slice(0, name.length);
    if (head !== name && head !== name[0]!.toLowerCase() + name.slice(1)) continue;
    if (text.length === name.length) return [name];
    const rest = text[name.length] === '_' ? splitColumnNames(text.slice(name.length + 1), names) : null;
    if (rest) return [name, ...rest];
  }
  return null;
}
