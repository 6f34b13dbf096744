import { callSafely, getOwnerName } from './error-reporting.ts';

export type TimerCallback = (...args: any[]) => void;

interface TimerEntry {
  owner: object;
  fn: TimerCallback;
  args: readonly unknown[];
  /** Milliseconds or frames between runs. */
  every: number;
  /** Clock time (or frame number) of the next run. */
  due: number;
  byFrame: boolean;
  repeats: boolean;
  /** Whether the callback runs once for each missed interval, instead of once for all of them. */
  fixed: boolean;
  dead: boolean;
}

const NO_OWNER = {};
/** After a long pause of the page, fixed-step loops make up for this many milliseconds at most. */
const MAX_CATCH_UP_MS = 1000;

/**
 * A clock with its timed callbacks. Registering the same owner and function again replaces the earlier registration;
 * `clearAll` removes all callbacks of an owner.
 */
export class Timer {
  /** Milliseconds since the clock began, scaled. */
  now = 0;
  /** Length of the last frame in milliseconds, scaled. */
  delta = 0;
  frame = 0;
  scale = 1;
  private entries: TimerEntry[] = [];
  private readonly frameEndEntries: TimerEntry[] = [];
  private entriesByOwner = new Map<object, Map<TimerCallback, TimerEntry>>();

  constructor(readonly name: string) {}

  /** Calls back in every n-th frame. */
  frameLoop(n: number, owner: object | null, fn: TimerCallback, args: readonly unknown[] = []): void {
    this.add(owner, fn, args, n, true, true, false);
  }
  /** Calls back once, n frames from now. */
  frameOnce(n: number, owner: object | null, fn: TimerCallback, args: readonly unknown[] = []): void {
    this.add(owner, fn, args, n, true, false, false);
  }
  /** Calls back every `ms` milliseconds. Missed intervals are skipped. */
  loop(ms: number, owner: object | null, fn: TimerCallback, args: readonly unknown[] = []): void {
    this.add(owner, fn, args, ms, false, true, false);
  }
  /** Calls back every `ms` milliseconds, and once for each missed interval, but only for those of the last second. */
  fixedLoop(ms: number, owner: object | null, fn: TimerCallback, args: readonly unknown[] = []): void {
    this.add(owner, fn, args, ms, false, true, true);
  }
  once(ms: number, owner: object | null, fn: TimerCallback, args: readonly unknown[] = []): void {
    this.add(owner, fn, args, ms, false, false, false);
  }
  /** Calls back once at the end of this frame, even if requested several times. The last arguments count. */
  callLater(owner: object | null, fn: TimerCallback, args: readonly unknown[] = []): void {
    const waiting = this.frameEndEntries.find((e) => e.owner === (owner ?? NO_OWNER) && e.fn === fn && !e.dead);
    if (waiting) waiting.args = args;
    else this.frameEndEntries.push(createEntry(owner, fn, args, 0, 0, false, false, false));
  }

  clear(owner: object | null, fn: TimerCallback): void {
    const key = owner ?? NO_OWNER;
    const mine = this.entriesByOwner.get(key);
    const e = mine?.get(fn);
    if (e) {
      e.dead = true;
      mine!.delete(fn);
      if (mine!.size === 0) this.entriesByOwner.delete(key);
    }
    for (const l of this.frameEndEntries) if (l.owner === key && l.fn === fn) l.dead = true;
  }

  clearAll(owner: object): void {
    const mine = this.entriesByOwner.get(owner);
    if (mine) {
      for (const e of mine.values()) e.dead = true;
      this.entriesByOwner.delete(owner);
    }
    for (const l of this.frameEndEntries) if (l.owner === owner) l.dead = true;
  }

  /** Number of registered callbacks, for leak checks. */
  get count(): number {
    let n = 0;
    for (const mine of this.entriesByOwner.values()) n += mine.size;
    return n;
  }

  /** Description of every registered callback, for leak checks. */
  get registrations(): string[] {
    return [...this.entriesByOwner].flatMap(([owner, mine]) => [...mine].map(([fn, e]) => `${this.name} ${fn.name || 'function'} of ${getOwnerName(owner)} each ${e.every}`));
  }

