import { afterAll, beforeAll, expect, test } from 'vitest';
import { Game } from '../play.ts';

const NAME = '小铃';
const GRILLED_FISH = 205031;
const HUNGRY = 12;
/** Stands in place of an event's number if the event is in the list already. */
const WAITS = 0;
const EVENTS_DONE = 369;
let game: Game;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('chat', NAME, ['', 'BattleScene']);
});
afterAll(() => game.close());

const me = () => [...game.server.world.online.values()].find((one) => one.player.Name === NAME)!;
const done = () => me().state.numbers[EVENTS_DONE] ?? 0;
/** Events without a window of rewards: the quiz only praises a right answer, and the duck's own window shows the reward. */
const SILENT = [8, 17];
const REWARDS = 'UI_通用_滚动获得物品/confirm';

test('a sent chat message is shown in the folded chat bar and reaches the server', async () => {
  await game.tap('com_chat/btn_open');
  await game.tap('txt_input');
  // As on phones: the keyboard hasn't committed the word yet when the player taps the send button.
  const phone = await game.page.context().newCDPSession(game.page), at = await game.sees('btn_send');
  await phone.send('Input.imeSetComposition', { text: 'hello', selectionStart: 5, selectionEnd: 5 });
  await phone.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [at] });
  await phone.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await expect.poll(() => game.ask('text', 'txt_input')).toBe('');
  await game.tap('btn_fold');
  await expect.poll(() => game.ask('text', 'page_hide/bubble/txt_words')).toBe('hello');
  expect(JSON.stringify(me().world.state.parts.chat)).toContain('hello');
});

test('each kind of event on the road waits in the event list and can be completed from there', async () => {
  await game.tap('com_chat/btn_event');
  const feeding = ['饿肚子的野生精灵', '喂食', 'btn_ok'] as const;
  game.order(NAME, 'event', HUNGRY);
  for (const what of feeding) await game.tap(what);
  // Without food the window closes, and the event stays in the list.
  await expect.poll(() => game.ask('windows')).not.toContain('UI_战斗_事件_喂食');
  game.order(NAME, 'give', GRILLED_FISH, 5);
  const kinds: [event: number, title: string, ...steps: string[]][] = [
    [WAITS, ...feeding],
    [1, '路边的宝箱'],
    [4, '花婆婆的篮子', '帮忙'],
    [6, '流浪商人的谢礼', 'btn2'],
    [8, '路上的小考', '木'],
    [13, '天降红包'],
    [17, '青穗鸭的挑战', 'btn_shitou', 'UI_战斗_事件_猜拳/btn_confirm'],
  ];
  for (const [event, title, ...steps] of kinds) {
    const before = done();
    if (event !== WAITS) game.order(NAME, 'event', event);
    for (const what of [title, ...steps]) await game.tap(what);
    await expect.poll(done, { message: title }).toBe(before + 1);
    if (!SILENT.includes(event)) await game.dismiss(REWARDS);
    await expect.poll(() => game.ask('find', title)).toBeNull();
  }

  game.order(NAME, 'event', 16);
  await game.tap('强劲的对手');
  await game.tap('应战');
  await game.sees('UI_战斗_玩法');
  await game.ask('speed', 20);
  await game.dismiss('UI_战斗_结算/confirm', 60_000);
  await game.sees('com_chat/btn_event');
  expect(game.errors).toEqual([]);
});

test('an event whose reply was lost with the connection pays after the reconnect and leaves the list', async () => {
  game.order(NAME, 'event', 1);
  await game.sees('路边的宝箱');
  const before = done();
  game.order(NAME, 'hold', 'S2C_TriggerEvent');
  await game.tap('路边的宝箱');
  await expect.poll(done).toBe(before + 1);
  game.order(NAME, 'drop');
  await game.dismiss(REWARDS);
  await expect.poll(() => game.ask('find', '路边的宝箱')).toBeNull();
});
