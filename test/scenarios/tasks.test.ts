/*
 * Plays one character through two ways of earning crystals: a daily task and a new species in the
 * pet index. Taps go through the page, while rewards are read from the server's state. Both tests
 * share the game and its character, so they compare crystals with the amount held before.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { GetTaskTable, TaskType } from '@/config/index.ts';
import { count } from '../../server/character/tasks.ts';
import { Game } from '../play.ts';

const PLAYER_NAME = '小满';
const [CRYSTAL_ID, SPECIES_ID] = [2, 101044];
let game: Game;

beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('tasks', PLAYER_NAME);
});
afterAll(() => game.close());

const getCharacter = () => [...game.server.world.online.values()][0]!;
const countCrystals = () => getCharacter().state.items.find((item) => item.Id === CRYSTAL_ID)!.Count;

test('a daily task can be claimed in its window, and reopens there at midnight', async () => {
  const [row] = GetTaskTable().Get_type(TaskType.日常)!, before = countCrystals();
  await game.tapUntil('btn_task', row!.Target);
  // Counts the task's full amount at once, so that nothing has to be played for it.
  count(getCharacter(), row!.Completeid, row!.Completepar[0]);
  await game.tap('领取');
  await expect.poll(countCrystals).toBe(before + row!.Finishrewnum[0]!);
  await game.waitUntilGone(row!.Target);
  // With 100 seconds left until midnight this jumps 101, to one second past it.
  game.runCommand(PLAYER_NAME, 'jump', game.server.world.getMidnight() - game.server.world.second + 1);
  await game.waitFor(row!.Target);
  await game.dismiss('closeButton');
});

test('a new species can be claimed for crystals in the pet index, once', async () => {
  game.runCommand(PLAYER_NAME, 'give', SPECIES_ID, 1);
  const before = countCrystals();
  await game.probe('open', 'UI_图鉴_主界面');
  // A tap on the middle of the list hits the second generation.
  await game.tap('list_gen');
  await game.tap('全部领取');
  await expect.poll(countCrystals).toBeGreaterThan(before);
  await game.dismiss('confirm');
  expect(await game.probe('find', '全部领取')).toBeNull();
});
