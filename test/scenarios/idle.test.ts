/*
 * Checks that the team's journey goes on by itself, on the road, in the city and around a battle
 * during travel. The page only changes scenes, while progress is read from the server as the
 * number of trainers beaten on the current level. Both tests use one player, and the second
 * continues where the first has stopped.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { progress } from '../../server/character/progress.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { Game } from '../play.ts';

const PLAYER_NAME = '阿路';
let game: Game;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('idle', PLAYER_NAME, ['', 'BattleScene']);
});
afterAll(() => game.close());

const getProgress = () => progress([...game.server.world.online.values()].find((one) => one.player.Name === PLAYER_NAME)!);

test('trainers are beaten on the road, also while the player is in the city and after the return', async () => {
  // Starts at a later level, because the first one has only one trainer.
  game.runCommand(PLAYER_NAME, 'resetStage', 900202);
  await game.speedUp(6);
  // Asks for at least the count, because another trainer may fall between two polls.
  const beaten = (count: number) => expect.poll(() => getProgress().CurBattleMaxNpcIndex, { timeout: 40_000 }).toBeGreaterThanOrEqual(count);
  await beaten(1);
  await game.goTo('btn_tomaincity', 'HomeScene');
  await beaten(2);
  // Resets while the player is still in the city. Otherwise the two trainers already beaten would
  // satisfy the next check at once.
  game.runCommand(PLAYER_NAME, 'resetStage', 900203);
  await game.goTo('btn_tofight', 'BattleScene');
  await beaten(1);
  expect(game.errors).toEqual([]);
});

test('a battle that begins while the player travels to another land is shown, and then they are there', async () => {
  await game.page.evaluate('probe.state().hangupData.jumpToSelectLevelId(900101)');
  // Sent right after the jump is requested, so that the battle meets the journey.
  game.runCommand(PLAYER_NAME, 'fight', 9, 10, 1);
  await game.waitFor('UI_战斗_玩法');
  await game.probe('setBattleSpeed', 20);
  await expect.poll(() => game.probe('windows'), { timeout: 60_000 }).not.toContain('UI_战斗_玩法');
  await game.waitFor(getMainLevel(900101)!.MapName);
  await game.tap('btn_next');
  // Taken after the arrival, so only a trainer beaten from then on shows that the journey
  // continues.
  const before = getProgress().CurBattleMaxNpcIndex;
  await expect.poll(() => getProgress().CurBattleMaxNpcIndex, { timeout: 40_000 }).toBeGreaterThan(before);
});
