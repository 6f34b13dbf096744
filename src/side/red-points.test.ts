/*
 * Checks that the red points of the side features go on and off with the data behind them. Each
 * row of the table names a key and a function that writes game data directly, once so that
 * something waits and once so that nothing does; the test asks RedPointSystem after each. The data
 * is shared by all rows and isn't reset between them, so a setUp has to overwrite what its own
 * rule reads.
 */
import { beforeAll, expect, test } from 'vitest';
import { ItemCollectInfo, S2C_AchievementNumRewardStatus, S2C_GetExpedition, S2C_GetPlantation, S2C_GetTreasureHunt, Task } from '@proto';
import { GetTaskTable, TaskType } from '@/config/index.ts';
import { getAchievementTotalRewards } from '@/config/queries/modes/modes.ts';
import { STAGE_VISIT_PRIVILEGES } from '@/config/queries/modes/dungeon.ts';
import { getVipPrivilege } from '@/config/queries/vip.ts';
import { data, TaskStatus } from '@/data/index.ts';
import { PET_CATEGORY } from '@/data/side/kiva-dex-data.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { RedPointConst, type RedPointKey, RedPointSystem } from '@/ui/index.ts';
import { init as initDex } from './dex/init.ts';
import { init as initDungeon } from './dungeon/init.ts';
import { init as initExpedition } from './expedition/init.ts';
import { init as initHunt } from './hunt/init.ts';
import { init as initPlantation } from './plantation/init.ts';
import { init as initTasks } from './tasks/init.ts';

// The world is loaded before the init functions run; the one for tasks, for example, registers
// rules that isRed evaluates.
beforeAll(async () => {
  await sampleWorld();
  for (const init of [initDex, initDungeon, initExpedition, initHunt, initPlantation, initTasks]) init();
});

/**
 * The game's clock rather than the machine's, so that a hunt started now has only just begun.
 */
const now = () => GameTimeMgr.getInstance().secondTime;
const task = (type: number) => GetTaskTable().Get_type(type)![0]!.Id;

test.each<[key: RedPointKey, why: string, setUp: (waits: boolean) => void]>([
  [RedPointConst.MAIN_CITY_TITLE_LUBO, 'a visit is left', (waits) => {
    // Each kind of visit is used up to its privilege, except that the first has one use less when
    // a visit should be left. With a privilege of 3, its Value is 2 then, otherwise 3.
    const used = Object.entries(STAGE_VISIT_PRIVILEGES).map(([kind, visits], i) => ({ Key: Number(kind), Value: getVipPrivilege(visits) - (waits && !i ? 1 : 0) }));
    data().playerData.s2c_variablesMaps.set(PlayerVariableId.露波的宝藏, used);
  }],
  [RedPointConst.TITLE_TREASURE, 'a party is back', (waits) => (data().searchData.taskData = S2C_GetTreasureHunt.create({ TaskList: [{ TreasureCfgId: 1, StartTime: waits ? 1 : now() }, { TreasureCfgId: 1 }] }))],
  [RedPointConst.MAIN_CITY_TITLE_YUANZHENG, 'a box is reached', (waits) => (data().expeditionData.expeditionInfo = S2C_GetExpedition.create({ BoxProgress: 3, PassRewardCanGetBox: waits ? 2 : 4 }))],
  [RedPointConst.MAIN_CITY_TITLE_PLANT, 'fruit is ripe', (waits) => (data().farmData.data = S2C_GetPlantation.create({ GroundList: [{ SeedId: waits ? 207001 : 0, SownTime: 1, MatureFruitId: 1 }] }))],
  [RedPointConst.MAIN_CITY_TITLE_ATLAS, 'a species is new', (waits) => (data().kivaDexData.CollectList = [ItemCollectInfo.create({ CategoryType: PET_CATEGORY, CollectItemList: [{ ItemId: 1, IsNew: waits ? 1 : 0 }] })])],
  [RedPointConst.TASK, 'a task is done', (waits) => (data().taskData.allTasks = [Task.create({ Id: task(TaskType.日常), Status: waits ? TaskStatus.完成未领奖 : TaskStatus.完成已领奖 })])],
  [RedPointConst.MAIN_CITY_TITLE_ACHV, 'an achievement is done', (waits) => (data().taskData.allTasks = [Task.create({ Id: task(TaskType.成就), Status: waits ? TaskStatus.完成未领奖 : TaskStatus.完成已领奖 })])],
  [RedPointConst.MAIN_CITY_TITLE_ACHV, 'a reward for a number of achievements is reached, even if the server lists all of them', (waits) => {
    const Num = getAchievementTotalRewards()![0]!.AchieveAmount, ids = GetTaskTable().Get_type(TaskType.成就)!.map(({ Id }) => Id);
    // The tasks' own rewards are already claimed, so only the reward for their number can light
    // the dot. If Num were 10, ten tasks would be listed, or none when nothing waits.
    data().taskData.allTasks = ids.slice(0, waits ? Num : 0).map((Id) => Task.create({ Id, Status: TaskStatus.完成已领奖 }));
    // The threshold is the same in both cases, so that the number of tasks alone makes the
    // difference.
    data().taskData.updateAchievementSatus(S2C_AchievementNumRewardStatus.create({ TaskInfoList: [{ TaskType: TaskType.成就, StatusList: [{ Num }] }] }));
  }],
])('the dot %s is lit as long as %s', (key, _, setUp) => {
  // As true comes before false, the second call also proves that the dot goes out again.
  const seen = [true, false].map((waits) => {
    setUp(waits);
    return RedPointSystem.isRed(key);
  });
  expect(seen).toEqual([true, false]);
});
