import { S2C_AchievementNumRewardStatus, S2C_Task_Info, Task } from '@proto';
import { GetAchievementTotalRewardsTable, GetTaskTable, type TaskConfig, TaskType } from '@/config/index.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { TaskStatus } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { known } from '../../character/dex.ts';
import type { Handlers, RequestName } from '../../module.ts';
import { fight } from '../../people/people.ts';
import { progress } from '../../character/progress.ts';

interface Done {
  /** Progress by task; a missing one is 0. */
  progress: Record<number, number>;
  claimed: number[];
  /** Numbers of paid tasks that have been rewarded, by kind of task. */
  boxes?: Record<number, number[]>;
  /** The week that the weekly tasks count for. */
  week?: number;
}
const done = (me: Character) => me.part('tasks', (): Done => ({ progress: {}, claimed: [] }));

const DAILY: readonly number[] = [TaskType.日常, TaskType.竞技场];
/** Kinds of task that pay for a number of finished ones. */
const COUNTED = [...DAILY, TaskType.周常, TaskType.成就];
/** Day 4 was a Monday. */
const weekOf = (day: number) => Math.floor((day - 4) / 7);

/** The second at which a task of this kind begins anew; 0 for those that stay. */
function refreshTime({ world }: Character, type: number): number {
  return DAILY.includes(type) ? world.midnight() : type === TaskType.周常 ? world.midnight(7 * weekOf(world.day) + 11 - world.day) : 0;
}

/** What a character is or has needs no counting. Each feature adds what it knows; `more` is the condition's second number. */
export const conditions: Record<number, (me: Character, more: number) => number> = {
  [TaskConditionType.达到x级]: (me) => me.player.Level,
  [TaskConditionType.地图章节]: (me) => progress(me).CurBattleMaxLevelId,
  [TaskConditionType.拥有x只精灵y级]: (me, level) => me.state.pets.filter((pet) => pet.Level >= level).length,
  [TaskConditionType.战斗力达到x]: fight,
  [TaskConditionType.收集x个不同种类精灵]: (me) => known(me).species.length,
  [TaskConditionType.上阵x只精灵]: (me) => me.player.BattlePetList.length,
};

/** One request, one time more. */
const counted: { [N in RequestName]?: TaskConditionType } = {
  C2S_GetMainBoxReward: TaskConditionType.领取挂机宝箱x次,
  C2S_PetStarUp: TaskConditionType.精灵升星x次,
  C2S_PetEvolution: TaskConditionType.精灵进化x次,
  C2S_Awake: TaskConditionType.精灵觉醒x次,
  C2S_PetStriveAllot: TaskConditionType.精灵努力值提升x次,
  C2S_PetIndividualUpdate: TaskConditionType.精灵个体值洗练x次,
  C2S_PetCharacterUpdate: TaskConditionType.性格洗练x场,
  C2S_PetMixGrowth: TaskConditionType.精灵资质融合x次,
  C2S_PetSkillLearn: TaskConditionType.学习x次技能,
  C2S_UpgradeEquip: TaskConditionType.精灵装备升级x次,
};

export function taskState(me: Character, row: TaskConfig): Task {
  const { progress: counted, claimed } = done(me);
  const reached = conditions[row.Completeid]?.(me, row.Completepar[1] ?? 0) ?? counted[row.Id] ?? 0;
  const Status = claimed.includes(row.Id) ? TaskStatus.完成已领奖 : reached >= (row.Completepar[0] ?? 1) ? TaskStatus.完成未领奖 : TaskStatus.未完成;
  return Task.create({ Id: row.Id, Status, Param: [reached], RefreshTime: refreshTime(me, row.Type) });
}

/** The exams of a certificate come when those of the one before are paid. */
function isHeld(me: Character, { Type, Sub_type: certificate }: TaskConfig): boolean {
  const exams = Type === TaskType.训练师 ? (GetTaskTable().Get_type(Type) ?? []) : [];
  return exams.every((row) => row.Sub_type >= certificate || done(me).claimed.includes(row.Id));
}

