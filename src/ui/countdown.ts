import { timeFormat } from '@/config/queries/formats.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { systemTimer } from '@/platform/timer.ts';
import type { UIText } from '@/platform/ui/index.ts';

type Show = (left: number) => void;

/** Key: owner of a running countdown; value: its end. */
const endTimes = new WeakMap<object, number>();

/**
 * Calls `show` with the seconds left until the server time `until`: at once, then every second, the last time with 0, and then `end`. If the time was
 * over before the first call, or `until` is 0 because there is no end, `show` is called once with 0, and `end` never.
 * An owner has one countdown at a time: the next call replaces it. The countdown ends when the owner's timers are cleared;
 * texts and buttons clear theirs when they are disposed of.
 */
export function countDown(owner: object, until: number, show: Show, end?: () => void): void {
  systemTimer.loop(1000, owner, tick, [owner, until, show, end]);
  // A window that is drawn again, with the same countdown, may be the first to notice that the time is over.
  tick(owner, until, show, endTimes.get(owner) === until ? end : undefined);
}
function tick(owner: object, until: number, show: Show, end?: () => void): void {
  const left = Math.max(0, until - GameTimeMgr.getInstance().secondTime);
  if (left) endTimes.set(owner, until);
  else {
    endTimes.delete(owner);
    systemTimer.clear(owner, tick);
  }
  show(left);
  if (!left) end?.();
}

/** Shows the time left as "hh:mm:ss" in the placeholder `{time}` of a text. The text is hidden when no time is left. */
export function showTimeLeft(text: UIText, until: number, end?: () => void): void {
  countDown(text, until, (left) => {
    text.visible = left > 0;
    text.setVars({ time: timeFormat(left) });
  }, end);
}
