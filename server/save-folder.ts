import { accessSync, constants, existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { REQUEST_FORMAT } from './operator.ts';

const LOCK_FILE_NAME = 'played-at';

/** Throws an error that tells the user what to do if the folder isn't writable or another server already uses it. */
export async function checkFolder(folder: string): Promise<void> {
  try {
    mkdirSync(folder, { recursive: true });
    accessSync(folder, constants.W_OK);
  } catch {
    throw new Error(`The world can't be saved: you may not write into ${folder}. Make it yours, or name another folder in SAVE_FOLDER.`);
  }
  const mark = join(folder, LOCK_FILE_NAME), other = textOf(mark);
  // A server that was killed leaves its mark behind, so the mark counts only if that server still answers. On a busy machine this may take seconds.
  // If no server runs, the request fails at once.
  const answer = other && (await fetch(`http://${other}/`, { signal: AbortSignal.timeout(20_000) }).then((r) => r.text(), () => ''));
  if (answer && answer.includes(REQUEST_FORMAT)) throw createInUseError(folder);
  // If the mark has changed, another server was started at the same moment: its mark stays.
  if (textOf(mark) === other) rmSync(mark, { force: true });
}
const textOf = (file: string) => (existsSync(file) ? readFileSync(file, 'utf8') : '');
const createInUseError = (folder: string) => new Error(`The world in ${folder} is being played already: end that server first, or name another folder in SAVE_FOLDER.`);

/**
 * Marks the folder as used, with the address of this server's operator endpoint. Throws if another server was faster.
 * Returns a function that removes the mark.
 */
export function lockFolder(folder: string, operator: string): () => void {
  const mark = join(folder, LOCK_FILE_NAME);
  try {
    writeFileSync(mark, operator, { flag: 'wx' });
  } catch (error) {
    throw (error as NodeJS.ErrnoException).code === 'EEXIST' ? createInUseError(folder) : error;
  }
  return () => rmSync(mark, { force: true });
}
