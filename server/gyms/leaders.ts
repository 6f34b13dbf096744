import { gymOfTask, gymRow, GymType, taskOfGym, tasksBefore } from '@/config/queries/modes/gyms.ts';
import { getTaskInfo } from '@/config/queries/modes/modes.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import type { Character } from '../character/character.ts';
import { setList } from '../character/variables.ts';
import { conditions } from '../character/tasks.ts';

const SMALL = PlayerVariableId.道馆第一次通关的道馆;
/** Larger gyms whose leader the player has beaten. The small ones are in the player variable `SMALL`, which the client reads. */
const beaten = (who: Character) => who.part('beatenLeaders', () => ({ gyms: [] as number[] }));

/** Whether the player has beaten the gym's leader. Each player has to do this once. */
export const hasBeaten = (who: Character, gym: number): boolean => [...(who.state.lists[SMALL] ?? []), ...beaten(who).gyms].includes(gym);
/** Whether the player may fight the gym's leader: all leaders before that one must be beaten. */
export function mayFight(who: Character, gym: number): boolean {
  const task = taskOfGym(gym);
  return !task || tasksBefore(task).every((needed) => hasBeaten(who, gymOfTask(getTaskInfo(needed)!)));
}
export function beat(who: Character, gym: number): void {
  if (hasBeaten(who, gym)) return;
  if (gymRow(gym)!.Type === GymType.Normal) setList(who, SMALL, [...(who.state.lists[SMALL] ?? []), gym]);
  else beaten(who).gyms.push(gym);
}

conditions[TaskConditionType.击败x次指定x道馆] = (who, gym) => (hasBeaten(who, gym) ? 1 : 0);
/** The only task with this condition asks for the champions of all lands. */
conditions[TaskConditionType.完成指定数量任务类型分组的任务] = (who) => beaten(who).gyms.filter((gym) => gymRow(gym)?.Type === GymType.Champion).length;
