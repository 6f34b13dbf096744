import { callSafely, getOwnerName } from './error-reporting.ts';

type Fn = (...args: any[]) => void;

interface ListenerEntry {
  owner: unknown;
  fn: Fn;
  args: readonly unknown[];
  once: boolean;
  dead: boolean;
}

/**
 * Callbacks by event name. Registering the same owner and function again replaces the earlier registration.
 * A callback that is removed while its event runs is skipped; one that is added meanwhile runs from the next event on.
 */
export class Listeners<Type extends string> {
  private entriesByType = new Map<Type, ListenerEntry[]>();

  on(type: Type, owner: unknown, fn: Fn, args: readonly unknown[] = []): void {
    this.off(type, owner, fn);
    this.add(type, { owner, fn, args, once: false, dead: false });
  }

  /** Registers a callback for the next event only. A permanent registration of the same function stays. */
  once(type: Type, owner: unknown, fn: Fn, args: readonly unknown[] = []): void {
    this.drop(type, (e) => e.once && e.owner === owner && e.fn === fn);
    this.add(type, { owner, fn, args, once: true, dead: false });
  }

  off(type: Type, owner: unknown, fn: Fn): void {
    this.drop(type, (e) => e.owner === owner && e.fn === fn);
  }

  offAll(owner: unknown): void {
    for (const type of this.entriesByType.keys()) this.drop(type, (e) => e.owner === owner);
  }

  /** Removes all callbacks for an event, whoever registered them. */
  clear(type: Type): void {
    this.drop(type, () => true);
  }
  has(type: Type): boolean {
    return this.entriesByType.has(type);
  }

  emit(type: Type, ...more: unknown[]): void {
    for (const e of this.entriesByType.get(type) ?? []) {
      if (e.dead) continue;
      if (e.once) this.drop(type, (other) => other === e);
      callSafely(type, e.fn, e.owner, [...e.args, ...more]);
    }
  }

  get count(): number {
    let n = 0;
    for (const list of this.entriesByType.values()) n += list.length;
    return n;
  }

  /** All registrations, each as "event by owner", for leak checks. */
  get registrations(): string[] {
    return [...this.entriesByType].flatMap(([type, list]) => list.map((e) => `${type} by ${getOwnerName(e.owner)}`));
  }

  // Lists are replaced, never changed, because `emit` may be looping over the old one.
  private add(type: Type, entry: ListenerEntry): void {
    this.entriesByType.set(type, [...(this.entriesByType.get(type) ?? []), entry]);
  }

  private drop(type: Type, gone: (e: ListenerEntry) => boolean): void {
    const list = this.entriesByType.get(type);
    if (!list?.some(gone)) return;
    const kept = list.filter((e) => !gone(e) || !(e.dead = true));
    if (kept.length) this.entriesByType.set(type, kept);
    else this.entriesByType.delete(type);
  }
}
