export type Cell = number | string | readonly (number | string)[];
/** Columns that a row leaves out get their default: 0, an empty text or an empty list. Rows without an id are numbered from 1. */
export type Row = Readonly<Record<string, Cell>>;
/** Rows of each table. Key: base name of the data file. */
export type Sheets = Record<string, readonly Row[]>;

/** Reads rows from text, one per line, with "|" between the cells. A list of numbers is written as `[1 2 3]`. */
export function grid(columns: string, text: string): Row[] {
  const names = columns.split(' ');
  return text
    .trim()
    .split('\n')
    .map((line) => {
      const cells = line.split('|').map(cell);
      if (cells.length > names.length) throw new Error(`more cells than columns (${columns}): ${line}`);
      return Object.fromEntries(cells.map((value, i) => [names[i], value]).filter(([, value]) => value !== ''));
    });
}

function cell(text: string): Cell {
  const value = text.trim();
  if (value.startsWith('[') && /^\[[-\d. ]*\]$/.test(value)) return value.slice(1, -1).split(' ').filter(Boolean).map(Number);
  return value !== '' && !Number.isNaN(Number(value)) ? Number(value) : value;
}

/** Makes the rows of a table that holds settings, each with a key and a value. */
export const settings = (values: Record<string, Cell>, column = 'Value'): Row[] => Object.entries(values).map(([Key, value]) => ({ Key, [column]: value }));

/** Fills two paired columns with ids and counts: `stack('ItemID ItemCount', gold, 500, crystal, 10)`. */
export function stack(columns: string, ...items: number[]): Row {
  const [ids, counts] = columns.split(' ') as [string, string];
  const broken = items.find((number) => !Number.isInteger(number));
  if (broken !== undefined) throw new Error(`${columns}: ids and counts must be whole numbers, not ${broken}`);
  return { [ids]: items.filter((_, i) => i % 2 === 0), [counts]: items.filter((_, i) => i % 2) };
}

export const range = (from: number, to: number): number[] => Array.from({ length: to - from + 1 }, (_, i) => from + i);

/** Rounds a value to two leading digits, so that players can read it easily. */
export function roundToTwoDigits(value: number): number {
  const step = 10 ** Math.max(0, Math.floor(Math.log10(Math.max(1, value))) - 1);
  return Math.round(value / step) * step;
}
