/** Of the latest pushes so many bytes are kept. */
const MOST_BYTES = 2 ** 20;
/** What hasn't gone out counts as so many: some hundred messages wait for somebody who is away. */
const UNSENT = 2048;

/** A push, and which frame of its link it was: `Infinity` until it goes out. */
export interface Kept {
  message: object;
  frame: number;
  bytes?: number;
}

/**
 * The latest pushes to a player, for a reconnect: then the client says how many frames it has heard. Nothing else does: browsers answer pings for a page
 * that sleeps, and that may never read what has come meanwhile.
 */
export class Backlog {
  private readonly all: Kept[] = [];
  private bytes = 0;
  /** The last frame of those that are no longer here. */
  private gone = 0;

  /** The link's first key, by which clients name it. */
  constructor(readonly key: number) {}

  add(kept: Kept): void {
    this.all.push(kept);
    this.bytes += kept.bytes ??= UNSENT;
    while (this.bytes > MOST_BYTES) {
      const { bytes, frame } = this.all.shift()!;
      this.bytes -= bytes!;
      this.gone = Math.max(this.gone, frame);
    }
  }

  /** What has followed so many frames; null when some of it is no longer here. */
  after(frames: number): object[] | null {
    return frames < this.gone ? null : this.all.filter(({ frame }) => frame > frames).map(({ message }) => message);
  }
}
