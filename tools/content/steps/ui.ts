import type { Output } from '../step.ts';
import { packAtlas } from '../ui/paint/atlas.ts';
import { readWorld } from '../ui/sources.ts';
import { writeTypes } from '../ui/types.ts';

/** Packages whose pictures other steps draw. */
const pictured = ['道具装备', '精灵头像', '精灵序列切图', '精灵球'];

export async function run(out: Output): Promise<void> {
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
  for (const p of world.problems) out.problem(p.file, p.reason);
}
