import { accessSync, constants, existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { WHAT_IT_TAKES } from './operator.ts';

const MARK = 'played-at';

/** Throws a sentence for the player when no world can live in this folder now. */
export async function checkFolder(folder: string): Promise<void> {
  try {
    mkdirSync(folder, { recursive: true });
    accessSync(folder, constants.W_OK);
  } catch {
    throw new Error(`The world can't be saved: you may not write into ${folder}. Make it yours, or name another folder in SAVE_FOLDER.`);
  }
  const mark = join(folder, MARK), other = textOf(mark);
  // A server that was killed has left its mark behind; only one that answers counts. On a busy machine that may take it seconds; where none is, the answer is a refusal at once.
  const answer = other && (await fetch(`http://${other}/`, { signal: AbortSignal.timeout(20_000) }).then((r) => r.text(), () => ''));
  if (answer && answer.includes(WHAT_IT_TAKES)) throw played(folder);
  // Another one that starts at the same moment may have put its own there meanwhile.
  if (textOf(mark) === other) rmSync(mark, { force: true });
}
const textOf = (file: string) => (existsSync(file) ? readFileSync(file, 'utf8') : '');
const played = (folder: string) => new Error(`The world in ${folder} is being played already: end that server first, or name another folder in SAVE_FOLDER.`);

/** Says which server's operator to ask whether it still runs. Of two that start at once only the first may. The result takes the mark away. */
export function markPlayed(folder: string, operator: string): () => void {
  const mark = join(folder, MARK);
  try {
    writeFileSync(mark, operator, { flag: 'wx' });
  } catch (error) {
    throw (error as NodeJS.ErrnoException).code === 'EEXIST' ? played(folder) : error;
  }
  return () => rmSync(mark, { force: true });
}
