import { getErrorMessage } from '../error-reporting.ts';
import { decode, fetchFont, type LoadType, readBytes } from './loader-read.ts';

export type { LoadType };
export interface LoadItem {
  url: string;
  type: LoadType;
  /** Files with a higher priority are fetched first. Default: 1. */
  priority?: number;
}
type Progress = (fraction: number) => void;
/** Makes a scene or prefab from its document. */
type Parser3D = (url: string, document: unknown) => Promise<unknown>;

interface LoadJob {
  url: string;
  priority: number;
  run(signal: AbortSignal): Promise<unknown>;
  result: Promise<boolean>;
  settle(ok: boolean): void;
  abort: AbortController;
}

const MAX_CONCURRENT_LOADS = 10;
/** A picture that couldn't be loaded is asked for again after this time at the earliest. Windows are drawn again with each message, and would ask each time. */
export const RETRY_MS = 10_000;
const REST_MANIFEST = 'manifest_rest.json';

/** Loads files and keeps them by logical path, so that each is fetched only once. */
export class Loader {
  basePath = '';
  /** Logical path -> path with content hash. */
  manifest: Record<string, string> = {};
  /** Content that came in packs, by logical or resolved path. It needs no fetch. */
  readonly preloadedFiles = new Map<string, unknown>();
  parser3d: Parser3D | null = null;
  private cache = new Map<string, unknown>();
  private queuedJobs: LoadJob[] = [];
  private jobsByUrl = new Map<string, LoadJob>();
  private runningCount = 0;
  private readonly damagedUrls = new Set<string>();

  resolve(url: string): string {
    if (/^(?:[a-z]+:|\/\/)/i.test(url)) return url;
    return this.basePath + (this.manifest[url] ?? url);
  }

  /** Completes the manifest. The one loaded at the start lists only the first files; all others are listed in `manifest_rest.json`. */
  async completeManifest(): Promise<void> {
    const { manifest } = this;
    if (!(REST_MANIFEST in manifest)) return;
    this.manifestCompletion ??= this.read(REST_MANIFEST, 'json').then((rest) => {
      Object.assign(manifest, rest);
      delete manifest[REST_MANIFEST];
    }).finally(() => (this.manifestCompletion = null));
    await this.manifestCompletion;
    // A restart may have replaced `this.manifest` meanwhile, so check the current one too.
    return this.completeManifest();
  }
  private manifestCompletion: Promise<void> | null = null;

  /** Loads a batch of files, except those already loaded. Resolves to false if any of them failed. */
  load(items: readonly LoadItem[], progress?: Progress): Promise<boolean> {
    return this.loadBatch(items, (i) => (signal) => this.read(i.url, i.type, signal), progress);
  }

  /** Makes scenes and prefabs; their documents come from packs or the network. */
  create3d(files: readonly (string | { url: string; priority?: number })[], progress?: Progress): Promise<boolean> {
    const make = (url: string) => async (signal: AbortSignal) => {
      const document = await this.read(url, 'json', signal);
      if (!this.parser3d) throw new Error('import src/platform/scene3d before loading 3D scenes');
      return this.parser3d(url, document);
    };
    return this.loadBatch(files.map((f) => (typeof f === 'string' ? { url: f } : f)), (i) => make(i.url), progress);
  }

  /** Reads and decodes a file without keeping it. */
  async read(url: string, type: LoadType, signal?: AbortSignal): Promise<unknown> {
    if (!(url in this.manifest) && !this.preloadedFiles.has(url)) await this.completeManifest();
    const path = this.resolve(url);
    const held = this.preloadedFiles.get(url) ?? this.preloadedFiles.get(path);
    if (held !== undefined) return decode(url, type, held);
    const font = type === 'font' && (await fetchFont(url, path));
    if (font) return font;
    const bytes = await readBytes(path, signal, this.damagedUrls.delete(url) ? 'reload' : 'default');
    try {
      return await decode(url, type, bytes);
    } catch {
      return decode(url, type, await readBytes(path, signal, 'reload'));
    }
  }
  /** Drops a damaged file and lets its next load bypass the browser's cache, which would keep a truncated file for a year. */
  markDamaged(url: string): void {
    this.drop(url);
    this.damagedUrls.add(url);
  }

  get isBusy(): boolean {
    return this.jobsByUrl.size > 0;
  }
  /** Result of this file's load if it is still running, otherwise undefined. */
  pendingLoad(url: string): Promise<boolean> | undefined {
    return this.jobsByUrl.get(url)?.result;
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

  /** Cancels all unfinished loads; their batches resolve to false. */
  cancelUnfinished(): void {
    this.queuedJobs = [];
    for (const job of this.jobsByUrl.values()) {
      job.abort.abort();
      job.settle(false);
    }
  }

  private async loadBatch<I extends { url: string; priority?: number }>(items: readonly I[], work: (item: I) => LoadJob['run'], progress?: Progress): Promise<boolean> {
    let done = 0;
    const results = await Promise.all(items.map(async (item) => {
      const ok = this.cache.has(item.url) || (await this.queueJob(item.url, item.priority ?? 1, work(item)));
      progress?.(++done / items.length);
      return ok;
    }));
    return results.every(Boolean);
  }

  /** Queues the load of a file. If another batch is already loading the file, both share that load. */
  private queueJob(url: string, priority: number, run: LoadJob['run']): Promise<boolean> {
    const same = this.jobsByUrl.get(url);
    if (same) return same.result;
    const { promise, resolve } = createDeferred<boolean>();
    const job: LoadJob = {
      url, priority, run, result: promise, abort: new AbortController(),
      settle: (ok) => {
        if (this.jobsByUrl.get(url) === job) this.jobsByUrl.delete(url);
        resolve(ok);
      },
    };
    this.jobsByUrl.set(url, job);
    const before = this.queuedJobs.findIndex((j) => j.priority < priority);
    this.queuedJobs.splice(before < 0 ? this.queuedJobs.length : before, 0, job);
    // Starts only after the whole batch is queued, so that priorities count.
    queueMicrotask(() => this.startNext());
    return promise;
  }

  private startNext(): void {
    while (this.runningCount < MAX_CONCURRENT_LOADS && this.queuedJobs.length) {
      this.runningCount++;
      void this.runJob(this.queuedJobs.shift()!);
    }
  }

  private async runJob(job: LoadJob): Promise<void> {
    const { signal } = job.abort;
    try {
      const resource = await job.run(signal);
      if (!signal.aborted) {
        this.cache.set(job.url, resource);
        job.settle(true);
      } else (resource as { destroy?: () => void } | null)?.destroy?.();
    } catch (error) {
      if (!signal.aborted) logLoadFailure(job.url, error);
      job.settle(false);
    }
    this.runningCount--;
    this.startNext();
  }
}

/** A missing file is only logged, even in strict mode: the batch resolves to false, and its caller decides what to do. */
function logLoadFailure(url: string, error: unknown): void {
  console.warn(`not loaded: ${url}: ${getErrorMessage(error)}`);
}

function createDeferred<T>(): { promise: Promise<T>; resolve: (value: T) => void } {
  let resolve!: (value: T) => void;
  const promise = new Promise<T>((r) => (resolve = r));
  return { promise, resolve };
}

export const loader = new Loader();
