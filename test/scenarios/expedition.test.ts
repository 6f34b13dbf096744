/*
 * Plays one journey from a prepared floor through a fight, the boxes and a reset, with commands
 * setting up the state that would take long to reach. The connection is cut in the middle of the
 * fight, so everything after it also tests the recovery.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { addPet, newPet } from '../../server/pets.ts';
import { Game } from '../play.ts';

const NAME = '小远';
let game: Game;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('expedition', NAME);
});
afterAll(() => game.close());

/**
 * The information is absent until the server has sent it, and the result is then undefined instead
 * of an error.
 */
const state = () => game.page.evaluate("probe.state().expeditionData.expeditionInfo?.PassFloor");
async function fight(): Promise<void> {
  await game.tap('btn_enter');
  await game.tap('UI_我的阵容协战/allup');
  await game.tap('UI_我的阵容协战/save');
}

test('the road leads from floor to floor, also past a cut line; three boxes pay at once, and a new journey begins at the start', async () => {
  const me = [...game.server.world.online.values()][0]!;
  game.order(NAME, 'resetStage', 80);
  // Three strong pets are added directly, so that the fight is won and the floor rises from 8 to
  // 9.
  for (let i = 0; i < 3; i++) addPet(me, newPet(game.server.world, 101005, { Level: 60, Star: 9 }));
  game.order(NAME, 'expedition', 8);
  await game.ask('speed', 8);
  await game.page.evaluate('void probe.ui.Open远征()');
  await game.isIn('YuanZhengScene');
  await game.tap('btn_go');
  await fight();
  await game.sees('UI_战斗_玩法', 60_000);
  game.order(NAME, 'drop');
  await game.ask('speed', 20);
  await game.tap('UI_战斗_结算/confirm');
  await game.sees('btn_go', 30_000);
  expect(await state()).toBe(9);
  await game.tap('3');
  await game.dismiss('UI_通用_滚动获得物品/confirm');
  expect(await game.page.evaluate('probe.state().expeditionData.expeditionInfo.PassRewardCanGetBox')).toBe(0);
  await game.tap('reset');
  await game.tap('btn_yes');
  await game.page.waitForFunction('probe.state().expeditionData.expeditionInfo.PassFloor === 0');
  await game.tap('btn_close');
  await game.isIn('HomeScene');
  // Cutting the connection makes the browser report WebSocket errors. These are expected here, and
  // others still fail the test.
  expect(game.errors.filter((error) => !error.includes('WebSocket'))).toEqual([]);
});
