import type { Handler } from '@/platform/handler.ts';
import { updateTimer } from '@/platform/timer.ts';

/** A task for `TaskMgr`. Override `OnExecute` to start the work (and call `super.OnExecute()`); set `IsDone` at its end, and `Error` if it failed. */
export class TaskBase {
  IsRuning = false;
  Id = 0;
  IsDone = false;
  Error: unknown = null;

  get TaskName(): string | null {
    return null;
  }
  OnExecute(): void {
    this.IsRuning = true;
  }
  Reset(): void {
    this.IsRuning = false;
  }
}

/** Runs queued tasks frame by frame: those of the parallel list together, those of the sequence list one after the other. */
export class TaskMgr {
  progress = 0;
  currentTask: TaskBase | null = null;
  isFinished = false;
  /** Called after each finished task with the task and the progress. */
  mTaskItemFinished: Handler | null = null;
  private mParallelTask: TaskBase[] = [];
  private mSequenceTask: TaskBase[] = [];
  private mTaskNum = 0;
  private mIsRuning = false;

  constructor(
    private readonly mFailureStop: boolean,
    private readonly mFinished: Handler | null,
  ) {}

  /** Returns the task's id, or -1 when the list already contains the task. */
  AddTask(task: TaskBase, sequence = true): number {
    const list = sequence ? this.mSequenceTask : this.mParallelTask;
    if (list.includes(task)) return -1;
    list.push(task);
    task.Id = this.mTaskNum;
    this.mTaskNum = this.left;
    return task.Id;
  }

  Execute(): void {
    this.mIsRuning = true;
    updateTimer.frameLoop(1, this, this.step);
  }
  Stop(): void {
    this.mIsRuning = false;
    updateTimer.clearAll(this);
  }
  disponse(): void {
    this.Stop();
    for (const task of [...this.mParallelTask, ...this.mSequenceTask]) task.Reset();
  }

  private get left(): number {
    return this.mParallelTask.length + this.mSequenceTask.length;
  }

  private step(): void {
    for (const task of this.mParallelTask.slice()) {
      this.advance(task, this.mParallelTask);
      if (!this.mIsRuning) return;
    }
    const first = this.mSequenceTask[0];
    if (first) this.advance(first, this.mSequenceTask);
    if (this.mIsRuning && this.left === 0) this.finish(null);
  }

  private advance(task: TaskBase, list: TaskBase[]): void {
    if (task.IsDone && task.IsRuning) {
      list.splice(list.indexOf(task), 1);
      this.finishTask(task);
    } else if (!task.IsRuning) {
      this.currentTask = task;
      try {
        task.OnExecute();
      } catch (error) {
        console.error(`任务执行出错 ${task.TaskName ?? ''}`, error);
        list.splice(list.indexOf(task), 1);
        this.finish(error);
      }
    }
  }

  private finishTask(task: TaskBase): void {
    if (task.Error && this.mFailureStop) return this.finish(task.Error);
    this.progress = ((this.mTaskNum - this.left) / this.mTaskNum) * 100;
    this.mTaskItemFinished?.runWith(task, this.progress);
  }

  private finish(error: unknown): void {
    this.isFinished = true;
    this.Stop();
    this.progress = 100;
    this.mFinished?.runWith(error);
  }
}
