/*
 * Feeds short snippets to `findMissingNames` with the real packages and expects exactly one
 * message each, so the other names checked in a snippet, such as the controller `empty`, must
 * exist.
 */
import { expect, it } from 'vitest';
import { findMissingNames, readPackages } from './names.ts';

it.each([
  ["setPage(this, 'shinny', 1)", 'no controller shinny'],
  ["setPage(child(row, 'icon'), 'empty', 'falsch')", 'no page falsch'],
  ["setChildText(list.getChildAt(i), 'txt_powr', power)", 'no child txt_powr'],
  ["this.getChild<UILabel>('frme')!.title", 'no child frme'],
  ["icon.url = 'ui://通用/nothing'", 'nothing at ui://通用/nothing'],
])("reports the name that doesn't exist in: %s", (code, line) => {
  expect(findMissingNames(code, readPackages())).toEqual([line]);
});
