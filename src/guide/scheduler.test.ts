import { expect, test } from 'vitest';
import { FunctionOpenMgr } from './scheduler.ts';

test('the hand of a guide that was played waits nowhere any more', () => {
  const guides = FunctionOpenMgr.getInstance();
  guides.waitGuideIdQueue = [7, 8];
  guides.deleteGuide(7);
  expect(guides.waitGuideIdQueue).toEqual([8]);
});
