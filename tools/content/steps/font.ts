import { readFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import subsetFont from 'subset-font';
import { filesBelow, ROOT, WORLD, type Output } from '../step.ts';
import { FONT_FILE } from '../ui/text.ts';

const readable = new Set(['.ts', '.xml', '.json', '.txt', '.html']);

/** The game's font, cut to the characters of all sources and tables and the usual ones; rarer names fall back to the system's font. */
export async function run(out: Output): Promise<void> {
  const used = new Set<string>(usual());
  for (const folder of ['content', 'src', 'server', 'proto'].map((f) => join(ROOT, f)).concat(join(WORLD, 'res/config_data'))) {
    for (const file of filesBelow(folder)) if (readable.has(extname(file))) for (const c of readFileSync(file, 'utf8')) used.add(c);
  }
  const text = [...used].filter((c) => c >= ' ').sort().join('');
  out.write('res/font/fzcys.ttf', await subsetFont(readFileSync(FONT_FILE), text, { targetFormat: 'truetype' }));
}

/** The first level of the national character set: 3755 characters, in order of sound. */
function usual(): string {
  const bytes: number[] = [];
  for (let row = 0xb0; row <= 0xd7; row++) for (let cell = 0xa1; cell <= (row === 0xd7 ? 0xf9 : 0xfe); cell++) bytes.push(row, cell);
  return new TextDecoder('gbk').decode(new Uint8Array(bytes));
}
