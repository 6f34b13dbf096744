import { afterAll, beforeAll, expect, test } from 'vitest';
import { Game } from '../play.ts';

let game: Game;
beforeAll(async () => void (game = await Game.start({ guide: true })));
afterAll(() => game.close());

const me = () => [...game.server.world.online.values()][0]!;

test('who only follows the hands chooses a companion, and goes back to the road with it', async () => {
  await game.open();
  await game.enter('newcomer', '小满', ['btn_tofight', 'BattleScene']);
  expect(me().state.pets).toEqual([]);
  const { width, height } = game.page.viewportSize()!, half = { x: width / 2, y: height / 3 };
  while (!me().state.lists[361]?.includes(1001002) || (await game.ask('scene')) !== 'BattleScene') {
    // Of three creatures the last one; else what the hand points at; else on with the words.
    const at = (await game.ask('find', 'btn_s3')) ?? (await game.ask('find', 'targetGraph')) ?? half;
    await game.page.mouse.click(at.x, at.y);
    await game.page.waitForTimeout(150);
  }
  expect(me().state.pets.map(({ ConfigId }) => ConfigId)).toEqual([101010]);
  expect(game.errors).toEqual([]);
}, 180_000);
