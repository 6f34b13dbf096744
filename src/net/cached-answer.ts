import type { MessageType } from '@proto';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ask, type AskOptions } from './ask.ts';

const getServerSeconds = () => GameTimeMgr.getInstance().secondTime;

/** Keeps an answer of the server for `maxAge` seconds, or until `time` is set to 0, so that it isn't requested each time. */
export class CachedAnswer<A extends { Code: number }> {
  data: A | null = null;
  /** Server time in seconds when the answer came. If set to 0, the next `get` asks the server again; `data` still holds the old answer. */
  time = 0;

  constructor(private readonly request: () => object, private readonly type: MessageType<A>, private readonly maxAge = Number.POSITIVE_INFINITY, private readonly askOptions?: AskOptions) {}

  get(done?: ((data: A) => void) | null, otherwise = this.askOptions): void {
    if (this.data && this.time && getServerSeconds() - this.time < this.maxAge) return done?.(this.data);
    ask(this, this.request(), this.type, (answer) => {
      this.set(answer);
      done?.(answer);
    }, otherwise);
  }
  set(data: A | null): void {
    this.data = data;
    this.time = data ? getServerSeconds() : 0;
  }
}
