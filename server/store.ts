import { existsSync, mkdirSync, readFileSync, renameSync } from 'node:fs';
import { open, rename } from 'node:fs/promises';
import { join } from 'node:path';

const MIN_SAVE_DELAY_MS = 500;
/** Largest share of its time that the server may spend on serializing the world. This blocks all requests, with 600 players for a tenth of a second. */
const MAX_SAVE_TIME_SHARE = 0.05;

/**
 * A JSON file that is always replaced as a whole: after a crash it contains either the old state or the new one.
 * A file that can't be read is renamed, never overwritten.
 */
export class Store<T extends object> {
  readonly data: T;
  private readonly file: string;
  private timer: NodeJS.Timeout | null = null;
  private delay = MIN_SAVE_DELAY_MS;
  private currentWrite: Promise<void> = Promise.resolve();
  private nextWrite: Promise<void> | null = null;
  /** Whether the last write failed. It is repeated until it succeeds. */
  hasFailed = false;

  constructor(folder: string, name: string, empty: () => T) {
    mkdirSync(folder, { recursive: true });
    this.file = join(folder, `${name}.json`);
    this.data = { ...empty(), ...this.read() };
  }

  /** Call after each change of the data: it is saved soon, together with the changes that follow. */
  scheduleSave(): void {
    this.timer ??= setTimeout(() => void this.save(), this.delay);
  }

  /** Saves the data now. All calls during a running write share the next one. */
  save(): Promise<void> {
    if (this.timer) clearTimeout(this.timer);
    this.timer = null;
    this.nextWrite ??= this.currentWrite.then(() => {
      this.nextWrite = null;
      this.currentWrite = this.write().then(() => void (this.hasFailed = false), (error) => this.retrySave(error));
      return this.currentWrite;
    });
    return this.nextWrite;
  }

  private retrySave(error: unknown): void {
    if (!this.hasFailed) console.error(`server: the world could not be saved to ${this.file}`, error);
    this.hasFailed = true;
    this.scheduleSave();
  }

  private async write(): Promise<void> {
    const fresh = `${this.file}.new`;
    const handle = await open(fresh, 'w');
    try {
      const began = performance.now(), text = JSON.stringify(this.data);
      this.delay = Math.max(MIN_SAVE_DELAY_MS, (performance.now() - began) / MAX_SAVE_TIME_SHARE);
      await handle.writeFile(text);
      await handle.sync();
    } finally {
      await handle.close();
    }
    await rename(fresh, this.file);
  }

  private read(): Partial<T> {
    if (!existsSync(this.file)) return {};
    try {
      const data = JSON.parse(readFileSync(this.file, 'utf8'));
      if (typeof data !== 'object' || data === null || Array.isArray(data)) throw new Error('no record');
      return data;
    } catch (error) {
      const aside = `${this.file}.damaged-${new Date().toISOString().replaceAll(':', '-')}`;
      renameSync(this.file, aside);
      console.error(`server: ${this.file} is damaged and now called ${aside}; the world starts anew`, error);
      return {};
    }
  }
}
