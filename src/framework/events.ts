import { Listeners } from '@/platform/listeners.ts';

export { GameEventType, ListenerType } from './event-names.ts';

type Method = (...args: any[]) => unknown;

/** The one event bus. An owner drops everything at once. */
export class ListenerMgr {
  private static instance: ListenerMgr | null = null;
  private readonly listeners = new Listeners<string>();

  static get inst(): ListenerMgr {
    return (this.instance ??= new ListenerMgr());
  }

  on(name: string, owner: unknown, method: Method, args?: readonly unknown[]): void {
    this.listeners.on(name, owner, method, args);
  }
  once(name: string, owner: unknown, method: Method, args?: readonly unknown[]): void {
    this.listeners.once(name, owner, method, args);
  }
  off(name: string, owner: unknown, method: Method): void {
    this.listeners.off(name, owner, method);
  }
  offAllCaller(owner: unknown): void {
    this.listeners.offAll(owner);
  }

  /** The elements of an array arrive as separate arguments, any other value as one, `undefined` and null as none. */
  event(name: string, data?: unknown): void {
    if (!this.listeners.has(name)) return;
    this.listeners.raise(name, ...(data == null ? [] : Array.isArray(data) ? data : [data]));
  }

  has(name: string): boolean {
    return this.listeners.has(name);
  }
  /** Registrations now; for leak checks. */
  get count(): number {
    return this.listeners.count;
  }
}
