import { GameTimeMgr } from '@/framework/clock.ts';
import { systemTimer } from '@/platform/timer.ts';

/** Tells every second how many are left until the calendar of this device turns its page, by the server's clock. Ends with the owner's timers. */
export function countDay(owner: object, show: (left: number) => void): void {
  const tick = () => {
    const now = GameTimeMgr.getInstance().ServerTime;
    show(Math.ceil((new Date(now).setHours(24, 0, 0, 0) - now) / 1000));
  };
  systemTimer.loop(1000, owner, tick);
  tick();
}
