import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, realpathSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join, relative, resolve } from 'node:path';

export const ROOT = join(import.meta.dirname, '../..');
/** Everything the client loads, under its logical path. */
export const WORLD_FOLDER = join(ROOT, 'build/world');

/** Whether this file was started itself, and not only imported. Links in its path are followed. */
export function isMainModule({ filename }: ImportMeta): boolean {
  const [, started = ''] = process.argv;
  return existsSync(started) && realpathSync(started) === filename;
}

/** Receives the files that a step writes. Files that only an earlier run of the step has written are removed. */
export class Output {
  /** Files written by this run. Value: key of what the file was made from, or an empty text. */
  readonly files = new Map<string, string>();
  readonly problems: string[] = [];

  /** `previousFiles`: files of the last run, with their keys. `code`: hash of the step's own code. */
  constructor(private readonly previousFiles: Record<string, string> = {}, private readonly code = '') {}

  /** Writes a file of the world (`res/…`, `scene/…`). */
  write(path: string, data: string | Uint8Array): void {
    this.writeFile(join(WORLD_FOLDER, path), data);
  }
  /** Makes a file of the world, unless the last run has made it from the same source. `from`: text that changes whenever the source does. */
  async writeCached(path: string, from: string, make: () => Uint8Array | Promise<Uint8Array>): Promise<void> {
    const file = join(WORLD_FOLDER, path), name = relativePath(ROOT, file), key = `${this.code} ${from}`;
    if (this.previousFiles[name] !== key || !existsSync(file)) this.writeFile(file, await make());
    this.files.set(name, key);
  }
  /** Writes a file elsewhere in the repository (generated types). */
  writeFile(file: string, data: string | Uint8Array): void {
    this.files.set(relativePath(ROOT, file), '');
    const bytes = typeof data === 'string' ? Buffer.from(data) : data;
    if (existsSync(file) && readFileSync(file).equals(bytes)) return;
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, bytes);
  }
  /** Reports a fault in a source. The rest of the build goes on, but it ends with an error. */
  reportProblem(file: string, reason: string): void {
    this.problems.push(`${file}: ${reason}`);
  }
}

/** Hash of the content of these files and folders. Their paths are absolute or relative to the repository's root. */
export function hashInputs(inputs: string[]): string {
  const hash = createHash('sha1');
  for (const file of inputs.flatMap((i) => filesBelow(resolve(ROOT, i)))) hash.update(relativePath(ROOT, file)).update(readFileSync(file));
  return hash.digest('hex');
}

/** Adds the hash of the content to a file's name, before its ending. Such a file never changes, so browsers can cache it for good. */
export function addHashToPath(path: string, data: Uint8Array): string {
  const hash = createHash('sha1').update(data).digest('hex').slice(0, 10);
  return path.replace(/(\.\w+)?$/, `-${hash}$1`);
}

/** Relative path from a folder to a file, with slashes on Windows too. */
export const relativePath = (folder: string, file: string): string => relative(folder, file).replaceAll('\\', '/');

/** All files of the world by their logical paths. */
export const listWorldFiles = (): ReadonlySet<string> => new Set(filesBelow(WORLD_FOLDER).map((f) => relativePath(WORLD_FOLDER, f)));

/** All files below a folder, sorted, with slashes in their paths. The path of a file gives the file itself, a missing path nothing. */
export function filesBelow(path: string): string[] {
  if (!existsSync(path)) return [];
  if (statSync(path).isFile()) return [path];
  return readdirSync(path, { withFileTypes: true })
    .sort((a, b) => (a.name < b.name ? -1 : 1))
    .flatMap((e) => filesBelow(`${path}/${e.name}`));
}
