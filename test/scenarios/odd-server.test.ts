/*
 * Plays a newcomer's first steps in the page against a server whose habits makeOdd has altered: a
 * boss fight, a treasure event, a pet's level-up, mail and tasks. The alteration is made before
 * the game starts and undone once the single test is over. The test steers the page by its buttons
 * and reads the server's own character beside it, so the run ends with a comparison of both sides.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { amount } from '../../server/character/bag.ts';
import { makeOdd } from '../odd-server.ts';
import { Game } from '../play.ts';

const PLAYER_NAME = '小奇', TREASURE_EVENT_ID = 1, [GOLD_ID, CRYSTAL_ID, CANDY_ID, BALL_ID] = [1, 2, 204007, 201001];
let game: Game, restore: () => void;
beforeAll(async () => {
  restore = makeOdd();
  game = await Game.start();
});
afterAll(() => {
  // Undone before closing, so the alteration is gone even if closing fails.
  restore();
  return game.close();
});

const takeRewards = () => game.dismiss('UI_通用_滚动获得物品/confirm');

test("a newcomer's first steps succeed on a server with other habits than the sample server's", async () => {
  await game.open();
  await game.enter('odd', PLAYER_NAME, ['btn_tofight', 'BattleScene']);
  const [me] = game.server.world.online.values();

  // The first boss, with the rewards and the next level.
  game.runCommand(PLAYER_NAME, 'resetStage', 0, 2);
  await game.tap('btn_boss');
  await game.waitFor('UI_战斗_玩法', 60_000);
  await game.probe('setBattleSpeed', 20);
  await game.tap('UI_战斗_结算/confirm');
  await game.dismiss('UI_通用_升级奖励/confirm');
  await game.probe('setBattleSpeed', 1);
  await game.tapUntil('btn_next', '青芽草原2');

  game.runCommand(PLAYER_NAME, 'event', TREASURE_EVENT_ID);
  await game.tapUntil('com_chat/btn_event', '路边的宝箱');
  await game.tap('路边的宝箱');
  await takeRewards();
  await game.waitUntilGone('路边的宝箱');

  await game.goTo('btn_tobag', 'BagScene');
  // A copy of the number, taken before the tap. The pet itself changes on the server, so it can't
  // serve as the old value.
  const { Level } = me!.state.pets[0]!;
  await game.tapUntil('上阵', 'com_level/btn_fulllevel');
  await game.tap('com_level/btn_fulllevel');
  await expect.poll(() => me!.state.pets[0]!.Level).toBeGreaterThan(Level);
  await expect.poll(() => game.getAllTexts()).toContain(`Lv.${me!.state.pets[0]!.Level}/15`);
  await game.dismiss('UI_背包_精灵/frame/closeButton');

  await game.goTo('btn_tomaincity', 'HomeScene');
  await game.probe('open', 'UI_邮箱_主界面');
  await game.tap('一键领取');
  await takeRewards();
  await game.dismiss('UI_邮箱_主界面/frame/closeButton');
  await game.probe('open', 'UI_任务_主界面', 1);
  await game.waitForIdle();

  // The array is written into the script as text: [1,2,204007,201001]. The page's amounts come
  // back in that order and are compared with the server's.
  const ids = [GOLD_ID, CRYSTAL_ID, CANDY_ID, BALL_ID], owned = () => game.page.evaluate(`[${ids}].map((id) => probe.state().bagData.getItemAmount(id))`);
  await expect.poll(owned).toEqual(ids.map((id) => amount(me!, id)));
  expect(await game.getAllTexts()).not.toMatch(/undefined|NaN|null|Infinity/);
  expect(game.errors).toEqual([]);
});
