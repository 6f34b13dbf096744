import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { PackageData } from '@/platform/ui/files/format.ts';
import { WORLD_FOLDER, type Output } from '../step.ts';

/** Writes a list of all complete UI packages. The gallery shows them, and reloads those whose hash has changed. */
export function run(out: Output): void {
  const folder = join(WORLD_FOLDER, 'res/uipk');
  const notes = readdirSync(folder).filter((f) => /^[^-]+\.txt$/.test(f)).sort().flatMap((f) => {
    const text = readFileSync(join(folder, f), 'utf8'), { name, file, atlases, partOf } = JSON.parse(text) as PackageData;
    if (partOf) return [];
    const hash = createHash('sha1').update(text);
    for (let i = 0; i < atlases; i++) hash.update(readFileSync(join(folder, `${file}_atlas${i}.png`)));
    return [{ file, name, hash: hash.digest('hex').slice(0, 10), atlases }];
  });
  out.write('res/uipk/packages.json', JSON.stringify(notes));
}
