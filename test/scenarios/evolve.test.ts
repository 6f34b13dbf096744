import { afterAll, beforeAll, expect, test } from 'vitest';
import { petChanged } from '../../server/character/pets.ts';
import { PetPropertyIndex } from '../../src/config/enums.ts';
import { getIPetFightPower } from '../../src/config/queries/pets/pets.ts';
import { Game } from '../play.ts';

const NAME = '小满';
const [GOLD, EVOLUTION_STONE, AWAKE_STONE, MEGA_PIECE, MEGA_STONE] = [1, 204009, 206001, 303019, 201102];
const [MIDDLE, GROWN, CATERPILLAR] = [101006, 101007, 101014];
let game: Game;

beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('evolve', NAME);
  game.order(NAME, 'passStage', 900507);
  for (const [item, count] of [[GOLD, 1e6], [EVOLUTION_STONE, 100], [AWAKE_STONE, 100], [MEGA_PIECE, 100], [CATERPILLAR, 1], [MIDDLE, 2]]) game.order(NAME, 'give', item!, count!);
  pet().Level = 60;
  petChanged(me(), pet());
  await game.goTo('btn_tobag', 'BagScene');
  await game.tap('上阵');
  await game.sees('UI_背包_精灵');
});
afterAll(() => game.close());

const me = () => [...game.server.world.online.values()][0]!;
const pet = () => me().state.pets[0]!;
const frame = () => game.page.evaluate('new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)))');
/** Taps something once it stands still, because windows find their size and place only in their first frames. */
async function tapAtRest(what: string, dx = 0): Promise<void> {
  for (let before = await game.sees(what); ; ) {
    await frame();
    const { x, y } = await game.sees(what);
    if (x === before.x && y === before.y) return game.page.mouse.click(x + dx, y);
    before = { x, y };
  }
}
/** Taps `tap` until `what` is visible, because windows that are opening or closing may miss a tap. */
async function reach(what: string, tap: string): Promise<void> {
  while (!(await game.ask('find', what))) {
    if (await game.ask('find', tap)) await game.tap(tap);
    await frame();
  }
}
async function leave(window: string, tap: string): Promise<void> {
  while ((await game.ask('windows')).includes(window)) {
    if (await game.ask('find', `${window}/${tap}`)) await game.tap(`${window}/${tap}`);
    await frame();
  }
}

test('a pet awakens by consuming the pet that the player selects for it', async () => {
  await reach('com_jx/awake', 'btn_awake');
  await reach('UI_背包_觉醒精灵选择', 'com_jx/list_cost');
  await tapAtRest('label_lv');
  await leave('UI_背包_觉醒精灵选择', 'btn_ok');
  await game.sees('1/1');
  await game.tap('com_jx/awake');
  await game.sees('UI_背包_觉醒成功');
  await game.sees(`力${getIPetFightPower(pet())}`);
  expect([pet().AwakeLevel, me().state.pets.some(({ ConfigId }) => ConfigId === CATERPILLAR)]).toEqual([1, false]);
  await leave('UI_背包_觉醒成功', 'btn_ok');
});

test('fusing two pets into another one raises its growth by the amount shown', async () => {
  const growth = () => pet().Propertys.find(({ Index }) => Index === PetPropertyIndex.growth)!.Hp, before = growth();
  await reach('com_zz/btn_ok', 'btn_polishedself');
  await reach('UI_背包_资质融合', 'com_zz/btn_ok');
  await game.tap('btn_oneClick');
  await game.sees('UI_弹框');
  await leave('UI_弹框', 'btn_yes');
  await game.tap('btn_starMix');
  await game.tap('skip');
  await game.sees(`+${growth() - before}`);
  expect(me().state.pets.length).toBe(1);
  await leave('UI_背包_精灵融合特效', 'tip');
  await leave('UI_背包_资质融合', 'frame/closeButton');
});

test('a pet evolves twice, and then wears the mega stone that was crafted for its last form', async () => {
  await reach('UI_背包_精灵进化', 'btn_evolution');
  await game.page.evaluate('probe.speed(8)');
  for (const form of [MIDDLE, GROWN]) {
    await reach('UI_背包_精灵进化/btn_evolution', 'btn_next');
    await reach('UI_背包_精灵进化特效', 'UI_背包_精灵进化/btn_evolution');
    await game.sees('text_go');
    expect(pet().ConfigId).toBe(form);
    await leave('UI_背包_精灵进化特效', 'text_go');
  }
  await reach('UI_背包_物体列表弹窗', 'btn_armMega');
  await reach('UI_背包_MEGA石合成', 'btn_merge_mega');
  await reach('UI_背包_物体列表弹窗/list', 'btn_merge');
  await tapAtRest('UI_背包_物体列表弹窗/list', -220);
  await leave('UI_背包_物体列表弹窗', 'btn_confirm');
  await game.sees('btn_unEquip');
  expect(pet().EquipStoneConfigId).toBe(MEGA_STONE);
  await game.sees(`力${getIPetFightPower(pet())}`);
});
