import { throwOrLog, errorReporting } from '@/platform/error-reporting.ts';

/** A value to look up by: 12 and "12" find the same. */
export type Key = number | string | null | undefined;
export type List = readonly number[];
export type Texts = readonly string[];
/** Rows of an index, shared by every caller: sort a copy. */
export type Rows<R> = readonly R[] | undefined;
/** Row ids by the value of a column. An index over several columns is nested: one level per column. */
type IndexIds = { readonly [value: string]: List | IndexIds };
export type TableGroup<Name extends string = never> = { readonly [K in Name]?: IndexIds };

/** A data file as the content build writes it. */
export interface TableFile {
  Name: string;
  _Datas: Record<string, Record<string, unknown>>;
  _Group?: Record<string, IndexIds>;
}

/**
 * Returns the parsed data file ("item.json") if it is loaded. Never starts a load, and reports a missing file only once.
 * Start-up sets this function; in Node, `readTablesFrom` does.
 */
export const tableSource = { getConfigJson: (_file: string): unknown => undefined };

/** The rows of one data file. Never changes once built. */
export class Table<R = unknown, G = TableGroup> {
  readonly Name: string;
  /** Rows by id text: whole numbers ascending, then the others in file order. */
  readonly _Datas: ReadonlyMap<string, R>;
  readonly _Group: G;
  private rows: readonly R[] | undefined;
  /** Cache of index look-ups. Key: the index's own list of row ids, which is the same object at every look-up. */
  private readonly indexedRows = new Map<object, readonly R[]>();

  constructor(file: TableFile, columns: readonly Column[]) {
    this.Name = file.Name;
    this._Group = (file._Group ?? {}) as G;
    this._Datas = new Map(Object.keys(file._Datas).map((id) => [id, buildRow(file, id, columns) as R]));
  }

  Get(id: Key): R | undefined {
    return id == null ? undefined : this._Datas.get(String(id));
  }

  /** Every row in order, as one shared list: sort a copy. */
  all(): readonly R[] {
    return (this.rows ??= freezeShared([...this._Datas.values()]));
  }

  protected byIndex(index: string, values: readonly Key[]): Rows<R> {
    let ids = getOwnProperty(this._Group, index);
    for (const value of values) ids = value == null ? undefined : getOwnProperty(ids, String(value));
    if (!Array.isArray(ids)) return undefined;
    let rows = this.indexedRows.get(ids);
    if (!rows) {
      rows = freezeShared(ids.map((id) => this.Get(id)).filter((row) => row !== undefined));
      this.indexedRows.set(ids, rows);
    }
    return rows;
  }
}

/** Freezes a shared list during development, so that a caller that sorts it gets an error. */
const freezeShared = <R>(rows: R[]): readonly R[] => (errorReporting.strict ? Object.freeze(rows) : rows);

/** Reads only own properties: values come from outside, and a look-up of "constructor" must find nothing. */
function getOwnProperty(from: unknown, key: string): unknown {
  return from && typeof from === 'object' && Object.hasOwn(from, key) ? (from as Record<string, unknown>)[key] : undefined;
}

type Column = readonly [name: string, empty: number | string | readonly never[]];
const EMPTY_VALUES = { number: 0, text: '', list: Object.freeze([]), texts: Object.freeze([]) } as const;

/** Parses a list of columns such as `Id Name:text Lv2..200:list`. */
function parseColumns(text: string): Column[] {
  return text.split(/\s+/).flatMap((word): Column[] => {
    const [name, kind = 'number'] = word.split(':') as [string, (keyof typeof EMPTY_VALUES)?];
    const range = /^(.*?)(\d+)\.\.(\d+)$/.exec(name);
    if (!range) return [[name, EMPTY_VALUES[kind]]];
    const from = +range[2]!;
    return Array.from({ length: +range[3]! - from + 1 }, (_, i) => [`${range[1]}${from + i}`, EMPTY_VALUES[kind]]);
  });
}

function buildRow(file: TableFile, id: string, columns: readonly Column[]): Record<string, unknown> {
  const row = file._Datas[id]!;
  const made: Record<string, unknown> = {};
  for (const [name, empty] of columns) {
    const value = row[name];
    const fits = typeof value === typeof empty && Array.isArray(value) === Array.isArray(empty);
    if (!fits && value != null) throwOrLog(`${file.Name}, row ${id}: ${name} must be a ${Array.isArray(empty) ? 'list' : typeof empty}, not ${JSON.stringify(value)}`);
    made[name] = fits ? value : empty;
  }
  return made;
}

/** Data files of all declared tables. */
export const tableFiles: string[] = [];
const tableResetters: (() => void)[] = [];
/** Forgets all rows. The next queries build the tables again, from the edition that is current then. */
export const clearTables = (): void => tableResetters.forEach((drop) => drop());

/** Defines a table and returns its getter and its loader. `columns` and `getters` are written as in the generated files. */
export function defineTable<T extends Table<any, any>>(file: string, columns: string, getters = ''): [get: () => T, load: () => void] {
  class Defined extends Table {}
  for (const getter of getters ? getters.split(' ') : []) {
    const index = getter[4]!.toUpperCase() + getter.slice(5);
    Object.defineProperty(Defined.prototype, getter, {
      value(this: Defined, ...values: Key[]) {
        return this.byIndex(index, values);
      },
    });
  }
  let table: T | undefined;
  let empty: T | undefined;
  const load = () => {
    const data = tableSource.getConfigJson(file) as TableFile | undefined;
    if (data) table = new Defined(data, parseColumns(columns)) as T;
  };
  const get = () => {
    if (!table) load();
    // The empty table isn't stored in `table`, so that the first query after the file has loaded builds the real one.
    return table ?? (empty ??= new Defined({ Name: file.slice(0, -5), _Datas: {} }, []) as T);
  };
  tableFiles.push(file);
  tableResetters.push(() => (table = undefined));
  return [get, load];
}
