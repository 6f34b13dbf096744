import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';

export const ROOT = join(import.meta.dirname, '../..');
/** Everything the client loads, under its logical path. */
export const WORLD = join(ROOT, 'build/world');
const MARKS = join(ROOT, 'build/.steps');

/** One part of the content build. Files in `tools/content/steps/` export one as `step`; they are found by themselves. */
export interface Step {
  name: string;
  /** Files and folders (from the repository's root) that its output depends on, its own code included. */
  inputs: string[];
  /** Steps whose output it reads. */
  after?: string[];
  run(out: Output): void | Promise<void>;
}

/** Where a step writes. Files that an earlier run of the step wrote and this one didn't are removed. */
export class Output {
  readonly files = new Set<string>();
  readonly problems: string[] = [];

  /** Writes a file of the world (`res/…`, `scene/…`). */
  write(path: string, data: string | Uint8Array): void {
    this.put(join(WORLD, path), data);
  }
  /** Writes a file elsewhere in the repository (generated types). */
  put(file: string, data: string | Uint8Array): void {
    this.files.add(relative(ROOT, file));
    const bytes = typeof data === 'string' ? Buffer.from(data) : data;
    if (existsSync(file) && readFileSync(file).equals(bytes)) return;
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, bytes);
  }
  /** A fault in one source: named in one line, the rest of the build goes on, and the build ends with an error. */
  problem(file: string, reason: string): void {
    this.problems.push(`${file}: ${reason}`);
  }
}

interface Mark {
  key: string;
  files: string[];
}

/** `key` stands for what the step wrote, so that later ones run only when something they read has changed. */
export async function runStep(step: Step, afterKeys: string): Promise<{ ran: boolean; key: string; problems: string[] }> {
  const key = createHash('sha1').update(afterKeys).update(inputKey(step.inputs)).digest('hex');
  const markFile = join(MARKS, `${step.name}.json`);
  const mark: Mark | null = existsSync(markFile) ? JSON.parse(readFileSync(markFile, 'utf8')) : null;
  if (mark?.key === key && mark.files.every((f) => existsSync(join(ROOT, f)))) return { ran: false, key: inputKey(mark.files), problems: [] };
  const out = new Output();
  await step.run(out);
  for (const old of mark?.files ?? []) if (!out.files.has(old)) rmSync(join(ROOT, old), { force: true });
  mkdirSync(MARKS, { recursive: true });
  if (out.problems.length) rmSync(markFile, { force: true });
  else writeFileSync(markFile, JSON.stringify({ key, files: [...out.files].sort() } satisfies Mark));
  return { ran: true, key: inputKey([...out.files].sort()), problems: out.problems };
}

export function inputKey(inputs: string[]): string {
  const hash = createHash('sha1');
  for (const file of inputs.flatMap((i) => filesBelow(join(ROOT, i)))) {
    const s = statSync(file);
    hash.update(`${relative(ROOT, file)} ${s.size} ${s.mtimeMs}\n`);
  }
  return hash.digest('hex');
}

/** The name under which a file is served for ever: its content's hash stands before the ending. */
export function withHash(path: string, data: Uint8Array): string {
  const hash = createHash('sha1').update(data).digest('hex').slice(0, 10);
  return path.replace(/(\.\w+)?$/, `-${hash}$1`);
}

/** All files below a folder, sorted; a file gives itself; what is missing gives none. */
export function filesBelow(path: string): string[] {
  if (!existsSync(path)) return [];
  if (statSync(path).isFile()) return [path];
  return readdirSync(path, { withFileTypes: true })
    .sort((a, b) => (a.name < b.name ? -1 : 1))
    .flatMap((e) => filesBelow(join(path, e.name)));
}
