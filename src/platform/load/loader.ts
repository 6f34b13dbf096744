import { messageOf } from '../fault.ts';
import { decode, fetchFont, type LoadType, readBytes } from './loader-read.ts';

export type { LoadType };
export interface LoadItem {
  url: string;
  type: LoadType;
  /** Higher ones are fetched first; 1 when absent. */
  priority?: number;
}
type Progress = (fraction: number) => void;
/** Makes a scene or prefab from its document. */
type Parser3D = (url: string, document: unknown) => Promise<unknown>;

interface Job {
  url: string;
  priority: number;
  run(signal: AbortSignal): Promise<unknown>;
  answer: Promise<boolean>;
  settle(ok: boolean): void;
  abort: AbortController;
}

const MOST_AT_ONCE = 10;
const REST = 'manifest_rest.json';

/** Everything loaded, by logical path. Whoever wants a thing twice gets it from here without a second fetch. */
export class Loader {
  basePath = '';
  /** Logical path -> path with content hash. */
  manifest: Record<string, string> = {};
  /** Content that came in packs, by plain or resolved path: served without a fetch. */
  readonly preloaded = new Map<string, unknown>();
  parser3d: Parser3D | null = null;
  private cache = new Map<string, unknown>();
  private waiting: Job[] = [];
  private jobs = new Map<string, Job>();
  private running = 0;
  private readonly damaged = new Set<string>();

  resolve(url: string): string {
    if (/^(?:[a-z]+:|\/\/)/i.test(url)) return url;
    return this.basePath + (this.manifest[url] ?? url);
  }

  /** The manifest that start-up loads names the first files only; the list of all others is a file of its own. */
  async wholeManifest(): Promise<void> {
    const { manifest } = this;
    if (!(REST in manifest)) return;
    this.rest ??= this.read(REST, 'json').then((rest) => {
      Object.assign(manifest, rest);
      delete manifest[REST];
    }).finally(() => (this.rest = null));
    await this.rest;
    // It may have belonged to the manifest before a new start.
    return this.wholeManifest();
  }
  private rest: Promise<void> | null = null;

  /** Loads a batch; answers once, with false when any item failed. What is held already is not loaded again. */
  load(items: readonly LoadItem[], progress?: Progress): Promise<boolean> {
    return this.batch(items, (i) => (signal) => this.read(i.url, i.type, signal), progress);
  }

  /** Makes scenes and prefabs; their documents come from packs or the net. */
  create3d(urls: readonly string[], progress?: Progress): Promise<boolean> {
    const make = (url: string) => async (signal: AbortSignal) => {
      const document = await this.read(url, 'json', signal);
      if (!this.parser3d) throw new Error('nothing makes 3D scenes yet');
      return this.parser3d(url, document);
    };
    return this.batch(urls.map((url) => ({ url })), (i) => make(i.url), progress);
  }

  /** Reads and decodes without keeping. */
  async read(url: string, type: LoadType, signal?: AbortSignal): Promise<unknown> {
    if (!(url in this.manifest) && !this.preloaded.has(url)) await this.wholeManifest();
    const path = this.resolve(url);
    const held = this.preloaded.get(url) ?? this.preloaded.get(path);
    if (held !== undefined) return decode(url, type, held);
    const font = type === 'font' && (await fetchFont(url, path));
    if (font) return font;
    const bytes = await readBytes(path, signal, this.damaged.delete(url) ? 'reload' : 'default');
    try {
      return await decode(url, type, bytes);
    } catch {
      return decode(url, type, await readBytes(path, signal, 'reload'));
    }
  }
  /** Drops what can't be used. Caches keep a half delivered file for a year, so the next load goes past them. */
  distrust(url: string): void {
    this.drop(url);
    this.damaged.add(url);
  }

  get busy(): boolean {
    return this.jobs.size > 0;
  }
  /** The load that is on its way. */
  awaited(url: string): Promise<boolean> | undefined {
    return this.jobs.get(url)?.answer;
  }
  has(url: string): boolean {
    return this.cache.has(url);
  }
  get<T>(url: string): T | undefined {
    return this.cache.get(url) as T | undefined;
  }
  set(url: string, resource: unknown): void {
    this.cache.set(url, resource);
  }
  drop(url: string, destroy = false): void {
    const resource = this.cache.get(url) as { destroy?: () => void } | undefined;
    this.cache.delete(url);
    if (destroy && typeof resource?.destroy === 'function') resource.destroy();
  }
  entries(): Iterable<[string, unknown]> {
    return this.cache.entries();
  }

  /** Ends every load that hasn't answered yet; their batches answer false. */
  cancelUnfinished(): void {
    this.waiting = [];
    for (const job of this.jobs.values()) {
      job.abort.abort();
      job.settle(false);
    }
  }

  private async batch<I extends { url: string; priority?: number }>(items: readonly I[], work: (item: I) => Job['run'], progress?: Progress): Promise<boolean> {
    let done = 0;
    const answers = await Promise.all(items.map(async (item) => {
      const ok = this.cache.has(item.url) || (await this.job(item.url, item.priority ?? 1, work(item)));
      progress?.(++done / items.length);
      return ok;
    }));
    return answers.every(Boolean);
  }

  /** The load of a path that two batches ask for is shared. */
  private job(url: string, priority: number, run: Job['run']): Promise<boolean> {
    const same = this.jobs.get(url);
    if (same) return same.answer;
    const { promise, resolve } = withResolver<boolean>();
    const job: Job = {
      url, priority, run, answer: promise, abort: new AbortController(),
      settle: (ok) => {
        if (this.jobs.get(url) === job) this.jobs.delete(url);
        resolve(ok);
      },
    };
    this.jobs.set(url, job);
    const before = this.waiting.findIndex((j) => j.priority < priority);
    this.waiting.splice(before < 0 ? this.waiting.length : before, 0, job);
    // The whole batch lines up before the first one starts, so that priorities count.
    queueMicrotask(() => this.startNext());
    return promise;
  }

  private startNext(): void {
    while (this.running < MOST_AT_ONCE && this.waiting.length) {
      this.running++;
      void this.runJob(this.waiting.shift()!);
    }
  }

  private async runJob(job: Job): Promise<void> {
    const { signal } = job.abort;
    try {
      const resource = await job.run(signal);
      if (!signal.aborted) {
        this.cache.set(job.url, resource);
        job.settle(true);
      } else (resource as { destroy?: () => void } | null)?.destroy?.();
    } catch (error) {
      if (!signal.aborted) loadFailed(job.url, error);
      job.settle(false);
    }
    this.running--;
    this.startNext();
  }
}

/** A missing file is an answer to the batch, not a fault of the program: it is reported but never thrown. */
function loadFailed(url: string, error: unknown): void {
  console.warn(`not loaded: ${url}: ${messageOf(error)}`);
}

function withResolver<T>(): { promise: Promise<T>; resolve: (value: T) => void } {
  let resolve!: (value: T) => void;
  const promise = new Promise<T>((r) => (resolve = r));
  return { promise, resolve };
}

export const loader = new Loader();
