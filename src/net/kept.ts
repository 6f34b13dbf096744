import type { MessageType } from '@proto';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ask, type Otherwise } from './ask.ts';

const now = () => GameTimeMgr.getInstance().secondTime;

/** An answer that stands for some seconds, or until somebody forgets it: whoever wants it meanwhile has it at once. */
export class Kept<A extends { Code: number }> {
  data: A | null = null;
  /** Second at which it came. 0 makes the next reader ask the server; the old one can still be read. */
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
