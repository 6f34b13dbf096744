/*
 * Checks how `defineTable` builds rows, indexes and empty tables from a data file. `files` plays
 * the role of the loaded files: a test swaps it to make the file appear or vanish between two
 * queries.
 */
import { beforeEach, expect, test } from 'vitest';
import { defineTable, tableSource, type Key, type Rows, type Table, type TableFile } from './table.ts';

type Row = Readonly<{ Id: number; Kind: string; Sub: string; Cost: readonly number[]; Lv2: number }>;
interface Sample extends Table<Row> {
  Get_kind(kind: Key): Rows<Row>;
  Get_kind_sub(kind: Key, sub: Key): Rows<Row>;
}
/**
 * Every call defines a new table with a cache of its own, so no test sees rows built by another.
 * `Lv2..3` stands for two columns.
 */
const createSampleTable = () => defineTable<Sample>('sample.json', 'Id Kind:text Sub:text Cost:list\n  Lv2..3', 'Get_kind Get_kind_sub')[0];

/**
 * `Extra` isn't a declared column and must not reach the built row.
 */
const row = (Id: number, Kind: string, Sub: string) => ({ Id, Kind, Sub, Cost: [1], Extra: 9 });
/**
 * Id 99 is in the index but has no row, so look-ups must skip it.
 */
const file: TableFile = {
  Name: 'sample',
  _Datas: { '-20': row(-20, 'a', 'b_c'), '12': row(12, 'a_b', 'c'), '3': row(3, 'a', 'b') },
  _Group: { Kind: { a: [-20, 3, 99], a_b: [12] }, Kind_sub: { a: { b: [3], b_c: [-20] }, a_b: { c: [12] } } },
};
let files: Record<string, unknown>;
beforeEach(() => {
  files = { 'sample.json': file };
  tableSource.getConfigJson = (name) => files[name];
});

test('rows are found by number and by text, in id order, with empty values for missing columns', () => {
  const table = createSampleTable()();
  expect(table.Get(12)).toBe(table.Get('12'));
  expect(table.Get(12)).toEqual({ Id: 12, Kind: 'a_b', Sub: 'c', Cost: [1], Lv2: 0, Lv3: 0 });
  // JavaScript lists whole-number keys in ascending order before other keys, and '-20' counts as
  // other.
  expect([...table._Datas.keys()]).toEqual(['3', '12', '-20']);
});

test('an index gives one shared list for the same values and nothing for values that no row has', () => {
  const table = createSampleTable()();
  expect(table.Get_kind('a')!.map((r) => r.Id)).toEqual([-20, 3]);
  expect(table.Get_kind('a')).toBe(table.Get_kind('a'));
  // Joined with `_`, both pairs would read a_b_c; the nested index keeps them apart.
  expect(table.Get_kind_sub('a', 'b_c')![0]!.Id).toBe(-20);
  expect(table.Get_kind_sub('a_b', 'c')![0]!.Id).toBe(12);
  for (const outside of ['x', 'constructor', '__proto__', 'toString', null, undefined]) {
    expect(table.Get(outside)).toBeUndefined();
    expect(table.Get_kind(outside)).toBeUndefined();
    expect(table.Get_kind_sub('a', outside)).toBeUndefined();
  }
});

test('a table read before its file is loaded is empty, and has its rows once the file is loaded', () => {
  const get = createSampleTable();
  files = {};
  expect(get()._Datas.size).toBe(0);
  expect(get().Get_kind('a')).toBeUndefined();
  files = { 'sample.json': file };
  expect(get()._Datas.size).toBe(3);
  files = {};
  // Once built, the table no longer depends on its file.
  expect(get()._Datas.size).toBe(3);
});
