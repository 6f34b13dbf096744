/*
 * Plays the tower, a dungeon and an expedition with one player whose pets are made strong
 * beforehand, since each test relies on winning. The page requests a fight, and fight() then waits
 * for it, speeds it up and confirms the result. The server's character is kept from the start for
 * changes and checks that the page can't make. Stage, level and pets carry over from test to test.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { getWaitingRooms } from '../../server/catch/waiting-room.ts';
import type { Character } from '../../server/character/character.ts';
import { addPet, newPet, updatePet } from '../../server/character/pets.ts';
import { Game } from '../play.ts';

const PLAYER_NAME = '小塔';
let game: Game, me: Character;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('side', PLAYER_NAME);
  // The player is the first one online here, and nobody else has joined yet.
  me = [...game.server.world.online.values()][0]!;
  game.runCommand(PLAYER_NAME, 'resetStage', 80);
  // The fields are written directly, so updatePet has to follow.
  Object.assign(me.state.pets[0]!, { Level: 200, Star: 12, AwakeLevel: 19 });
  updatePet(me, me.state.pets[0]!);
  for (let i = 0; i < 2; i++) addPet(me, newPet(game.server.world, 101005, { Level: 60, Star: 9 }));
});
afterAll(() => game.close());

/** Plays the requested fight to its end. */
async function fight(): Promise<void> {
  // The fight must have been requested already; this allows a minute for it to appear.
  await game.waitFor('UI_战斗_玩法', 60_000);
  await game.probe('setBattleSpeed', 20);
  await game.tap('UI_战斗_结算/confirm');
}

test('winning a tower floor pays, a team left in the tower earns keys, and a key opens a treasure box', async () => {
  game.runCommand(PLAYER_NAME, 'give', 27, 3);
  // With void the script returns nothing, so the call doesn't wait for a promise that opening may
  // give.
  await game.page.evaluate('void probe.ui.Open爬塔()');
  await game.tapUntil('fight', 'UI_挑战阵容/fight');
  await game.tap('UI_挑战阵容/fight');
  await game.tap('UI_我的阵容协战/save');
  // The player accepts an invitation to a contest during the fight. Afterwards the contest's waiting room opens above the tower.
  await game.waitFor('UI_战斗_玩法', 60_000);
  game.runCommand(PLAYER_NAME, 'contestInvite');
  // Asks the server whether the player sits in a waiting room, as the fight covers the page at
  // this point.
  await game.tapUntil('yes02', () => !!getWaitingRooms(me.world).findByMember(me));
  // Removes the other members until the waiting room belongs to the player. A simulated player
  // would start the contest after half a minute, and on a busy machine the fight may take longer.
  for (const room = getWaitingRooms(me.world).findByMember(me)!; room.members[0] !== me; ) room.leave(room.members[0]!);
  await game.waitForIdle();
  await fight();
  await expect.poll(async () => (await game.probe('taps')).some(({ name }) => name.endsWith('匹配新/btn_exit'))).toBe(true);
  await game.tap('UI_捉宠_匹配新/btn_exit');
  await game.tap('key');
  await game.tap('btn_yes');
  await game.waitFor('num');
  // The keys are earned by time, so the server's clock moves on three days while the team stays in
  // the tower.
  game.server.world.jump(3 * 86_400);
  await game.tapUntil('keys', 'UI_通用_滚动获得物品/confirm');
  await game.dismiss('UI_通用_滚动获得物品/confirm');
  await game.tap('btn_mibao');
  await game.tap('btn_open');
  await game.dismiss('UI_通用_滚动获得物品/confirm');
  await game.tap('UI_爬塔_秘宝/btn_ok');
  await game.tap('btn_return');
  expect(game.errors).toEqual([]);
});

test('a dungeon stage that was won can then be completed without a fight', async () => {
  game.runCommand(PLAYER_NAME, 'level', 30);
  await game.dismiss('UI_通用_升级奖励/confirm');
  await game.probe('open', 'UI_露波的宝藏_主界面', 1);
  await game.waitFor('UI_露波的宝藏_副本界面');
  await game.waitForIdle();
  // Several stages may have a button of this name. The first one is picked and clicked by its
  // position.
  const first = (await game.probe('taps')).find(({ name }) => name.endsWith('副本界面/list//btn'))!;
  await game.page.mouse.click(first.x, first.y);
  await fight();
  await game.tap('扫荡');
  // Waits until the page itself has counted two completions, the fight and the one without a
  // fight, before the windows are closed.
  await game.page.waitForFunction('probe.state().playerData.s2c_variablesMaps.get(371).find((p) => p.Key === 1).Value === 2');
  for (const window of ['UI_露波的宝藏_副本界面', 'UI_露波的宝藏_主界面']) await game.tap(`${window}/frame/closeButton`);
  expect(game.errors).toEqual([]);
});

test('an expedition survives a lost connection, pays its three boxes at once and can be started over', async () => {
  // Reads one field from the page's data by its name, so it shows what the page believes and not
  // what the server holds.
  const info = (field: string) => game.page.evaluate(`probe.state().expeditionData.expeditionInfo.${field}`);
  // Loads the expedition before it changes, as the red dot in the city may have done long ago.
  await game.page.evaluate('new Promise((done) => probe.state().expeditionData.getExpeditionData(() => done()))');
  game.runCommand(PLAYER_NAME, 'expedition', 8);
  await game.page.evaluate('void probe.ui.Open远征()');
  await game.waitForScene('YuanZhengScene');
  await game.probe('setBattleSpeed', 8);
  await game.tap('btn_go');
  await game.tap('btn_enter');
  await game.tap('UI_我的阵容协战/allup');
  await game.tap('UI_我的阵容协战/save');
  await game.waitFor('UI_战斗_玩法', 60_000);
  // The connection breaks while the fight is on the screen. The fight has to go on and its result
  // must still be accepted.
  game.runCommand(PLAYER_NAME, 'drop');
  await fight();
  await game.waitFor('btn_go', 30_000);
  // The command set the expedition to 8, and the fight won adds one.
  expect(await info('PassFloor')).toBe(9);
  await game.tap('3');
  await game.dismiss('UI_通用_滚动获得物品/confirm');
  // After a single tap on the third box none is left to fetch, so all three were paid together.
  expect(await info('PassRewardCanGetBox')).toBe(0);
  await game.tap('reset');
  await game.tap('btn_yes');
  await game.page.waitForFunction('probe.state().expeditionData.expeditionInfo.PassFloor === 0');
  await game.tap('btn_close');
  await game.waitForScene('HomeScene');
  // The connection was dropped on purpose, so errors about the socket are expected.
  expect(game.errors.filter((error) => !error.includes('WebSocket'))).toEqual([]);
});
