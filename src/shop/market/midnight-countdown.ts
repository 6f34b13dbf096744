import { GameTimeMgr } from '@/framework/clock.ts';
import { countDown } from '@/ui/countdown.ts';

/** Calls `show` every second with the seconds until midnight: by the server's clock, in the device's time zone. Ends with the owner's timers. */
export function countDownToMidnight(owner: object, show: (left: number) => void): void {
  const midnight = new Date(GameTimeMgr.getInstance().ServerTime).setHours(24, 0, 0, 0) / 1000;
  countDown(owner, midnight, show, () => countDownToMidnight(owner, show));
}
