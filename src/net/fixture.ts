import { vi } from 'vitest';
import { type MessageType, typeOf } from '@proto';
import type { Handler } from '@/platform/handler.ts';
import { NetMgr } from './net-mgr.ts';

/** For tests: the link stands, and `hear` gets each request. It answers at once, later or never: with a success, unless the fields hold another `Code`. */
export function playServer(hear: (request: any, answer: (fields?: object) => void, name: string) => void): void {
  vi.spyOn(NetMgr.prototype, 'isConnect').mockReturnValue(true);
  vi.spyOn(NetMgr.prototype, 'Send').mockImplementation((request: object, type: MessageType | null = null, handler: Handler | null = null) => {
    hear(request, (fields = {}) => handler?.runWith(type!.create({ Code: 1, ...fields })), typeOf(request)!.typeName);
    return true;
  });
}
