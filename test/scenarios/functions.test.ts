/*
 * Checks that guides for newly unlocked features and for open tasks lead the player to the right
 * place. Each scenario logs in, changes the character directly on the server so that only the
 * wanted guide or task is left, and mostly logs in again to let the page start from that state.
 * The follow helper then plays the obedient player, and the server's list of finished guides or
 * the window that opens shows whether the hand pointed correctly.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { GetTaskTable, TaskType } from '@/config/index.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ItemId } from '@/framework/ids.ts';
import { Game } from '../play.ts';

let game: Game;
beforeAll(async () => void (game = await Game.start({ guide: true })));
afterAll(() => game.close());

const ROAD_TAB = ['btn_tofight', 'BattleScene'] as [string, string];
const [TOWER_GUIDE_ID, GEAR_GUIDE_ID] = [1001019, 1001021], [TOWER_UNLOCK_STAGE, BRACELET_ID] = [900107, 401001];
/**
 * Looks the character up anew on each call, because the tests log in repeatedly. Somebody must be
 * online, or the result is undefined despite the exclamation mark.
 */
const getCharacter = () => [...game.server.world.online.values()][0]!;
const getFinishedGuides = () => getCharacter().state.lists[361]!;

/** Marks all of the newcomer's tasks as claimed, except those with this condition. */
function claimAllExcept(condition: TaskConditionType): void {
  // Replaces the claimed list instead of adding to it. A second call with another condition
  // therefore closes the task that the first call had left open.
  getCharacter().getSaved('tasks', () => ({ progress: {}, claimed: [] as number[] })).claimed = GetTaskTable().Get_type(TaskType.引导)!.filter(({ Completeid }) => Completeid !== condition).map(({ Id }) => Id);
}

/** Taps only what the hand points at, until the guide has ended. */
async function follow(): Promise<void> {
  const mask = 'UI_通用_引导遮罩', { page } = game;
  // Without this wait the loop could find no mask yet and end before the guide has begun.
  await game.waitFor(mask);
  while ((await game.probe('windows')).includes(mask)) {
    const hole = await game.probe('find', `${mask}/targetGraph`);
    // The target may be absent between two steps. Then nothing is clicked, and the loop looks
    // again after 150 ms.
    if (hole) await page.mouse.click(hole.x, hole.y);
    await page.waitForTimeout(150);
  }
}

test('of two features unlocked together one is shown at once, and a pointing hand leads to the other later', async () => {
  await game.open();
  await game.enter('doors', '小满', ROAD_TAB);
  game.runCommand('小满', 'skipGuide');
  game.runCommand('小满', 'resetStage', TOWER_UNLOCK_STAGE);
  game.runCommand('小满', 'give', BRACELET_ID);
  game.runCommand('小满', 'give', ItemId.精灵糖果, 500);
  // Must come after skipGuide: it takes just the tower and gear guides out of the finished ones,
  // so their ids can return only when these guides are completed.
  getCharacter().state.lists[361] = getFinishedGuides().filter((guide) => guide !== TOWER_GUIDE_ID && guide !== GEAR_GUIDE_ID);
  claimAllExcept(TaskConditionType.精灵升级x次);
  // Comes last, so that the next login finds a player who has been away and shows the idle reward,
  // which is collected first.
  game.runCommand('小满', 'away');

  await game.open();
  await game.enter('doors', '小满', ROAD_TAB);
  await game.tap('UI_战斗_离线挂机奖励/btn_ok');
  await game.tap('正常获取');
  await game.dismiss('UI_通用_升级奖励/confirm');
  await game.waitFor('天空之塔');
  await game.waitFor('精灵装备');
  await game.dismiss('UI_通用_开启新功能/com');
  await follow();
  await expect.poll(getFinishedGuides).toContain(TOWER_GUIDE_ID);
  await game.skipFight();

  await game.open();
  await game.enter('doors', '小满', ROAD_TAB);
  await game.tap('btn_go');
  await follow();
  // Read after the last login of this test. The same pet object is then watched for its level and
  // its equipment.
  const [pet] = getCharacter().state.pets;
  await expect.poll(() => pet!.Level).toBeGreaterThan(5);

  await game.waitFor('UI_通用_引导手');
  await game.tap('UI_背包_精灵/btn_equip');
  await follow();
  await expect.poll(getFinishedGuides).toContain(GEAR_GUIDE_ID);
  expect(Number(pet!.EquipGuid)).toBeGreaterThan(0);
  expect(await game.probe('find', 'UI_通用_引导手')).toBeNull();
  expect(game.errors).toEqual([]);
});

test("the guides of tasks lead to the event bell after a visit to the city, and to the tower's next floor", async () => {
  claimAllExcept(TaskConditionType.累计处理随机事件x次);
  await game.open();
  // No tab is passed here, unlike in the other logins, so the player reaches the road only through
  // goTo, after the stay in the city.
  await game.enter('doors', '小满');
  await game.goTo(...ROAD_TAB);
  await game.tap('btn_go');
  await follow();
  await game.waitFor('处理事件');

  claimAllExcept(TaskConditionType.爬塔X层);
  // One passed floor makes the second the next one, so a hand that pointed at the first would not
  // start a battle.
  getCharacter().getSaved('tower', () => ({ passed: 0 })).passed = 1;
  await game.open();
  await game.enter('doors', '小满', ROAD_TAB);
  await game.tap('btn_go');
  await follow();
  // Only the next floor can be fought, so a battle here means that the guide has pointed at the right floor.
  await game.waitFor('UI_战斗_玩法');
});
