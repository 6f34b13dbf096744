/*
 * Raises one pet in the bag: level and star, effort points, individual values and nature. Each
 * test taps the page and compares the pet on the server with what it was before, and some also
 * compare it with the text on screen. They share this pet and the open window, so their order
 * matters.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { PetPropertyIndex, StatDisplayOrder } from '../../src/config/enums.ts';
import { getIPetFightPower } from '../../src/config/queries/pets/pets.ts';
import { Game } from '../play.ts';

const PLAYER_NAME = '小满';
const [CANDY_ID, STONE_ID, MINT_ID, STAR_ID, FRUIT_ID] = [204007, 204002, 204004, 204003, 205010];
let game: Game;

beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('grow', PLAYER_NAME);
  await game.goTo('btn_tobag', 'BagScene');
  game.runCommand(PLAYER_NAME, 'passStage', 900507);
  game.runCommand(PLAYER_NAME, 'level', 60);
  // The window of the new level would lie over the bag, so it is closed before the pet is opened.
  await game.dismiss('UI_通用_升级奖励/confirm');
  for (const item of [CANDY_ID, STONE_ID, MINT_ID, STAR_ID, FRUIT_ID]) game.runCommand(PLAYER_NAME, 'give', item, 5000);
  await game.tapUntil('上阵', 'UI_背包_精灵');
});
afterAll(() => game.close());

const pet = () => [...game.server.world.online.values()][0]!.state.pets[0]!;
/**
 * Propertys has one row for each kind of value, chosen by index. The result is a new array in
 * display order, so a stored one stays a snapshot when the pet changes later.
 */
const getStats = (index: number) => StatDisplayOrder.map((stat) => pet().Propertys.find((r) => r.Index === index)![stat]);
/**
 * Matches a whole text, not a part of one. The function runs in the browser and can't see
 * variables of the test, so the text is passed as an argument.
 */
const waitForText = (text: string) => game.page.waitForFunction((wanted) => (globalThis as unknown as { probe: { texts(): string[] } }).probe.texts().includes(wanted), text);

test("levels and stars raise a pet's combat power by the amount shown", async () => {
  const before = getIPetFightPower(pet());
  await game.tap('btn_levelup');
  await expect.poll(() => pet().Level).toBe(6);
  // Reached only after level 6 has arrived, because the difference would be 0 before. If the power
  // rises from 100 to 112, the page must show +12.
  await waitForText(`+${getIPetFightPower(pet()) - before}`);
  await game.tap('btn_fulllevel');
  await game.tap('btn_starUp');
  await game.tap('UI_背包_精灵升星/btn_starUp');
  // The button returns once the new star allows further levels, so level and star are compared
  // only after that.
  await game.waitFor('btn_fulllevel');
  expect([pet().Level, pet().Star]).toEqual([15, 2]);
  await waitForText(`力${getIPetFightPower(pet())}`);
});

test('holding the button adds effort points until it is released, and a short press adds one', async () => {
  await game.tap('STRIVE');
  const { x, y } = await game.waitFor('205010/btn_add');
  await game.page.mouse.move(x, y);
  await game.page.mouse.down();
  await game.page.waitForFunction("probe.value('205010/bar') >= 8");
  await game.page.mouse.up();
  // The button goes on adding until the release, so 8 is only a lower bound. The exact number is
  // read next.
  await expect.poll(() => getStats(PetPropertyIndex.seer)[0]).toBeGreaterThanOrEqual(8);
  const [held] = getStats(PetPropertyIndex.seer);
  await game.tap('205010/btn_add');
  // If 9 points were held, one short press must show 10/50, and the other five stats must still be
  // 0.
  await game.waitFor(`${held! + 1}/50`);
  await expect.poll(() => getStats(PetPropertyIndex.seer)).toEqual([held! + 1, 0, 0, 0, 0, 0]);
});

test("locked individual values stay when the others are rerolled; a new nature needs the player's consent", async () => {
  await game.tap('btn_geti');
  const before = getStats(PetPropertyIndex.individual);
  for (const lock of ['btn_hp02', 'btn_lockatk', 'btn_lockdef']) await game.tap(lock);
  await expect.poll(() => pet().IndividualLock.length).toBe(3);
  await game.tap('com_gtz/btn_polished');
  await expect.poll(() => getStats(PetPropertyIndex.individual)).not.toEqual(before);
  // The values as a whole have changed, but the first three, which are locked, have not. The
  // change therefore lies among the unlocked ones.
  expect(getStats(PetPropertyIndex.individual).slice(0, 3)).toEqual(before.slice(0, 3));

  await game.tap('btn_character');
  const nature = pet().Character;
  // Cancelling comes first, because both rounds compare with the nature read at the start: it must
  // survive the first round and differ after the second.
  for (const [choice, changes] of [['btn_cancel', false], ['btn_replace', true]] as const) {
    await game.tapUntil('btn_repolished', choice);
    await game.tap(choice);
    await game.waitFor('com_character/btn_help');
    expect(pet().Character !== nature).toBe(changes);
  }
});
