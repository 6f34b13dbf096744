/*
 * Compares names as they stand in the sources' text, without running it. The code below src is
 * read once and searched for names in use, together with the config tables, and for registered
 * names. Exports of the server's modules are then checked against hooks and imports. Findings
 * gather in `problems`, which decides the exit code.
 */
import { readFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { filesBelow, relativePath, ROOT, WORLD_FOLDER } from './content/step.ts';

/* Finds windows and red points that the code or the tables name, but that aren't registered, and hooks of the server's modules that the server doesn't know. */
const WINDOW_PATTERN = String.raw`(?:UI|玩家信息)_[\p{L}\w]*\p{Script=Han}[\p{L}\w]*`, RED_POINT_PATTERN = String.raw`RedPointConst\.\w+`;
const USE_PATTERN = new RegExp(`['"](${WINDOW_PATTERN})['"]|(?:openWindow|openWindowInQueue|openInCity|getWindow|closeWindow|findWindow(?:Class)?)\\(['"]([^'"]+)['"]|\\b(${RED_POINT_PATTERN})`, 'gu');
/**
 * A window counts as registered where its name stands bare, as an object's key does; in quotes it
 * is a use. A red point needs `[RedPointConst.X]:` or `[RedPointConst.X](`.
 */
const REGISTRATION_PATTERN = new RegExp(`(?<!['"\\p{L}\\w/.])(${WINDOW_PATTERN})(?!['"\\p{L}\\w.])|\\[(${RED_POINT_PATTERN})\\][:(]`, 'gu');

const read = (folder: string, ending: RegExp) => filesBelow(folder).filter((file) => ending.test(file)).map((file) => ({ file: relativePath(ROOT, file), text: readFileSync(file, 'utf8') }));
/**
 * A match fills one group of its pattern, so the first non-empty group is the name.
 */
const findNames = (files: ReturnType<typeof read>, form: RegExp) => files.flatMap(({ file, text }) => [...text.matchAll(form)].map((found) => [found.slice(1).find(Boolean)!, file] as const));
const code = read(join(ROOT, 'src'), /(?<!\.test|\.d)\.ts$/);
const registeredNames = new Map(findNames(code.filter(({ text }) => /register(Windows|RedPoints)\(/.test(text)), REGISTRATION_PATTERN));

/**
 * The Map keeps one entry per name, with the last file found. Code comes after the tables, so a
 * name in both is reported with its source file.
 */
const problems = [...new Map(findNames([...read(join(WORLD_FOLDER, 'res/config_data'), /\.json$/), ...code], USE_PATTERN))].filter(([name]) => !registeredNames.has(name))
  .map(([name, file]) => `${file}: ${name} is misspelt or not registered (registerWindows, registerRedPoints)`);

// The server finds its modules at run time, so the compiler can't know which exports it calls.
const serverCode = read(join(ROOT, 'server'), /\.ts$/);
const hooks = [...serverCode.find(({ file }) => file === 'server/module.ts')!.text.split('export interface Module ')[1]!.matchAll(/^  (\w+)\?/gm)].map(([, name]) => name);
for (const [name, file] of findNames(serverCode.filter(({ file }) => /^server\/modules\/.*(?<!\.test)\.ts$/.test(file)), /^export (?:async )?(?:const|function) (\w+)|(?<=^export \{.*) as (\w+)/gm)) {
  // Compares the base name of the imported file, not its folder, and accepts named imports only.
  const importPattern = new RegExp(`import (?:type )?\\{[^}]*\\b${name}\\b[^}]*\\} from '[^']*/${basename(file)}'`);
  const isImported = serverCode.some(({ text }) => importPattern.test(text));
  if (!hooks.includes(name) && !isImported) problems.push(`${file}: nothing uses the export ${name}. The hooks that the server calls are listed in server/module.ts`);
}

for (const problem of problems) console.error(problem);
if (!problems.length) console.log('registrations: all named windows, red points and hooks are registered');
process.exitCode = problems.length ? 1 : 0;
