import { GameTimeMgr } from '@/framework/clock.ts';
import { systemTimer } from '@/platform/timer.ts';

/** Calls `show` every second with the seconds until midnight: by the server's clock, in the device's time zone. Ends with the owner's timers. */
export function countDownToMidnight(owner: object, show: (left: number) => void): void {
  const tick = () => {
    const now = GameTimeMgr.getInstance().ServerTime;
    show(Math.ceil((new Date(now).setHours(24, 0, 0, 0) - now) / 1000));
  };
  systemTimer.loop(1000, owner, tick);
  tick();
}
