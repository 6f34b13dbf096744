import { guarded, ownerName } from './fault.ts';

type Fn = (...args: any[]) => void;

interface Entry {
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
  private lists = new Map<Type, Entry[]>();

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
    for (const type of this.lists.keys()) this.drop(type, (e) => e.owner === owner);
  }

  /** Removes all callbacks for an event, whoever registered them. */
  clear(type: Type): void {
    this.drop(type, () => true);
  }
  has(type: Type): boolean {
    return this.lists.has(type);
  }

  raise(type: Type, ...more: unknown[]): void {
    for (const e of this.lists.get(type) ?? []) {
      if (e.dead) continue;
      if (e.once) this.drop(type, (other) => other === e);
      guarded(type, e.fn, e.owner, [...e.args, ...more]);
    }
  }

  get count(): number {
    let n = 0;
    for (const list of this.lists.values()) n += list.length;
    return n;
  }

  /** All registrations, each as "event by owner", for leak checks. */
  get held(): string[] {
    return [...this.lists].flatMap(([type, list]) => list.map((e) => `${type} by ${ownerName(e.owner)}`));
  }

  // Lists are replaced, never changed, because `raise` may be looping over the old one.
  private add(type: Type, entry: Entry): void {
    this.lists.set(type, [...(this.lists.get(type) ?? []), entry]);
  }

  private drop(type: Type, gone: (e: Entry) => boolean): void {
    const list = this.lists.get(type);
    if (!list?.some(gone)) return;
    const kept = list.filter((e) => !gone(e) || !(e.dead = true));
    if (kept.length) this.lists.set(type, kept);
    else this.lists.delete(type);
  }
}
