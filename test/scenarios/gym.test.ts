import { afterAll, beforeAll, expect, test } from 'vitest';
import { gymRow } from '@/config/queries/modes/gyms.ts';
import { ItemId } from '@/framework/ids.ts';
import { gymOf, holderOf } from '../../server/gyms/war.ts';
import { addPet, newPet } from '../../server/character/pets.ts';
import { Game } from '../play.ts';

const NAME = '小馆';
/** Only its leader holds this gym when a season begins. Bots may have taken it since, so they are removed below. */
const GYM = 1103;
const STRONG = [101011, 101026, 101038];
let game: Game;

beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('gym', NAME);
  const { world } = game.server;
  game.order(NAME, 'passStage', 900507);
  for (const species of STRONG) addPet(me(), newPet(world, species, { Level: 150, Star: 12 }));
  delete world.part<Record<number, unknown>>('gyms', () => ({}))[GYM];
  await game.ask('speed', 20);
});
afterAll(() => game.close());

const me = () => [...game.server.world.online.values()][0]!;
async function openGym(window: string): Promise<void> {
  await game.ask('toGym', GYM);
  await game.leads(gymRow(GYM)!.GymName, window);
}

test('a player without a camp chooses one on the way to the gyms, and stays in the city if they cancel', async () => {
  await game.page.evaluate('probe.ui.Open道馆()');
  await game.tap('UI_道馆_选择阵营/btn_close');
  expect(await game.ask('scene')).toBe('HomeScene');
  await game.page.evaluate('probe.ui.Open道馆()');
  await game.tap('碧潮阵营');
  await game.tap('UI_道馆_选择阵营/enter');
  await game.isIn('GymScene');
  expect(me().player.Camp).toBe(11);
});

test("the route to a gym item, taken in the gym scene, closes its window and shows the gyms' main window", async () => {
  await game.ask('open', 'UI_通用_获取途径', ItemId.道馆训练券);
  await game.tap('UI_通用_获取途径/list//go');
  await game.page.waitForFunction("!probe.windows().includes('UI_通用_获取途径')");
  expect(await game.ask('windows')).toContain('UI_道馆_主界面');
});

test("beating a gym's leader frees the gym, and the player can occupy it", async () => {
  await openGym('UI_阵营_NPC/fight');
  await game.leads('UI_阵营_NPC/fight', 'UI_我的阵容道馆挑战/allup');
  await game.tap('UI_我的阵容道馆挑战/allup');
  await game.tap('UI_我的阵容道馆挑战/fight');
  await game.tap('btn_break');
  await game.dismiss('UI_战斗_结算/confirm');
  await openGym('UI_阵营_中立/fight');
  await game.leads('UI_阵营_中立/fight', 'UI_我的阵容道馆训练/allup');
  await game.tap('UI_我的阵容道馆训练/allup');
  await game.tap('UI_我的阵容道馆训练/up');
  await game.sees('UI_阵营_己方/train');
  expect(holderOf(gymOf(game.server.world, GYM)!, me())).toBeTruthy();
});

test("a gym lost to another camp disappears from the player's list at once", async () => {
  await game.tap('UI_阵营_己方/frame/closeButton');
  await game.leads('mygym', 'UI_道馆_我的道馆/getAll');
  await game.sees(gymRow(GYM)!.GymName);
  game.order(NAME, 'loseGym', GYM);
  await game.sees('你还没有占领道馆');
  await game.tap('UI_道馆_我的道馆/frame/closeButton');
});

test('merged lands are announced, and the player can switch between their maps and drag them', async () => {
  game.order(NAME, 'mergeLands');
  await game.leads('确定', '德拉文冠军馆');
  await game.leads('维莫拉', '维莫拉冠军馆');
  // The land and its labels go along with the finger.
  const from = await game.sees('维莫拉冠军馆'), { mouse } = game.page, ground = { x: 320, y: 700 };
  await mouse.move(ground.x, ground.y);
  await mouse.down();
  await mouse.move(ground.x, ground.y - 80, { steps: 4 });
  await mouse.up();
  await expect.poll(async () => from.y - (await game.sees('维莫拉冠军馆')).y).toBeGreaterThan(40);
  expect(game.errors).toEqual([]);
});
