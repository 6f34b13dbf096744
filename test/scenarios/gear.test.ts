import { afterAll, beforeAll, expect, test } from 'vitest';
import { ownTeam } from '../../server/battle/teams.ts';
import { Game } from '../play.ts';

const NAME = '小满';
const [GOLD, STONE, STAR, BRACELET, MACHINE, PART, BOOSTER, DRAGON, MEGA_PART] = [1, 204011, 204012, 401001, 302011, 306002, 204005, 101007, 303019];
let game: Game;

beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('gear', NAME);
  // Opens the bag before the player's level rises, because the window of a new level would cover the menu bar.
  await game.goTo('btn_tobag', 'BagScene');
  game.order(NAME, 'passStage', 900507);
  game.order(NAME, 'level', 60);
  for (const [item, count] of [[GOLD, 1e7], [STONE, 20000], [STAR, 1000], [BRACELET, 4], [MACHINE, 1], [PART, 50], [BOOSTER, 1], [DRAGON, 1], [MEGA_PART, 100]] as const) game.order(NAME, 'give', item, count);
  await game.leads('上阵', 'UI_背包_精灵');
});
afterAll(() => game.close());

const me = () => [...game.server.world.online.values()][0]!;
const pet = () => me().state.pets[0]!;
const worn = () => me().state.items.find(({ Guid }) => Guid === pet().EquipGuid);
const leads = (button: string, to: string | (() => boolean)) => game.leads(button, to);
const close = (window: string, to: string) => leads(`${window}/frame/closeButton`, to);

test("a pet's equipment can be put on, forged, given a star and raised in quality", async () => {
  await leads('btn_equip', 'UI_背包_装备选择/btn_confirm');
  await leads('UI_背包_装备选择/btn_confirm', 'btn_equip/text_level');
  expect(worn()?.Id).toBe(BRACELET);
  await leads('btn_equip', 'btn_forgeFull');
  await leads('btn_forgeFull', 'btn_starUp');
  await leads('tab_quality', '提升品质');
  await leads('list_cost', 'UI_背包_装备升品选择/btn_confirm');
  await leads('item', 'chosen');
  await game.picture('materials');
  await game.tap('UI_背包_装备升品选择/btn_confirm');
  await leads('btn_quality', () => worn()?.Quality === 2);
  await game.picture('quality');
  await leads('tab_forge', 'btn_starUp');
  await leads('btn_starUp', 'btn_forgeFull');
  expect(worn()?.Star).toBe(1);
  await close('UI_背包_装备锻造_新', 'btn_equip');
});

test('a skill learned from a machine can be equipped and is available in the next fight', async () => {
  await leads('panel', 'UI_背包_技能');
  await leads('btn_learn_skill', 'UI_学习机技能');
  await leads('btn_toggle', '消耗飞身扑击机x1');
  await leads('btn_study', () => pet().PetSkill.length === 3);
  await close('UI_学习机技能', 'UI_背包_技能');
  const learned = pet().PetSkill[2]!.SkillId, inFight = () => ownTeam(me()).PetList[0]!.Skills.map(({ SkillId }) => SkillId);
  expect(inFight()).not.toContain(learned);
  await game.picture('skills');
  await leads('btn_arm', () => inFight().includes(learned));
  await leads('btn_up', 'btn_add');
  await leads('btn_add', '提升剂');
  const uses = () => pet().PetSkill.reduce((all, { PP }) => all + PP, 0), before = uses();
  await leads('UI_背包_物体列表弹窗/btn_confirm', () => uses() > before);
  await close('UI_背包_精灵技能提升', 'UI_背包_技能');
  await close('UI_背包_技能', 'UI_背包_精灵');
});

test('a missing mega stone can be crafted while choosing one, and the pet then wears it', async () => {
  const dragon = me().state.pets.find(({ ConfigId }) => ConfigId === DRAGON)!;
  await game.ask('queue', 'UI_背包_技能', '背包_精灵培养', dragon.Guid);
  await leads('btn_mega_page', 'btn_wear');
  await leads('btn_wear', 'btn_merge_mega');
  await leads('btn_merge_mega', 'UI_背包_MEGA石合成');
  await leads('合成', 'UI_背包_物体列表弹窗/btn_confirm');
  await leads('UI_背包_物体列表弹窗/btn_confirm', 'UI_背包_精灵进化特效');
  expect(dragon.EquipStoneConfigId).toBeGreaterThan(0);
  await leads('text_go', 'btn_unarm');
  await close('UI_背包_技能', 'UI_背包_精灵');
});

test("equipment that isn't needed can be taken apart for rewards", async () => {
  const { length } = me().state.items;
  await close('UI_背包_精灵', 'tab_4');
  await leads('tab_4', 'btn_equip_decompose');
  await leads('btn_equip_decompose', 'btn_equip_decompose_cancel');
  await game.tap('text_level');
  await leads('btn_equip_decompose', 'UI_背包_装备分解');
  await game.picture('decompose');
  await leads('UI_背包_装备分解/btn_confirm', 'UI_通用_滚动获得物品');
  expect(me().state.items.length).toBe(length - 1);
});
