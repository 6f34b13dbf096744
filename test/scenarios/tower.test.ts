/*
 * Plays the tower with one character: a fight, its reward, three days of waiting and a box opened
 * with a key. Stage, items and level are prepared on the server first. The rest is tapped in the
 * page.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { petChanged } from '../../server/pets.ts';
import { Game } from '../play.ts';

const NAME = '小塔';
let game: Game;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('tower', NAME);
});
afterAll(() => game.close());

test('a floor is fought and pays, the team stays there for keys, and a key opens a box', async () => {
  const me = [...game.server.world.online.values()][0]!, pet = me.state.pets[0]!;
  game.order(NAME, 'resetStage', 30);
  game.order(NAME, 'give', 27, 3);
  pet.Level = 80;
  // The level was written directly into the state, so the change is reported separately.
  petChanged(me, pet);
  // `void` drops the call's result, so `evaluate` doesn't wait for the window.
  await game.page.evaluate('void probe.ui.Open爬塔()');
  await game.tap('fight');
  await game.tap('UI_挑战阵容/fight');
  await game.tap('UI_我的阵容协战/save');
  await game.sees('UI_战斗_玩法', 60_000);
  await game.ask('speed', 20);
  await game.tap('UI_战斗_结算/confirm');
  await game.tap('key');
  await game.tap('btn_yes');
  await game.sees('num');
  game.server.world.jump(3 * 86_400);
  await game.leads('keys', 'UI_通用_滚动获得物品/confirm');
  await game.dismiss('UI_通用_滚动获得物品/confirm');
  await game.tap('btn_mibao');
  await game.tap('btn_open');
  await game.dismiss('UI_通用_滚动获得物品/confirm');
  expect(game.errors).toEqual([]);
});
