import { afterAll, beforeAll, expect, test } from 'vitest';
import { getWaitingRooms } from '../../server/catch/waiting-room.ts';
import { Game } from '../play.ts';

/** Number of an event on the road that opens a window by itself. */
const PASSER_BY_EVENT_ID = 3;

let first: Game;
let second: Game;
beforeAll(async () => void (first = await Game.start()));
afterAll(() => first.close());

test('an invited friend joins a contest, can leave it and return, and both players see the result', async () => {
  second = await first.addPlayer();
  await Promise.all([[first, 'one', '小满'], [second, 'two', '阿北']].map(async ([game, account, name]) => {
    await (game as Game).open();
    await (game as Game).enter(account as string, name as string);
  }));
  first.runCommand('小满', 'friendRequest', '阿北');
  await first.waitFor('阿北');
  const { x, y } = await first.waitFor('阿北');
  // The button that accepts the request is in the same row.
  await first.page.mouse.click(x + 296, y + 32);
  await expect.poll(() => second.page.evaluate('probe.state().friendData.friends.length')).toBe(7);

  // A player who is in a catch room leaves it for the contest.
  await second.goTo('btn_tocatch', 'CatchScene');
  await second.tap('com_locationInfo/btn_tocatch');
  await second.waitForScene('CatchRoomScene');
  await second.tap('去捉吧');
  const me = [...first.server.world.online.values()].find((c) => c.player.Name === '小满')!, gather = async () => {
    await first.probe('open', 'UI_捉宠_主界面新');
    await first.tap('btn_start');
    await first.waitFor('UI_捉宠_匹配新');
  };
  await gather();
  // A player who leaves while the connection breaks has left all the same: the contest must not start with them.
  Object.assign(me.link!, { receive() {} });
  await first.tap('UI_捉宠_匹配新/btn_exit');
  await expect.poll(() => first.page.evaluate("probe.windows().includes('UI_捉宠_匹配新')")).toBe(false);
  first.runCommand('小满', 'drop');
  await expect.poll(() => getWaitingRooms(me.world).findByMember(me)).toBeUndefined();
  await gather();
  await first.tap('btn_invite');
  await first.tap('btn_oneClick');
  await second.tap('yes02');
  await second.waitFor('UI_捉宠_匹配新');
  await first.page.waitForFunction("probe.texts().includes('阿北')");

  // An event on the second player's road starts a fight, which has to wait until the contest is over.
  first.runCommand('阿北', 'fight', '主线随机事件');
  await second.waitFor('UI_战斗_玩法');
  // Players must not lose their place when their connection breaks for a moment.
  second.runCommand('阿北', 'drop');
  await first.tap('UI_捉宠_匹配新/btn_start');
  await Promise.all([first, second].map((game) => game.waitForScene('CatchRoomScene')));
  for (const game of [first, second]) {
    await game.tap('UI_捉宠_房间引导/btn_start');
    await game.page.waitForFunction("!probe.windows().includes('UI_捉宠_房间引导') && probe.texts().includes('阿北') && probe.texts().includes('小满')");
  }
  await first.picture('contest');

  await second.tap('UI_捉宠_房间界面/btn_leave');
  await second.waitForScene('HomeScene');
  await second.tap('UI_战斗_玩法/btn_break');
  await second.dismiss('UI_战斗_结算/confirm');
  await second.probe('open', 'UI_捉宠_主界面新');
  await second.tap('btn_reconnect');
  await second.waitForScene('CatchRoomScene');
  await second.waitFor('UI_捉宠_房间引导');

  // Players must not lose their place during the match either. An offer that arrives after the reconnect waits until the match is over.
  const { link } = me;
  first.runCommand('小满', 'offer');
  first.runCommand('小满', 'drop');
  await expect.poll(() => !!me.link && me.link !== link).toBe(true);
  first.runCommand('小满', 'jump', 300);
  // An event on the team's road has to wait until the player has closed the result.
  first.runCommand('小满', 'event', PASSER_BY_EVENT_ID);
  await Promise.all([first, second].map(async (game) => {
    await game.tap('UI_捉宠_结算/confirm');
    await game.waitForScene('HomeScene');
  }));
  await first.waitFor('UI_新特惠礼包_主界面');
  expect([first.errors, second.errors]).toEqual([[], []]);
});
