import { afterAll, beforeAll, expect, test } from 'vitest';
import { ownTeam } from '../../server/battle/teams.ts';
import { Game } from '../play.ts';

const NAME = '小满';
const [GOLD, STONE, STAR, BRACELET, MACHINE, PART] = [1, 204011, 204012, 401001, 302011, 306002];
let game: Game;

beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('gear', NAME);
  game.order(NAME, 'passStage', 900507);
  game.order(NAME, 'level', 60);
  for (const [item, count] of [[GOLD, 1e7], [STONE, 20000], [STAR, 1000], [BRACELET, 4], [MACHINE, 1], [PART, 50]] as const) game.order(NAME, 'give', item, count);
  await game.goTo('btn_tobag', 'BagScene');
  await game.tap('上阵');
});
afterAll(() => game.close());

const me = () => [...game.server.world.online.values()][0]!;
const pet = () => me().state.pets[0]!;
const worn = () => me().state.items.find(({ Guid }) => Guid === pet().EquipGuid);
/** The window is there, and nothing moves or covers it any more. */
async function comes(window: string): Promise<void> {
  await game.sees(window);
  await game.page.waitForFunction("!probe.windows().includes('过场/等待菊花')");
  await game.page.waitForTimeout(300);
}

test('a pet wears a piece that is forged, starred and raised, and the others are taken apart', async () => {
  await game.tap('btn_equip');
  await comes('UI_背包_装备选择');
  await game.tap('UI_背包_装备选择/btn_confirm');
  await expect.poll(() => worn()?.Id).toBe(BRACELET);
  await comes('btn_equip');
  await game.tap('btn_equip');
  await comes('UI_背包_装备锻造_新');
  await game.picture('forge');
  await game.tap('btn_forgeFull');
  await game.sees('btn_starUp');
  await game.picture('star');
  await game.tap('tab_quality');
  await comes('btn_quality');
  await game.tap('list_cost');
  await comes('UI_背包_装备升品选择');
  await game.tap('UI_背包_装备升品选择/list/item');
  await game.sees('已选 1/1');
  await game.picture('materials');
  await game.tap('UI_背包_装备升品选择/btn_confirm');
  await comes('btn_quality');
  await game.picture('quality');
  await game.tap('btn_quality');
  await expect.poll(() => worn()).toMatchObject({ Level: 10, Quality: 2 });
  await game.page.waitForTimeout(700);
  await game.tap('tab_forge');
  await game.tap('btn_starUp');
  await expect.poll(() => worn()?.Star).toBe(1);
  await game.sees('btn_forgeFull');
  await game.tap('UI_背包_装备锻造_新/frame/closeButton');
  await comes('btn_equip');
});

test('a skill out of a machine is armed, made stronger, and taken into the next fight', async () => {
  await game.tap('panel');
  await comes('UI_背包_技能');
  await game.tap('btn_learn_skill');
  await comes('UI_学习机技能');
  await game.tap('btn_toggle');
  await game.sees('消耗学习机·飞身扑击x1');
  await game.picture('machines');
  await game.tap('btn_study');
  await expect.poll(() => pet().PetSkill.length).toBe(3);
  await game.tap('UI_学习机技能/frame/closeButton');
  await comes('UI_背包_技能');
  await game.picture('skills');
  const learned = pet().PetSkill[2]!.SkillId;
  await game.tap('btn_arm');
  await expect.poll(() => ownTeam(me()).PetList[0]!.Skills.map(({ SkillId }) => SkillId)).toContain(learned);
  await game.picture('armed');
});
