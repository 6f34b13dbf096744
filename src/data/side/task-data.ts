import { C2S_TaskStatus, type NumReward, type S2C_AchievementNumRewardStatus, type S2C_Task_Info, S2C_TaskStatus, Task, type TaskFinishReward } from '@proto';
import { TaskType } from '@/config/enums.ts';
import { getTaskInfo } from '@/config/queries/modes.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { TaskStatus } from '../enums.ts';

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

  private updateTask(tasks: Task[], task: Task): void {
    const at = tasks.findIndex((t) => t.Id === task.Id);
    if (task.Status === TaskStatus.删除任务) {
      if (at >= 0) tasks.splice(at, 1);
    } else if (at >= 0) tasks[at] = task;
    else tasks.push(task);
  }
}
