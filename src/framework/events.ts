import { guarded } from '@/platform/fault.ts';

export { GameEventType, ListenerType } from './event-names.ts';

type Method = (...args: any[]) => unknown;

interface Listener {
  owner: unknown;
  method: Method;
  args: readonly unknown[];
  once: boolean;
  gone: boolean;
}

/**
 * The one event bus. The same name, owner and method registered again replaces the earlier registration and moves it to the end;
 * an owner drops everything at once. Listeners removed during a raise are not called in it, added ones wait for the next.
 */
export class ListenerMgr {
  private static instance: ListenerMgr | null = null;
  private lists = new Map<string, Listener[]>();

  static get inst(): ListenerMgr {
    return (this.instance ??= new ListenerMgr());
  }

  on(name: string, owner: unknown, method: Method, args: readonly unknown[] = []): void {
    this.off(name, owner, method);
    this.add(name, { owner, method, args, once: false, gone: false });
  }

  once(name: string, owner: unknown, method: Method, args: readonly unknown[] = []): void {
    this.drop(name, (l) => l.once && l.owner === owner && l.method === method);
    this.add(name, { owner, method, args, once: true, gone: false });
  }

  off(name: string, owner: unknown, method: Method): void {
    this.drop(name, (l) => l.owner === owner && l.method === method);
  }

  offAllCaller(owner: unknown): void {
    for (const name of this.lists.keys()) this.drop(name, (l) => l.owner === owner);
  }

  /** The elements of an array arrive as separate arguments, any other value as one, `undefined` and null as none. */
  event(name: string, data?: unknown): void {
    const list = this.lists.get(name);
    if (!list) return;
    const values = data == null ? [] : Array.isArray(data) ? data : [data];
    for (const l of list) {
      if (l.gone) continue;
      if (l.once) this.drop(name, (other) => other === l);
      guarded(`event ${name}`, l.method, l.owner, l.args.length ? [...l.args, ...values] : values);
    }
  }

  has(name: string): boolean {
    return this.lists.has(name);
  }

  /** Registrations now; for leak checks. */
  get count(): number {
    let n = 0;
    for (const list of this.lists.values()) n += list.length;
    return n;
  }

  // Lists are replaced, never changed: a raise goes on with the one that it began with.
  private add(name: string, listener: Listener): void {
    this.lists.set(name, [...(this.lists.get(name) ?? []), listener]);
  }

  private drop(name: string, which: (l: Listener) => boolean): void {
    const list = this.lists.get(name);
    if (!list?.some(which)) return;
    const kept = list.filter((l) => {
      if (!which(l)) return true;
      l.gone = true;
      return false;
    });
    if (kept.length) this.lists.set(name, kept);
    else this.lists.delete(name);
  }
}
