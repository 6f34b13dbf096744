import type { MessageType } from '@proto';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ask, type Otherwise } from './ask.ts';

const now = () => GameTimeMgr.getInstance().secondTime;

/** Keeps an answer of the server for `age` seconds, or until `time` is set to 0, so that it isn't requested each time. */
export class Kept<A extends { Code: number }> {
  data: A | null = null;
  /** Server time in seconds when the answer came. If set to 0, the next `get` asks the server again; `data` still holds the old answer. */
  time = 0;

  constructor(private readonly request: () => object, private readonly type: MessageType<A>, private readonly age = Number.POSITIVE_INFINITY, private readonly otherwise?: Otherwise) {}

  get(done?: ((data: A) => void) | null, otherwise = this.otherwise): void {
    if (this.data && this.time && now() - this.time < this.age) return done?.(this.data);
    ask(this, this.request(), this.type, (answer) => {
      this.set(answer);
      done?.(answer);
    }, otherwise);
  }
  set(data: A | null): void {
    this.data = data;
    this.time = data ? now() : 0;
  }
}
