/*
 * Checks the activity data and the windows' requests for it against a server time frozen at noon
 * on 10 June 2026. The tables feed in red points or player variables and compare the resulting
 * flags; the later tests cover sorting, reloading and the matching of answers to requests. Shared
 * data is disposed and all mocks are restored after each test, so no case depends on an earlier
 * one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { BackActCommItem, S2C_BackActCommGetInfo, S2C_RedPoint } from '@proto';
import { compareByUrgency } from './lists.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { PlayerVariableId as Id } from '@/framework/ids.ts';
import { data } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { requestActivity } from '@/ui/activities.ts';
import type { BaseUI } from '@/ui/index.ts';

/**
 * Months count from 0, so 5 is June. `NOW` is in milliseconds, but `second` returns seconds, the
 * unit of the times in the tables.
 */
const NOW = new Date(2026, 5, 10, 12).getTime(), second = (month: number, day: number) => new Date(2026, month, day, 12).getTime() / 1000;
/**
 * A function, because `data()` must be asked again after each disposal.
 */
const activity = () => data().activity;
beforeEach(() => void vi.spyOn(GameTimeMgr.prototype, 'ServerTime', 'get').mockReturnValue(NOW));
afterEach(() => {
  data().disponse();
  vi.restoreAllMocks();
});

test.each([
  ['the seven-day sign-in, without a date', 9, 1, 0, true],
  ['the seven-day sign-in, today', 9, 1, second(5, 10), true],
  ['the seven-day sign-in, a month ago', 9, 1, second(4, 10), false],
  ['the seven-day sign-in, switched off', 9, 0, second(5, 10), false],
  ['the seven-day sign-in, with another value than 1', 9, 2, second(5, 10), true],
  ['another activity, with another value than 1', 4, 2, 0, false],
  ['another activity, switched on', 4, 1, 0, true],
])('the red point of %s', (_, Index, Value, Time, isRed) => {
  activity().updateRedPoint(S2C_RedPoint.create({ Index, Value, Time }));
  expect(activity().getActIsRed(Index)).toBe(isRed);
});

// `second(5 - 12, 10)` is month -7 of 2026, which `Date` turns into 10 June 2025: same day and
// month, so a comparison without the year would fail. The claim "this morning" was at 11:00.
test.each([
  ['a week card with a second left', { [Id.月卡周卡时间戳]: NOW / 1000 + 1 }, true],
  ['a week card that has ended', { [Id.月卡周卡时间戳]: NOW / 1000 - 1 }, false],
  ['a week card claimed this morning', { [Id.月卡周卡时间戳]: NOW / 1000 + 99, [Id.月卡周卡上次领取时间]: NOW / 1000 - 3600 }, false],
  ['a lifetime card claimed a year ago', { [Id.永久卡标识]: 1, [Id.永久卡上次领取时间]: second(5 - 12, 10) }, true],
  ['a lifetime card claimed yesterday', { [Id.永久卡标识]: 1, [Id.永久卡上次领取时间]: second(5, 9) }, true],
  ['no card', {}, false],
])('%s pays today: %s', (_, numbers, pays) => {
  vi.spyOn(data().playerData, 'getVariable').mockImplementation((id) => (numbers as Record<number, number>)[id] ?? 0);
  expect(activity().checkPrivilegeCardReward()).toBe(pays);
});

// Within the groups, the expected order fits a falling share of progress: 5/30 before 5/40, and
// 5/5 before 5/20. Gifts 1 and 5 tie at 0 and keep their input order.
test('gifts are sorted: first those with progress, then those without, then claimed ones', () => {
  const gift = (Idx: number, Condition: number, Progress: number, Isget = 0) => BackActCommItem.create({ Idx, Condition, Progress, Isget });
  const order = [gift(1, 10, 0), gift(2, 20, 5, 1), gift(3, 30, 5), gift(4, 5, 5, 1), gift(5, 5, 0), gift(6, 40, 5)].sort(compareByUrgency);
  expect(order.map(({ Idx }) => Idx)).toEqual([3, 6, 5, 1, 4, 2]);
});

test("an open window reloads its activities when the activity list changes, a closed window doesn't", () => {
  const asked = vi.spyOn(activity(), 'getActDetailByType').mockImplementation((_, done) => done?.(S2C_BackActCommGetInfo.create())), window = {} as BaseUI, { inst } = ListenerMgr;
  for (const type of [11, 16, 11]) requestActivity(window, type, () => {});
  // Forgets the three opening requests, so that only reloads are counted. Type 11 was requested
  // twice but must reload once.
  asked.mockClear();
  inst.event(GameEventType.Act_StatusListUpdate);
  passTime(20);
  expect(asked.mock.calls.map(([type]) => type)).toEqual([11, 16]);
  inst.offAllCaller(window);
  inst.event(GameEventType.Act_StatusListUpdate);
  passTime(20);
  // Still the two calls from the first event: removing the window's listeners stands for closing
  // it.
  expect(asked).toHaveBeenCalledTimes(2);
});

test("details of another activity, sent by the server while a request is pending, aren't taken for its answer", () => {
  const received: number[] = [];
  // Types 4 and 54 must be skipped, and the second 30 must not call the callback again.
  mockServer((_, answer) => [4, 54, 30, 30].forEach((ActType) => answer({ ActType })));
  activity().getActDetailByType(30, ({ ActType }) => received.push(ActType));
  expect(received).toEqual([30]);
});
