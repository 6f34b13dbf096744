import { cpSync, existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { StepOutput } from './run-step.ts';
import { ROOT } from './step.ts';

/** Folder in which several checkouts share what one of them has built. It is used only if it exists beside them. */
const SHARED_FOLDER = join(ROOT, '../.content');

/** Copies the files that another checkout has built from the same inputs into this one. Returns null if there are none. */
export function copyFromShared(name: string, key: string): StepOutput | null {
  const folder = join(SHARED_FOLDER, `${name}-${key}`);
  if (!existsSync(folder)) return null;
  const files = JSON.parse(readFileSync(join(folder, 'files.json'), 'utf8')) as Record<string, string>;
  for (const file of Object.keys(files)) copy(join(folder, file), join(ROOT, file));
  return { files, problems: [] };
}

export function copyToShared(name: string, key: string, { files, problems }: StepOutput): void {
  if (problems.length || !existsSync(SHARED_FOLDER)) return;
  const folder = join(SHARED_FOLDER, `${name}-${key}`), temporaryFolder = `${folder}.${process.pid}`;
  mkdirSync(temporaryFolder);
  for (const file of Object.keys(files)) copy(join(ROOT, file), join(temporaryFolder, file));
  writeFileSync(join(temporaryFolder, 'files.json'), JSON.stringify(files));
  // Renaming the folder makes all its files available at once, because other checkouts may be reading.
  try {
    renameSync(temporaryFolder, folder);
  } catch {
    rmSync(temporaryFolder, { recursive: true });
  }
}

/** Copies a file with its time, by which later steps tell whether it has changed. */
const copy = (from: string, to: string) => cpSync(from, to, { preserveTimestamps: true });
