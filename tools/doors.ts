import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { filesBelow, ROOT, WORLD } from './content/step.ts';

/* Windows that code or tables name and nobody has registered. */
const NAME = String.raw`(?:UI|玩家信息)_[\p{L}\w]*\p{Script=Han}[\p{L}\w]*`;
const NAMED = new RegExp(`['"](${NAME})['"]|(?:openWindow|openFar|inCity|getWindow|closeWindow|findWindow)\\(['"]([^'"]+)['"]`, 'gu');
const REGISTERED = new RegExp(`(?<!['"\\p{L}\\w/.])(${NAME})(?!['"\\p{L}\\w.])`, 'gu');

const read = (folder: string, ending: RegExp) => filesBelow(folder).filter((file) => ending.test(file)).map((file) => readFileSync(file, 'utf8'));
const code = read(join(ROOT, 'src'), /(?<!\.test|\.d)\.ts$/);
const registered = new Set(code.filter((text) => text.includes('registerWindows(')).flatMap((text) => [...text.matchAll(REGISTERED)].map(([, name]) => name!)));
const named = new Set([...code, ...read(join(WORLD, 'res/config_data'), /\.json$/)].flatMap((text) => [...text.matchAll(NAMED)].map(([, name, opened]) => name ?? opened!)));

const nowhere = [...named].filter((name) => !registered.has(name));
for (const name of nowhere) console.error(`${name} is misspelt or not registered`);
if (!nowhere.length) console.log('doors: all lead somewhere');
process.exitCode = nowhere.length ? 1 : 0;
