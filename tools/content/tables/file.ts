/*
 * Turns the rows of a table source into the object that the client loads. Rows are first completed
 * to full records, then sorted by id, and from that one sorted list come both the records by id
 * and the nested indexes. Faults go to `report` and stop nothing, so a value that doesn't fit
 * still ends up in the result.
 */
import type { Cell, Row } from '../../../content/tables/source.ts';
import type { Column, TableSchema } from '../../tables/schema.ts';

type IdIndex = number[] | { [value: string]: IdIndex };
export interface TableFile {
  Name: string;
  _Datas: Record<string, Record<string, Cell>>;
  _Group: Record<string, IdIndex>;
}

const DEFAULT_CELLS = { number: 0, text: '', list: [], texts: [] } as const;

/** Makes the data file of a table, in the format that the client reads. Reports cells that don't fit the table's columns. */
export function createTableFile({ file, columns, indexes }: TableSchema, rows: readonly Row[], report: (fault: string) => void): TableFile {
  const idColumn = columns[0]!.name;
  const known = new Set(columns.map((c) => c.name));
  const unknown = new Set(rows.flatMap(Object.keys).filter((name) => !known.has(name)));
  if (unknown.size) report(`unknown columns: ${[...unknown].join(', ')}; tools/tables/schema lists the columns of each table`);
  const full = rows.map((row, i) => {
    // A row without an id gets its position in the source, counted from 1: the third row gets 3.
    // This happens before sorting, so the position is that of the source.
    const cell = (c: Column) => convertCell(row[c.name] ?? (c.name === idColumn ? i + 1 : DEFAULT_CELLS[c.kind]), c, (fault) => report(`row ${i + 1}: ${fault}`));
    return Object.fromEntries(columns.map((c) => [c.name, cell(c)]));
  });
  // Sorting first makes the id lists in `_Group` ascend, because `index` keeps the order of the
  // rows it gets.
  full.sort((a, b) => Number(a[idColumn]) - Number(b[idColumn]));
  const datas: TableFile['_Datas'] = {};
  for (const row of full) {
    const id = String(row[idColumn]);
    if (datas[id]) report(`two rows have the id ${id}`);
    // With a repeated id, the row that stands later in the source wins, since the sort is stable.
    datas[id] = row;
  }
  const group = Object.fromEntries(indexes.map(({ name, columns: by }) => [name, index(full, idColumn, by)]));
  return { Name: file.slice(0, -'.json'.length), _Datas: datas, _Group: group };
}

function convertCell(value: Cell, { name, kind }: Column, report: (fault: string) => void): Cell {
  // Numbers are accepted in text columns: 5 becomes "5".
  if (kind === 'text' && typeof value === 'number') return String(value);
  if (kind === 'texts' && Array.isArray(value)) return value.map(String);
  const fits = kind === 'list' ? Array.isArray(value) && value.every(Number.isFinite) : kind === 'number' ? Number.isFinite(value) : typeof value === 'string';
  if (!fits) report(`${name} should be a ${kind}, not ${JSON.stringify(value)}`);
  return value;
}

/** Maps each value of the column to the ids of its rows. Further columns add one nested map each. */
function index(rows: Record<string, Cell>[], idColumn: string, [column, ...more]: string[]): IdIndex {
  const byValue = new Map<string, Record<string, Cell>[]>();
  for (const row of rows) {
    const value = String(row[column!]);
    const found = byValue.get(value);
    if (found) found.push(row);
    else byValue.set(value, [row]);
  }
  // With the columns a and b, a row with a=1, b=2 and id 7 gives { "1": { "2": [7] } }. The last
  // column holds the id lists.
  return Object.fromEntries([...byValue].map(([value, found]) => [value, more.length ? index(found, idColumn, more) : found.map((r) => Number(r[idColumn]))]));
}
