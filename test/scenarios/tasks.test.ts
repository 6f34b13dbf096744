import { afterAll, beforeAll, expect, test } from 'vitest';
import { GetTaskTable, TaskType } from '@/config/index.ts';
import { count } from '../../server/character/tasks.ts';
import { Game } from '../play.ts';

const NAME = '小满';
const [CRYSTAL, SPECIES] = [2, 101044];
let game: Game;

beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('tasks', NAME);
});
afterAll(() => game.close());

const me = () => [...game.server.world.online.values()][0]!;
const crystals = () => me().state.items.find((item) => item.Id === CRYSTAL)!.Count;

test('a daily task can be claimed in its window, and reopens there at midnight', async () => {
  const [row] = GetTaskTable().Get_type(TaskType.日常)!, before = crystals();
  await game.leads('btn_task', row!.Target);
  count(me(), row!.Completeid, row!.Completepar[0]);
  await game.tap('领取');
  await expect.poll(crystals).toBe(before + row!.Finishrewnum[0]!);
  await expect.poll(() => game.ask('find', row!.Target)).toBeNull();
  game.order(NAME, 'jump', game.server.world.midnight() - game.server.world.second + 1);
  await game.sees(row!.Target);
  await game.dismiss('closeButton');
});

test('a new species can be claimed for crystals in the pet index, once', async () => {
  game.order(NAME, 'give', SPECIES, 1);
  const before = crystals();
  await game.ask('open', 'UI_图鉴_主界面');
  // A tap on the middle of the list hits the second generation.
  await game.tap('list_gen');
  await game.tap('全部领取');
  await expect.poll(crystals).toBeGreaterThan(before);
  await game.dismiss('confirm');
  expect(await game.ask('find', '全部领取')).toBeNull();
});
