/*
 * Compares the window names found in the source and the data tables with the windows that are
 * registered. Names with no window behind them must be exactly those in the list, so both a
 * misspelt name and an outdated entry fail.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { findWindow } from '@/ui/index.ts';
import { initLogin } from './features.ts';
import { initGame } from './game.ts';
import { wire } from './wiring.ts';

const ROOT = join(import.meta.dirname, '../..');
const DOORS = 'src/ui/doors.txt';
/** A window's name looks like this, or stands where one is opened. */
const NAMED = /['"]((?:UI|玩家信息)_[\p{L}\w]*\p{Script=Han}[\p{L}\w]*)['"]|(?:openWindow|openFar|inCity|getWindow|closeWindow|findWindow)\(['"]([^'"]+)['"]/gu;

function textsIn(folder: string, ending: RegExp): string[] {
  const files = readdirSync(join(ROOT, folder), { recursive: true, encoding: 'utf8' });
  return files.filter((file) => ending.test(file)).map((file) => readFileSync(join(ROOT, folder, file), 'utf8'));
}

test('every window that code or tables name is registered, or listed as yet to come', () => {
  // Windows are registered while the features start, so this has to come before names are looked
  // up.
  wire({ StartGame: () => {}, gameReady: async () => {} });
  initLogin();
  initGame();
  const code = textsIn('src', /(?<!\.test|\.d)\.ts$/);
  // `getWindow('UI_主城_主界面')` fills the second group, since the match starts at the call; a bare
  // `'UI_等待菊花'` fills the first. The set keeps each name once.
  const named = new Set([...code, ...textsIn('build/world/res/config_data', /\.json$/)].flatMap((text) => [...text.matchAll(NAMED)].map(([, name, opened]) => name ?? opened!)));
  const nothingBehind = [...named].filter((name) => !findWindow(name));
  const listed = readFileSync(join(ROOT, DOORS), 'utf8').split('\n').filter((line) => line && !line.startsWith('#')).map((line) => line.split(' ')[0]!);

  expect(nothingBehind.filter((name) => !listed.includes(name)), 'misspelt, or not registered').toEqual([]);
  expect(listed.filter((name) => !nothingBehind.includes(name)), `there by now, or named no more: take it off ${DOORS}`).toEqual([]);
});
