/*
 * Turns the carnival's tasks into gifts that open day by day, and adds a second list of gifts for
 * the number of tasks done. Both lists share the carnival's red point. A gift carries its task's
 * day in `Condition` and its place within that day in `Idx`, which is how the task is found again.
 */
import { GetTaskTable, type TaskConfig, TaskType } from '@/config/index.ts';
import { CARNIVAL_TASKS_PER_DAY } from '@/config/queries/activities.ts';
import { ActBackType, TaskStatus } from '@/data/enums.ts';
import { roundOf } from '../../activity-rounds.ts';
import type { Character } from '../../character/character.ts';
import { type Gift, giftsOf, registerGifts } from './activities.ts';
import { hasTask, taskState } from '../../character/tasks.ts';

const { Act_Back_Type_嘉年华: CARNIVAL, Act_Back_Type_嘉年华礼包: CARNIVAL_GIFTS } = ActBackType;
const DAY_SECONDS = 86_400;

const tasks = () => GetTaskTable().Get_type(TaskType.嘉年华) ?? [];
const tasksOf = (me: Character) => tasks().filter((row) => hasTask(me, row));
/**
 * Days start at 1: 86,399 seconds after the start it is still day 1, one second later day 2.
 */
const day = (me: Character) => Math.floor((me.world.second - roundOf(me, CARNIVAL)[0]) / DAY_SECONDS) + 1;
/** A task that was finished before its day counts as done from that day on. */
const isDone = (me: Character, row: TaskConfig) => taskState(me, row).Status !== TaskStatus.未完成 && row.Sub_type <= day(me);

const giftOf = (row: TaskConfig, Idx: number): Gift => ({ Idx, Condition: row.Sub_type, Param1: 0, Wares_id: '', Item: row.Finishreward, Num: row.Finishrewnum });
const getTasksOfDay = (one: number) => tasks().filter((row) => row.Sub_type === one);
const taskOf = ({ Condition, Idx }: Gift) => getTasksOfDay(Condition)[Idx % CARNIVAL_TASKS_PER_DAY]!;

registerGifts(CARNIVAL, {
  // The place is counted among all tasks of the day, including those this player doesn't have.
  // Otherwise a hidden task would shift the numbers and `taskOf` would find the wrong row.
  gifts: (me) => tasksOf(me).map((row) => giftOf(row, (row.Sub_type - 1) * CARNIVAL_TASKS_PER_DAY + getTasksOfDay(row.Sub_type).indexOf(row))),
  progress: (me, gift) => (isDone(me, taskOf(gift)) ? 1 : 0),
  isReady: (me, gift) => isDone(me, taskOf(gift)),
});
registerGifts(CARNIVAL_GIFTS, {
  gifts: (me) => giftsOf(CARNIVAL_GIFTS).filter(({ Condition }) => Condition <= tasksOf(me).length),
  progress: (me) => tasksOf(me).filter((row) => isDone(me, row)).length,
  redPointType: CARNIVAL,
});
