/*
 * Checks how the page copes when the server or the browser refuses something: a character that
 * exists already, a login that has expired, a phone number without its code and a missing WebGL 2.
 * Two tests cause the refusal by changing the server's world between two taps. All of them share
 * one page and the account "twice", and the phone test continues in the game that the test before
 * it entered. The last test closes the page, so it has to stay last.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { createCharacter } from '../../server/character/create.ts';
import { Game } from '../play.ts';

let game: Game;
beforeAll(async () => void (game = await Game.start()));
afterAll(() => game.close());

const openWindow = (button: string, window: string) => game.tapUntil(button, `${window}/frame/closeButton`);
const close = (window: string) => game.dismiss(`${window}/frame/closeButton`);
/**
 * Ends with the tap on the login button. Callers wait for what comes next themselves.
 */
const logIn = async () => {
  await game.open();
  await game.waitForScene('LoginScene');
  await game.tap('notice/frame/closeButton');
  await game.typeText('txt_input', 'twice');
  await game.tap('btn_loginaccount');
};

test('creating a character that another tab has already created enters the game with that character', async () => {
  await logIn();
  await game.tap('btn_entergame');
  await game.tap('jumptext');
  await game.waitFor('btn_createplayer');
  const { world } = game.server;
  // Done while the page already shows the creation step, so the page still believes that the
  // account has no character here.
  world.state.accounts[0]!.characters[3] = createCharacter(world, 'twice', 3, '先到', 1);
  await game.tap('btn_createplayer');
  await game.waitForRoad();
});

test('an expired login leads back to the account page, where the player can log in again', async () => {
  await logIn();
  await game.waitFor('btn_entergame');
  // Empties the list in place, so the login that the page holds is no longer known to the server.
  game.server.world.state.accounts[0]!.tokens.length = 0;
  await game.tap('btn_entergame');
  await game.waitFor('btn_loginaccount');
  await game.picture('invalid');
  await game.tap('btn_loginaccount');
  await game.tap('btn_entergame');
  await game.waitForRoad();
});

test('a phone number is bound with the code from the mailbox', async () => {
  await game.goTo('btn_tomaincity', 'HomeScene');
  // Players who come back see the day's offers first.
  await game.dismiss('UI_通用_活动_开服狂欢/btn_close');
  await openWindow('btn_phone', 'UI_绑定手机');
  await game.typeText('txt_phone', '13800138000');
  await game.tap('btn_yanzhengma');
  // Nothing takes taps until the response has arrived.
  await game.waitFor('成功');
  await game.picture('phone');
  await close('UI_绑定手机');
  await openWindow('btn_mail', 'UI_邮箱_主界面');
  await game.waitFor('验证码');
  const code = (await game.getAllTexts()).match(/验证码是 (\d{6})/)![1]!;
  await game.picture('code');
  await close('UI_邮箱_主界面');
  await openWindow('btn_phone', 'UI_绑定手机');
  await game.typeText('txt_phone', '13800138000');
  await game.typeText('txt_yanzhengma', code);
  await game.tap('btn_yes');
  await game.waitFor('UI_通用_滚动获得物品/confirm');
  await game.picture('bound');
  await game.dismiss('UI_通用_滚动获得物品/confirm');
  await game.waitUntilGone('btn_phone');
});

test('a browser without WebGL 2 is told so', async () => {
  await game.page.addInitScript(() => {
    // Set before the page's own scripts run. Every kind of context is refused, WebGL 2 among them.
    HTMLCanvasElement.prototype.getContext = () => null;
  });
  // Not awaited here, because the alert is checked while opening is still under way. Closing the
  // page may make it fail, and the catch is attached at once so that this can't surface as an
  // unhandled rejection.
  const opened = game.open().catch(() => {});
  expect(await game.page.getByRole('alert').textContent()).toContain('WebGL 2');
  await game.picture('webgl');
  await game.page.close();
  await opened;
});
