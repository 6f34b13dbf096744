/*
 * Drives the chat bar and the list of road events as a player would, while commands to the server
 * create the events and a counter in the character's state tells when one is done. The tests share
 * one player and one page, so each event has to leave the list before the next one starts. The
 * last test breaks the connection between an event's completion and its reply.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Game } from '../play.ts';

const PLAYER_NAME = '小铃';
const GRILLED_FISH_ID = 205031;
const FEEDING_EVENT_ID = 12;
/** Stands in place of an event's number if the event is in the list already. */
const ALREADY_LISTED = 0;
const EVENT_COUNTER_ID = 369;
let game: Game;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('chat', PLAYER_NAME, ['', 'BattleScene']);
});
afterAll(() => game.close());

const getCharacter = () => [...game.server.world.online.values()].find((one) => one.player.Name === PLAYER_NAME)!;
/**
 * The counter has no entry until a first event is done, so a missing one counts as 0.
 */
const countDoneEvents = () => getCharacter().state.numbers[EVENT_COUNTER_ID] ?? 0;
/** Events without a window of rewards: the quiz only praises a right answer, and the duck's own window shows the reward. */
const EVENTS_WITHOUT_REWARDS = [8, 17];
const REWARDS_BUTTON = 'UI_通用_滚动获得物品/confirm';

test('a sent chat message is shown in the folded chat bar and reaches the server', async () => {
  await game.tap('com_chat/btn_open');
  await game.tap('txt_input');
  // As on phones: the keyboard hasn't committed the word yet when the player taps the send button.
  const phone = await game.page.context().newCDPSession(game.page), at = await game.waitFor('btn_send');
  // A composition puts the word in the field without committing it, which typing or pasting would
  // not do.
  await phone.send('Input.imeSetComposition', { text: 'hello', selectionStart: 5, selectionEnd: 5 });
  await phone.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [at] });
  await phone.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await expect.poll(() => game.probe('text', 'txt_input')).toBe('');
  await game.tap('btn_fold');
  // Other people may speak right after the player.
  const getLines = () => (getCharacter().world.state.parts.chat as { lines: { Text: string }[] }).lines.map(({ Text }) => Text);
  // The bar shows the latest line, which may be someone else's, so it is compared with the
  // server's last line and not with 'hello'. Both are read anew in each round, since a new line
  // can arrive between the two reads.
  await expect.poll(async () => getLines().at(-1) === (await game.probe('text', 'page_hide/bubble/txt_words'))).toBe(true);
  expect(getLines()).toContain('hello');
});

test('each kind of event on the road waits in the event list and can be completed from there', async () => {
  await game.tap('com_chat/btn_event');
  // These steps run twice: first without food, where btn_ok completes nothing, then as the first
  // row of the table after the fish has been given.
  const feeding = ['饿肚子的野生精灵', '喂食', 'btn_ok'] as const;
  game.runCommand(PLAYER_NAME, 'event', FEEDING_EVENT_ID);
  for (const what of feeding) await game.tap(what);
  // Without food the window closes, and the event stays in the list.
  await expect.poll(() => game.probe('windows')).not.toContain('UI_战斗_事件_喂食');
  game.runCommand(PLAYER_NAME, 'give', GRILLED_FISH_ID, 5);
  const kinds: [event: number, title: string, ...steps: string[]][] = [
    [ALREADY_LISTED, ...feeding],
    [1, '路边的宝箱'],
    [4, '花婆婆的篮子', '帮忙'],
    [6, '流浪商人的谢礼', 'btn2'],
    [8, '路上的小考', '木'],
    [13, '天降红包'],
    [17, '青穗鸭的挑战', 'btn_shitou', 'UI_战斗_事件_猜拳/btn_confirm'],
  ];
  for (const [event, title, ...steps] of kinds) {
    // Read before the event is triggered, so that exactly one more is expected: from 3 the counter
    // must reach 4, and an event that paid twice would fail.
    const before = countDoneEvents();
    if (event !== ALREADY_LISTED) game.runCommand(PLAYER_NAME, 'event', event);
    for (const what of [title, ...steps]) await game.tap(what);
    await expect.poll(countDoneEvents, { message: title }).toBe(before + 1);
    if (!EVENTS_WITHOUT_REWARDS.includes(event)) await game.dismiss(REWARDS_BUTTON);
    // Titles serve as tap targets, so the old entry has to be gone before the next round looks for
    // its own.
    await game.waitUntilGone(title);
  }

  game.runCommand(PLAYER_NAME, 'event', 16);
  await game.tap('强劲的对手');
  await game.tap('应战');
  await game.waitFor('UI_战斗_玩法');
  // The fight runs by itself at a raised speed, and its result still gets up to a minute to
  // appear.
  await game.probe('setBattleSpeed', 20);
  await game.dismiss('UI_战斗_结算/confirm', 60_000);
  await game.waitFor('com_chat/btn_event');
  expect(game.errors).toEqual([]);
});

test('an event whose reply was lost with the connection pays after the reconnect and leaves the list', async () => {
  game.runCommand(PLAYER_NAME, 'event', 1);
  await game.waitFor('路边的宝箱');
  const before = countDoneEvents();
  // The reply is held back before the tap, so the server counts the event while the page has not
  // heard of it. Holding it after the tap could come too late.
  game.runCommand(PLAYER_NAME, 'hold', 'S2C_TriggerEvent');
  await game.tap('路边的宝箱');
  await expect.poll(countDoneEvents).toBe(before + 1);
  game.runCommand(PLAYER_NAME, 'drop');
  // The rewards can be dismissed only if the page learns of them after the reconnect.
  await game.dismiss(REWARDS_BUTTON);
  await game.waitUntilGone('路边的宝箱');
});
