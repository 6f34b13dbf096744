import { expect, test } from 'vitest';
import { mockServer } from '@/net/fixture.ts';
import { GuideReporter } from './mask/report.ts';
import { FunctionOpenMgr } from './scheduler.ts';

test('a deleted guide is removed from the queue of waiting guides', () => {
  const guides = FunctionOpenMgr.getInstance();
  guides.waitGuideIdQueue = [7, 8];
  guides.deleteGuide(7);
  expect(guides.waitGuideIdQueue).toEqual([8]);
});

test('a finished guide is reported to the server only once', () => {
  const requests: object[] = [], report = new GuideReporter({ guide: 7, step: undefined, isOver: false, petId: 0, checkToNext() {}, end() {} });
  mockServer((request, answer) => {
    requests.push(request);
    answer();
  });
  for (const shows of [true, true, false]) report.send(shows);
  expect(requests).toHaveLength(1);
});
