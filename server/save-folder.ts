import { accessSync, constants, existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { REQUEST_FORMAT } from './operator.ts';

const LOCK_FILE_NAME = 'played-at';

/**
 * Creates the folder if necessary, and removes the lock file of a server that no longer runs.
 * Throws an error that tells the user what to do if the folder isn't writable or another server already uses it.
 */
export async function prepareFolder(folder: string): Promise<void> {
  try {
    mkdirSync(folder, { recursive: true });
    accessSync(folder, constants.W_OK);
  } catch {
    throw new Error(`The world can't be saved: you may not write into ${folder}. Change the permissions of that folder, or set SAVE_FOLDER to another one.`);
  }
  const lockFile = join(folder, LOCK_FILE_NAME), other = textOf(lockFile);
  // A server that was killed leaves its lock file behind, so the lock counts only if that server still responds. On a busy machine this may take seconds.
  // If no server runs, the request fails at once.
  const response = other && (await fetch(`http://${other}/`, { signal: AbortSignal.timeout(20_000) }).then((r) => r.text(), () => ''));
  if (response && response.includes(REQUEST_FORMAT)) throw createInUseError(folder);
  // If the lock file has changed, another server was started at the same moment: its lock stays.
  if (textOf(lockFile) === other) rmSync(lockFile, { force: true });
}
const textOf = (file: string) => (existsSync(file) ? readFileSync(file, 'utf8') : '');
const createInUseError = (folder: string) => new Error(`Another server already uses the world in ${folder}: stop that server first, or set SAVE_FOLDER to another folder.`);

/**
 * Locks the folder with a file that contains the address of this server's operator endpoint. Throws if another server was faster.
 * Returns a function that unlocks the folder.
 */
export function lockFolder(folder: string, operator: string): () => void {
  const lockFile = join(folder, LOCK_FILE_NAME);
  try {
    writeFileSync(lockFile, operator, { flag: 'wx' });
  } catch (error) {
    throw (error as NodeJS.ErrnoException).code === 'EEXIST' ? createInUseError(folder) : error;
  }
  return () => rmSync(lockFile, { force: true });
}
