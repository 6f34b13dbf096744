import { afterAll, beforeAll, expect, test } from 'vitest';
import { Game } from '../play.ts';

let game: Game;
beforeAll(async () => void (game = await Game.start()));
afterAll(() => game.close());

/** Logs in; without a name, with the account that the page remembers. */
const logIn = async (account?: string) => {
  await game.open();
  await game.waitForScene('LoginScene');
  await game.tap('notice/frame/closeButton');
  if (account) await game.typeText('txt_input', account);
  await game.tap('btn_loginaccount');
};
const getPlayersOnServer = (server: number) => [...game.server.world.online.values()].filter((c) => c.player.ShowSvrId === server).map((c) => c.player.Name);

test('a new account reads the notice, picks a server, is refused a name and then accepted, and stands in the game', async () => {
  await game.open();
  await game.waitForScene('LoginScene');
  await game.tap('小提示');
  await expect.poll(() => game.getAllTexts()).toContain('离开游戏时，队伍也会继续旅行');
  await game.tap('notice/frame/closeButton');
  await game.waitFor('logo');
  await game.tap('btn_loginaccount');
  await game.waitFor('登录账号是个空账号');
  await game.typeText('txt_input', '新来的 & ');
  const apart = async () => (await game.waitFor('btn_loginaccount')).y - (await game.waitFor('txt_input')).y, before = await apart();
  // Browsers whose keyboard lies over the page may report a resize although the size is the same. The player must be able to go on typing.
  await game.page.evaluate(() => dispatchEvent(new Event('resize')));
  // A phone's keyboard takes half of the page, but the game must keep its size.
  await game.page.setViewportSize({ width: 640, height: 568 });
  await expect.poll(async () => (await game.waitFor('txt_input')).y).toBeLessThan(568);
  expect(await apart()).toBe(before);
  await game.page.setViewportSize({ width: 640, height: 1136 });
  // The player has closed the keyboard with the back key. If the page shrinks now,
  // another app has taken half of the screen, and the game must fit into the rest.
  const canvas = () => game.page.evaluate("document.querySelector('canvas').style.height");
  await game.page.waitForFunction("document.activeElement.tagName === 'BODY'");
  await game.page.setViewportSize({ width: 640, height: 568 });
  await expect.poll(canvas).toBe('568px');
  await game.page.setViewportSize({ width: 640, height: 1136 });
  await expect.poll(canvas).toBe('1136px');
  await game.tap('txt_input');
  // The keyboard hasn't committed the last word yet when Enter is pressed.
  const phone = await game.page.context().newCDPSession(game.page);
  await phone.send('Input.imeSetComposition', { text: 'co', selectionStart: 2, selectionEnd: 2 });
  await game.page.keyboard.press('Enter');

  await game.waitFor('3服 - 晨露镇');
  await game.tap('btn_default_server');
  await game.tap('2-1服');
  await game.tap('1服-初风港');
  await game.tap('btn_create_player');
  await game.tap('jumptext');

  // The suggested name is selected, so the first letter replaces it.
  const name = await game.waitFor('input_playername');
  await phone.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [name] });
  await phone.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await game.page.waitForFunction('document.activeElement.selectionEnd > document.activeElement.selectionStart');
  await game.page.keyboard.type('官方小明');
  expect(await game.probe('text', 'input_playername')).toBe('官方小明');
  await game.tap('btn_createplayer');
  await game.waitFor('名字不能被使用!');
  await game.typeText('input_playername', '小明');
  await game.tap('btn_createplayer');
  await game.waitForRoad();
  expect(getPlayersOnServer(1)).toEqual(['小明']);
});

test('another account cannot have the same name, and comes back to its own character', async () => {
  await logIn('second');
  await game.tap('btn_entergame');
  await game.tap('jumptext');
  await game.typeText('input_playername', '小明');
  await game.tap('btn_createplayer');
  await game.waitFor('重名');
  await game.typeText('input_playername', '小红');
  await game.tap('btn_createplayer');
  await game.waitForRoad();

  await logIn();
  await game.waitFor('小红 Lv.1');
  await game.tap('btn_default_server');
  // All other servers are listed below those on which the player has a character.
  await game.waitFor('4-3服');
  await game.tap('btn_enter_game');
  await game.waitForRoad();
  expect(getPlayersOnServer(3)).toEqual(['小红']);
});

test("if the server can't be reached, the login page says so", async () => {
  await logIn('second');
  await game.waitFor('小红 Lv.1');
  // Waits for the city's files, because the page would report their failed downloads first.
  await game.waitForPreload();
  await game.stopServer();
  await game.tap('btn_entergame');
  await game.waitFor('进入游戏失败：无法连接到服务器');
  await game.startServer();
});
