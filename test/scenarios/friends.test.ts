import { afterAll, beforeAll, expect, test } from 'vitest';
import { Game } from '../play.ts';

const [MAN, MOON] = ['小满', '小月'];
let man: Game, moon: Game;
beforeAll(async () => {
  man = await Game.start();
  moon = await man.another();
  await man.open();
  await man.enter('man', MAN);
  await moon.open();
  await moon.enter('moon', MOON);
});
afterAll(() => man.close());

const texts = async (game: Game) => (await game.ask('texts')).join('|');

test('a player finds another by name, becomes their friend, sends a flower, and the two chat', async () => {
  await man.tap('btn_friend');
  await man.tap('btn_plus');
  await man.tap('加好友');
  await man.write('txt_input', MOON);
  await man.tap('btn_search');
  await man.tap('list//btn_add');
  await man.sees('已申请');

  // A notice at the top of the screen asks the other player at once.
  await moon.tap('yes02');
  await man.sees('已是好友');
  await man.tap('btn_cancel');
  await man.sees(MOON);
  await man.tap('btn_sendAll');
  await moon.tap('btn_friend');
  await moon.tap('btn_getAll');
  await expect.poll(() => moon.ask('find', '收花')).toBeNull();

  await moon.tap('UI_好友_主界面/frame/closeButton');
  await man.tap('UI_好友_主界面/frame/closeButton');
  await moon.leads('btn_menu', 'com_touchLayer');
  await moon.leads(MAN, 'com_send');
  await moon.write('com_send/input', 'hello [b]you[/b]');
  await moon.tap('com_send/send');
  await expect.poll(() => moon.ask('text', 'com_send/input')).toBe('');

  await man.sees('btn_menu/redPoint/dot');
  await man.leads('btn_menu', 'com_touchLayer');
  await man.leads(MOON, 'com_send');
  await man.sees('hello [b]you[/b]');
  await man.write('com_send/input', 'hi');
  await man.tap('com_send/send');
  await moon.sees('hi');
  await man.picture('talk');
});

test('a changed name, portrait and sound setting are saved', async () => {
  await man.tap('UI_私聊_主界面/frame/closeButton');
  man.order(MAN, 'give', 605001, 1);
  // Closes the menu by a tap beside it.
  await man.page.mouse.click(60, 700);
  await man.leads('label_playerIcon', 'btn_changeName');
  await man.leads('btn_changeName', 'inputName');
  await man.tap('inputName');
  // A window that opens above the text field takes the focus from it.
  await man.page.evaluate("void probe.ui.showPopupTipWindow2Btn('a question', 'comes', null, null)");
  await man.page.waitForFunction("document.activeElement.tagName === 'BODY'");
  await man.tap('UI_弹框/frame/closeButton');
  await man.tap('inputName');
  // A phone's keyboard hasn't committed the word yet, but the button must work already.
  const phone = await man.page.context().newCDPSession(man.page);
  await phone.send('Input.imeSetComposition', { text: 'Max', selectionStart: 3, selectionEnd: 3 });
  await man.tap('comfirm');
  await man.sees('Max');
  await man.leads('btn_changeIcon', 'plist');
  await man.tap('plist//head');
  await man.tap('btn_change');
  await expect.poll(() => man.server.world.character([...man.server.world.online.keys()][0]!)!.player.Icon).toBe('891005');
  await man.leads('btn_setting', 'btn_sound');
  await man.tap('btn_sound');
  await man.leads('btn_duihuan', '玩家信息_兑换码');
  await man.write('玩家信息_兑换码/input', 'hello');
  await man.tap('玩家信息_兑换码/btn_confirm');
  await man.dismiss('UI_通用_滚动获得物品/confirm');
  expect(await man.page.evaluate(() => localStorage.getItem('sound'))).toContain('false');
  expect(await texts(man)).toContain('Max');
  expect([...man.errors, ...moon.errors]).toEqual([]);
});
