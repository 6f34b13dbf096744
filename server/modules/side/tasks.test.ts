/*
 * Drives the task and pet index requests through a connected visitor in a fresh test world.
 * Progress is made directly on the character with `count` and `meet`, rewards are claimed by
 * request, and the two maps collect what the server pushes, so the checks see the client's view.
 * Both tests share one character and one clock, which is moved forward to reach the resets.
 */
import { expect, test } from 'vitest';
import {
  C2S_AchievementNumReward_Get, C2S_ItemCollect_NewClear, C2S_ItemCollect_Reward, C2S_TaskReward, type ItemCollectInfo, S2C_AchievementNumReward_Get, S2C_AchievementNumRewardStatus, S2C_ItemCollect_NewClear,
  S2C_ItemCollect_Reward, S2C_ItemCollectInfo, S2C_Task_Info, S2C_TaskReward, type Task,
} from '@proto';
import { GetKivadex_rewardTable, GetKivadexTable, GetTaskTable, TaskType } from '@/config/index.ts';
import { TaskStatus } from '@/data/enums.ts';
import { count } from '../../character/tasks.ts';
import { enterNewWorld } from '../../test-world.ts';

const { server, visitor, me, meet } = await enterNewWorld('worker');
const receivedTasks = new Map<number, Task>(), receivedDex = new Map<number, ItemCollectInfo>();
const { net } = visitor;
// A push may hold only some of the tasks. Storing them by Id replaces just those, so the map holds
// the last state sent for each task.
net.Listen(net.netproto!.GetIdByMsgType(S2C_Task_Info.create()), receivedTasks, ({ TaskList }: S2C_Task_Info) => TaskList.forEach((task) => receivedTasks.set(task.Id, task)));
net.Listen(net.netproto!.GetIdByMsgType(S2C_ItemCollectInfo.create()), receivedDex, ({ CollectList }: S2C_ItemCollectInfo) => CollectList.forEach((record) => receivedDex.set(record.SubType, record)));

const getTaskRows = (type: number) => GetTaskTable().Get_type(type)!;
const claim = (Id: number) => visitor.request(C2S_TaskReward.create({ Id }), S2C_TaskReward);
const openBox = (type: number, Num: number) => visitor.request(C2S_AchievementNumReward_Get.create({ TaskType: type, Num }), S2C_AchievementNumReward_Get);

test('each finished task and milestone pays once, and daily and weekly tasks reset on time', async () => {
  const [daily] = getTaskRows(TaskType.日常), weekly = getTaskRows(TaskType.周常).slice(0, 2);
  expect((await claim(daily!.Id)).Code).toBeLessThan(0);
  // Passing the whole target as the amount finishes each task with a single call.
  for (const row of [daily!, ...weekly]) count(me, row.Completeid, row.Completepar[0]);
  // The weekly tasks are finished here but not claimed. Milestones count claimed tasks, so 0 of 2
  // is still too few.
  expect((await openBox(TaskType.周常, 2)).Code).toBeLessThan(0);
  for (const row of [daily!, ...weekly]) expect((await claim(row.Id)).AwardList).toHaveLength(row.Finishreward.length);
  expect((await claim(daily!.Id)).Code).toBeLessThan(0);
  expect((await openBox(TaskType.周常, 2)).AwardList.length).toBeGreaterThan(0);
  expect((await openBox(TaskType.周常, 2)).Code).toBeLessThan(0);

  // Players who are online are notified of the new day.
  const { RefreshTime } = receivedTasks.get(daily!.Id)!, monday = receivedTasks.get(weekly[0]!.Id)!.RefreshTime;
  // `RefreshTime` is in seconds, while `Date` takes milliseconds.
  expect(new Date(monday * 1000).getDay()).toBe(1);
  // The wait must begin before the jump that causes the message. `newDay` sends the tasks before
  // the boxes, so once this message is in, the map already holds the reset tasks.
  const boxes = visitor.waitForMessage(S2C_AchievementNumRewardStatus);
  // `jump` takes a distance, not a time: with a reset at 1000 and the clock at 400 it moves 601
  // seconds, to one second past the reset.
  server.world.jump(RefreshTime - server.world.second + 1);
  await boxes;
  expect(receivedTasks.get(daily!.Id)).toMatchObject({ Status: TaskStatus.未完成, Param: [0], RefreshTime: RefreshTime + 86_400 });
  // If the next day is itself a Monday, the first jump has already reset the weekly tasks and this
  // part is skipped. The check after it holds either way.
  if (monday > server.world.second) {
    expect(receivedTasks.get(weekly[0]!.Id)!.Status).toBe(TaskStatus.完成已领奖);
    const next = visitor.waitForMessage(S2C_AchievementNumRewardStatus);
    server.world.jump(monday - server.world.second + 1);
    expect((await next).TaskInfoList.find((info) => info.TaskType === TaskType.周常)!.StatusList).toEqual([]);
  }
  expect(receivedTasks.get(weekly[0]!.Id)!.Status).toBe(TaskStatus.未完成);
});

test('a newly met species appears in the pet index at once and pays once, as does a certain number of species', async () => {
  const [goal] = GetKivadex_rewardTable().Get_category_sub_type(1, 1)!, all = GetKivadexTable().Get_category_sub_type(1, 1)!;
  // With `OnlyClearNew` set to 1 the request only removes the new mark; with 0 it claims the
  // reward for the species.
  const clear = (ItemId: number, OnlyClearNew = 0) => visitor.request(C2S_ItemCollect_NewClear.create({ ItemId, SubType: 1, CategoryType: 1, OnlyClearNew }), S2C_ItemCollect_NewClear);
  const box = () => visitor.request(C2S_ItemCollect_Reward.create({ CategoryType: 1, SubType: 1, Num: goal!.Goal }), S2C_ItemCollect_Reward);
  // Species that the character already owns are left out, because meeting them would not be new.
  const strange = all.filter((row) => !me.state.pets.some((pet) => pet.ConfigId === row.Item_id)), [first] = strange;
  expect((await clear(first!.Item_id)).Code).toBeLessThan(0);
  expect((await box()).Code).toBeLessThan(0);
  const news = visitor.waitForMessage(S2C_ItemCollectInfo);
  meet(first!.Item_id);
  expect((await news).CollectList[0]!.CollectItemList).toEqual([expect.objectContaining({ ItemId: first!.Item_id, IsNew: 1, IsGet: 0 })]);
  await clear(first!.Item_id, 1);
  expect(receivedDex.get(1)!.CollectItemList).toEqual([expect.objectContaining({ IsNew: 0, IsGet: 0 })]);
  expect((await clear(first!.Item_id)).AwardList).toHaveLength(1);
  expect((await clear(first!.Item_id)).Code).toBeLessThan(0);

  // The slice begins with `first`, which was met above. With a goal of 5 this meets four further
  // species, five different ones in all.
  for (const { Item_id } of strange.slice(0, goal!.Goal)) meet(Item_id);
  expect((await box()).AwardList.length).toBeGreaterThan(0);
  expect((await box()).Code).toBeLessThan(0);
  // The update for the next species contains the rewards that were claimed before.
  meet(strange.at(-1)!.Item_id);
  // The answer itself is not checked. Waiting for it gives the update pushed by `meet` time to
  // reach the map.
  await clear(0);
  expect(receivedDex.get(1)!.CollectRewardGet).toEqual([expect.objectContaining({ Num: goal!.Goal })]);
});
