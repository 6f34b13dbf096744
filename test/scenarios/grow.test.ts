import { afterAll, beforeAll, expect, test } from 'vitest';
import { PetPropertyIndex, StatDisplayOrder } from '../../src/config/enums.ts';
import { getIPetFightPower } from '../../src/config/queries/pets/pets.ts';
import { Game } from '../play.ts';

const NAME = '小满';
const [CANDY, STONE, MINT, STAR, FRUIT] = [204007, 204002, 204004, 204003, 205010];
let game: Game;

beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('grow', NAME);
  await game.goTo('btn_tobag', 'BagScene');
  game.order(NAME, 'passStage', 900507);
  game.order(NAME, 'level', 60);
  await game.dismiss('UI_通用_升级奖励/confirm');
  for (const item of [CANDY, STONE, MINT, STAR, FRUIT]) game.order(NAME, 'give', item, 5000);
  await game.leads('上阵', 'UI_背包_精灵');
});
afterAll(() => game.close());

const pet = () => [...game.server.world.online.values()][0]!.state.pets[0]!;
const row = (index: number) => StatDisplayOrder.map((stat) => pet().Propertys.find((r) => r.Index === index)![stat]);
const shown = (text: string) => game.page.waitForFunction((wanted) => (globalThis as unknown as { probe: { texts(): string[] } }).probe.texts().includes(wanted), text);

test("levels and stars raise a pet's combat power by the amount shown", async () => {
  const before = getIPetFightPower(pet());
  await game.tap('btn_levelup');
  await expect.poll(() => pet().Level).toBe(6);
  await shown(`+${getIPetFightPower(pet()) - before}`);
  await game.tap('btn_fulllevel');
  await game.tap('btn_starUp');
  await game.tap('UI_背包_精灵升星/btn_starUp');
  await game.sees('btn_fulllevel');
  expect([pet().Level, pet().Star]).toEqual([15, 2]);
  await shown(`力${getIPetFightPower(pet())}`);
});

test('holding the button adds effort points until it is released, and a short press adds one', async () => {
  await game.tap('STRIVE');
  const { x, y } = await game.sees('205010/btn_add');
  await game.page.mouse.move(x, y);
  await game.page.mouse.down();
  await game.page.waitForFunction("probe.value('205010/bar') >= 8");
  await game.page.mouse.up();
  await expect.poll(() => row(PetPropertyIndex.seer)[0]).toBeGreaterThanOrEqual(8);
  const [held] = row(PetPropertyIndex.seer);
  await game.tap('205010/btn_add');
  await game.sees(`${held! + 1}/50`);
  await expect.poll(() => row(PetPropertyIndex.seer)).toEqual([held! + 1, 0, 0, 0, 0, 0]);
});

test("locked individual values stay when the others are rerolled; a new nature needs the player's consent", async () => {
  await game.tap('btn_geti');
  const before = row(PetPropertyIndex.individual);
  for (const lock of ['btn_hp02', 'btn_lockatk', 'btn_lockdef']) await game.tap(lock);
  await expect.poll(() => pet().IndividualLock.length).toBe(3);
  await game.tap('com_gtz/btn_polished');
  await expect.poll(() => row(PetPropertyIndex.individual)).not.toEqual(before);
  expect(row(PetPropertyIndex.individual).slice(0, 3)).toEqual(before.slice(0, 3));

  await game.tap('btn_character');
  const nature = pet().Character;
  for (const [choice, changes] of [['btn_cancel', false], ['btn_replace', true]] as const) {
    await game.leads('btn_repolished', choice);
    await game.tap(choice);
    await game.sees('com_character/btn_help');
    expect(pet().Character !== nature).toBe(changes);
  }
});
