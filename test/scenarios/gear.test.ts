/*
 * Takes a pet through the bag's windows: equipment, skills, a mega stone and finally the
 * dismantling of spare gear. Taps go through the page, while most results are read from the
 * character on the server. The tests form a chain: each one starts from the window that the
 * previous one has left open, so they can't be reordered or run alone.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { createOwnTeam } from '../../server/battle/teams.ts';
import { Game } from '../play.ts';

const PLAYER_NAME = '小满';
const [GOLD_ID, STONE_ID, STAR_ID, BRACELET_ID, MACHINE_ID, PART_ID, BOOSTER_ID, DRAGON_ID, MEGA_PART_ID] = [1, 204011, 204012, 401001, 302011, 306002, 204005, 101007, 303019];
let game: Game;

beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('gear', PLAYER_NAME);
  // Opens the bag before the player's level rises, because the window of a new level would cover the menu bar.
  await game.goTo('btn_tobag', 'BagScene');
  game.runCommand(PLAYER_NAME, 'passStage', 900507);
  game.runCommand(PLAYER_NAME, 'level', 60);
  // Four bracelets are given because one is worn, while the others serve as material for the
  // higher quality and for taking apart. The const assertion keeps each pair a tuple, so item and
  // count are both typed as numbers.
  for (const [item, count] of [[GOLD_ID, 1e7], [STONE_ID, 20000], [STAR_ID, 1000], [BRACELET_ID, 4], [MACHINE_ID, 1], [PART_ID, 50], [BOOSTER_ID, 1], [DRAGON_ID, 1], [MEGA_PART_ID, 100]] as const) game.runCommand(PLAYER_NAME, 'give', item, count);
  await game.tapUntil('上阵', 'UI_背包_精灵');
});
afterAll(() => game.close());

const getCharacter = () => [...game.server.world.online.values()][0]!;
/**
 * The pet at index 0 is the one the character already had. The dragon given in beforeAll is looked
 * up by its ConfigId instead.
 */
const pet = () => getCharacter().state.pets[0]!;
/**
 * A pet stores only the Guid of its equipment, so the item is searched among the character's
 * items. With nothing equipped the result is undefined, hence the optional chaining in the checks.
 */
const getEquippedItem = () => getCharacter().state.items.find(({ Guid }) => Guid === pet().EquipGuid);
/**
 * A string names something that must appear on the page; a function is a condition, used here for
 * changes in the server's state.
 */
const tapUntil = (button: string, to: string | (() => boolean)) => game.tapUntil(button, to);
/**
 * The second argument is what becomes reachable once the window is gone, which proves that it has
 * closed.
 */
const close = (window: string, to: string) => tapUntil(`${window}/frame/closeButton`, to);

test("a pet's equipment can be put on, forged, given a star and raised in quality", async () => {
  await tapUntil('btn_equip', 'UI_背包_装备选择/btn_confirm');
  await tapUntil('UI_背包_装备选择/btn_confirm', 'btn_equip/text_level');
  expect(getEquippedItem()?.Id).toBe(BRACELET_ID);
  await tapUntil('btn_equip', 'btn_forgeFull');
  // The star button shows up when forging has reached its limit. After the star is added, the
  // forge button comes back, and that ends the later tap on btn_starUp.
  await tapUntil('btn_forgeFull', 'btn_starUp');
  await tapUntil('tab_quality', '提升品质');
  await tapUntil('list_cost', 'UI_背包_装备升品选择/btn_confirm');
  await tapUntil('item', 'chosen');
  await game.picture('materials');
  await game.tap('UI_背包_装备升品选择/btn_confirm');
  await tapUntil('btn_quality', () => getEquippedItem()?.Quality === 2);
  await game.picture('quality');
  await tapUntil('tab_forge', 'btn_starUp');
  await tapUntil('btn_starUp', 'btn_forgeFull');
  expect(getEquippedItem()?.Star).toBe(1);
  await close('UI_背包_装备锻造_新', 'btn_equip');
});

test('a skill learned from a machine can be equipped and is available in the next fight', async () => {
  await tapUntil('panel', 'UI_背包_技能');
  await tapUntil('btn_learn_skill', 'UI_学习机技能');
  await tapUntil('btn_toggle', '消耗飞身扑击机x1');
  // Three skills mean that one has been added to the two known before, so the new one is at index
  // 2.
  await tapUntil('btn_study', () => pet().PetSkill.length === 3);
  await close('UI_学习机技能', 'UI_背包_技能');
  // Builds the team with the server's own battle code. Learning alone must not change that team;
  // only btn_arm may bring the skill in.
  const learned = pet().PetSkill[2]!.SkillId, inFight = () => createOwnTeam(getCharacter()).PetList[0]!.Skills.map(({ SkillId }) => SkillId);
  expect(inFight()).not.toContain(learned);
  await game.picture('skills');
  await tapUntil('btn_arm', () => inFight().includes(learned));
  await tapUntil('btn_up', 'btn_add');
  await tapUntil('btn_add', '提升剂');
  // Sums PP over all skills, so it doesn't matter which one is boosted. With 10, 5 and 5, for
  // example, the sum of 20 must grow.
  const uses = () => pet().PetSkill.reduce((all, { PP }) => all + PP, 0), before = uses();
  await tapUntil('UI_背包_物体列表弹窗/btn_confirm', () => uses() > before);
  await close('UI_背包_精灵技能提升', 'UI_背包_技能');
  await close('UI_背包_技能', 'UI_背包_精灵');
});

test('a missing mega stone can be crafted while choosing one, and the pet then wears it', async () => {
  const dragon = getCharacter().state.pets.find(({ ConfigId }) => ConfigId === DRAGON_ID)!;
  // Opens the training window for the dragon by its Guid, because the window used so far belongs
  // to the first pet.
  await game.probe('queue', 'UI_背包_技能', '背包_精灵培养', dragon.Guid);
  await tapUntil('btn_mega_page', 'btn_wear');
  await tapUntil('btn_wear', 'btn_merge_mega');
  await tapUntil('btn_merge_mega', 'UI_背包_MEGA石合成');
  await tapUntil('合成', 'UI_背包_物体列表弹窗/btn_confirm');
  await tapUntil('UI_背包_物体列表弹窗/btn_confirm', 'UI_背包_精灵进化特效');
  expect(dragon.EquipStoneConfigId).toBeGreaterThan(0);
  await tapUntil('text_go', 'btn_unarm');
  await close('UI_背包_技能', 'UI_背包_精灵');
});

test("equipment that isn't needed can be taken apart for rewards", async () => {
  // Counted before anything is taken apart, because the last check expects exactly one item fewer.
  const { length } = getCharacter().state.items;
  await close('UI_背包_精灵', 'tab_4');
  await tapUntil('tab_4', 'btn_equip_decompose');
  // The same button has two roles: the first tap starts the selection, recognizable by the cancel
  // button, and the next one, after an item is picked, opens the confirmation.
  await tapUntil('btn_equip_decompose', 'btn_equip_decompose_cancel');
  await game.tap('text_level');
  await tapUntil('btn_equip_decompose', 'UI_背包_装备分解');
  await game.picture('decompose');
  await tapUntil('UI_背包_装备分解/btn_confirm', 'UI_通用_滚动获得物品');
  expect(getCharacter().state.items.length).toBe(length - 1);
});
