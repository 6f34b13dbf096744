import { afterAll, beforeAll, expect, test } from 'vitest';
import { progress } from '../../server/character/progress.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { Game } from '../play.ts';

const NAME = '阿路';
let game: Game;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('idle', NAME, ['', 'BattleScene']);
});
afterAll(() => game.close());

const mine = () => progress([...game.server.world.online.values()].find((one) => one.player.Name === NAME)!);

test('trainers are beaten on the road, also while the player is in the city and after the return', async () => {
  // Starts at a later level, because the first one has only one trainer.
  game.order(NAME, 'resetStage', 900202);
  await game.hurry(6);
  const beaten = (count: number) => expect.poll(() => mine().CurBattleMaxNpcIndex, { timeout: 40_000 }).toBeGreaterThanOrEqual(count);
  await beaten(1);
  await game.goTo('btn_tomaincity', 'HomeScene');
  await beaten(2);
  game.order(NAME, 'resetStage', 900203);
  await game.goTo('btn_tofight', 'BattleScene');
  await beaten(1);
  expect(game.errors).toEqual([]);
});

test('a battle that begins while the player travels to another land is shown, and then they are there', async () => {
  await game.page.evaluate('probe.state().hangupData.jumpToSelectLevelId(900101)');
  game.order(NAME, 'fight', 9, 10, 1);
  await game.sees('UI_战斗_玩法');
  await game.ask('speed', 20);
  await expect.poll(() => game.ask('windows'), { timeout: 60_000 }).not.toContain('UI_战斗_玩法');
  await game.sees(getMainLevel(900101)!.MapName);
  await game.tap('btn_next');
  const before = mine().CurBattleMaxNpcIndex;
  await expect.poll(() => mine().CurBattleMaxNpcIndex, { timeout: 40_000 }).toBeGreaterThan(before);
});
