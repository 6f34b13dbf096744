import {
  C2S_AchievementNumReward_Get, C2S_TaskStatus, NumReward, type RewardItem, S2C_AchievementNumReward_Get, type S2C_AchievementNumRewardStatus, type S2C_Task_Info, S2C_TaskStatus, Task, type TaskFinishReward,
} from '@proto';
import { TaskType } from '@/config/enums.ts';
import { getTaskInfo } from '@/config/queries/modes/modes.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { TaskStatus } from '../enums.ts';

/** State of a reward box for a number of finished tasks. */
export const TaskBoxState = { claimable: 0, claimed: 1, locked: 2 } as const;
/** Last to first. Achievements with any other status come after them. */
const ACHIEVEMENT_STATUS_ORDER = [TaskStatus.完成已领奖, TaskStatus.未完成, TaskStatus.完成未领奖] as number[];

/** Kinds of tasks with reward boxes for a number of finished tasks. */
const TYPES_WITH_BOXES = [TaskType.道馆, TaskType.周常, TaskType.成就, TaskType.日常, TaskType.竞技场];
const createEmptyClaims = () => new Map<number, NumReward[]>(TYPES_WITH_BOXES.map((type) => [type, []]));

export class TaskData {
  /** Null until the first list arrives. Later lists hold only the changed tasks. */
  allTasks: Task[] | null = null;
  /** Opened reward boxes by task type. Some servers send none until the player has opened the first box. */
  numRewards = createEmptyClaims();
  taskInfoList: TaskFinishReward[] = [];

  updateTaskData({ TaskList }: S2C_Task_Info): void {
    if (!this.allTasks) this.allTasks = TaskList;
    else for (const task of TaskList) this.updateTask(this.allTasks, task);
    ListenerMgr.inst.event(GameEventType.Task_update);
  }
  /** Updates the reward boxes of all kinds of tasks, not only of achievements. */
  updateAchievementSatus({ TaskInfoList }: S2C_AchievementNumRewardStatus): void {
    this.taskInfoList = TaskInfoList;
    this.numRewards = createEmptyClaims();
    for (const { TaskType: type, StatusList } of TaskInfoList) this.numRewards.get(type)?.push(...StatusList);
    ListenerMgr.inst.event(GameEventType.Task_update);
  }

  getTaskById(id: number): Task | null {
    return this.allTasks?.find((task) => task.Id === id) ?? null;
  }
  checkIsFinish(id: number): boolean {
    const task = this.getTaskById(id);
    return !!task && task.Status !== TaskStatus.未完成;
  }
  /**
   * Calls back with the tasks, after fetching those that the client doesn't have yet. A task that the server doesn't know counts as unfinished.
   * After a failure `done` gets only the tasks that the client already had.
   */
  getTaskByIds(ids: readonly number[], done: (tasks: Task[]) => void): void {
    const held = ids.flatMap((id) => this.getTaskById(id) ?? []), missing = ids.filter((id) => !this.getTaskById(id));
    if (!missing.length) return done(held);
    const give = () => done(held);
    ask(this, C2S_TaskStatus.create({ TaskIdList: missing }), S2C_TaskStatus, ({ TaskInfoList }) => {
      for (const id of missing) {
        const task = TaskInfoList.find((t) => t.Id === id) ?? Task.create({ Id: id, Status: TaskStatus.未完成, Param: [0] });
        this.updateTask((this.allTasks ??= []), task);
        held.push(task);
      }
      give();
    }, { fail: give });
  }
  /** Tasks of a kind: claimed ones first, then those that can be claimed, then unfinished ones. */
  getAllTasksByType(type: number): Task[] {
    return (this.allTasks ?? []).filter((task) => getTaskInfo(task.Id)?.Type === type).sort((a, b) => b.Status - a.Status);
  }
  /** Tasks of a kind without the claimed ones, finished ones first. */
  getTasksByType(type: number): Task[] {
    return this.getAllTasksByType(type).filter((task) => task.Status !== TaskStatus.完成已领奖);
  }
  getAllTasksByCondition(type: number, status: number): Task[] {
    return this.getAllTasksByType(type).filter((task) => task.Status === status);
  }
  /** Achievements in the order of the hall: those that can be claimed, unfinished ones, claimed ones. */
  getAllAchievementTasks(): Task[] {
    return this.getAllTasksByType(TaskType.成就).sort((a, b) => ACHIEVEMENT_STATUS_ORDER.indexOf(b.Status) - ACHIEVEMENT_STATUS_ORDER.indexOf(a.Status));
  }

  /** Claimed achievements: only they count in the hall. */
  getCompelectTasks(): Task[] {
    return this.getAllTasksByCondition(TaskType.成就, TaskStatus.完成已领奖);
  }
  /** How many tasks of a kind count towards its boxes. */
  countFinished(type: number): number {
    return this.getAllTasksByCondition(type, TaskStatus.完成已领奖).length + (this.taskInfoList.find((info) => info.TaskType === type)?.FinishNum ?? 0);
  }
  /** Returns the `TaskBoxState` of the reward box for `num` finished tasks. `current`: how many the player has finished. */
  checkBox(num: number, type: number, current = 0): number {
    // Servers may also list boxes that the player hasn't opened or reached yet.
    if (this.numRewards.get(type)?.some(({ Num, IsGet }) => Num === num && IsGet)) return TaskBoxState.claimed;
    return current >= num ? TaskBoxState.claimable : TaskBoxState.locked;
  }
  /** Opens the reward box for `num` finished tasks. The box is marked as opened even if the window closes before the answer arrives. */
  claimBox(type: number, num: number, done: (items: RewardItem[]) => void): void {
    ask(this, C2S_AchievementNumReward_Get.create({ TaskType: type, Num: num }), S2C_AchievementNumReward_Get, ({ AwardList }) => {
      this.getBox(num, type);
      done(AwardList);
    });
  }
  /** Marks a box as opened. */
  private getBox(num: number, type: number): void {
    const claims = this.numRewards.get(type), claim = claims?.find(({ Num }) => Num === num);
    if (claim) claim.IsGet = 1;
    else claims?.push(NumReward.create({ Num: num, IsGet: 1 }));
    ListenerMgr.inst.event(GameEventType.Task_update);
  }

  private updateTask(tasks: Task[], task: Task): void {
    const at = tasks.findIndex((t) => t.Id === task.Id);
    if (task.Status === TaskStatus.删除任务) {
      if (at >= 0) tasks.splice(at, 1);
    } else if (at >= 0) tasks[at] = task;
    else tasks.push(task);
  }
}
