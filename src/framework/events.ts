import { Listeners } from '@/platform/listeners.ts';
import { stage } from '@/platform/stage/stage.ts';
import { updateTimer } from '@/platform/timer.ts';
import { type EventArgs, type EventName, type EventPayload, ListenerType } from './event-names.ts';

export { type EventName, GameEventType, ListenerType } from './event-names.ts';

/** The event bus of the whole client. `offAllCaller` removes all listeners of one owner. */
export class ListenerMgr {
  private static instance: ListenerMgr | null = null;
  private readonly listeners = new Listeners<string>();
  private isAnnouncing = false;
  /** Whether a drawing has raised `StateChange`: others may already have drawn what it changed, such as a mail that is now read. */
  private hasDrawingChanged = false;

  static get inst(): ListenerMgr {
    return (this.instance ??= new ListenerMgr());
  }

  on<K extends EventName>(name: K, owner: unknown, method: (...args: EventArgs<K>) => unknown, args?: readonly unknown[]): void {
    this.listeners.on(name, owner, method, args);
  }
  once<K extends EventName>(name: K, owner: unknown, method: (...args: EventArgs<K>) => unknown, args?: readonly unknown[]): void {
    this.listeners.once(name, owner, method, args);
  }
  off(name: EventName, owner: unknown, method: (...args: any[]) => unknown): void {
    this.listeners.off(name, owner, method);
  }
  offAllCaller(owner: unknown): void {
    this.listeners.offAll(owner);
  }

  /** Raises an event. Listeners get the elements of an array as separate arguments, any other value as one argument, null and undefined as none. */
  event<K extends EventName>(name: K, ...[data]: EventPayload<EventArgs<K>>): void {
    // A window that opens has just drawn itself.
    if (!this.isAnnouncing && name !== ListenerType.ShowUICompelect) updateTimer.callLater(this, this.announceChange);
    if (this.isAnnouncing && name === ListenerType.StateChange) this.hasDrawingChanged = true;
    // Windows are drawn once for all changes of a frame, at its end.
    if (name === ListenerType.StateChange || !this.listeners.has(name)) return;
    this.listeners.emit(name, ...(data == null ? [] : Array.isArray(data) ? data : [data]));
  }

  /** What its listeners raise causes at most one more drawing, and only if it is `StateChange`: drawings could otherwise cause each other for ever. */
  private announceChange(): void {
    // Waits for the end of a tap: a drawing may move another row under the finger.
    if (stage.input.isTapping) return updateTimer.frameOnce(1, this, this.announceChange);
    this.isAnnouncing = true;
    this.hasDrawingChanged = false;
    this.listeners.emit(ListenerType.StateChange);
    if (this.hasDrawingChanged) this.listeners.emit(ListenerType.StateChange);
    this.isAnnouncing = false;
  }

  has(name: EventName): boolean {
    return this.listeners.has(name);
  }
  /** Number of registered listeners, for leak checks. */
  get count(): number {
    return this.listeners.count;
  }
  get registrations(): string[] {
    return this.listeners.registrations;
  }
}
