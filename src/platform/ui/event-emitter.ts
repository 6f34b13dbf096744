import { Listeners } from '../listeners.ts';
import { UIEvent, type Listener, type UIEventType } from './event.ts';
import type { UIObject } from './object.ts';

/** Owner of the listener that `setClick` sets. */
const SET_CLICK_OWNER = {};

/** The listeners of a UI object. `events` is created with the first listener. */
export abstract class UIEventEmitter {
  isDisposed = false;
  protected events: Listeners<UIEventType> | null = null;

  on(type: UIEventType, owner: unknown, fn: Listener, args?: readonly unknown[]): void {
    if (!this.isDisposed) (this.events ??= new Listeners()).on(type, owner, fn, args);
  }
  off(type: UIEventType, owner: unknown, fn: Listener): void {
    this.events?.off(type, owner, fn);
  }
  offAll(owner: unknown): void {
    this.events?.offAll(owner);
  }
  hasListener(type: UIEventType): boolean {
    return !!this.events?.has(type);
  }
  onClick(owner: unknown, fn: Listener, args?: readonly unknown[]): void {
    this.on('click', owner, fn, args);
  }
  offClick(owner: unknown, fn: Listener): void {
    this.off('click', owner, fn);
  }
  /** Sets the function that a tap calls, in place of the one set here before. For rows of lists, because they are reused for other records. */
  setClick(fn: Listener | null): void {
    this.events?.offAll(SET_CLICK_OWNER);
    if (fn) this.on('click', SET_CLICK_OWNER, fn);
  }
  clearClick(): void {
    this.events?.clear('click');
  }

  emit(type: UIEventType, data?: unknown): void {
    if (this.events?.has(type)) this.events.emit(type, new UIEvent(type, this as unknown as UIObject, 0, 0, data));
  }
  /** Runs the listeners of this object alone; see `bubble` for those of its ancestors. */
  dispatch(event: UIEvent): void {
    if (!this.events) return;
    event.sender = this as unknown as UIObject;
    this.events.emit(event.type, event);
  }
}
