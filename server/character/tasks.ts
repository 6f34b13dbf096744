import { S2C_Task_Info, Task } from '@proto';
import { GetTaskTable, type TaskConfig, TaskType } from '@/config/index.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { TaskStatus } from '@/data/enums.ts';
import type { Character } from './character.ts';
import { getDexState } from './dex.ts';
import { progress } from './progress.ts';
import { getTeamPower } from './team.ts';

interface TaskRecord {
  /** Key: task id; value: progress. Missing means 0. */
  progress: Record<number, number>;
  claimed: number[];
  /** The claimed rewards for completing tasks, each as the number of tasks that it requires. Key: type of task. */
  boxes?: Record<number, number[]>;
  /** The week to which the progress of the weekly tasks belongs. */
  week?: number;
}
export const getTaskRecord = (me: Character) => me.getSaved('tasks', (): TaskRecord => ({ progress: {}, claimed: [] }));

export const DAILY_TASK_TYPES: readonly number[] = [TaskType.日常, TaskType.竞技场];

/** Server time in seconds when tasks of this type start again; 0 for tasks that don't. */
function getRefreshTime({ world }: Character, type: number): number {
  return DAILY_TASK_TYPES.includes(type) ? world.getMidnight() : type === TaskType.周常 ? world.nextWeekStart : 0;
}

/** Progress that is calculated from the character's state instead of being counted. Features add their own. Key: condition; `more`: its second number. */
export const progressGetters: Record<number, (me: Character, more: number) => number> = {
  [TaskConditionType.达到x级]: (me) => me.player.Level,
  [TaskConditionType.地图章节]: (me) => progress(me).CurBattleMaxLevelId,
  [TaskConditionType.拥有x只精灵y级]: (me, level) => me.state.pets.filter((pet) => pet.Level >= level).length,
  [TaskConditionType.战斗力达到x]: getTeamPower,
  [TaskConditionType.收集x个不同种类精灵]: (me) => getDexState(me).species.length,
  [TaskConditionType.上阵x只精灵]: (me) => me.player.BattlePetList.length,
};

export function taskState(me: Character, row: TaskConfig): Task {
  const { progress: counted, claimed } = getTaskRecord(me);
  const reached = progressGetters[row.Completeid]?.(me, row.Completepar[1] ?? 0) ?? counted[row.Id] ?? 0;
  const Status = claimed.includes(row.Id) ? TaskStatus.完成已领奖 : reached >= (row.Completepar[0] ?? 1) ? TaskStatus.完成未领奖 : TaskStatus.未完成;
  return Task.create({ Id: row.Id, Status, Param: [reached], RefreshTime: getRefreshTime(me, row.Type) });
}

/** Conditions that can't be met in the review edition, which the app stores' reviewers see: its city has neither the gacha centre nor the catch contest. */
const UNREVIEWED_CONDITIONS: readonly number[] = [TaskConditionType.扭x次x类型, TaskConditionType.捕虫大会参加x次, TaskConditionType.捕捉大会获得冠军x次];

/** Whether the player has this task. The exams of a certificate appear when the rewards of all earlier certificates' exams have been claimed. */
export function hasTask(me: Character, { Type, Sub_type: certificate, Completeid }: TaskConfig): boolean {
  if (me.world.state.review && UNREVIEWED_CONDITIONS.includes(Completeid)) return false;
  const exams = Type === TaskType.训练师 ? (GetTaskTable().Get_type(Type) ?? []) : [];
  return exams.every((row) => row.Sub_type >= certificate || getTaskRecord(me).claimed.includes(row.Id));
}

/** Progress of each task when it was last sent to the player. Key: task id. */
export const sentProgress = new WeakMap<Character, Map<number, number>>();
export function sendTasks(me: Character, rows: readonly TaskConfig[]): void {
  const states = rows.filter((row) => hasTask(me, row)).map((row) => taskState(me, row));
  if (states.length) me.push(S2C_Task_Info.create({ TaskList: states }));
  const known = sentProgress.get(me) ?? new Map<number, number>();
  sentProgress.set(me, known);
  for (const { Id, Param: [reached] } of states) known.set(Id, reached!);
}

/** Adds progress to all tasks with this condition (`Completeid`). If the condition of a task has a second number, `kind` must be that number. */
export function count(me: Character, condition: number, by = 1, kind?: number): void {
  const { progress: counted } = getTaskRecord(me);
  const rows = GetTaskTable().all().filter((row) => row.Completeid === condition && (!row.Completepar[1] || row.Completepar[1] === kind));
  for (const { Id } of rows) counted[Id] = (counted[Id] ?? 0) + by;
  sendTasks(me, rows);
}
