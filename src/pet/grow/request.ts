import type { MessageType } from '@proto';
import { ask } from '@/net/ask.ts';
import { type BaseUI, UIMgr } from '@/ui/index.ts';

/** Lives on when windows close: pet windows make room for each other all the time. */
const owner = {};

interface Then<A> {
  /** Puts the answer where it lasts, whether the window is still there or not. */
  keep?(answer: A): void;
  /** An item is short. */
  short?(code: number): void;
  fail?(code: number): void;
  cut?(): void;
  /** Taps go on while the answer is on its way: for what is done many times in a row. */
  quick?: boolean;
}

/** Asks the server about a pet. What the answer shows is shown only in a living window; a refusal is told in any case. */
export function askPet<A extends { Code: number }>(window: BaseUI, request: object, type: MessageType<A>, done?: (answer: A) => void, { keep, short, fail, cut, quick }: Then<A> = {}): void {
  const here = (fn: ((code: number) => void) | undefined) => fn && ((code: number) => (window.view ? fn(code) : UIMgr.getInstance().showErrorCode(code)));
  const heard = (answer: A) => {
    keep?.(answer);
    if (window.view) done?.(answer);
  };
  ask(owner, request, type, heard, { short: here(short), fail: here(fail), cut: () => window.view && cut?.(), spinner: !quick });
}
