/*
 * Drives `TaskMgr` with simulated time and checks its order, progress and final callback. Each
 * test gets a new runner, while the shared mock is cleared first so that calls don't carry over.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Handler } from '@/platform/handler.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { TaskBase, TaskMgr } from './tasks.ts';

const handleFinished = vi.fn();
let runner: TaskMgr;
beforeEach(() => {
  handleFinished.mockClear();
  runner = new TaskMgr(true, Handler.create(null, handleFinished, [], false));
});

class Throws extends TaskBase {
  override OnExecute(): void {
    throw new Error('broken');
  }
}

test('tasks in sequence wait for each other, parallel ones do not', () => {
  const [a, b, c, d] = [new TaskBase(), new TaskBase(), new TaskBase(), new TaskBase()];
  runner.AddTask(a);
  runner.AddTask(b);
  runner.AddTask(c, false);
  runner.AddTask(d, false);
  expect(runner.AddTask(a)).toBe(-1);
  runner.Execute();
  passTime(32);
  expect([a, b, c, d].map((t) => t.IsRuning)).toEqual([true, false, true, true]);
  a.IsDone = c.IsDone = d.IsDone = true;
  // One step removes c, d and then a; b, now first in the sequence, starts only in the step after.
  passTime(32);
  expect(b.IsRuning).toBe(true);
  // Three of four tasks are finished: (4 - 1) / 4 * 100 = 75.
  expect(runner.progress).toBe(75);
  b.IsDone = true;
  passTime(32);
  expect(handleFinished.mock.calls).toEqual([[null]]);
});

test('a task that fails or throws ends the run with its error, and the runner can be used again', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  runner.AddTask(new Throws());
  runner.Execute();
  passTime(32);
  expect(handleFinished.mock.lastCall![0]).toBeInstanceOf(Error);
  const fails = new TaskBase();
  fails.Error = 'lost';
  runner.AddTask(fails);
  runner.Execute();
  // The task must be running before `IsDone` counts, so one step starts it and a later one ends
  // it.
  passTime(16);
  fails.IsDone = true;
  passTime(16);
  expect(handleFinished).toHaveBeenLastCalledWith('lost');
  // Failed tasks have left the list, so this empty run finishes with null.
  runner.Execute();
  passTime(32);
  expect(handleFinished).toHaveBeenLastCalledWith(null);
});
