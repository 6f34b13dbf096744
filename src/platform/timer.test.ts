/*
 * Moves the three shared clocks by hand through `passTime` and `runFrame`, and compares the runs
 * that the callbacks recorded with the expected ones. The clocks outlive a test, so loops must be
 * cleared before the next one starts. Owners are plain objects, because only their identity
 * counts.
 */
import { expect, test } from 'vitest';
import { passTime, runFrame } from './stage/frame.ts';
import { clearTimers, gameTimer, systemTimer, getTimerCount, updateTimer } from './timer.ts';

test('the same owner and handler registered again replaces the earlier registration', () => {
  const owner = {};
  const seen: string[] = [];
  const fn = (text: string) => void seen.push(text);
  systemTimer.once(50, owner, fn, ['first']);
  // Registering clears the pending `once` first, so only the loop runs, at 100 and 200 ms.
  systemTimer.loop(100, owner, fn, ['second']);
  passTime(240);
  expect(seen).toEqual(['second', 'second']);
  clearTimers(owner);
  passTime(200);
  expect(seen).toHaveLength(2);
  expect(getTimerCount()).toBe(0);
});

test('a timer callback can remove timers that are due in the same frame, and add new ones', () => {
  const a = {};
  const b = {};
  const seen: string[] = [];
  systemTimer.frameLoop(1, a, () => {
    seen.push('a');
    clearTimers(b);
    // Due one frame later, but in that frame the loop runs first and registers it anew, so `late`
    // never gets its turn.
    systemTimer.frameOnce(1, a, late);
  });
  const late = () => void seen.push('late');
  systemTimer.frameLoop(1, b, () => seen.push('b'));
  runFrame(16);
  expect(seen).toEqual(['a']);
  runFrame(16);
  expect(seen).toEqual(['a', 'a']);
  clearTimers(a);
});

test('a fixed-step loop runs every missed step, after a long pause only the last second of them', () => {
  const owner = {};
  let steps = 0;
  gameTimer.fixedLoop(25, owner, () => steps++);
  runFrame(100);
  expect(steps).toBe(4);
  // The next due time moves up to 1000 ms before now, which leaves 1000 / 25 = 40 steps, or 41
  // with both ends.
  runFrame(60_000);
  expect(steps - 4).toBeGreaterThanOrEqual(40);
  expect(steps - 4).toBeLessThanOrEqual(41);
  steps = 0;
  runFrame(25);
  expect(steps).toBe(1);
  clearTimers(owner);
});

test('battle speed changes the game timer but not the system timer', () => {
  const owner = {};
  const runs = { game: 0, system: 0 };
  gameTimer.loop(100, owner, () => runs.game++);
  systemTimer.loop(100, owner, () => runs.system++);
  gameTimer.scale = 3;
  passTime(1000, 10);
  // The other tests use the same clock, so the scale must go back to 1.
  gameTimer.scale = 1;
  clearTimers(owner);
  expect(runs).toEqual({ game: 30, system: 10 });
});

test('a callback at the end of a frame can remove the queued ones of a window that it closes, and what it changes is laid out in the same frame', () => {
  const closed = {}, seen: string[] = [];
  systemTimer.callLater(null, () => {
    seen.push('close');
    // The entry of `closed` is still in the list being flushed, so marking it dead is enough to
    // skip it.
    clearTimers(closed);
    updateTimer.callLater(null, () => seen.push('layout'));
  });
  systemTimer.callLater(closed, () => seen.push('closed'));
  runFrame(16);
  expect(seen).toEqual(['close', 'layout']);
});
