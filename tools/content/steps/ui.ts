/*
 * Builds the client's UI packages from their sources. Compiling comes first and fills each package
 * with components and pictures; packing then puts the pictures into atlases and writes a data file
 * beside them. Problems gather in `world` along the way and reach the step's output near the end,
 * so one run can show many of them.
 */
import type { PackageData } from '@/platform/ui/files/format.ts';
import { checkPictures } from '../check/pictures.ts';
import type { Output } from '../step.ts';
import type { PackageBuild } from '../ui/package.ts';
import { packAtlas } from '../ui/paint/atlas.ts';
import type { Picture } from '../ui/paint/picture.ts';
import { collectPart } from '../ui/part.ts';
import { readWorld } from '../ui/sources.ts';
import { writeTypes } from '../ui/types.ts';

/** Packages whose pictures other steps draw. */
const externalPackages = ['道具装备', '精灵头像', '精灵序列切图', '精灵球'];

export async function run(out: Output): Promise<void> {
  const world = readWorld(externalPackages);
  const builds = [...world.packages.values()];
  // The common package comes last, because the others add skin parts to it.
  for (const b of builds) if (b !== world.commonPackage) b.compileAll();
  world.commonPackage?.compileAll();
  // `describe` runs after packing, because the places of the pictures and the number of atlases
  // are known only then. A picture that fails is reported under the package's source, also when it
  // belongs to a part.
  const pack = async (b: PackageBuild, file: string, pictures: Iterable<Picture>, describe: (at: PackageData['pictures'], atlases: number) => PackageData, onePage: boolean) => {
    const { at, atlases } = await packAtlas(file, pictures, (name, error) => world.reportProblem(`content/ui/${b.file} picture ${name}`, error), onePage);
    out.write(`res/uipk/${file}.txt`, JSON.stringify(describe(at, atlases.length)));
    atlases.forEach((png, i) => out.write(`res/uipk/${file}_atlas${i}.png`, png));
  };
  for (const b of builds) {
    // The loading package must have a single atlas, because the page's settings name only one.
    await pack(b, b.file, b.pictures.values(), (at, atlases) => b.data(at, atlases), b.file === 'loading');
    for (const { file, user, names } of b.parts) {
      const { components, clips, pictures } = collectPart(b, names, world.packages.get(user));
      await pack(b, file, pictures, (at, atlases) => ({ name: b.name, file, partOf: b.file, atlases, pictures: at, clips, components }), true);
    }
  }
  writeTypes(out, builds);
  // Must stay below the packing loop, which still adds problems to `world`.
  for (const p of world.problems) out.reportProblem(p.file, p.reason);
  for (const [source, fault] of checkPictures('content/ui')) out.reportProblem(source, fault);
}
