import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { filesBelow, ROOT } from './step.ts';

const IMPORT = /^(?:import|export)\s(?!type\b)(?:[^;'"]*\sfrom\s+)?['"]([^'"]+)['"]/gm;

/** The files that these modules are made of: themselves and all that they import, over all levels. Types and installed packages don't count. */
export function codeOf(...modules: string[]): string[] {
  const found = new Set<string>();
  const visit = (file: string) => {
    if (found.has(file) || !existsSync(file)) return;
    found.add(file);
    for (const [, name] of readFileSync(file, 'utf8').matchAll(IMPORT)) {
      if (name!.startsWith('.')) visit(join(dirname(file), name!));
      else if (name!.startsWith('@/')) visit(join(ROOT, 'src', name!.slice(2)));
    }
  };
  for (const m of modules) visit(join(ROOT, m));
  return [...found].sort();
}

/** Everything that paints pictures of windows: the same description looks different once it has changed. */
export const paintersCode = (): string[] => codeOf(...filesBelow(join(ROOT, 'tools/content/ui/paint')).map((f) => f.slice(ROOT.length + 1)));
