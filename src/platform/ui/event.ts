import type { UIObject } from './object.ts';

export type UIEventType =
  | 'click' | 'down' | 'up' | 'move' | 'over' | 'out' | 'wheel'
  | 'dragStart' | 'dragMove' | 'dragEnd'
  | 'added' | 'removed' | 'size' | 'place'
  | 'change' | 'link' | 'focus' | 'blur' | 'submit'
  | 'clickItem' | 'scroll' | 'scrollEnd' | 'hidden' | 'loaded';

export type Listener = (...args: any[]) => void;

/** Handed to listeners after their bound arguments. */
export class UIEvent {
  /** The object whose listener runs. */
  sender: UIObject;
  stopped = false;
  /** A button has answered this tap with its sound; those around it stay silent. */
  sounded = false;

  constructor(
    readonly type: UIEventType,
    /** The object that it began at. */
    readonly target: UIObject,
    /** Stage point. */
    public x = 0,
    public y = 0,
    /** What the event brings: the tapped row of `clickItem`, the address of `link`. */
    public data: any = null,
  ) {
    this.sender = target;
  }
  /** Parents don't hear of it any more. */
  stop(): void {
    this.stopped = true;
  }
}
