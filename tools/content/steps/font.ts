import { readFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import subsetFont from 'subset-font';
import { fontParts, TITLE_FONT_URL } from '../../../src/framework/paths/font.ts';
import { filesBelow, ROOT, type Output } from '../step.ts';
import { FONT_FILE, TITLE_FONT_FILE } from '../ui/text.ts';
import { hashedNamePattern } from './manifest.ts';

const textExtensions = new Set(['.ts', '.xml', '.json', '.txt', '.html']);
/** Sources of the texts that players can read until they are logged in. */
const START_SOURCES = ['content/ui/loading', 'content/ui/login', 'src/login', 'src/startup', 'src/ui/loading', 'server/login.ts'];
const GAME_SOURCES = ['content', 'src', 'server', 'proto', 'build/world/res/config_data'];

/** What `index.html` shows before anything has loaded. */
const GAME_TITLE = '佩洛林';

/**
 * Writes the game's font in parts, each without the characters of the parts before it: those of start and login, those
 * of all sources and tables, and common ones that players write. Rarer characters are shown in the system's font.
 */
export async function run(out: Output): Promise<void> {
  const font = readFileSync(FONT_FILE);
  const letters = { start: lettersOf(START_SOURCES), game: lettersOf(GAME_SOURCES), written: getCommonLetters() };
  const writtenLetters = new Set<string>();
  for (const [name, path] of Object.entries(fontParts)) {
    const text = [...new Set(letters[name as keyof typeof letters])].filter((c) => !writtenLetters.has(c)).sort().join('');
    for (const c of text) writtenLetters.add(c);
    // Features that join or replace letters are left out, because the game draws each letter by itself.
    await out.writeCached(path, text, () => subsetFont(font, text, { targetFormat: 'woff2', noHinting: true, keepFeatures: [] }));
  }
  await out.writeCached('res/font/title.woff2', GAME_TITLE, () => subsetFont(readFileSync(TITLE_FONT_FILE), GAME_TITLE, { targetFormat: 'woff2', noHinting: true, keepFeatures: [] }));
  const titles = getTitleLetters();
  await out.writeCached(TITLE_FONT_URL, titles, () => subsetFont(readFileSync(TITLE_FONT_FILE), titles, { targetFormat: 'woff2', noHinting: true, keepFeatures: [] }));
  const all = [...writtenLetters].sort().join('');
  await out.writeCached('res/font/fzcys.ttf', all, () => subsetFont(font, all, { targetFormat: 'truetype' }));
}

/** Returns the characters of all titles in the windows' sources, and those of numbers. */
function getTitleLetters(): string {
  const sources = filesBelow(join(ROOT, 'content/ui')).filter((f) => f.endsWith('.xml')).map((f) => readFileSync(f, 'utf8')).join('');
  const titles = [...sources.matchAll(/<(?:window|screen)[^>]*?\stitle="([^"]*)"|style="title"[^>]*>([^<]*)/g)].map(([, window, text]) => window ?? text);
  return [...new Set(`0123456789+-%:/LvV.${titles.join('')}`)].filter((c) => c > ' ').sort().join('');
}

function lettersOf(sources: string[]): string {
  const files = sources.flatMap((s) => filesBelow(join(ROOT, s))).filter((f) => textExtensions.has(extname(f)) && !hashedNamePattern.test(f));
  return [...new Set(files.map((f) => readFileSync(f, 'utf8')).join(''))].filter((c) => c >= ' ').join('');
}

/** Returns the 3755 most common Chinese characters: level 1 of the national character set GB 2312. */
function getCommonLetters(): string {
  const bytes: number[] = [];
  for (let row = 0xb0; row <= 0xd7; row++) for (let cell = 0xa1; cell <= (row === 0xd7 ? 0xf9 : 0xfe); cell++) bytes.push(row, cell);
  return new TextDecoder('gbk').decode(new Uint8Array(bytes));
}
