import { expect, test } from 'vitest';
import { getLongestPause, playWeek } from './run.ts';

const MINUTE = 60;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

test('a simulated player has early successes, finds new things often and is never stuck for 1.5 days', async () => {
  const { steps, player } = await playWeek();
  const { discoveries: news } = player;
  const soon = ['first catch', 'first evolution'].map((what) => news.find((one) => one.what === what)?.at);
  for (const at of [...soon, steps[2]?.played]) expect(at).toBeLessThan(15 * MINUTE);
  expect(getLongestPause(player, HOUR)).toBeLessThan(10 * MINUTE);
  expect(getLongestPause(player, 2 * HOUR)).toBeLessThan(15 * MINUTE);
  expect(Math.max(...steps.slice(1).map((step, i) => step.passed - steps[i]!.passed))).toBeLessThan(1.5 * DAY);
  expect(player.team.pets.every(({ EquipGuid }) => EquipGuid)).toBe(true);
  expect(player.isFinished).toBe(true);
});
