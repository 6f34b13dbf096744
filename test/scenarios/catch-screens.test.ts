import { afterAll, beforeAll, expect, test } from 'vitest';
import { noteCatch } from '../../server/modules/catch-maps.ts';
import { amount } from '../../server/bag.ts';
import { GetNormalPetGroupTable } from '@/config/index.ts';
import { Game } from '../play.ts';

const NAME = '阿草', FIRST_LAND = 9001, CRYSTAL = 2;
let game: Game;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('catcher', NAME, ['btn_tocatch', 'CatchScene']);
});
afterAll(() => game.close());

const me = () => [...game.server.world.online.values()].find((one) => one.player.Name === NAME)!;

/** Throws at the nearest creature, as often as balls are ready, until one is caught. */
async function catchOne(): Promise<void> {
  const nearest = `(() => {
    const room = probe.state().roomData, seen = [...room.petMap.values()].filter((pet) => pet.isInit).map((pet) => pet.uiPos);
    return room.curHp ? seen.filter(({ x, y }) => x > 130 && x < 510 && y > 170 && y < 690).sort((a, b) => b.y - a.y)[0] : null;
  })()`;
  const isCaught = async () => (await game.ask('windows')).includes('UI_捕捉_结算_捕捉成功');
  await expect.poll(async () => {
    const at = await game.page.evaluate(nearest) as { x: number; y: number } | null;
    if (at && !(await isCaught())) await game.page.mouse.click(at.x, at.y - 6);
    return isCaught();
  }, { timeout: 90_000, interval: 800 }).toBe(true);
}

test('a new player needs three taps and some throws for a first pet, and finds it in the collection', async () => {
  const pets = me().state.pets.length;
  await game.tap('com_locationInfo/btn_tocatch');
  await game.isIn('CatchRoomScene');
  await game.tap('去捉吧');
  await catchOne();
  await game.picture('caught');
  expect(me().state.pets.length).toBeGreaterThan(pets);
  await game.tap('太好了');
  await game.tap('btn_leave');
  await game.isIn('CatchScene');
  expect(await game.page.evaluate('probe.state().allMapPetCatchStatusList.filter((pet) => pet.BallId > 0).length')).toBeGreaterThan(0);
  await game.picture('map');
}, 180_000);

test('whoever has caught all pets of a land gets its reward, once', async () => {
  const held = amount(me(), CRYSTAL);
  for (const { Monsterid } of GetNormalPetGroupTable().Get_group(1)!) noteCatch(me(), FIRST_LAND, Monsterid, 201001);
  await game.sees('领取');
  await game.page.evaluate(`probe.state().allMapPetCatchStatusList.forEach((s) => (s.BallId ||= 201001))`);
  await game.tap('按精灵');
  await game.tap('按地点');
  await game.tap('btn_reward');
  await expect.poll(() => amount(me(), CRYSTAL)).toBe(held + 100);
  const confirm = 'UI_通用_滚动获得物品/confirm';
  await game.sees(confirm);
  await expect.poll(async () => {
    if (!(await game.ask('find', confirm))) return true;
    await game.tap(confirm);
    return false;
  }).toBe(true);
  expect(game.errors).toEqual([]);
}, 60_000);
