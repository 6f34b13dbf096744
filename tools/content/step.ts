import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, realpathSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join, relative, resolve } from 'node:path';

export const ROOT = join(import.meta.dirname, '../..');
/** Everything the client loads, under its logical path. */
export const WORLD = join(ROOT, 'build/world');

/** That file was started, by whatever links its path leads, and not only imported. */
export function isStarted({ filename }: ImportMeta): boolean {
  const [, started = ''] = process.argv;
  return existsSync(started) && realpathSync(started) === filename;
}

/** Where a step writes. Files that an earlier run of the step wrote and this one didn't are removed. */
export class Output {
  /** Each with the key of what it was made from, where the step gave one. */
  readonly files = new Map<string, string>();
  readonly problems: string[] = [];

  /** `before` are the files of the last run, `code` stands for the step's own code. */
  constructor(private readonly before: Record<string, string> = {}, private readonly code = '') {}

  /** Writes a file of the world (`res/…`, `scene/…`). */
  write(path: string, data: string | Uint8Array): void {
    this.put(join(WORLD, path), data);
  }
  /** Makes a file of the world, unless the last run made it `from` the same. */
  async make(path: string, from: string, make: () => Uint8Array | Promise<Uint8Array>): Promise<void> {
    const file = join(WORLD, path), name = pathFrom(ROOT, file), key = `${this.code} ${from}`;
    if (this.before[name] !== key || !existsSync(file)) this.put(file, await make());
    this.files.set(name, key);
  }
  /** Writes a file elsewhere in the repository (generated types). */
  put(file: string, data: string | Uint8Array): void {
    this.files.set(pathFrom(ROOT, file), '');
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

/** Stands for what the files and folders hold; they are named from the repository's root or in full. */
export function inputKey(inputs: string[]): string {
  const hash = createHash('sha1');
  for (const file of inputs.flatMap((i) => filesBelow(resolve(ROOT, i)))) hash.update(pathFrom(ROOT, file)).update(readFileSync(file));
  return hash.digest('hex');
}

/** The name under which a file is served for ever: its content's hash stands before the ending. */
export function withHash(path: string, data: Uint8Array): string {
  const hash = createHash('sha1').update(data).digest('hex').slice(0, 10);
  return path.replace(/(\.\w+)?$/, `-${hash}$1`);
}

/** The way from a folder to a file, with slashes on Windows too. */
export const pathFrom = (folder: string, file: string): string => relative(folder, file).replaceAll('\\', '/');

/** All files of the world by their logical paths. */
export const worldFiles = (): ReadonlySet<string> => new Set(filesBelow(WORLD).map((f) => pathFrom(WORLD, f)));

/** All files below a folder, sorted, with slashes between their names; a file gives itself; what is missing gives none. */
export function filesBelow(path: string): string[] {
  if (!existsSync(path)) return [];
  if (statSync(path).isFile()) return [path];
  return readdirSync(path, { withFileTypes: true })
    .sort((a, b) => (a.name < b.name ? -1 : 1))
    .flatMap((e) => filesBelow(`${path}/${e.name}`));
}
