import { messageTypes, typeOf } from '@proto';
import { serverFrame } from '@/net/frame.ts';

const ids = new Map(messageTypes.map((t, id) => [t, id]));

/** Of the latest pushes so many bytes are kept; each takes some beside its own. */
const MOST_BYTES = 2 ** 20;
const BESIDE = 256;

/** A message as it is told, and which frame of its link it was: `Infinity` until it goes out. */
export interface Kept {
  bytes: Uint8Array;
  frame: number;
}
/** Only its bytes wait: the records of a fight take thirty times as much memory. */
export function keep(message: object): Kept {
  const type = typeOf(message)!, id = ids.get(type);
  if (id === undefined) throw new Error(`${type.typeName} travels only inside other messages`);
  return { bytes: serverFrame(id, type.encode(message)), frame: Infinity };
}

/**
 * The latest pushes to a player, for a reconnect: then the client says how many frames it has heard. Nothing else does: browsers answer pings for a page
 * that sleeps, and that may never read what has come meanwhile.
 */
export class Backlog {
  private readonly all: Kept[] = [];
  private size = 0;
  /** The last frame of those that are no longer here. */
  private gone = 0;

  /** The link's first key, by which clients name it. */
  constructor(readonly key: number) {}

  add(kept: Kept): void {
    this.all.push(kept);
    this.size += kept.bytes.length + BESIDE;
    while (this.size > MOST_BYTES) {
      const { bytes, frame } = this.all.shift()!;
      this.size -= bytes.length + BESIDE;
      this.gone = Math.max(this.gone, frame);
    }
  }

  /** What has followed so many frames; null when some of it is no longer here. */
  after(frames: number): Uint8Array[] | null {
    return frames < this.gone ? null : this.all.filter(({ frame }) => frame > frames).map(({ bytes }) => bytes);
  }
}
