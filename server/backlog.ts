import { messageTypes, typeOf } from '@proto';
import { createServerFrame } from '@/net/frame.ts';

const ids = new Map(messageTypes.map((t, id) => [t, id]));

/** `MAX_BYTES`: most bytes of pushed messages that are kept per player. `OVERHEAD_BYTES`: memory that each message takes besides its own bytes. */
const MAX_BYTES = 2 ** 20;
const OVERHEAD_BYTES = 256;

/** An encoded message. `frame`: number of the link's frame that carried it; `Infinity` until it is sent. */
export interface EncodedMessage {
  bytes: Uint8Array;
  frame: number;
}
/** Encodes a message for sending and keeping. As an object it would take up to thirty times as much memory. */
export function encodeMessage(message: object): EncodedMessage {
  const type = typeOf(message)!, id = ids.get(type);
  if (id === undefined) throw new Error(`${type.typeName} can't be sent by itself, only as a part of other messages`);
  return { bytes: createServerFrame(id, type.encode(message)), frame: Infinity };
}

/**
 * The latest messages pushed to a player, kept until a reconnect: only then does the client say how many frames it has received.
 * Pings can't confirm them earlier, because browsers answer pings even for a suspended page, which may never read the messages.
 */
export class Backlog {
  private readonly all: EncodedMessage[] = [];
  private size = 0;
  /** Highest frame number among the messages that were dropped. */
  private lastDroppedFrame = 0;

  /** `key`: the link's first key, by which a client that reconnects identifies its old link. */
  constructor(readonly key: number) {}

  add(message: EncodedMessage): void {
    this.all.push(message);
    this.size += message.bytes.length + OVERHEAD_BYTES;
    while (this.size > MAX_BYTES) {
      const { bytes, frame } = this.all.shift()!;
      this.size -= bytes.length + OVERHEAD_BYTES;
      this.lastDroppedFrame = Math.max(this.lastDroppedFrame, frame);
    }
  }

  /** Returns all messages after the client's first `frames` frames, or null if some of them were dropped. */
  after(frames: number): Uint8Array[] | null {
    return frames < this.lastDroppedFrame ? null : this.all.filter(({ frame }) => frame > frames).map(({ bytes }) => bytes);
  }
}
