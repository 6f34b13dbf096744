/*
 * Taps the buttons of two task rows on a stage and counts how many tasks get started. Row 0 claims
 * a reward and then shows an unfinished task, so the test can tell leftover quick taps from a
 * deliberate one.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Task } from '@proto';
import { TaskType } from '@/config/enums.ts';
import { GetTaskTable } from '@/config/tables/index.ts';
import { TaskStatus } from '@/data/index.ts';
import { mockServer } from '@/net/fixture.ts';
import { stage } from '@/platform/stage/stage.ts';
import { parts } from '@/platform/ui/index.ts';
import { place, sampleWorld } from '@/ui/fixture.ts';
import { UIMgr } from '@/ui/index.ts';
import { init as initWindows } from '@/ui/init.ts';
import { init } from './init.ts';
import type { VT_任务_listitem } from './rows.ts';

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'task');
  for (const begin of [initWindows, init]) begin();
});

test("quick taps that claim a task don't start the next one, but a tap on another row does", () => {
  mockServer((_, answer) => answer());
  const went: number[] = [], [done, next] = GetTaskTable().Get_type(TaskType.日常)!.map((row) => row.Id), rows = [0, 1].map(() => place<VT_任务_listitem>('任务/VT_任务_listitem'));
  // StartAutoTask only records the task; push returns the new length, so its result is true.
  UIMgr.add({ StartAutoTask: (task: number) => !!went.push(task), PlayUIRewardItemFlyStartAtUI: () => {} });
  const show = (row: number, Status: number) => rows[row]!.show(Task.create({ Id: Status === TaskStatus.未完成 ? next! : done!, Status }), () => {});
  const tap = (row: number) => {
    const { btn } = parts(rows[row]!, '任务/VT_任务_listitem'), { x, y } = btn.localToStage(btn.width / 2, btn.height / 2);
    stage.input.tap(x, y);
    return went.length;
  };
  // The clock stands still, so that a slow machine doesn't change the result.
  vi.spyOn(performance, 'now').mockReturnValue(1000);
  // Moves the second row away so that a tap at the centre of one button doesn't land on the other.
  rows[1]!.y = 300;
  for (const row of [0, 1]) show(row, TaskStatus.完成未领奖);
  tap(0);
  for (const row of [0, 1]) show(row, TaskStatus.未完成);
  // The list stays empty for both taps on the row that has just claimed; the row without a claim
  // starts its task at once, which gives 1.
  expect([tap(0), tap(0), tap(1)]).toEqual([0, 0, 1]);
});
