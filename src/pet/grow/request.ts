import type { MessageType } from '@proto';
import { ask } from '@/net/ask.ts';
import { type BaseUI, UIMgr } from '@/ui/index.ts';

/** Owner of all requests about pets. It isn't the window, because pet windows replace each other all the time and the answers must still arrive. */
const owner = {};

/** `notEnough`, `fail` and `lost`: see `AskOptions`. */
interface PetRequestHandlers<A> {
  /** Stores the answer in the player's data. Called even if the window has closed. */
  keep?(answer: A): void;
  notEnough?(code: number): void;
  fail?(code: number): void;
  /** Returns whether the player needn't read an error. For requests without `fail`. */
  isExpected?(code: number): boolean;
  lost?(): void;
  /** Lets the player go on tapping while the request is pending. For actions that are repeated many times in a row. */
  quick?: boolean;
}

/**
 * Sends a request about a pet. `done` is called only if the window is still open, but the player reads errors in any case.
 * For requests whose errors the player needn't read, use `ask` with the window as owner.
 */
export function sendPetRequest<A extends { Code: number }>(window: BaseUI, request: object, type: MessageType<A>, done?: (answer: A) => void, { keep, notEnough, fail, isExpected, lost, quick }: PetRequestHandlers<A> = {}): void {
  const showError = (code: number) => isExpected?.(code) || UIMgr.getInstance().showErrorCode(code);
  const ifOpen = (fn = showError) => (code: number) => void (window.view ? fn(code) : showError(code));
  const onAnswer = (answer: A) => {
    keep?.(answer);
    if (window.view) done?.(answer);
  };
  ask(owner, request, type, onAnswer, { notEnough: notEnough && ifOpen(notEnough), fail: ifOpen(fail), lost: () => window.view && lost?.(), spinner: !quick });
}
