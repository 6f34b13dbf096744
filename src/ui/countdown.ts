import { timeFormat } from '@/config/queries/formats.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { systemTimer } from '@/platform/timer.ts';
import type { UIText } from '@/platform/ui/index.ts';

type Show = (left: number) => void;

/**
 * Tells the seconds left until a moment of the server's clock: now, then every second, 0 last. An owner counts down to one moment,
 * the next call replaces the one before; it ends with the owner's timers, those of texts and buttons with themselves.
 */
export function countDown(owner: object, until: number, show: Show): void {
  systemTimer.loop(1000, owner, tick, [owner, until, show]);
  tick(owner, until, show);
}
function tick(owner: object, until: number, show: Show): void {
  const left = Math.max(0, until - GameTimeMgr.getInstance().secondTime);
  if (!left) systemTimer.clear(owner, tick);
  show(left);
}

/** The same as "hh:mm:ss" in the place `{time}` of a text, which hides when nothing is left. */
export function showTimeLeft(text: UIText, until: number): void {
  countDown(text, until, (left) => {
    text.visible = left > 0;
    text.setVars({ time: timeFormat(left) });
  });
}
