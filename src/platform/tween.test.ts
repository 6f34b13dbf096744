/*
 * Lets simulated time pass and checks where tweens leave their fields and whether their end
 * handlers run.
 */
import { expect, test } from 'vitest';
import { passTime } from './stage/frame.ts';
import { killTweens, tween, getTweenCount } from './tween.ts';

test('a tween that runs back and forth ends at its start value and calls its end handler once', () => {
  const ball = { y: 10 };
  let ends = 0;
  let highest = 0;
  // The second round runs backwards, so at its end the easing gets 1 - 1 = 0 and `y` is exactly 10
  // again.
  tween(ball, { y: 110 }, 0.2).repeat(2, true).onUpdate(() => (highest = Math.max(highest, ball.y))).onEnd(() => ends++);
  passTime(1000);
  expect(highest).toBeGreaterThan(100);
  expect(ball.y).toBe(10);
  expect(ends).toBe(1);
});

test("a killed tween stops where it is and doesn't call its end handler", () => {
  const ball = { x: 0, y: 0 };
  let ends = 0;
  tween(ball, { x: 100 }, 1).ease('linear').onEnd(() => ends++);
  tween(ball, { y: 100 }, 1).ease('linear').onEnd(() => ends++);
  passTime(500, 10);
  // Matches only the tween of `x`, halfway at 50. The one of `y` runs on and makes the single end
  // call.
  killTweens(ball, 'x');
  passTime(1000, 10);
  expect(ball.x).toBeCloseTo(50);
  expect(ball.y).toBe(100);
  expect(ends).toBe(1);
  expect(getTweenCount()).toBe(0);
});