/** Counts what the player has done towards every task with that condition (`Completeid`). Some ask for one `kind` of deed: the condition's second number. */
export function count(me: Character, condition: number, by = 1, kind?: number): void {
  const { progress: counted } = done(me);
  const rows = GetTaskTable().all().filter((row) => row.Completeid === condition && (!row.Completepar[1] || row.Completepar[1] === kind));
  for (const { Id } of rows) counted[Id] = (counted[Id] ?? 0) + by;
  tell(me, rows);
}
function tell(me: Character, rows: readonly TaskConfig[]): void {
  const states = rows.filter((row) => isHeld(me, row)).map((row) => taskState(me, row));
  if (states.length) me.push(S2C_Task_Info.create({ TaskList: states }));
  const known = told.get(me) ?? new Map<number, number>();
  told.set(me, known);
  for (const { Id, Param: [reached] } of states) known.set(Id, reached!);
}

/** How far each task was when the player last heard of it. */
const told = new WeakMap<Character, Map<number, number>>();

export function after(me: Character, request: RequestName, asked: { Preview?: number }): void {
  const kind = asked.Preview ? undefined : counted[request];
  if (kind) count(me, kind);
  // What the player is or has may have changed with any request.
  const known = told.get(me), rows = GetTaskTable().all().filter((row) => conditions[row.Completeid] && isHeld(me, row));
  const news = rows.filter((row) => taskState(me, row).Param[0] !== known?.get(row.Id));
  if (news.length) tell(me, news);
}

export function load(me: Character): void {
  tell(me, GetTaskTable().all());
  tellBoxes(me);
}
function tellBoxes(me: Character): void {
  const { boxes = {} } = done(me);
  me.push(S2C_AchievementNumRewardStatus.create({ TaskInfoList: COUNTED.map((type) => ({ TaskType: type, StatusList: (boxes[type] ?? []).map((Num) => ({ Num, IsGet: 1 })) })) }));
}

export function newDay(me: Character): void {
  const mine = done(me), week = weekOf(me.world.day), types = mine.week === week ? DAILY : [...DAILY, TaskType.周常];
  const rows = types.flatMap((type) => GetTaskTable().Get_type(type) ?? []), over = new Set(rows.map((row) => row.Id));
  for (const id of over) delete mine.progress[id];
  for (const type of types) delete mine.boxes?.[type];
  mine.claimed = mine.claimed.filter((id) => !over.has(id));
  mine.week = week;
  // At login everything is sent.
  if (!told.has(me)) return;
  tell(me, rows);
  tellBoxes(me);
}

export const handlers: Handlers = {
  C2S_TaskStatus: (me, { TaskIdList }) => ({ TaskInfoList: TaskIdList.flatMap((id) => GetTaskTable().Get(id) ?? []).map((row) => taskState(me, row)) }),
  C2S_TaskReward(me, { Id }) {
    const row = GetTaskTable().Get(Id);
    // Those of the carnival are paid there, from their day on.
    if (!row || row.Type === TaskType.嘉年华 || !isHeld(me, row) || taskState(me, row).Status !== TaskStatus.完成未领奖) return ErrorCode.Err_NoComplete;
    done(me).claimed.push(Id);
    const AwardList = give(me, row.Finishreward.map((item, i): Stack => [item, row.Finishrewnum[i] ?? 0]));
    tell(me, row.Type === TaskType.训练师 ? GetTaskTable().Get_type(row.Type)! : [row]);
    return { AwardList };
  },
  C2S_AchievementNumReward_Get(me, { TaskType: type, Num }) {
    const row = GetAchievementTotalRewardsTable().Get_taskType_achieveAmount(type, Num)?.[0], mine = done(me);
    const paid = mine.claimed.filter((id) => GetTaskTable().Get(id)?.Type === type).length;
    if (!row || paid < row.AchieveAmount) return ErrorCode.Err_NoComplete;
    const boxes = ((mine.boxes ??= {})[type] ??= []);
    if (boxes.includes(Num)) return ErrorCode.Err_Max_Time;
    boxes.push(Num);
    tellBoxes(me);
    return { AwardList: give(me, row.ItemID.map((item, i): Stack => [item, row.ItemCount[i] ?? 0])) };
  },
};
