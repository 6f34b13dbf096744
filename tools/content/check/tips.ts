/*
 * Searches the client's sources for calls that look up a key in a table, and reports keys that the
 * table lacks. `KEY_LOOKUP_CALLS` pairs each call with its table and column. Only keys written out
 * as plain text are checked; one with a variable in it doesn't match.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { filesBelow, relativePath, ROOT } from '../step.ts';
import type { TableFile } from '../tables/file.ts';

/** Calls whose first argument is a key, and the table column that must hold it. */
const KEY_LOOKUP_CALLS = [
  { call: /\b(?:getClientTip|clientFormat)\(\s*(['"`])([^'"`$]+)\1/g, table: 'ClientTip', column: 'Key' },
  { call: /\bopenExplain\(\s*(['"`])([^'"`$]+)\1/g, table: 'explain', column: 'Des' },
  { call: /\b(?:checkFunctionIsOpen)\(\s*(['"`])([^'"`$]+)\1/g, table: 'btnlimit', column: 'BtnName' },
  { call: /\b(?:getVipPrivilege|getPlayerVipPrivilege|getPrivilegeData)\(\s*(['"`])([^'"`$]+)\1/g, table: 'vipprivilege', column: 'KEY' },
  { call: /\bgetGlobalConfigNum(?:Arr)?\(\s*(['"`])([^'"`$]+)\1/g, table: 'global', column: 'Key' },
];

/** Keys that the client's code asks for and the tables lack. */
export function checkTips(files: Map<string, TableFile>): string[] {
  // Has the same order as `KEY_LOOKUP_CALLS`, since the index `i` below joins the two. An absent
  // table gives an empty set, so all keys asked of it are reported.
  const known = KEY_LOOKUP_CALLS.map(({ table, column }) => new Set(Object.values(files.get(table)?._Datas ?? {}).map((row) => row[column])));
  const sources = filesBelow(join(ROOT, 'src')).filter((f) => f.endsWith('.ts') && !f.endsWith('.test.ts'));
  return sources.flatMap((file) => {
    const text = readFileSync(file, 'utf8');
    // Group 1 is the opening quote, which must also close the text; group 2 is the key.
    return KEY_LOOKUP_CALLS.flatMap(({ call, table }, i) =>
      [...text.matchAll(call)].filter((m) => !known[i]!.has(m[2])).map((m) => `${relativePath(ROOT, file)} asks for "${m[2]}", which ${table} lacks`),
    );
  });
}
