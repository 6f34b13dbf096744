/*
 * Bridges the gap between the message that opens a window and the moment when the window can read.
 * An opening message starts an empty queue, `read` replays the queue and then passes messages
 * straight on, and `stop` returns to the idle state, in which messages are dropped. `listen` has
 * to run before the first opening message.
 */
import type { MessageName, MessageOf } from '@proto';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetId } from '@/net/net-regist.ts';

type ServerMessage = Extract<MessageName, `S2C_${string}`>;
type MessageHandlers<K extends ServerMessage> = { [N in K]: (message: MessageOf<N>) => void };

/** Passes messages from the server to a window. Messages that arrive while the window's files are still loading are kept for it. */
class MessageBuffer<K extends ServerMessage> {
  private isBuffering = false;
  private pendingMessages: [K, object][] = [];
  private messageHandlers: MessageHandlers<K> | null = null;

  /** `openingMessages`: messages that make the window open. `names`: messages that the window reads. */
  constructor(private readonly openingMessages: readonly ServerMessage[], private readonly names: readonly K[]) {}

  listen(): void {
    const net = NetMgr.getInstance();
    for (const name of this.names) net.Listen(NetId[name], this, (message) => this.onMessage(name, message));
    for (const name of this.openingMessages) net.Listen(NetId[name], this, () => {
      // A window that is already reading needs no queue, so its messages go on to the handlers
      // directly.
      this.isBuffering = !this.messageHandlers;
      this.pendingMessages = [];
    });
  }
  private onMessage(name: K, message: object): void {
    if (this.messageHandlers) this.messageHandlers[name](message as never);
    else if (this.isBuffering) this.pendingMessages.push([name, message]);
  }
  read(reader: MessageHandlers<K>): void {
    this.messageHandlers = reader;
    // The handlers are set by now, so `onMessage` delivers each message instead of queueing it
    // again. The order of arrival is kept.
    for (const [name, message] of this.pendingMessages.splice(0)) this.onMessage(name, message);
  }
  stop(): void {
    this.messageHandlers = null;
    this.isBuffering = false;
    this.pendingMessages = [];
  }
}

export const waitingRoomMessages = new MessageBuffer(['S2C_EnterWaitingRoom'], ['S2C_SyncWaitingRoomPlayerInfo', 'S2C_WaitingRoom_Countdown', 'S2C_EnterCatchRoom']);
/**
 * `S2C_EnterCatchRoom` is read by the waiting room and also opens this buffer, so one message
 * serves both.
 */
export const matchMessages = new MessageBuffer(['S2C_EnterCatchRoom', 'S2C_ReconnectCatchRoomInfo'], ['S2C_ContestCatchEnd', 'S2C_KickCatchRoom']);
