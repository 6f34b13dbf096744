/*
 * Checks the scheduler's queues, the reporting of guides with their rewards, and the order of
 * level pop-ups, announcements and guides. The sample world is set up once and the scheduler is a
 * singleton, so queues that one test fills are still there in the next; each test sets the ones it
 * depends on.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { GetNewguideTable } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { gameTimer } from '@/platform/timer.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { featureHooks } from '@/ui/higher-layers.ts';
import { BaseUI, closeWindow, getWindow, registerWindows, UIMgr, Win } from '@/ui/index.ts';
import { init as initWindows } from '@/ui/init.ts';
import { init } from './init.ts';
import { GuideSpecialId } from './kinds.ts';
import { GuideReporter } from './mask/report.ts';
import { FunctionOpenMgr } from './scheduler.ts';

beforeAll(() => sampleWorld('comm'));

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

test('a step whose reward has been paid before goes on with a tap, and a reward that has arrived is shown even if the player skips the guide', () => {
  const showRewardItemsPopup = vi.fn(), step = GetNewguideTable().all().find(({ RewardsId }) => RewardsId.length);
  // Sends once per flag on a fresh mask and reporter. Clearing the mask's timers and calling
  // beginStep later imitates the real mask's reset between two steps.
  const checkToNext = vi.fn(), report = (...shows: boolean[]) => {
    const mask = { guide: GuideSpecialId.精灵三选一, step, isOver: false, petId: 0, checkToNext, end() {} }, reporter = new GuideReporter(mask);
    for (const show of shows) reporter.send(show);
    gameTimer.clearAll(mask);
    return reporter;
  };
  UIMgr.add({ showRewardItemsPopup });
  mockServer((_, answer) => answer());
  // The first send asks without showing anything, so the second has no reward to wait for. If it
  // did wait, taps on the dark area couldn't lead on from a step without a target.
  expect(report(false, true).isAwaitingReward).toBe(false);
  const awaiting = report(true);
  expect(awaiting.isAwaitingReward).toBe(true);
  // The player has tapped meanwhile, and the guide is at its next step.
  awaiting.beginStep();
  passTime(1200);
  // The late reward still pops up once, but mustn't call checkToNext, which would push the guide
  // past the step it has reached meanwhile.
  expect([showRewardItemsPopup.mock.calls.length, checkToNext.mock.calls.length]).toEqual([1, 0]);
});

test('a level reached while a window covered the city, or while a new feature was announced, is shown before the next guide begins', () => {
  initWindows();
  init();
  registerWindows({ UI_通用_升级奖励: class extends Win('过场/等待菊花', BaseUI) {} });
  // Without this, announceLevel returns false before it looks for a new level.
  featureHooks.canGuide = () => true;
  SceneMgr.getInstance().setCurrentScene(SceneId.battle);
  // A level counts as shown only while no guide or announcement is running.
  const guides = FunctionOpenMgr.getInstance(), { playerData, hangupData } = data(), isLevelShown = () => !!getWindow('UI_通用_升级奖励') && !guides.isGuiding;
  vi.spyOn(hangupData, 'getMaxHangupLevelId').mockReturnValue(Infinity);
  guides.forceGuideIdQueue = [1001012];
  playerData.tempLv = 2;
  guides.checkToShowGuide();
  expect(isLevelShown()).toBe(true);
  closeWindow('UI_通用_升级奖励');
  playerData.preLv = 2;
  guides.checkToShowGuide();
  expect(getWindow('UI_通用_开启新功能')).not.toBeNull();
  playerData.tempLv = 3;
  // Closing the announcement runs its callback, which clears isGuiding and calls startNextGuide.
  // That looks for a new level first, so level 3 appears instead of the guide.
  closeWindow('UI_通用_开启新功能');
  expect(isLevelShown()).toBe(true);
  // A newcomer's lessons follow each other without a break.
  closeWindow('UI_通用_升级奖励');
  guides.forceGuideIdQueue = [1001004, 1001007];
  guides.open引导();
  // Ending 1001004 calls back at once: the scheduler deletes it from the queue, resets and goes on
  // through continueGuides, which doesn't check for a level. So 1001007 is current without any
  // time passing.
  getWindow('UI_通用_引导遮罩')!.end();
  expect(guides.curGuideId).toBe(1001007);
});
