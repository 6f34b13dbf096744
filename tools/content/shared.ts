import { cpSync, existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Written } from './run-step.ts';
import { ROOT } from './step.ts';

/** Folder in which several checkouts share what one of them has built. It is used only if it exists beside them. */
const SHARED = join(ROOT, '../.content');

/** Copies the files that another checkout has built from the same inputs into this one. Returns null if there are none. */
export function takeShared(name: string, key: string): Written | null {
  const folder = join(SHARED, `${name}-${key}`);
  if (!existsSync(folder)) return null;
  const files = JSON.parse(readFileSync(join(folder, 'files.json'), 'utf8')) as Record<string, string>;
  for (const file of Object.keys(files)) copy(join(folder, file), join(ROOT, file));
  return { files, problems: [] };
}

export function share(name: string, key: string, { files, problems }: Written): void {
  if (problems.length || !existsSync(SHARED)) return;
  const folder = join(SHARED, `${name}-${key}`), growing = `${folder}.${process.pid}`;
  mkdirSync(growing);
  for (const file of Object.keys(files)) copy(join(ROOT, file), join(growing, file));
  writeFileSync(join(growing, 'files.json'), JSON.stringify(files));
  // Renaming the folder makes all its files available at once, because other checkouts may be reading.
  try {
    renameSync(growing, folder);
  } catch {
    rmSync(growing, { recursive: true });
  }
}

/** Copies a file with its time, by which later steps tell whether it has changed. */
const copy = (from: string, to: string) => cpSync(from, to, { preserveTimestamps: true });
