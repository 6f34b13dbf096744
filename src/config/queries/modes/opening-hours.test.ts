/*
 * Checks the countdowns and the open or closed display of modes against a faked clock. The tested
 * functions read the time themselves, so `setClock` has to run before them. Negative seconds count
 * down to an opening, positive ones to a closing.
 */
import { GameTimeMgr } from '@/framework/clock.ts';
import { tables } from '@/framework/higher-layers.ts';
import { beforeAll, expect, test, vi } from 'vitest';
import { getOpenTime, formatTimeToClose, updateGamePlayOpenCtrlAndTip } from './opening-hours.ts';

const HOUR = 3600;
function setClock(hour: number, min = 0, day = 1): void {
  vi.spyOn(GameTimeMgr, 'getInstance').mockReturnValue({ hour, min, sec: 0, day } as GameTimeMgr);
}
beforeAll(() => {
  // Each tip's text is its own key, so the titles expected below are keys.
  tables.GetClientTipTable = () => ({ Get_key: (key) => [{ Text: key }] });
});

// With `skip`, 17:00 passes over the running period: 17 - (12 + 24) = -19 hours.
test.each([
  { name: 'it opens today', hour: 11, skip: false, left: -HOUR },
  { name: 'it closes', hour: 17, skip: false, left: HOUR },
  { name: 'it opens tomorrow, though it is still open', hour: 17, skip: true, left: -19 * HOUR },
  { name: 'it opens tomorrow', hour: 19, skip: false, left: -17 * HOUR },
])('for a mode open from 12 to 18, the time until $name is returned at $hour o’clock', ({ hour, skip, left }) => {
  setClock(hour);
  expect(getOpenTime([12, 0, 0], [18, 0, 0], skip)).toBe(left);
});

test("once a mode's first opening hours of the day are over, the time until the second ones is returned", () => {
  setClock(14);
  expect(getOpenTime([11, 0, 0, 19, 0, 0], [13, 30, 0, 21, 0, 0])).toBe(-5 * HOUR);
  // Without periods the opening falls back to midnight tomorrow: 50400 - 86400 = -36000.
  expect(getOpenTime([], [])).toBeLessThan(0);
});

test('a closed mode shows the days and hours at which it is open', () => {
  const page = { selectedPage: '' };
  const shown: Record<string, string> = {};
  const text = { text: '', setVar: (name: string, value: string) => (shown[name] = value), flushVars: vi.fn() };
  const show = (days: number[]) => updateGamePlayOpenCtrlAndTip(days, [11, 0, 0, 19, 0, 0], [13, 30, 0, 21, 5, 0], page, text);
  // The closing minute still counts as open, while the countdown, already at -77400, is clamped to
  // 0.
  setClock(13, 30);
  show([1, 3, 5]);
  expect([page.selectedPage, text.text, formatTimeToClose([11, 0, 0], [13, 30, 0])]).toEqual(['true', '', '00:00:00']);
  setClock(13, 31);
  show([1, 3, 5]);
  expect([page.selectedPage, text.text, shown]).toEqual(['false', '每周开放', { time: '1,3,5 11:00~13:30', time2: '1,3,5 19:00~21:05' }]);
  // Noon lies within the hours, but day 2 isn't an open day.
  setClock(12, 0, 2);
  show([1, 3, 5]);
  expect(page.selectedPage).toBe('false');
  setClock(10);
  show([1, 2, 3, 4, 5, 6, 7]);
  expect([text.text, shown.time]).toEqual(['每天开放', '11:00~13:30']);
  // Of the four calls, the open one returns before it flushes.
  expect(text.flushVars).toHaveBeenCalledTimes(3);
});
