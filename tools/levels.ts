import { readFileSync } from 'node:fs';
import { dirname, join, resolve } from 'node:path';
import { filesBelow, pathFrom, ROOT } from './content/step.ts';

/**
 * Layers of folders, from lowest to highest. A folder imports only itself and lower layers.
 * Folders on one line never import each other. Files beside the folders belong to no layer.
 */
const LEVELS: Record<string, string[][]> = {
  src: [
    ['platform'],
    ['framework'],
    ['net'],
    ['config'],
    ['data'],
    ['ui'],
    ['systems'],
    ['login', 'sdk', 'home', 'catch', 'battle', 'pet', 'mainline', 'gym', 'arena', 'social', 'shop', 'activity', 'side', 'guide'],
    ['startup'],
  ],
  server: [
    ['character'],
    ['people'],
    ['battle'],
    ['catch', 'gyms', 'arena'],
    ['modules'],
  ],
};
/** Folders of generated types, which all others may import. */
const FREE = ['gen'];
/** Pages of their own, beside the game. */
const PAGES = ['viewer', 'gallery'];

const IMPORT = /(?:import|export)\s[^'"]*?from\s*['"]([^'"]+)['"]|import\(\s*['"]([^'"]+)['"]\s*\)|^import\s*['"]([^'"]+)['"]/gm;

/** Returns each import in `src/` or `server/` that breaks the order of the layers, one line each. */
function levelBreaches(tree: string): string[] {
  const top = join(ROOT, tree);
  const levelOf = (folder: string) => LEVELS[tree]!.findIndex((l) => l.includes(folder));
  const found: string[] = [];
  for (const file of filesBelow(top).filter((f) => /\.tsx?$/.test(f) && !f.includes('.test.'))) {
    const from = pathFrom(top, file).split('/')[0]!;
    if (FREE.includes(from) || PAGES.includes(from) || from.endsWith('.ts')) continue;
    if (levelOf(from) < 0) {
      found.push(`${pathFrom(ROOT, file)}: folder ${from} has no level in tools/levels.ts`);
      continue;
    }
    for (const match of readFileSync(file, 'utf8').matchAll(IMPORT)) {
      const name = match[1] ?? match[2] ?? match[3]!;
      const target = name.startsWith('@/') ? join(ROOT, 'src', name.slice(2)) : name.startsWith('.') ? resolve(dirname(file), name) : null;
      if (!target?.startsWith(top)) continue;
      const to = pathFrom(top, target).split('/')[0]!;
      if (to === from || FREE.includes(to) || to.endsWith('.ts')) continue;
      if (levelOf(to) < 0 || levelOf(to) >= levelOf(from)) found.push(`${pathFrom(ROOT, file)}: ${from} must not import ${to} (${name})`);
    }
  }
  return found;
}

const found = Object.keys(LEVELS).flatMap(levelBreaches);
for (const line of found) console.error(line);
console.log(found.length ? `levels: ${found.length} breaches` : 'levels: clean');
process.exitCode = found.length ? 1 : 0;
