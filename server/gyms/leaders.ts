import { getTaskGym, getGymRow, GymType, getGymTask, getPrerequisiteTasks } from '@/config/queries/modes/gyms.ts';
import { getTaskInfo } from '@/config/queries/modes/modes.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import type { Character } from '../character/character.ts';
import { setList } from '../character/variables.ts';
import { progressGetters } from '../character/tasks.ts';

const SMALL_GYMS_VARIABLE = PlayerVariableId.道馆第一次通关的道馆;
/** Larger gyms whose leader the player has beaten. The small ones are in the player variable `SMALL_GYMS_VARIABLE`, which the client reads. */
const getBeatenLeaders = (who: Character) => who.getSaved('beatenLeaders', () => ({ gyms: [] as number[] }));

/** Whether the player has beaten the gym's leader. Each player has to do this once. */
export const hasBeaten = (who: Character, gym: number): boolean => [...(who.state.lists[SMALL_GYMS_VARIABLE] ?? []), ...getBeatenLeaders(who).gyms].includes(gym);
/** Whether the player may fight the gym's leader: all leaders before that one must be beaten. */
export function mayFight(who: Character, gym: number): boolean {
  const task = getGymTask(gym);
  return !task || getPrerequisiteTasks(task).every((needed) => hasBeaten(who, getTaskGym(getTaskInfo(needed)!)));
}
export function markLeaderBeaten(who: Character, gym: number): void {
  if (hasBeaten(who, gym)) return;
  if (getGymRow(gym)!.Type === GymType.Normal) setList(who, SMALL_GYMS_VARIABLE, [...(who.state.lists[SMALL_GYMS_VARIABLE] ?? []), gym]);
  else getBeatenLeaders(who).gyms.push(gym);
}

progressGetters[TaskConditionType.击败x次指定x道馆] = (who, gym) => (hasBeaten(who, gym) ? 1 : 0);
/** The only task with this condition asks for the champions of all lands. */
progressGetters[TaskConditionType.完成指定数量任务类型分组的任务] = (who) => getBeatenLeaders(who).gyms.filter((gym) => getGymRow(gym)?.Type === GymType.Champion).length;
