/*
 * Feeds taps and fingers straight into the `Input` of a headless stage and compares the recorded
 * order of events.
 */
import { Container, Rectangle } from 'pixi.js';
import { beforeEach, expect, test } from 'vitest';
import { stage } from './stage.ts';

let seen: string[];
const button = new Container({ eventMode: 'static', hitArea: new Rectangle(0, 0, 50, 50) });
// Registered once for all tests; the callback reads `seen` when it runs, so it fills the current
// test's array.
for (const type of ['pointerdown', 'pointerup', 'pointertap']) button.on(type, () => seen.push(`button ${type}`));

beforeEach(() => {
  seen = [];
  stage.initHeadless();
  stage.ui.addChild(button);
  for (const type of ['down', 'up', 'click'] as const) stage.on(type, seen, () => void seen.push(type));
  return () => stage.offAll(seen);
});

test('a tap raises its up events before its click events', () => {
  stage.input.tap(10, 10);
  // A press reaches the button before the stage, a release the stage first.
  expect(seen).toEqual(['button pointerdown', 'down', 'up', 'button pointerup', 'button pointertap', 'click']);
});

test('a second finger is ignored unless several are allowed', () => {
  const twoFingers = () => {
    stage.input.handlePointer('down', 10, 10, { id: 1 });
    stage.input.handlePointer('down', 300, 300, { id: 2 });
    stage.input.handlePointer('up', 300, 300, { id: 2 });
    stage.input.handlePointer('up', 10, 10, { id: 1 });
    return seen.filter((s) => s === 'down').length;
  };
  expect(twoFingers()).toBe(1);
  // Emptied in place, because the array is also the owner that `offAll` needs.
  seen.length = 0;
  stage.multiTouch = true;
  expect(twoFingers()).toBe(2);
  stage.multiTouch = false;
});
