import type { MessageType } from '@proto';
import { ask, type AskOptions } from '@/net/ask.ts';
import type { BaseUI } from '@/ui/index.ts';

/**
 * Sends a request about a pet. Unlike with `ask`, the player always reads its errors, even if it stores nothing and the window has closed.
 * The server sends the changed pet in a message of its own.
 */
export function sendPetRequest<A extends { Code: number }>(window: BaseUI, request: object, type: MessageType<A>, done?: (answer: A) => void, options?: AskOptions<NoInfer<A>>): void {
  ask(window, request, type, done, { keep() {}, ...options });
}
