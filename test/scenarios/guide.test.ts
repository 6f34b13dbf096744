import { afterAll, beforeAll, expect, test } from 'vitest';
import { Game } from '../play.ts';

let game: Game;
beforeAll(async () => void (game = await Game.start({ guide: true, phone: true })));
afterAll(() => game.close());

const GUIDE_IDS = [1001001, 1001002, 1001004, 1001005, 1001006, 1001007];
const getCharacter = () => [...game.server.world.online.values()][0]!;

test('a newcomer who only follows the guide gets a pet, levels it up, and can then play freely', async () => {
  await game.open();
  await game.enter('newcomer', '小满', ['btn_tofight', 'BattleScene']);
  expect(getCharacter()).toMatchObject({ player: { Name: '小满' }, state: { pets: [] } });
  await game.speedUp(10);
  const { width, height } = game.page.viewportSize()!, half = { x: width / 2, y: height / 3 };
  // The guide's mask alone doesn't tell whether the guide has ended: it also hides between two steps, while another window is open.
  while ((getCharacter().state.lists[361]?.length ?? 0) < GUIDE_IDS.length || (await game.probe('find', 'UI_通用_引导遮罩'))) {
    // Taps the last of the three creatures to choose from. If there are none, taps what the hand
    // points at, then the window of a new level, and else anywhere to continue the dialogue.
    const at = (await game.probe('find', 'btn_s3')) ?? (await game.probe('find', 'targetGraph')) ?? (await game.probe('find', 'UI_通用_升级奖励/confirm')) ?? half;
    await game.tapAt(at);
    await game.page.waitForTimeout(100);
  }
  const { pets, lists } = getCharacter().state;
  // A tap meant for the dialogue may hit another creature if the choice has just appeared.
  expect([101001, 101005, 101010]).toContain(pets[0]!.ConfigId);
  expect(pets.map(({ Level }) => Level > 5)).toEqual([true]);
  expect(lists[361]).toEqual(GUIDE_IDS);
  if (await game.probe('find', 'UI_通用_升级奖励')) await game.dismiss('UI_通用_升级奖励/confirm');
  // The team meets trainers on the road again: one fight ends and the next begins.
  for (const fights of ['!', '']) await game.page.waitForFunction(`${fights}probe.state().battleData.isBattleFighting`, undefined, { timeout: 40_000 });
  await game.tapUntil('btn_menu', 'UI_好友_左菜单栏弹框');
  expect(game.errors).toEqual([]);
});
