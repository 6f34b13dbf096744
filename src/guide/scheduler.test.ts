import { expect, test } from 'vitest';
import { playServer } from '@/net/fixture.ts';
import { Report } from './mask/report.ts';
import { FunctionOpenMgr } from './scheduler.ts';

test('the hand of a guide that was played waits nowhere any more', () => {
  const guides = FunctionOpenMgr.getInstance();
  guides.waitGuideIdQueue = [7, 8];
  guides.deleteGuide(7);
  expect(guides.waitGuideIdQueue).toEqual([8]);
});

test('a guide is told to the server once, however often its last step is looked for', () => {
  const told: object[] = [], report = new Report({ guide: 7, step: undefined, isOver: false, petId: 0, checkToNext() {}, end() {} });
  playServer((request, answer) => {
    told.push(request);
    answer();
  });
  for (const shows of [true, true, false]) report.send(shows);
  expect(told).toHaveLength(1);
});
