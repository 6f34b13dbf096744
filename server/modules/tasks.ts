/*
 * Keeps each player's task progress and claimed rewards, and reports them to the client. `count`
 * adds to the stored numbers, and `state` works out a task's status from them each time it is
 * sent, so no status is stored that could become outdated. A reward can be collected only while
 * that status is 完成未领奖.
 */
import { S2C_AchievementNumRewardStatus, S2C_Task_Info, Task } from '@proto';
import { GetTaskTable, TaskType } from '@/config/index.ts';
import { TaskStatus } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../bag.ts';
import type { Character } from '../character.ts';
import type { Handlers } from '../module.ts';

interface Done {
  /** Progress by task; a missing one is 0. */
  progress: Record<number, number>;
  claimed: number[];
}
const done = (me: Character) => me.part('tasks', (): Done => ({ progress: {}, claimed: [] }));

function state(me: Character, row: { Id: number; Completepar: readonly number[] }): Task {
  const { progress, claimed } = done(me);
  const reached = progress[row.Id] ?? 0;
  // A claim outranks progress. With `Completepar` [3], progress 2 is unfinished and 3 can be
  // claimed; an empty list requires 1.
  const Status = claimed.includes(row.Id) ? TaskStatus.完成已领奖 : reached >= (row.Completepar[0] ?? 1) ? TaskStatus.完成未领奖 : TaskStatus.未完成;
  return Task.create({ Id: row.Id, Status, Param: [reached] });
}

/** Counts what the player has done towards every task with that condition (`Completeid`). */
export function count(me: Character, condition: number, by = 1): void {
  const { progress } = done(me);
  const rows = GetTaskTable().all().filter((row) => row.Completeid === condition);
  // Progress isn't capped at the target and keeps growing after the reward has been claimed.
  for (const { Id } of rows) progress[Id] = (progress[Id] ?? 0) + by;
  if (rows.length) me.push(S2C_Task_Info.create({ TaskList: rows.map((row) => state(me, row)) }));
}

export function load(me: Character): void {
  me.push(S2C_Task_Info.create({ TaskList: GetTaskTable().all().map((row) => state(me, row)) }));
  me.push(S2C_AchievementNumRewardStatus.create({ TaskInfoList: [TaskType.日常, TaskType.周常, TaskType.成就, TaskType.竞技场].map((type) => ({ TaskType: type })) }));
}

/**
 * Resets daily tasks only. Both parts must go: with its id still in `claimed`, a task would stay
 * 完成已领奖 however much progress it made.
 */
export function newDay(me: Character): void {
  const daily = new Set(GetTaskTable().Get_type(TaskType.日常)?.map((row) => row.Id));
  const mine = done(me);
  for (const id of daily) delete mine.progress[id];
  mine.claimed = mine.claimed.filter((id) => !daily.has(id));
}

export const handlers: Handlers = {
  C2S_TaskStatus: (me, { TaskIdList }) => ({ TaskInfoList: TaskIdList.flatMap((id) => GetTaskTable().Get(id) ?? []).map((row) => state(me, row)) }),
  C2S_TaskReward(me, { Id }) {
    const row = GetTaskTable().Get(Id);
    if (!row || state(me, row).Status !== TaskStatus.完成未领奖) return ErrorCode.Err_NoComplete;
    // Recorded before the push below, so that the client receives the new status and a repeated
    // request fails the check above.
    done(me).claimed.push(Id);
    const AwardList = give(me, row.Finishreward.map((item, i): Stack => [item, row.Finishrewnum[i] ?? 0]));
    me.push(S2C_Task_Info.create({ TaskList: [state(me, row)] }));
    return { AwardList };
  },
};
