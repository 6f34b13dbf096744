import { afterAll, beforeAll, expect, test } from 'vitest';
import { Game } from '../play.ts';

const PLAYER_NAME = '小路';
const TRAINER_COUNT = 2, CANDY_ID = 204007;
/** Position in pixels: rows above it are covered by the window's header. */
const TOP_ROW_Y = 380;
let game: Game;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('mainline', PLAYER_NAME, ['btn_tofight', 'BattleScene']);
});
afterAll(() => game.close());

/** Waits until the transition to the next land is over. */
const waitForTransition = () => game.page.waitForFunction("!probe.windows().includes('UI_战斗切换')");

test('beating the boss pays and opens the next level, and the map leads back to the first level', async () => {
  game.runCommand(PLAYER_NAME, 'resetStage', 0, TRAINER_COUNT);
  await game.tap('btn_boss');
  await game.waitFor('UI_战斗_玩法', 60_000);
  await game.probe('setBattleSpeed', 20);
  await game.tap('UI_战斗_结算/confirm');
  await game.dismiss('UI_通用_升级奖励/confirm');
  await game.tapUntil('btn_next', '青芽草原2');
  await waitForTransition();
  await game.tap('btn_map');
  await game.tap('btn_9001');
  // The list scrolls by itself to the team's level. The button of the first level is further
  // up. The path contains the list, because the task on the road has a button of the same name.
  const firstRow = async () => (await game.probe('find', 'list_levels//btn_go'))?.y ?? 0;
  await game.waitFor('冒险中');
  while ((await firstRow()) >= TOP_ROW_Y) await game.page.waitForTimeout(50);
  await game.page.mouse.move(320, 600);
  while ((await firstRow()) < TOP_ROW_Y) {
    await game.page.mouse.wheel(0, -300);
    await game.page.waitForTimeout(50);
  }
  await game.tapUntil('list_levels//btn_go', '青芽草原1');
  await game.waitFor('btn_next');
  await waitForTransition();
  await game.goTo('btn_tomaincity', 'HomeScene');
  await game.goTo('btn_tofight', 'BattleScene');
  await game.waitFor('zhandou_tv', 60_000);
  expect(game.errors).toEqual([]);
});

test('a player who lost to a boss is led to the pet they can level up, and then wins', async () => {
  const fight = async () => {
    await game.tap('btn_boss');
    await game.waitFor('UI_战斗_玩法', 60_000);
    await game.probe('setBattleSpeed', 20);
  };
  game.runCommand(PLAYER_NAME, 'give', CANDY_ID, 3000);
  game.runCommand(PLAYER_NAME, 'resetStage', 3, 9);
  await fight();
  await game.tap('UI_战斗_结算/up_peiyang');
  await game.waitForScene('BagScene');
  await game.tap('com_level/btn_fulllevel');
  await game.tap('UI_背包_精灵/frame/closeButton');
  await game.goTo('btn_tofight', 'BattleScene');
  await fight();
  await game.waitFor('title_win');
  expect(game.errors).toEqual([]);
});
