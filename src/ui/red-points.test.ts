import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { GameTimeMgr } from '@/framework/clock.ts';
import { logoutCallbacks } from '@/framework/higher-layers.ts';
import { parts, type UIComponent } from '@/platform/ui/index.ts';
import { place, sampleWorld } from './fixture.ts';
import { RedPointConst } from './red-point-keys.ts';
import { RedPointRefreshType, RedPointSystem, registerRedPoints } from './red-points.ts';

const { MAIL, BAG, PLANT_WATER } = RedPointConst;
let now = 0;
beforeAll(() => sampleWorld('comm', 'home'));
beforeEach(() => {
  now = 1e9;
  vi.spyOn(GameTimeMgr.getInstance(), 'ServerTime', 'get').mockImplementation(() => now);
});
const button = () => place<UIComponent>('主城/主城_快捷按钮');
const shows = (host: UIComponent) => parts(host, '主城/主城_快捷按钮').redPoint.getController('show')!.selectedIndex;

test('a red dot follows its check, and stays as it is if the check is missing or returns nothing', () => {
  const mail = button();
  let answer: unknown;
  registerRedPoints({ [BAG]: (argument) => (argument === mail ? (answer as number) : 0) });
  const seen = [3, null, undefined, false, true, -1].map((value) => {
    answer = value;
    RedPointSystem.setRedPoint(mail, BAG, mail);
    RedPointSystem.setRedPoint(mail, PLANT_WATER);
    return shows(mail);
  });
  expect(seen).toEqual([1, 1, 1, 0, 1, 0]);
});

test('the result of a timed check is reused for a minute, unless the check is marked as stale or the player logs out', () => {
  const mail = button();
  let mails = 1;
  registerRedPoints({ [MAIL]: () => mails }, RedPointRefreshType.时间);
  const ask = () => (RedPointSystem.setRedPoint(mail, MAIL), shows(mail));
  expect(ask()).toBe(1);
  mails = 0;
  now += 59_999;
  expect(ask()).toBe(1);
  now += 1;
  expect(ask()).toBe(0);
  mails = 1;
  RedPointSystem.markDirty(MAIL);
  expect(ask()).toBe(1);
  mails = 0;
  for (const drop of logoutCallbacks) drop();
  expect(ask()).toBe(0);
});
