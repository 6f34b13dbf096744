import { afterAll, beforeAll, expect, test } from 'vitest';
import { GetTaskTable, TaskType } from '@/config/index.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ItemId } from '@/framework/ids.ts';
import { Game } from '../play.ts';

let game: Game;
beforeAll(async () => void (game = await Game.start({ guide: true })));
afterAll(() => game.close());

const ROAD = ['btn_tofight', 'BattleScene'] as [string, string];
const [TOWER, GEAR] = [1001019, 1001021], [TOWER_OPENS, BRACELET] = [900107, 401001];
const me = () => [...game.server.world.online.values()][0]!;
const done = () => me().state.lists[361]!;

/** Marks all of the newcomer's tasks as claimed, except those with this condition. */
function leaveOnly(condition: TaskConditionType): void {
  me().part('tasks', () => ({ progress: {}, claimed: [] as number[] })).claimed = GetTaskTable().Get_type(TaskType.引导)!.filter(({ Completeid }) => Completeid !== condition).map(({ Id }) => Id);
}

/** Taps only what the hand points at, until the guide has ended. */
async function follow(): Promise<void> {
  const mask = 'UI_通用_引导遮罩', { page } = game;
  await game.sees(mask);
  while ((await game.ask('windows')).includes(mask)) {
    const hole = await game.ask('find', `${mask}/targetGraph`);
    if (hole) await page.mouse.click(hole.x, hole.y);
    await page.waitForTimeout(150);
  }
}

test('of two features unlocked together one is shown at once, and a pointing hand leads to the other later', async () => {
  await game.open();
  await game.enter('doors', '小满', ROAD);
  game.order('小满', 'skipGuide');
  game.order('小满', 'resetStage', TOWER_OPENS);
  game.order('小满', 'give', BRACELET);
  game.order('小满', 'give', ItemId.精灵糖果, 500);
  me().state.lists[361] = done().filter((guide) => guide !== TOWER && guide !== GEAR);
  leaveOnly(TaskConditionType.精灵升级x次);
  game.order('小满', 'away');

  await game.open();
  await game.enter('doors', '小满', ROAD);
  await game.tap('UI_战斗_离线挂机奖励/btn_ok');
  await game.tap('正常获取');
  await game.dismiss('UI_通用_升级奖励/confirm');
  await game.sees('天空之塔');
  await game.sees('精灵装备');
  await game.dismiss('UI_通用_开启新功能/com');
  await follow();
  expect(done()).toContain(TOWER);
  await game.sees('UI_战斗_玩法');

  await game.open();
  await game.enter('doors', '小满', ROAD);
  await game.tap('btn_go');
  await follow();
  const [pet] = me().state.pets;
  expect(pet!.Level).toBeGreaterThan(5);

  await game.sees('UI_通用_引导手');
  await game.tap('UI_背包_精灵/btn_equip');
  await follow();
  expect(done()).toContain(GEAR);
  expect(Number(pet!.EquipGuid)).toBeGreaterThan(0);
  expect(await game.ask('find', 'UI_通用_引导手')).toBeNull();
  expect(game.errors).toEqual([]);
});

test("the guides of tasks lead to the event bell after a visit to the city, and to the tower's next floor", async () => {
  leaveOnly(TaskConditionType.累计处理随机事件x次);
  await game.open();
  await game.enter('doors', '小满');
  await game.goTo(...ROAD);
  await game.tap('btn_go');
  await follow();
  await game.sees('处理事件');

  leaveOnly(TaskConditionType.爬塔X层);
  me().part('tower', () => ({ passed: 0 })).passed = 1;
  await game.open();
  await game.enter('doors', '小满', ROAD);
  await game.tap('btn_go');
  await follow();
  // Only the next floor can be fought, so a battle here means that the guide has pointed at the right floor.
  await game.sees('UI_战斗_玩法');
});
