import { expect, test } from 'vitest';
import { data } from '@/data/index.ts';
import { mockServer } from '@/net/fixture.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { featureHooks } from '@/ui/higher-layers.ts';
import { BaseUI, getWindow, registerWindows, Win } from '@/ui/index.ts';
import { init as initWindows } from '@/ui/init.ts';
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

test('a level reached while a window covered the city is announced before the next guide begins', async () => {
  await sampleWorld();
  initWindows();
  registerWindows({ UI_通用_升级奖励: class extends Win('过场/等待菊花', BaseUI) {} });
  featureHooks.canGuide = () => true;
  data().playerData.tempLv = 2;
  const guides = FunctionOpenMgr.getInstance();
  guides.forceGuideIdQueue = [1001012];
  guides.checkToShowGuide();
  expect([!!getWindow('UI_通用_升级奖励'), guides.isGuiding]).toEqual([true, false]);
});
