import { afterAll, beforeAll, expect, test } from 'vitest';
import { Game } from '../play.ts';

const HUD = 'UI_战斗_玩法';
const NAME = '阿斗';
const ARENA = 9;
let game: Game;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('battle', NAME);
});
afterAll(() => game.close());

const shows = (seen: boolean) => game.page.waitForFunction(`probe.windows().includes('${HUD}') === ${seen}`, undefined, { timeout: 60_000 });

/** Each side has two pets; the battle plays in fast motion. */
async function fight(meanwhile?: () => void) {
  game.order(NAME, 'fight', ARENA, 30, 2);
  await shows(true);
  await game.page.waitForTimeout(500);
  await game.ask('speed', 20);
  meanwhile?.();
  await game.sees('UI_战斗_结算');
  await game.tap('UI_战斗_结算/confirm');
  await shows(false);
  // Waits until the rewards have flown to their places.
  await game.page.waitForFunction(`!probe.windows().includes('UI_通用_获得物品动效') && probe.counts().tweens === 0`);
}
async function counts() {
  const { listeners, timers } = await game.ask('counts');
  return { listeners, timers };
}

test('after a battle the city is shown again, even if the connection broke, and no listeners or timers remain', async () => {
  await fight(() => game.order(NAME, 'drop'));
  await game.sees('商店');
  const left = await counts();
  await fight();
  await game.sees('商店');
  // Some listeners and timers are removed a moment later.
  await expect.poll(counts).toEqual(left);
  expect(game.errors).toEqual([]);
});
