/*
 * Drives countdowns with a clock of its own: `now` replaces the server time, and `pass` moves it
 * and the timers forward together, second by second. Equal timer counts before and after show that
 * no loop is left running.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { GameTimeMgr } from '@/framework/clock.ts';
import { tickTimers, getTimerCount } from '@/platform/timer.ts';
import { UIText } from '@/platform/ui/index.ts';
import { countDown, showTimeLeft } from './countdown.ts';
import { sampleWorld } from './fixture.ts';

let now = 1000;
const pass = (seconds: number) => {
  for (; seconds > 0; seconds--) {
    now++;
    tickTimers(1000);
  }
};
beforeAll(async () => {
  await sampleWorld();
  vi.spyOn(GameTimeMgr.getInstance(), 'secondTime', 'get').mockImplementation(() => now);
});

test("a new countdown replaces the owner's previous one, and ends once. One that is over already, or has no end, doesn't end again", () => {
  const owner = {}, shownTimes: number[] = [], ended = vi.fn(), timers = getTimerCount();
  countDown(owner, now + 60, () => shownTimes.push(-1), ended);
  countDown(owner, now + 2, (left) => shownTimes.push(left), ended);
  pass(5);
  // The replaced countdown shows -1 once; the new one shows 2 at once, then 1 and 0, and nothing
  // in the other three seconds.
  expect(shownTimes).toEqual([-1, 2, 1, 0]);
  for (const until of [now - 1, 0]) countDown(owner, until, () => {}, ended);
  expect(ended).toHaveBeenCalledOnce();
  expect(getTimerCount()).toBe(timers);
});

test('a countdown ends even if its window is drawn again in the moment when the time is over', () => {
  const owner = {}, ended = vi.fn(), until = now + 1, draw = () => countDown(owner, until, () => {}, ended);
  draw();
  // No timer ticks here, so the second `draw` is the first to notice the end. The third finds no
  // stored end time.
  now++;
  draw();
  draw();
  expect(ended).toHaveBeenCalledOnce();
});

test('a text shows the time left, is hidden at zero, and stops counting when it is disposed of', () => {
  const text = new UIText(), timers = getTimerCount();
  text.text = '{time}';
  showTimeLeft(text, now + 3661);
  expect([text.visible, text.shownText]).toEqual([true, '01:01:01']);
  showTimeLeft(text, 0);
  expect(text.visible).toBe(false);
  // Time 0 ended the previous countdown, so `dispose` needs a running one to clear.
  showTimeLeft(text, now + 10);
  text.dispose();
  expect(getTimerCount()).toBe(timers);
});
