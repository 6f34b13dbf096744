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
  game.order('小满', 'give', 1, 5000);
  await game.sees('25000');
  game.order('小满', 'offer');
  await game.sees('特惠礼包');
  await game.sees('list_2//list//redPoint/dot');
  game.order('小满', 'level', 8);
  await game.sees('UI_通用_升级奖励/confirm');
  // The window ignores taps in its first moment.
  for (let at; (at = await game.ask('find', 'UI_通用_升级奖励/confirm')); await game.page.waitForTimeout(200)) await game.page.mouse.click(at.x, at.y);
  // The offer opens by itself once no other window is open.
  await game.dismiss('btn_close');
  await game.sees('8');
  await game.picture('granted');

  await game.goTo('btn_tobag', 'BagScene');
  const pets = async () => Number((await game.ask('texts')).join().match(/精灵 (\d+) 只/)?.[1]);
  const before = await pets();
  game.order('小满', 'give', 101007, 2);
  await expect.poll(pets).toBe(before + 2);
  await game.goTo('btn_tomaincity', 'HomeScene');
});

test('a lost connection is restored by a single reconnect, and play goes on', async () => {
  let links = 0;
  game.page.on('websocket', () => links++);
  game.order('小满', 'drop');
  await game.sees('网络重连');
  await expect.poll(() => game.server.world.online.size).toBe(1);
  const crystals = await game.ask('text', 'label_diamond');
  game.order('小满', 'give', 2, 77);
  await game.sees(String(Number(crystals) + 77));
  await game.goTo('btn_tofight', 'BattleScene');
  expect(links).toBe(1);
});

test('a kicked player reads why, and no loading window covers the message', async () => {
  game.order('小满', 'kick');
  await game.sees('服务器主动踢出');
  expect(await game.ask('windows')).not.toContain('UI_切换场景加载');
  await game.picture('kicked');
  await game.tap('btn_yes');
});

test('the next player to log in sees nothing of the first one', async () => {
  await game.enter('second', '小红');
  await game.sees('1000');
  const texts = await game.ask('texts');
  for (const left of ['小满', '特惠礼包', '8']) expect(texts).not.toContain(left);
  await game.goTo('btn_tobag', 'BagScene');
  await game.sees('小红');
});

test('when the server is gone a dialog says so and leads back to the login', async () => {
  await game.stopServer();
  await game.sees('网络断开连接，请重新登录');
  await game.picture('lost');
  await game.startServer();
  await game.tap('btn_yes');
  await game.enter('first', '小满');
  await game.sees('小满');
});
