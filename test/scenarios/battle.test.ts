/*
 * Runs whole battles, from the server's command to the return to the city, and checks that nothing
 * stays behind in the page. `fight` waits for each stage before it goes on, and can run an action
 * in the middle of the battle. The leak test uses this to break the connection.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { countLeaks } from '../leaks.ts';
import { Game } from '../play.ts';

const HUD = 'UI_战斗_玩法';
const PLAYER_NAME = '阿斗';
const ARENA_BATTLE_TYPE = 9;
let game: Game;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('battle', PLAYER_NAME);
});
afterAll(() => game.close());

/**
 * Waits for the battle's window to appear or to vanish, depending on `seen`. The limit is a
 * minute, as both include loading or leaving a scene.
 */
const waitForHud = (seen: boolean) => game.page.waitForFunction(`probe.windows().includes('${HUD}') === ${seen}`, undefined, { timeout: 60_000 });

/** Each side has two pets; the battle plays in fast motion. */
async function fight(meanwhile?: () => void) {
  game.runCommand(PLAYER_NAME, 'fight', ARENA_BATTLE_TYPE, 30, 2);
  await waitForHud(true);
  await game.page.waitForTimeout(500);
  await game.probe('setBattleSpeed', 20);
  // Runs only once the battle is visible and sped up, so a dropped connection hits a running
  // battle.
  meanwhile?.();
  await game.waitFor('UI_战斗_结算');
  await game.tap('UI_战斗_结算/confirm');
  await waitForHud(false);
  // Waits until the rewards have flown to their places.
  await game.page.waitForFunction(`!probe.windows().includes('UI_通用_获得物品动效') && probe.counts().tweens === 0`);
}

test('after a battle the city is shown again, even if the connection broke, and no listeners or timers remain', async () => {
  const fightAndReturn = async (meanwhile?: () => void) => {
    await fight(meanwhile);
    // This text belongs to the city; waiting for it keeps objects of a half-finished scene change
    // out of the count.
    await game.waitFor('商店');
  };
  expect(await countLeaks(game, () => fightAndReturn(() => game.runCommand(PLAYER_NAME, 'drop')), fightAndReturn, [])).toBe(0);
  expect(game.errors).toEqual([]);
});
