import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { filesBelow, ROOT } from './step.ts';

const IMPORT_PATTERN = /^(?:import|export)\s(?!type\b)(?:[^;'"]*\sfrom\s+)?['"]([^'"]+)['"]/gm;

/** Returns the files of these modules and of everything that they import, directly or indirectly. Types and installed packages don't count. */
export function listCodeFiles(...modules: string[]): string[] {
  const found = new Set<string>();
  const visit = (file: string) => {
    if (found.has(file) || !existsSync(file)) return;
    found.add(file);
    for (const [, name] of readFileSync(file, 'utf8').matchAll(IMPORT_PATTERN)) {
      if (name!.startsWith('.')) visit(join(dirname(file), name!));
      else if (name!.startsWith('@/')) visit(join(ROOT, 'src', name!.slice(2)));
    }
  };
  for (const m of modules) visit(join(ROOT, m));
  return [...found].sort();
}

/** Returns the code that paints the pictures of windows. When it changes, the pictures have to be painted again. */
export const listPainterFiles = (): string[] => listCodeFiles(...filesBelow(join(ROOT, 'tools/content/ui/paint')).map((f) => f.slice(ROOT.length + 1)));
