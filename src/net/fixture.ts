import { vi } from 'vitest';
import { type MessageType, typeOf } from '@proto';
import { ListenerMgr } from '@/framework/events.ts';
import type { Handler } from '@/platform/handler.ts';
import { NetMgr } from './net-mgr.ts';

/**
 * For tests: pretends to be connected and passes each request to `onRequest`, which may answer at once, later or never.
 * An answer is a success (`Code` 1) unless its fields hold another `Code`.
 */
export function mockServer(onRequest: (request: any, answer: (fields?: object) => void, name: string) => void): void {
  vi.spyOn(NetMgr.prototype, 'isConnect').mockReturnValue(true);
  vi.spyOn(NetMgr.prototype, 'Send').mockImplementation((request: object, type: MessageType | null = null, handler: Handler | null = null, _showWait, isAnswer) => {
    const answer = (fields = {}) => {
      const message = type?.create({ Code: 1, ...fields });
      // Like any message, an answer lets open windows draw themselves again.
      ListenerMgr.inst.event('NetIn:0');
      if (!isAnswer || isAnswer(message)) handler?.runWith(message);
    };
    onRequest(request, answer, typeOf(request)!.typeName);
    return true;
  });
}
