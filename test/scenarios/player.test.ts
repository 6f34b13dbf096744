/*
 * Follows one player through grants, a lost connection, a kick, another player's login and a
 * server that goes away. Commands change the server's side, and the tests wait until the page
 * shows the result without being reloaded. The order matters: the kick ends the first player's
 * session, and the login after it checks that none of the texts granted earlier are left.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Game } from '../play.ts';

let game: Game;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('first', '小满');
});
afterAll(() => game.close());

test('gold, a pet, an offer and a new level show at once', async () => {
  game.runCommand('小满', 'give', 1, 5000);
  // The 5000 come on top of 20000.
  await game.waitFor('25000');
  game.runCommand('小满', 'offer');
  await game.waitFor('特惠礼包');
  await game.waitFor('list_2//list//redPoint/dot');
  game.runCommand('小满', 'level', 8);
  await game.dismiss('UI_通用_升级奖励/confirm');
  // The offer opens by itself once no other window is open.
  await game.dismiss('btn_close');
  await game.waitFor('8');
  await game.picture('granted');

  await game.goTo('btn_tobag', 'BagScene');
  const pets = async () => Number((await game.getAllTexts()).match(/精灵 (\d+) 只/)?.[1]);
  const before = await pets();
  game.runCommand('小满', 'give', 101007, 2);
  await expect.poll(pets).toBe(before + 2);
  await game.goTo('btn_tomaincity', 'HomeScene');
});

test('a lost connection is restored by a single reconnect, and play goes on', async () => {
  let links = 0;
  // Counts the sockets opened from here on, so it must listen before the connection is dropped.
  game.page.on('websocket', () => links++);
  game.runCommand('小满', 'drop');
  await game.waitFor('网络重连');
  await expect.poll(() => game.server.world.online.size).toBe(1);
  const crystals = await game.probe('text', 'label_diamond');
  game.runCommand('小满', 'give', 2, 77);
  await game.waitFor(String(Number(crystals) + 77));
  await game.goTo('btn_tofight', 'BattleScene');
  // Checked after some more play, so that a late second reconnect would be counted too.
  expect(links).toBe(1);
});

test('a kicked player reads why, and no loading window covers the message', async () => {
  game.runCommand('小满', 'kick');
  await game.waitFor('服务器主动踢出');
  expect(await game.probe('windows')).not.toContain('UI_切换场景加载');
  await game.picture('kicked');
  await game.tap('btn_yes');
});

test('the next player to log in sees nothing of the first one', async () => {
  await game.enter('second', '小红');
  await game.waitFor('1000');
  const texts = await game.probe('texts');
  // The texts are a list, so whole entries are compared: a text "8" would fail the test, "18"
  // wouldn't.
  for (const left of ['小满', '特惠礼包', '8']) expect(texts).not.toContain(left);
  await game.goTo('btn_tobag', 'BagScene');
  await game.waitFor('小红');
});

test('when the server is gone a dialog says so and leads back to the login', async () => {
  await game.stopServer();
  await game.waitFor('网络断开连接，请重新登录');
  await game.picture('lost');
  await game.startServer();
  // The server is up again before this tap, as the login that follows needs it.
  await game.tap('btn_yes');
  await game.enter('first', '小满');
  await game.waitFor('小满');
});
