import type { UIObject } from './object.ts';

export type UIEventType =
  | 'click' | 'down' | 'up' | 'move' | 'over' | 'out' | 'wheel'
  | 'dragStart' | 'dragMove' | 'dragEnd'
  | 'added' | 'removed' | 'size' | 'place'
  | 'change' | 'link' | 'focus' | 'blur' | 'submit'
  | 'clickItem' | 'scroll' | 'scrollEnd' | 'hidden' | 'loaded';

export type Listener = (...args: any[]) => void;

/** Passed to listeners after their bound arguments. */
export class UIEvent {
  /** The object whose listener runs. */
  sender: UIObject;
  isStopped = false;
  /** Whether a button has already played its sound for this tap. The buttons around it then stay silent. */
  hasPlayedSound = false;

  constructor(
    readonly type: UIEventType,
    /** The object at which the event began. */
    readonly target: UIObject,
    /** `x`, `y`: position on the stage. */
    public x = 0,
    public y = 0,
    /** Data that depends on the type: the tapped row for `clickItem`, the address for `link`. */
    public data: any = null,
  ) {
    this.sender = target;
  }
  /** Ends the bubbling: ancestors don't get the event. */
  stop(): void {
    this.isStopped = true;
  }
}
