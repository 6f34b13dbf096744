import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { filesBelow, relativePath, ROOT, WORLD_FOLDER } from './content/step.ts';

/* Finds windows and red points that the code or the tables name, but that aren't registered. */
const WINDOW_PATTERN = String.raw`(?:UI|玩家信息)_[\p{L}\w]*\p{Script=Han}[\p{L}\w]*`, RED_POINT_PATTERN = String.raw`RedPointConst\.\w+`;
const USE_PATTERN = new RegExp(`['"](${WINDOW_PATTERN})['"]|(?:openWindow|openWindowInQueue|openInCity|getWindow|closeWindow|findWindow)\\(['"]([^'"]+)['"]|\\b(${RED_POINT_PATTERN})`, 'gu');
const REGISTRATION_PATTERN = new RegExp(`(?<!['"\\p{L}\\w/.])(${WINDOW_PATTERN})(?!['"\\p{L}\\w.])|\\[(${RED_POINT_PATTERN})\\][:(]`, 'gu');

const read = (folder: string, ending: RegExp) => filesBelow(folder).filter((file) => ending.test(file)).map((file) => ({ file: relativePath(ROOT, file), text: readFileSync(file, 'utf8') }));
const findNames = (files: ReturnType<typeof read>, form: RegExp) => files.flatMap(({ file, text }) => [...text.matchAll(form)].map((found) => [found.slice(1).find(Boolean)!, file] as const));
const code = read(join(ROOT, 'src'), /(?<!\.test|\.d)\.ts$/);
const registeredNames = new Map(findNames(code.filter(({ text }) => /register(Windows|RedPoints)\(/.test(text)), REGISTRATION_PATTERN));

const unregisteredNames = [...new Map(findNames([...read(join(WORLD_FOLDER, 'res/config_data'), /\.json$/), ...code], USE_PATTERN))].filter(([name]) => !registeredNames.has(name));
for (const [name, file] of unregisteredNames) console.error(`${file}: ${name} is misspelt or not registered (registerWindows, registerRedPoints)`);
if (!unregisteredNames.length) console.log('registrations: all named windows and red points are registered');
process.exitCode = unregisteredNames.length ? 1 : 0;