  tick(realMs: number): void {
    this.delta = realMs * this.scale;
    this.now += this.delta;
    this.frame++;
    const list = this.entries;
    const end = list.length;
    let kept = 0;
    for (let i = 0; i < end; i++) {
      const e = list[i]!;
      if (!e.dead) this.runIfDue(e);
      if (!e.dead) list[kept++] = e;
    }
    // Callbacks added during this loop are stored behind `end`. They can run from the next frame on.
    for (let i = end; i < list.length; i++) list[kept++] = list[i]!;
    list.length = kept;
  }

  /** Runs the callbacks queued by `callLater`, including those that they queue themselves. */
  flushLater(): void {
    const entries = this.frameEndEntries;
    for (let round = 0; entries.length && round < 100; round++) {
      const end = entries.length;
      // Callbacks stay in the list until all have run, so that one of them can still remove others.
      for (let i = 0; i < end; i++) {
        const e = entries[i]!;
        if (e.dead) continue;
        e.dead = true;
        callSafely(`${this.name} timer`, e.fn, getEntryOwner(e), e.args);
      }
      entries.splice(0, end);
    }
  }

  private runIfDue(e: TimerEntry): void {
    const clock = e.byFrame ? this.frame : this.now;
    if (clock < e.due) return;
    if (!e.repeats) {
      this.clear(getEntryOwner(e), e.fn);
      callSafely(`${this.name} timer`, e.fn, getEntryOwner(e), e.args);
      return;
    }
    if (!e.fixed) {
      e.due += e.every;
      if (e.due <= clock) e.due = clock + e.every;
      callSafely(`${this.name} timer`, e.fn, getEntryOwner(e), e.args);
      return;
    }
    if (clock - e.due > MAX_CATCH_UP_MS) e.due = clock - MAX_CATCH_UP_MS;
    while (!e.dead && e.due <= clock) {
      e.due += e.every;
      callSafely(`${this.name} timer`, e.fn, getEntryOwner(e), e.args);
    }
  }

  private add(owner: object | null, fn: TimerCallback, args: readonly unknown[], every: number, byFrame: boolean, repeats: boolean, fixed: boolean): void {
    this.clear(owner, fn);
    const step = byFrame ? Math.max(1, every) : Math.max(fixed ? 1 : 0, every);
    const e = createEntry(owner, fn, args, step, (byFrame ? this.frame : this.now) + step, byFrame, repeats, fixed);
    this.entries.push(e);
    let mine = this.entriesByOwner.get(e.owner);
    if (!mine) this.entriesByOwner.set(e.owner, (mine = new Map()));
    mine.set(fn, e);
  }
}

function createEntry(owner: object | null, fn: TimerCallback, args: readonly unknown[], every: number, due: number, byFrame: boolean, repeats: boolean, fixed: boolean): TimerEntry {
  return { owner: owner ?? NO_OWNER, fn, args, every, due, byFrame, repeats, fixed, dead: false };
}

function getEntryOwner(e: TimerEntry): object | null {
  return e.owner === NO_OWNER ? null : e.owner;
}

/** Clock of the game world, scaled by the battle speed. */
export const gameTimer = new Timer('game');
/** Clock that is never scaled, for server time, heartbeat and timeouts. */
export const systemTimer = new Timer('system');
/** Clock that is never scaled, for animations and layout of the windows. */
export const updateTimer = new Timer('update');

const timers = [updateTimer, systemTimer, gameTimer];

/** Drops every callback of an owner on all three clocks. */
export function clearTimers(owner: object): void {
  for (const t of timers) t.clearAll(owner);
}

export function getTimerCount(): number {
  return timers.reduce((n, t) => n + t.count, 0);
}

export function getTimerRegistrations(): string[] {
  return timers.flatMap((t) => t.registrations);
}

/** Advances all clocks by one frame. Called by `runFrame`. */
export function tickTimers(realMs: number): void {
  for (const t of timers) t.tick(realMs);
}

/** `updateTimer` comes last, because it lays out the lists and texts that the others have changed. */
export function flushLater(): void {
  systemTimer.flushLater();
  gameTimer.flushLater();
  updateTimer.flushLater();
}
