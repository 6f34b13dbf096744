import {
  C2S_AchievementNumReward_Get, C2S_TaskStatus, NumReward, type RewardItem, S2C_AchievementNumReward_Get, type S2C_AchievementNumRewardStatus, type S2C_Task_Info, S2C_TaskStatus, Task, type TaskFinishReward,
} from '@proto';
import { TaskType } from '@/config/enums.ts';
import { getTaskInfo } from '@/config/queries/modes/modes.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { TaskStatus } from '../enums.ts';

/** What a box for a number of finished tasks says. */
export const TaskBox = { claimable: 0, claimed: 1, locked: 2 } as const;
const HALL = [TaskStatus.完成未领奖, TaskStatus.未完成, TaskStatus.完成已领奖] as number[];

/** Kinds of task that pay for a number of finished ones. */
const COUNTED = [TaskType.道馆, TaskType.周常, TaskType.成就, TaskType.日常, TaskType.竞技场];

export class TaskData {
  /** Missing until the first list; later lists hold only what changed. */
  allTasks: Task[] | null = null;
  numRewards = new Map<number, NumReward[]>();
  taskInfoList: TaskFinishReward[] = [];

  updateTaskData({ TaskList }: S2C_Task_Info): void {
    if (!this.allTasks) this.allTasks = TaskList;
    else for (const task of TaskList) this.updateTask(this.allTasks, task);
    ListenerMgr.inst.event(GameEventType.Task_update);
  }
  updateAchievementSatus({ TaskInfoList }: S2C_AchievementNumRewardStatus): void {
    this.taskInfoList = TaskInfoList;
    this.numRewards = new Map(COUNTED.map((type) => [type, []]));
    for (const { TaskType: type, StatusList } of TaskInfoList) this.numRewards.get(type)?.push(...StatusList);
  }

  getTaskById(id: number): Task | null {
    return this.allTasks?.find((task) => task.Id === id) ?? null;
  }
  checkIsFinish(id: number): boolean {
    const task = this.getTaskById(id);
    return !!task && task.Status !== TaskStatus.未完成;
  }
  /** Asks for those that aren't held; one that the server doesn't know counts as unfinished. After a refusal only the held ones come. */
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
  /** Claimed ones first, then those to be claimed. */
  getAllTasksByType(type: number): Task[] {
    return (this.allTasks ?? []).filter((task) => getTaskInfo(task.Id)?.Type === type).sort((a, b) => b.Status - a.Status);
  }
  /** Those that are left to do, finished ones first. */
  getTasksByType(type: number): Task[] {
    return this.getAllTasksByType(type).filter((task) => task.Status !== TaskStatus.完成已领奖);
  }
  getAllTasksByCondition(type: number, status: number): Task[] {
    return this.getAllTasksByType(type).filter((task) => task.Status === status);
  }
  /** As the hall lists them: first what can be claimed, last what has been. */
  getAllAchievementTasks(): Task[] {
    return this.getAllTasksByType(TaskType.成就).sort((a, b) => HALL.indexOf(a.Status) - HALL.indexOf(b.Status));
  }

  /** The achievements that count in the hall. */
  getCompelectTasks(): Task[] {
    return this.getAllTasksByCondition(TaskType.成就, TaskStatus.完成已领奖);
  }
  /** How many tasks of a kind count towards its boxes. */
  finished(type: number): number {
    return this.getAllTasksByCondition(type, TaskStatus.完成已领奖).length + (this.taskInfoList.find((info) => info.TaskType === type)?.FinishNum ?? 0);
  }
  checkBox(num: number, type: number, current = 0): number {
    const claims = this.numRewards.get(type);
    if (!this.allTasks || !claims) return TaskBox.locked;
    const claim = claims.find(({ Num }) => Num === num);
    return claim ? claim.IsGet : current >= num ? TaskBox.claimable : TaskBox.locked;
  }
  /** Opens the box for so many finished tasks. Whoever asks may be gone when the answer comes: the box is open all the same. */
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
