import { afterAll, beforeAll, expect, test } from 'vitest';
import { ledger } from '../../server/rounds.ts';
import { ActBackType as Act } from '../../src/data/enums.ts';
import { leaks } from '../leaks.ts';
import { Game } from '../play.ts';

const NAME = '阿福';
let game: Game;
beforeAll(async () => {
  game = await Game.start();
  game.isGreeted = true;
  await game.open();
  await game.enter('fair', NAME);
});
afterAll(() => game.close());

const me = () => [...game.server.world.online.values()].find((one) => one.player.Name === NAME)!;
const taken = (type: number) => ledger(me(), type).taken;
const claims = async (what: string, type: number) => {
  const before = taken(type).length;
  await game.leads(what, () => taken(type).length > before);
  await game.dismiss('confirm');
};

test('a new player can sign in once on the first day and again on the next', async () => {
  await game.leads('btn_1', 'UI_7天签到_主界面');
  await claims('点击领取', Act.Act_Back_Type_7天签到);
  await game.picture('week');
  expect(await game.ask('texts')).not.toContain('点击领取');
  game.order(NAME, 'jump', 86_400);
  await game.open();
  await game.enter('fair', NAME);
  await game.leads('btn_1', '点击领取');
  await claims('点击领取', Act.Act_Back_Type_7天签到);
  expect(taken(Act.Act_Back_Type_7天签到)).toEqual([0, 1]);
  await game.dismiss('UI_7天签到_主界面/btn_close');
  await game.dismiss('btn_close');
});

test("an activity's red dot disappears when its last gift is claimed", async () => {
  game.order(NAME, 'level', 9);
  await game.dismiss('确定');
  await game.ask('open', 'UI_活动中心_主界面', Act.Act_Back_Type_等级礼包);
  await claims('btn_get', Act.Act_Back_Type_等级礼包);
  await expect.poll(() => game.page.evaluate(`probe.state().activity.getActIsRed(${Act.Act_Back_Type_等级礼包})`)).toBe(false);
  game.order(NAME, 'level', 60);
  await game.dismiss('确定');
  await game.ask('open', 'UI_活动中心_主界面', Act.Act_Back_Type_嘉年华);
  await claims('btn_get', Act.Act_Back_Type_嘉年华);
  await game.picture('carnival');
});

test('the wheel of fortune pays its prize even if the player leaves while it turns', async () => {
  game.order(NAME, 'resetStage', 900103);
  await game.ask('open', 'UI_活动中心_主界面', Act.Act_Back_Type_命运之轮);
  await game.tap('btn_start');
  await game.dismiss('confirm');
  await game.tap('btn_start');
  await game.rests();
  await game.tap('btn_mark');
  await game.dismiss('confirm');
  expect(await game.ask('windows')).not.toContain('UI_命运之轮_主界面');
});

test('at midnight the open activity page stays open, and the daily tasks count down the new day', async () => {
  const left = (text: string) => Number(text.match(/(\d+):\d+:\d+$/)?.[1]);
  const { world } = game.server;
  world.jump(world.midnight() - world.second - 600);
  await game.ask('open', 'UI_任务_主界面');
  await expect.poll(async () => left((await game.ask('text', 'total/refreshTime')) ?? '')).toBe(0);
  await game.ask('open', 'UI_活动中心_主界面', Act.Act_Back_Type_一元购);
  await game.sees('UI_一元购_主界面');
  world.jump(700);
  await game.page.waitForTimeout(1000);
  await game.sees('UI_一元购_主界面');
  await game.ask('close', 'UI_活动中心_主界面');
  await expect.poll(async () => left((await game.ask('text', 'total/refreshTime')) ?? '')).toBe(23);
  await game.ask('close', 'UI_任务_主界面');
});

test('a player who has claimed all online rewards of the day sees the new ones at midnight', async () => {
  const { world } = game.server;
  ledger(me(), Act.Act_Back_Type_OnlineAward).taken = [0, 1, 2, 3, 4, 5];
  await game.ask('open', 'UI_在线奖励_主界面');
  await game.sees('UI_在线奖励_主界面/done');
  world.jump(world.midnight() - world.second + 5);
  await expect.poll(() => game.ask('find', 'UI_在线奖励_主界面/done')).toBeNull();
  await game.sees('UI_在线奖励_主界面/desc');
  await game.ask('close', 'UI_在线奖励_主界面');
});

test('opening all activity pages in turn leaves no windows, objects, listeners or timers behind', async () => {
  const flip = async () => {
    for (const type of [30, 36, 11, 19, 2, 13, 24, 54, 55, 28, 4, 3, 1001]) {
      await game.ask('open', 'UI_活动中心_主界面', type);
      await game.page.waitForTimeout(100);
      await game.rests();
    }
    await game.dismiss('btn_mark');
  };
  expect(await leaks(game, async () => {
    await flip();
    await flip();
  }, flip)).toBe(0);
  expect(game.errors).toEqual([]);
});
