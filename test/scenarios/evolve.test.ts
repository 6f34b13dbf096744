/*
 * Takes one pet through awakening, fusion, two evolutions and a mega stone, comparing what the
 * page shows with the pet in the server's state. The setup hands out the materials for all tests
 * at once, and each test uses up its share, so they depend on their order. The bag stays open on
 * the same pet throughout.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { updatePet } from '../../server/character/pets.ts';
import { PetPropertyIndex } from '../../src/config/enums.ts';
import { getIPetFightPower } from '../../src/config/queries/pets/pets.ts';
import { Game } from '../play.ts';

const PLAYER_NAME = '小满';
const [GOLD_ID, EVOLUTION_STONE_ID, AWAKE_STONE_ID, MEGA_PIECE_ID, MEGA_STONE_ID] = [1, 204009, 206001, 303019, 201102];
const [MIDDLE_FORM_ID, FINAL_FORM_ID, CATERPILLAR_ID] = [101006, 101007, 101014];
let game: Game;

beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('evolve', PLAYER_NAME);
  game.runCommand(PLAYER_NAME, 'passStage', 900507);
  // The caterpillar is consumed by the awakening and the two middle forms by the fusion, which
  // leaves the first pet alone for the evolutions.
  for (const [item, count] of [[GOLD_ID, 1e6], [EVOLUTION_STONE_ID, 100], [AWAKE_STONE_ID, 100], [MEGA_PIECE_ID, 100], [CATERPILLAR_ID, 1], [MIDDLE_FORM_ID, 2]]) game.runCommand(PLAYER_NAME, 'give', item!, count!);
  pet().Level = 60;
  updatePet(getCharacter(), pet());
  await game.goTo('btn_tobag', 'BagScene');
  await game.tap('上阵');
  await game.waitFor('UI_背包_精灵');
});
afterAll(() => game.close());

const getCharacter = () => [...game.server.world.online.values()][0]!;
/**
 * The pet is looked up at each call, so checks see its current values. This relies on it staying
 * first in the list while others are consumed.
 */
const pet = () => getCharacter().state.pets[0]!;

test('a pet awakens by consuming the pet that the player selects for it', async () => {
  await game.tapUntil('btn_awake', 'com_jx/awake');
  await game.tapUntil('com_jx/list_cost', 'UI_背包_觉醒精灵选择');
  // Pets can be selected only after the server has sent which ones are free.
  await game.waitForIdle();
  await game.tap('label_lv');
  await game.dismiss('UI_背包_觉醒精灵选择/btn_ok');
  // The count shows that the selection has arrived in the awakening panel. Tapping earlier would
  // find the cost still unpaid.
  await game.waitFor('1/1');
  await game.tap('com_jx/awake');
  await game.waitFor('UI_背包_觉醒成功');
  // The expected power is computed from the server's pet, so the page must have received the new
  // values and not only played the animation.
  await game.waitFor(`力${getIPetFightPower(pet())}`);
  expect([pet().AwakeLevel, getCharacter().state.pets.some(({ ConfigId }) => ConfigId === CATERPILLAR_ID)]).toEqual([1, false]);
  await game.dismiss('UI_背包_觉醒成功/btn_ok');
});

test('fusing two pets into another one raises its growth by the amount shown', async () => {
  // `growth` reads the state at each call, while `before` keeps the value from the start. If it
  // rises from 50 to 53, the page has to show +3.
  const growth = () => pet().Propertys.find(({ Index }) => Index === PetPropertyIndex.growth)!.Hp, before = growth();
  await game.tapUntil('btn_polishedself', 'com_zz/btn_ok');
  await game.tapUntil('com_zz/btn_ok', 'UI_背包_资质融合');
  await game.tap('btn_oneClick');
  await game.waitFor('UI_弹框');
  await game.dismiss('UI_弹框/btn_yes');
  await game.tap('btn_starMix');
  await game.tap('skip');
  await game.waitFor(`+${growth() - before}`);
  expect(getCharacter().state.pets.length).toBe(1);
  await game.dismiss('UI_背包_精灵融合特效/tip');
  await game.dismiss('UI_背包_资质融合/frame/closeButton');
});

test('a pet evolves twice, and then wears the mega stone that was crafted for its last form', async () => {
  await game.tapUntil('btn_evolution', 'UI_背包_精灵进化');
  await game.page.evaluate('probe.setBattleSpeed(8)');
  // The first round must end in the middle form and the second in the final one, so a skipped or
  // repeated evolution fails at the check inside the loop.
  for (const form of [MIDDLE_FORM_ID, FINAL_FORM_ID]) {
    await game.tapUntil('btn_next', 'UI_背包_精灵进化/btn_evolution');
    await game.tapUntil('UI_背包_精灵进化/btn_evolution', 'UI_背包_精灵进化特效');
    await game.waitFor('text_go');
    expect(pet().ConfigId).toBe(form);
    await game.dismiss('UI_背包_精灵进化特效/text_go');
  }
  await game.tapUntil('btn_armMega', 'UI_背包_物体列表弹窗');
  await game.tapUntil('btn_merge_mega', 'UI_背包_MEGA石合成');
  // The crafted stone has to be chosen from the list, which opens again after the merge, before it
  // can be confirmed and worn.
  await game.tapUntil('btn_merge', 'UI_背包_物体列表弹窗');
  await game.tap('焰冠龙石');
  await game.dismiss('UI_背包_物体列表弹窗/btn_confirm');
  await game.waitFor('btn_unEquip');
  expect(pet().EquipStoneConfigId).toBe(MEGA_STONE_ID);
  await game.waitFor(`力${getIPetFightPower(pet())}`);
});
