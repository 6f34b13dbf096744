/*
 * Follows a player through the gyms: choosing a camp, beating a leader, occupying the gym, losing
 * it again and moving between merged lands. Setup makes the player strong and the gym's state
 * known, and later commands cause events that other players would otherwise bring about. Each test
 * needs what the previous ones achieved, from the camp and the gym scene to the occupied gym.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { getGymRow } from '@/config/queries/modes/gyms.ts';
import { ItemId } from '@/framework/ids.ts';
import { gymOf, holderOf } from '../../server/gyms/gym-state.ts';
import { addPet, newPet } from '../../server/character/pets.ts';
import { Game } from '../play.ts';

const PLAYER_NAME = '小馆';
/** Only its leader holds this gym when a season begins. Bots may have taken it since, so they are removed below. */
const GYM_ID = 1103;
const STRONG_PET_IDS = [101011, 101026, 101038];
let game: Game;

beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('gym', PLAYER_NAME);
  const { world } = game.server;
  game.runCommand(PLAYER_NAME, 'passStage', 900507);
  // Pets of level 150 with 12 stars are meant to win the fight against the leader, so its outcome
  // doesn't depend on the starting pet.
  for (const species of STRONG_PET_IDS) addPet(getCharacter(), newPet(world, species, { Level: 150, Star: 12 }));
  // Drops the saved state of this gym alone, so that the first visit finds its leader.
  delete world.getSaved<Record<number, unknown>>('gyms', () => ({}))[GYM_ID];
  await game.probe('setBattleSpeed', 20);
});
afterAll(() => game.close());

/**
 * Used by beforeAll although it is declared below it. That works because the hook runs only after
 * the whole module has been evaluated.
 */
const getCharacter = () => [...game.server.world.online.values()][0]!;
async function openGym(window: string): Promise<void> {
  // Moves to the gym before tapping its name. The window passed in differs with the holder:
  // leader, nobody or the player's own camp.
  await game.probe('toGym', GYM_ID);
  await game.tapUntil(getGymRow(GYM_ID)!.GymName, window);
}

test('a player without a camp chooses one on the way to the gyms, and stays in the city if they cancel', async () => {
  // The cancelled attempt has to come first, because the question is asked only while the player
  // has no camp.
  await game.page.evaluate('probe.ui.Open道馆()');
  await game.tap('UI_道馆_选择阵营/btn_close');
  expect(await game.probe('scene')).toBe('HomeScene');
  await game.page.evaluate('probe.ui.Open道馆()');
  await game.tap('碧潮阵营');
  await game.tap('UI_道馆_选择阵营/enter');
  await game.waitForScene('GymScene');
  expect(getCharacter().player.Camp).toBe(11);
});

test("the route to a gym item, taken in the gym scene, closes its window and shows the gyms' main window", async () => {
  await game.probe('open', 'UI_通用_获取途径', ItemId.道馆训练券);
  await game.tap('UI_通用_获取途径/list//go');
  // The list of windows is read just once afterwards, so the closing must be over by then.
  await game.page.waitForFunction("!probe.windows().includes('UI_通用_获取途径')");
  expect(await game.probe('windows')).toContain('UI_道馆_主界面');
});

test("beating a gym's leader frees the gym, and the player can occupy it", async () => {
  await openGym('UI_阵营_NPC/fight');
  await game.tapUntil('UI_阵营_NPC/fight', 'UI_我的阵容道馆挑战/allup');
  await game.tap('UI_我的阵容道馆挑战/allup');
  await game.tap('UI_我的阵容道馆挑战/fight');
  await game.tap('btn_break');
  await game.dismiss('UI_战斗_结算/confirm');
  // The neutral window in place of the leader's shows that the victory has freed the gym.
  await openGym('UI_阵营_中立/fight');
  await game.tapUntil('UI_阵营_中立/fight', 'UI_我的阵容道馆训练/allup');
  await game.tap('UI_我的阵容道馆训练/allup');
  await game.tap('UI_我的阵容道馆训练/up');
  await game.waitFor('UI_阵营_己方/train');
  expect(holderOf(gymOf(game.server.world, GYM_ID)!, getCharacter())).toBeTruthy();
});

test("a gym lost to another camp disappears from the player's list at once", async () => {
  await game.tap('UI_阵营_己方/frame/closeButton');
  await game.tapUntil('mygym', 'UI_道馆_我的道馆/getAll');
  // The name must be listed first, or its absence later would prove nothing. The list stays open
  // during the loss and has to update by itself.
  await game.waitFor(getGymRow(GYM_ID)!.GymName);
  game.runCommand(PLAYER_NAME, 'loseGym', GYM_ID);
  await game.waitFor('你还没有占领道馆');
  await game.tap('UI_道馆_我的道馆/frame/closeButton');
});

test('merged lands are announced, and the player can switch between their maps and drag them', async () => {
  game.runCommand(PLAYER_NAME, 'mergeLands');
  await game.tapUntil('确定', '德拉文冠军馆');
  await game.tapUntil('维莫拉', '维莫拉冠军馆');
  // The land and its labels go along with the finger.
  const from = await game.waitFor('维莫拉冠军馆'), { mouse } = game.page, ground = { x: 320, y: 700 };
  await mouse.move(ground.x, ground.y);
  await mouse.down();
  // Four steps produce moves in between, as in a real drag, instead of one jump.
  await mouse.move(ground.x, ground.y - 80, { steps: 4 });
  await mouse.up();
  // A smaller y is higher on the page, so the difference is positive when the label moves up. The
  // drag covers 80 pixels, and more than 40 are required, which leaves room for a delayed start.
  await expect.poll(async () => from.y - (await game.waitFor('维莫拉冠军馆')).y).toBeGreaterThan(40);
  expect(game.errors).toEqual([]);
});
