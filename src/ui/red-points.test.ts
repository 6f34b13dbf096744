/*
 * Places a real button, registers a check for its dot and reads the page that the dot's controller
 * ends up on.
 */
import { beforeAll, expect, test } from 'vitest';
import { parts, type UIComponent } from '@/platform/ui/index.ts';
import { place, sampleWorld } from './fixture.ts';
import { RedPointConst, type RedPointKey } from './red-point-keys.ts';
import { RedPointSystem, registerRedPoints } from './red-points.ts';

beforeAll(() => sampleWorld('comm', 'home'));

test('a red dot follows its check, and is hidden if the feature is missing', () => {
  const button = place<UIComponent>('主城/主城_快捷按钮');
  let answer: number | boolean;
  // Answers false for any other argument, so the test also proves that `setRedPoint` hands its
  // argument on to the check.
  registerRedPoints({ [RedPointConst.BAG]: (argument) => argument === button && answer });
  const shows = (key: RedPointKey, waits: number | boolean) => {
    // Must come before the drawing, which runs the check at once.
    answer = waits;
    RedPointSystem.setRedPoint(button, key, button);
    return parts(button, '主城/主城_快捷按钮').redPoint.getController('show')!.selectedIndex;
  };
  // A number above 0 counts as true: 3 gives page 1.
  expect([3, false, true, 0].map((waits) => shows(RedPointConst.BAG, waits))).toEqual([1, 0, 1, 0]);
  // Without a check for the key the result falls back to 0, whatever `answer` holds.
  expect(shows(RedPointConst.PLANT_WATER, true)).toBe(0);
});
