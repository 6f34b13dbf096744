import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { PackageData } from '@/platform/ui/format.ts';
import { WORLD, type Step } from '../step.ts';
import { packAtlas, PAINTERS } from '../ui/paint/atlas.ts';
import { readWorld } from '../ui/sources.ts';
import { writeTypes } from '../ui/types.ts';

/** Packages whose pictures other steps draw. */
const pictured = ['道具装备', '精灵头像', '精灵序列切图', '精灵球'];

export const step: Step = {
  name: 'ui',
  after: ['icons'],
  inputs: [...PAINTERS, 'content/ui', 'tools/content/ui', 'tools/content/steps/ui.ts', 'src/platform/ui/format.ts'],
  async run(out) {
    const world = readWorld(pictured);
    const builds = [...world.packages.values()];
    // The common package last: the others ask it for skin parts.
    for (const b of builds) if (b !== world.common) b.compileAll();
    world.common?.compileAll();
    for (const b of builds) {
      const { at, atlases } = await packAtlas(b.file, b.pictures.values(), (name, error) => world.problem(`content/ui/${b.file} picture ${name}`, error));
      out.write(`res/uipk/${b.file}.txt`, JSON.stringify(b.data(at, atlases.length)));
      atlases.forEach((png, i) => out.write(`res/uipk/${b.file}_atlas${i}.png`, png));
    }
    writeTypes(out, builds);
    out.write('res/uipk/packages.json', JSON.stringify(packageNotes()));
    for (const p of world.problems) out.problem(p.file, p.reason);
  },
};

/** Every package file that is there, those of other steps too; the gallery lists and reloads by it. */
function packageNotes(): { file: string; name: string; hash: string; atlases: number }[] {
  const folder = join(WORLD, 'res/uipk');
  return readdirSync(folder).filter((f) => /^[^-]+\.txt$/.test(f)).map((f) => {
    const text = readFileSync(join(folder, f), 'utf8'), { name, file, atlases } = JSON.parse(text) as PackageData;
    const hash = createHash('sha1').update(text);
    for (let i = 0; i < atlases; i++) hash.update(readFileSync(join(folder, `${file}_atlas${i}.png`)));
    return { file, name, hash: hash.digest('hex').slice(0, 10), atlases };
  });
}
