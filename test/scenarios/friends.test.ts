/*
 * Two players on one server become friends, exchange a flower and chat, and then the first of them
 * changes name, portrait and sound setting. The tests share both pages and depend on their order,
 * because the second starts by closing the chat window that the first leaves open. Results are
 * read where they end up: on the other player's screen, in the server's world, or in the page's
 * local storage.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Game } from '../play.ts';

const [FIRST_NAME, SECOND_NAME] = ['小满', '小月'];
let first: Game, second: Game;
beforeAll(async () => {
  first = await Game.start();
  // The second player is added to the running first game, so start must have finished. Later only
  // first is closed.
  second = await first.addPlayer();
  await first.open();
  await first.enter('man', FIRST_NAME);
  await second.open();
  await second.enter('moon', SECOND_NAME);
});
afterAll(() => first.close());

test('a player finds another by name, becomes their friend, sends a flower, and the two chat', async () => {
  await first.tap('btn_friend');
  await first.tap('btn_plus');
  await first.tap('加好友');
  await first.typeText('txt_input', SECOND_NAME);
  await first.tap('btn_search');
  await first.tap('list//btn_add');
  await first.waitFor('已申请');

  // A notice at the top of the screen asks the other player at once.
  await second.tap('yes02');
  await first.waitFor('已是好友');
  await first.tap('btn_cancel');
  await first.waitFor(SECOND_NAME);
  await first.tap('btn_sendAll');
  await second.tap('btn_friend');
  await second.tap('btn_getAll');
  await second.waitUntilGone('收花');

  await second.tap('UI_好友_主界面/frame/closeButton');
  await first.tap('UI_好友_主界面/frame/closeButton');
  await second.tapUntil('btn_menu', 'com_touchLayer');
  await second.tapUntil(FIRST_NAME, 'com_send');
  await second.typeText('com_send/input', 'hello [b]you[/b]');
  await second.tap('com_send/send');
  // The field is expected to empty itself after sending. Polling gives the page time for that.
  await expect.poll(() => second.probe('text', 'com_send/input')).toBe('');

  // The dot must appear while the first player's chat is still closed. Opening the menu earlier
  // would no longer show that a new message is announced.
  await first.waitFor('btn_menu/redPoint/dot');
  await first.tapUntil('btn_menu', 'com_touchLayer');
  await first.tapUntil(SECOND_NAME, 'com_send');
  // The brackets must arrive exactly as typed. If the chat swallowed them as formatting, this text
  // would not be found.
  await first.waitFor('hello [b]you[/b]');
  await first.typeText('com_send/input', 'hi');
  await first.tap('com_send/send');
  await second.waitFor('hi');
  await first.picture('talk');
});

test('a changed name, portrait and sound setting are saved', async () => {
  await first.tap('UI_私聊_主界面/frame/closeButton');
  first.runCommand(FIRST_NAME, 'give', 605001, 1);
  // Closes the menu by a tap beside it.
  await first.page.mouse.click(60, 700);
  await first.tapUntil('label_playerIcon', 'btn_changeName');
  await first.tapUntil('btn_changeName', 'inputName');
  await first.tap('inputName');
  // A window that opens above the text field takes the focus from it.
  await first.page.evaluate("void probe.ui.showPopupTipWindow2Btn('a question', 'comes', null, null)");
  // Focus on the body shows that the popup has really taken it from the field, so the next tap on
  // inputName has to win it back.
  await first.page.waitForFunction("document.activeElement.tagName === 'BODY'");
  await first.tap('UI_弹框/frame/closeButton');
  await first.tap('inputName');
  // A phone's keyboard hasn't committed the word yet, but the button must work already.
  const phone = await first.page.context().newCDPSession(first.page);
  // Both selection values are 3, which puts the caret behind the three letters of Max. No commit
  // follows, so the name shown afterwards can only come from the unfinished composition.
  await phone.send('Input.imeSetComposition', { text: 'Max', selectionStart: 3, selectionEnd: 3 });
  await first.tap('comfirm');
  await first.waitFor('Max');
  await first.tapUntil('btn_changeIcon', 'plist');
  await first.tap('plist//head');
  await first.tap('btn_change');
  // Takes the first entry of online, so it relies on the first player having entered before the
  // second.
  await expect.poll(() => first.server.world.character([...first.server.world.online.keys()][0]!)!.player.Icon).toBe('891005');
  await first.tapUntil('btn_setting', 'btn_sound');
  await first.tap('btn_sound');
  await first.tapUntil('btn_duihuan', '玩家信息_兑换码');
  await first.typeText('玩家信息_兑换码/input', 'hello');
  await first.tap('玩家信息_兑换码/btn_confirm');
  await first.dismiss('UI_通用_滚动获得物品/confirm');
  expect(await first.page.evaluate(() => localStorage.getItem('sound'))).toContain('false');
  expect(await first.getAllTexts()).toContain('Max');
  // Stands at the end so that errors collected on either page during both tests count.
  expect([...first.errors, ...second.errors]).toEqual([]);
});
