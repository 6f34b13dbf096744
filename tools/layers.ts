import { readFileSync } from 'node:fs';
import { dirname, join, resolve } from 'node:path';
import { filesBelow, relativePath, ROOT } from './content/step.ts';

/**
 * Layers of folders, from lowest to highest. A folder imports only itself and lower layers.
 * Folders on one line never import each other. Files beside the folders belong to no layer.
 */
const LAYERS: Record<string, string[][]> = {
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
const SHARED_FOLDERS = ['gen'];
/** Folders of separate pages, which may import every layer. */
const PAGE_FOLDERS = ['viewer', 'gallery'];

const IMPORT_PATTERN = /(?:import|export)\s[^'"]*?from\s*['"]([^'"]+)['"]|import\(\s*['"]([^'"]+)['"]\s*\)|^import\s*['"]([^'"]+)['"]/gm;

/** Returns the imports in `src/` or `server/` that break the order of the layers, one line each. */
function findLayerBreaches(tree: string): string[] {
  const top = join(ROOT, tree);
  const layerOf = (folder: string) => LAYERS[tree]!.findIndex((layer) => layer.includes(folder));
  const found: string[] = [];
  for (const file of filesBelow(top).filter((f) => /\.tsx?$/.test(f) && !f.includes('.test.'))) {
    const from = relativePath(top, file).split('/')[0]!;
    if (SHARED_FOLDERS.includes(from) || PAGE_FOLDERS.includes(from) || from.endsWith('.ts')) continue;
    if (layerOf(from) < 0) {
      found.push(`${relativePath(ROOT, file)}: the folder ${from} belongs to no layer; add it to LAYERS in tools/layers.ts`);
      continue;
    }
    for (const match of readFileSync(file, 'utf8').matchAll(IMPORT_PATTERN)) {
      const name = match[1] ?? match[2] ?? match[3]!;
      const target = name.startsWith('@/') ? join(ROOT, 'src', name.slice(2)) : name.startsWith('.') ? resolve(dirname(file), name) : null;
      if (!target?.startsWith(top)) continue;
      const to = relativePath(top, target).split('/')[0]!;
      if (to === from || SHARED_FOLDERS.includes(to) || to.endsWith('.ts')) continue;
      if (layerOf(to) < 0 || layerOf(to) >= layerOf(from)) found.push(`${relativePath(ROOT, file)}: ${from} must not import ${to} (${name}), which isn't in a lower layer`);
    }
  }
  return found;
}

const breaches = Object.keys(LAYERS).flatMap(findLayerBreaches);
for (const line of breaches) console.error(line);
console.log(breaches.length ? `layers: ${breaches.length} forbidden imports; tools/layers.ts lists the layers` : 'layers: no forbidden imports');
process.exitCode = breaches.length ? 1 : 0;
