/*
 * Drives one player through the activity windows in a browser page, while the tests move the
 * server's clock and change its records directly. The tests share the game that `beforeAll` starts
 * and build on each other: the levels gained and the days skipped in one remain for those after
 * it. Claims are confirmed in the server's records, whereas windows, texts and red dots are read
 * from the page through `probe`.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { getActivityRecord } from '../../server/activity-rounds.ts';
import { ActBackType as Act } from '../../src/data/enums.ts';
import { countLeaks } from '../leaks.ts';
import { Game } from '../play.ts';

const PLAYER_NAME = '阿福';
let game: Game;
beforeAll(async () => {
  game = await Game.start();
  game.hasDailyPopup = true;
  await game.open();
  await game.enter('fair', PLAYER_NAME);
});
afterAll(() => game.close());

/**
 * Looked up on each call and not kept, because the player enters the game a second time during the
 * first test. The `!` holds only while the player is online.
 */
const getCharacter = () => [...game.server.world.online.values()].find((one) => one.player.Name === PLAYER_NAME)!;
const getTakenGifts = (type: number) => getActivityRecord(getCharacter(), type).taken;
/**
 * Taps until the server has recorded one more gift than before, so success doesn't depend on what
 * the page shows. With one gift taken, for example, it goes on until the list has two entries. The
 * reward window is closed afterwards, so that it doesn't cover the next target.
 */
const claimGift = async (what: string, type: number) => {
  const before = getTakenGifts(type).length;
  await game.tapUntil(what, () => getTakenGifts(type).length > before);
  await game.dismiss('confirm');
};

test('a new player can sign in once on the first day and again on the next', async () => {
  await game.tapUntil('btn_1', 'UI_7天签到_主界面');
  await claimGift('点击领取', Act.Act_Back_Type_7天签到);
  await game.picture('week');
  expect(await game.probe('texts')).not.toContain('点击领取');
  // One day in seconds. The page is then opened again, and the player enters on the second day.
  game.runCommand(PLAYER_NAME, 'jump', 86_400);
  await game.open();
  await game.enter('fair', PLAYER_NAME);
  await game.tapUntil('btn_1', '点击领取');
  await claimGift('点击领取', Act.Act_Back_Type_7天签到);
  expect(getTakenGifts(Act.Act_Back_Type_7天签到)).toEqual([0, 1]);
  await game.dismiss('UI_7天签到_主界面/btn_close');
  await game.dismiss('btn_close');
});

test("an activity's red dot disappears when its last gift is claimed", async () => {
  game.runCommand(PLAYER_NAME, 'level', 9);
  await game.dismiss('确定');
  await game.probe('open', 'UI_活动中心_主界面', Act.Act_Back_Type_等级礼包);
  await claimGift('btn_get', Act.Act_Back_Type_等级礼包);
  // Polled because the claim is confirmed on the server, and the page's own state may follow a
  // little later.
  await expect.poll(() => game.page.evaluate(`probe.state().activity.getActIsRed(${Act.Act_Back_Type_等级礼包})`)).toBe(false);
  game.runCommand(PLAYER_NAME, 'level', 60);
  await game.dismiss('确定');
  await game.probe('open', 'UI_活动中心_主界面', Act.Act_Back_Type_嘉年华);
  await claimGift('btn_get', Act.Act_Back_Type_嘉年华);
  await game.picture('carnival');
});

test('the wheel of fortune pays its prize even if the player leaves while it turns', async () => {
  game.runCommand(PLAYER_NAME, 'resetStage', 900103);
  await game.probe('open', 'UI_活动中心_主界面', Act.Act_Back_Type_命运之轮);
  await game.tap('btn_start');
  await game.dismiss('confirm');
  await game.tap('btn_start');
  await game.waitForIdle();
  // This leaves the window during the second spin; the first one was allowed to finish. The reward
  // window that is closed next shows that the prize still came.
  await game.tap('btn_mark');
  await game.dismiss('confirm');
  expect(await game.probe('windows')).not.toContain('UI_命运之轮_主界面');
});

test('at midnight the open activity page stays open, and the daily tasks count down the new day', async () => {
  // Hours from a text that ends in a time, so "23:58:20" gives 23. Without such an ending the
  // result is NaN, which equals no expected number, so the polls below keep trying.
  const left = (text: string) => Number(text.match(/(\d+):\d+:\d+$/)?.[1]);
  const { world } = game.server;
  // Ten minutes before midnight, so the countdown shows 0 hours. The later jump of 700 seconds
  // ends 100 seconds into the new day, where 23 hours are left.
  world.jump(world.getMidnight() - world.second - 600);
  await game.probe('open', 'UI_任务_主界面');
  await expect.poll(async () => left((await game.probe('text', 'total/refreshTime')) ?? '')).toBe(0);
  await game.probe('open', 'UI_活动中心_主界面', Act.Act_Back_Type_一元购);
  await game.waitFor('UI_一元购_主界面');
  world.jump(700);
  // Gives the page time to react to midnight. Without the pause, the next check could find the
  // window before a wrong closing had even begun.
  await game.page.waitForTimeout(1000);
  await game.waitFor('UI_一元购_主界面');
  await game.probe('close', 'UI_活动中心_主界面');
  await expect.poll(async () => left((await game.probe('text', 'total/refreshTime')) ?? '')).toBe(23);
  await game.probe('close', 'UI_任务_主界面');
});

test('a player who has claimed all online rewards of the day sees the new ones at midnight', async () => {
  const { world } = game.server;
  // Written to the server's record before the window opens, so that the window starts in its
  // finished state.
  getActivityRecord(getCharacter(), Act.Act_Back_Type_OnlineAward).taken = [0, 1, 2, 3, 4, 5];
  await game.probe('open', 'UI_在线奖励_主界面');
  await game.waitFor('UI_在线奖励_主界面/done');
  world.jump(world.getMidnight() - world.second + 5);
  await game.waitUntilGone('UI_在线奖励_主界面/done');
  await game.waitFor('UI_在线奖励_主界面/desc');
  await game.probe('close', 'UI_在线奖励_主界面');
});

test('opening all activity pages in turn leaves no windows, objects, listeners or timers behind', async () => {
  const flip = async () => {
    for (const type of [30, 36, 11, 19, 2, 13, 24, 54, 55, 28, 4, 3, 1001]) {
      await game.probe('open', 'UI_活动中心_主界面', type);
      await game.page.waitForTimeout(100);
      await game.waitForIdle();
    }
    await game.dismiss('btn_mark');
  };
  expect(await countLeaks(game, async () => {
    await flip();
    await flip();
  }, flip)).toBe(0);
  expect(game.errors).toEqual([]);
});
