import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { filesBelow, ROOT, WORLD } from './content/step.ts';

/*
 * Windows that code or tables name and nobody has registered: a misspelt name, or a door with nothing behind it yet. The
 * latter stand in a list.
 */
const LIST = 'src/ui/doors.txt';
const NAME = String.raw`(?:UI|玩家信息)_[\p{L}\w]*\p{Script=Han}[\p{L}\w]*`;
const NAMED = new RegExp(`['"](${NAME})['"]|(?:openWindow|openFar|inCity|getWindow|closeWindow|findWindow)\\(['"]([^'"]+)['"]`, 'gu');
const REGISTERED = new RegExp(`(?<!['"\\p{L}\\w/.])(${NAME})(?!['"\\p{L}\\w.])`, 'gu');

const read = (folder: string, ending: RegExp) => filesBelow(folder).filter((file) => ending.test(file)).map((file) => readFileSync(file, 'utf8'));
const code = read(join(ROOT, 'src'), /(?<!\.test|\.d)\.ts$/);
const registered = new Set(code.filter((text) => text.includes('registerWindows(')).flatMap((text) => [...text.matchAll(REGISTERED)].map(([, name]) => name!)));
const named = new Set([...code, ...read(join(WORLD, 'res/config_data'), /\.json$/)].flatMap((text) => [...text.matchAll(NAMED)].map(([, name, opened]) => name ?? opened!)));
const listed = readFileSync(join(ROOT, LIST), 'utf8').split('\n').filter((line) => line && !line.startsWith('#')).map((line) => line.split(' ')[0]!);

const nowhere = [...named].filter((name) => !registered.has(name));
const faults = [
  ...nowhere.filter((name) => !listed.includes(name)).map((name) => `${name} is misspelt or not registered; if its feature is still to come, add a line to ${LIST}`),
  ...listed.filter((name) => !nowhere.includes(name)).map((name) => `${name} is there by now, or named no more: take its line off ${LIST}`),
];
for (const fault of faults) console.error(fault);
if (!faults.length) console.log(`doors: ${nowhere.length} with nothing behind them yet: ${nowhere.join(', ')}`);
process.exitCode = faults.length ? 1 : 0;
