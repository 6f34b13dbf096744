import type { MessageName, MessageOf } from '@proto';
import { ListenerMgr } from '@/framework/events.ts';
import { windows } from '@/framework/higher-layers.ts';
import { BaseSystem } from '@/framework/system.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetId } from '@/net/net-regist.ts';

/** What to do with each message that a system handles. */
export type MessageRoutes = { [N in Extract<MessageName, `S2C_${string}`>]?: (message: MessageOf<N>) => void };

/**
 * A system that passes messages of the server on to the models. It starts to listen when the program starts, so it gets each message before
 * any window does, and before the callback of a request.
 */
export class MessageSystem extends BaseSystem {
  constructor(readonly routes: MessageRoutes) {
    super();
  }
  override onInit(): void {
    for (const [name, handle] of Object.entries(this.routes)) NetMgr.getInstance().Listen(NetId[name as MessageName], this, handle);
  }
}

export const raiseEvent: ListenerMgr['event'] = (name, ...data) => ListenerMgr.inst.event(name, ...data);

export const showErrorCode = (code: number): void => windows.showTip(ErrorCode.errMean(code));
