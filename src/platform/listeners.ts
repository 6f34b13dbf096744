import { guarded } from './fault.ts';

type Fn = (...args: any[]) => void;

interface Entry {
  owner: unknown;
  fn: Fn;
  args: readonly unknown[];
  dead: boolean;
}

/**
 * Callbacks by event name. The same owner and function registered again replaces the earlier registration;
 * one removed while an event runs is skipped, one added waits for the next.
 */
export class Listeners<Type extends string> {
  private lists = new Map<Type, Entry[]>();

  on(type: Type, owner: unknown, fn: Fn, args: readonly unknown[] = []): void {
    this.off(type, owner, fn);
    const list = this.lists.get(type) ?? [];
    this.lists.set(type, [...list, { owner, fn, args, dead: false }]);
  }

  off(type: Type, owner: unknown, fn: Fn): void {
    this.drop(type, (e) => e.owner === owner && e.fn === fn);
  }

  offAll(owner: unknown): void {
    for (const type of this.lists.keys()) this.drop(type, (e) => e.owner === owner);
  }

  /** Drops everybody's callbacks for an event. */
  clear(type: Type): void {
    this.drop(type, () => true);
  }
  has(type: Type): boolean {
    return !!this.lists.get(type)?.length;
  }

  raise(type: Type, ...more: unknown[]): void {
    for (const e of this.lists.get(type) ?? []) if (!e.dead) guarded(type, e.fn, e.owner, [...e.args, ...more]);
  }

  get count(): number {
    let n = 0;
    for (const list of this.lists.values()) n += list.length;
    return n;
  }

  private drop(type: Type, gone: (e: Entry) => boolean): void {
    const list = this.lists.get(type);
    if (!list?.some(gone)) return;
    this.lists.set(type, list.filter((e) => !gone(e) || !(e.dead = true)));
  }
}
