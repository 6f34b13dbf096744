/*
 * Compares two sets of names taken from the text by regular expressions: those used in source
 * files and JSON tables, and those in files that call a register function. Each used name without
 * a registration is printed with a file, and the exit code becomes 1.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { filesBelow, pathFrom, ROOT, WORLD } from './content/step.ts';

/* Finds windows and red points that code or tables name, but that aren't registered. */
const NAME = String.raw`(?:UI|玩家信息)_[\p{L}\w]*\p{Script=Han}[\p{L}\w]*`, DOT = String.raw`RedPointConst\.\w+`;
const NAMED = new RegExp(`['"](${NAME})['"]|(?:openWindow|openFar|inCity|getWindow|closeWindow|findWindow)\\(['"]([^'"]+)['"]|\\b(${DOT})`, 'gu');
const REGISTERED = new RegExp(`(?<!['"\\p{L}\\w/.])(${NAME})(?!['"\\p{L}\\w.])|\\[(${DOT})\\][:(]`, 'gu');

const read = (folder: string, ending: RegExp) => filesBelow(folder).filter((file) => ending.test(file)).map((file) => ({ file: pathFrom(ROOT, file), text: readFileSync(file, 'utf8') }));
/**
 * Each alternative of the patterns fills a different group, so the first non-empty one is the
 * name.
 */
const names = (files: ReturnType<typeof read>, form: RegExp) => files.flatMap(({ file, text }) => [...text.matchAll(form)].map((found) => [found.slice(1).find(Boolean)!, file] as const));
const code = read(join(ROOT, 'src'), /(?<!\.test|\.d)\.ts$/);
const registered = new Map(names(code.filter(({ text }) => /register(Windows|RedPoints)\(/.test(text)), REGISTERED));

/**
 * The map reports each name once, with the last file that has it. Code comes after the tables, so
 * a source file wins.
 */
const nowhere = [...new Map(names([...read(join(WORLD, 'res/config_data'), /\.json$/), ...code], NAMED))].filter(([name]) => !registered.has(name));
for (const [name, file] of nowhere) console.error(`${file}: ${name} is misspelt or not registered`);
if (!nowhere.length) console.log('doors: all lead somewhere');
process.exitCode = nowhere.length ? 1 : 0;
