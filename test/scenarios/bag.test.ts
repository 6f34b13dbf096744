/*
 * Tests the bag with a player whom the server has given pets and items beforehand. Taps go through
 * the page, while the expected numbers come from the server's state of the player. Both tests
 * compare with counts taken at their start, so they don't rely on how much the preparation gave.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Game } from '../play.ts';

const PLAYER_NAME = '小满';
const [CRYSTAL_ID, CANDY_ID, FRAGMENT_CHOICE_ID, FRAGMENT_ID] = [2, 204007, 602003, 301005];
let game: Game;

beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('bag', PLAYER_NAME);
  game.runCommand(PLAYER_NAME, 'hoard', 40, 0);
  game.runCommand(PLAYER_NAME, 'give', CRYSTAL_ID, 5000);
  game.runCommand(PLAYER_NAME, 'give', FRAGMENT_CHOICE_ID, 5);
  await game.goTo('btn_tobag', 'BagScene');
});
afterAll(() => game.close());

const player = () => [...game.server.world.online.values()][0]!.state;
/**
 * An item without an entry counts as 0, so a used-up item reads the same whether its entry is gone
 * or has a count of 0.
 */
const countItem = (id: number) => player().items.find((item) => item.Id === id)?.Count ?? 0;
/** Waits until the next frame is drawn: then new windows are in their places, and closed ones cover nothing. */
const frame = () => game.page.evaluate('new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)))');
const takeRewards = () => game.dismiss('UI_通用_滚动获得物品/confirm');
async function openItem(item: number): Promise<void> {
  await game.page.evaluate(`probe.ui.open物品详情(${item})`);
  // The button may exist before the window is in its final place, so a frame is awaited as well;
  // an earlier tap could miss.
  await game.waitFor('btn_max');
  await frame();
}

test('the pet bag can be extended, and two pets can be released after a preview of the rewards', async () => {
  const { length } = player().pets;
  await game.waitFor(`${length}/200`);
  await game.tap('com_petSpace/btn_add');
  await game.dismiss('UI_弹框/btn_yes');
  await game.waitFor(`${length}/400`);
  await game.tap('btn_release');
  const { x, y } = await game.waitFor('list_pets/list_pets');
  // Selects two pets in columns 124 pixels apart. Both clicks are measured from the point that
  // `waitFor` returned for the list.
  for (const column of [0, 124]) await game.page.mouse.click(x + column, y - 237);
  // Rewards of fights that arrive in the meantime must not change the selection.
  game.runCommand(PLAYER_NAME, 'give', CANDY_ID, 5);
  await frame();
  // The label contains the number of selected pets, so finding it also proves that both clicks
  // counted and the gift changed nothing.
  await game.tap('放生 2 只');
  await game.waitFor('UI_背包_预览放生精灵');
  await game.tap('UI_背包_预览放生精灵/btn_confirm');
  await takeRewards();
  await game.waitFor(`${length - 2}/400`);
});

test('a gift of choice gives the chosen fragments, and enough fragments make a pet', async () => {
  const before = countItem(FRAGMENT_ID), { length } = player().pets;
  await openItem(FRAGMENT_CHOICE_ID);
  await game.tap('list_rewards');
  await game.tap('btn_max');
  await game.tap('btn_comfirm');
  await takeRewards();
  // All five gifts are used at once and yield 50 fragments together, which is 10 for each.
  expect([countItem(FRAGMENT_ID), countItem(FRAGMENT_CHOICE_ID)]).toEqual([before + 50, 0]);
  await game.tap('tab_5');
  await openItem(FRAGMENT_ID);
  await game.tap('btn_max');
  await game.tap('btn_comfirm');
  await takeRewards();
  // A pet costs 50 fragments, and a remainder makes none: with 40 at the start, 90 fragments make
  // one pet.
  expect(player().pets.length).toBe(length + Math.floor((before + 50) / 50));
});
