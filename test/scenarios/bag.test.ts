import { afterAll, beforeAll, test } from 'vitest';
import { Game } from '../play.ts';

const NAME = '小满';
const [CRYSTAL, CANDY] = [2, 204007];
let game: Game;

beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('bag', NAME);
  game.order(NAME, 'hoard', 40, 0);
  game.order(NAME, 'give', CRYSTAL, 5000);
  await game.goTo('btn_tobag', 'BagScene');
});
afterAll(() => game.close());

const player = () => [...game.server.world.online.values()][0]!.state;
/** What has just opened lies in its place, and what has closed covers nothing, from the next frame on. */
const frame = () => game.page.evaluate('new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)))');
async function finish(button: string): Promise<void> {
  const open = await game.ask('windows');
  await game.tap(button);
  await game.page.waitForFunction(`probe.windows().length < ${open.length}`);
  await frame();
}
test('the bag gets more room, and two pets are released after a look at what they bring', async () => {
  const { length } = player().pets;
  await game.sees(`${length}/200`);
  await game.tap('com_petSpace/btn_add');
  await finish('btn_yes');
  await game.sees(`${length}/220`);
  await game.tap('btn_release');
  const { x, y } = await game.sees('list_pets/list_pets');
  for (const column of [0, 124]) await game.page.mouse.click(x + column, y - 237);
  // What fights bring meanwhile leaves the choice alone.
  game.order(NAME, 'give', CANDY, 5);
  await frame();
  await game.tap('放生 2 只');
  await game.sees('UI_背包_预览放生精灵');
  await game.tap('UI_背包_预览放生精灵/btn_confirm');
  await finish('confirm');
  await game.sees(`${length - 2}/220`);
});
