import { beforeAll, expect, test } from 'vitest';
import { Task } from '@proto';
import { TaskType } from '@/config/enums.ts';
import { GetTaskTable } from '@/config/tables/index.ts';
import { TaskStatus } from '@/data/index.ts';
import { playServer } from '@/net/fixture.ts';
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

test('who claims tasks by quick taps on one place is not led away by the last one, but may go on to another task at once', () => {
  playServer((_, answer) => answer());
  const went: number[] = [], [Id] = GetTaskTable().Get_type(TaskType.日常)!.map((row) => row.Id), rows = [0, 1].map(() => place<VT_任务_listitem>('任务/VT_任务_listitem'));
  UIMgr.add({ StartAutoTask: (task: number) => !!went.push(task), PlayUIRewardItemFlyStartAtUI: () => {} });
  const show = (row: number, Status: number) => rows[row]!.show(Task.create({ Id, Status }), () => {});
  const tap = (row: number) => {
    const { btn } = parts(rows[row]!, '任务/VT_任务_listitem'), { x, y } = btn.localToStage(btn.width / 2, btn.height / 2);
    stage.input.tap(x, y);
    return went.length;
  };
  rows[1]!.y = 300;
  show(0, TaskStatus.完成未领奖);
  show(1, TaskStatus.未完成);
  tap(0);
  show(0, TaskStatus.未完成);
  expect([tap(0), tap(0), tap(1)]).toEqual([0, 0, 1]);
});
