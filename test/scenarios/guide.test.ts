import { afterAll, beforeAll, expect, test } from 'vitest';
import { Game } from '../play.ts';

let game: Game;
beforeAll(async () => void (game = await Game.start({ guide: true, phone: true })));
afterAll(() => game.close());

const GUIDES = [1001001, 1001002, 1001004, 1001005, 1001006, 1001007];
const me = () => [...game.server.world.online.values()][0]!;

test('who only follows the hands has a companion, has won his first boss, has raised a level, and then is free', async () => {
  await game.open();
  await game.enter('newcomer', '小满', ['btn_tofight', 'BattleScene']);
  expect(me()).toMatchObject({ player: { Name: '小满' }, state: { pets: [] } });
  await game.hurry(10);
  const { width, height } = game.page.viewportSize()!, half = { x: width / 2, y: height / 3 };
  // Between two steps the guide hides while the player reads something else.
  while ((me().state.lists[361]?.length ?? 0) < GUIDES.length || (await game.ask('find', 'UI_通用_引导遮罩'))) {
    // Battles set a speed of their own.
    await game.ask('hurry', 10);
    // Of three creatures the last one; else what the hand points at, or a new level; else on with the words.
    const at = (await game.ask('find', 'btn_s3')) ?? (await game.ask('find', 'targetGraph')) ?? (await game.ask('find', 'UI_通用_升级奖励/confirm')) ?? half;
    await game.press(at);
    await game.page.waitForTimeout(100);
  }
  const { pets, lists } = me().state;
  // A tap on the words may still come when the creatures are there already, and choose another one.
  expect([101001, 101005, 101010]).toContain(pets[0]!.ConfigId);
  expect(pets.map(({ Level }) => Level > 5)).toEqual([true]);
  expect(lists[361]).toEqual(GUIDES);
  if (await game.ask('find', 'UI_通用_升级奖励')) await game.dismiss('UI_通用_升级奖励/confirm');
  // Trainers come up to the team again.
  for (const fights of ['!', '']) await game.page.waitForFunction(`${fights}probe.state().battleData.isBattleFighting`, undefined, { timeout: 40_000 });
  await game.leads('btn_menu', 'UI_好友_左菜单栏弹框');
  expect(game.errors).toEqual([]);
});
