import { GameTimeMgr } from '@/framework/clock.ts';
import { systemTimer } from '@/platform/timer.ts';

/** Seconds until the calendar of this device turns its page, by the server's clock. */
function untilMidnight(): number {
  const now = GameTimeMgr.getInstance().ServerTime, midnight = new Date(now);
  midnight.setHours(24, 0, 0, 0);
  return Math.ceil((midnight.getTime() - now) / 1000);
}

/** Tells every second what is left of the day, and when a new one has come. Ends with the owner's timers. */
export function countDay(owner: object, show: (left: number) => void, newDay: () => void): void {
  let before = untilMidnight();
  const tick = () => {
    const left = untilMidnight(), isNew = left > before;
    before = left;
    show(left);
    if (isNew) newDay();
  };
  systemTimer.loop(1000, owner, tick);
  show(before);
}
