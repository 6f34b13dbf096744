import { TaskType } from '../../enums.ts';
import { GetGymConfigTable, GetGymCoordinatesTable, GetGymMapsTable, GetTaskTable, type GymCoordinatesConfig, type TaskConfig } from '../../tables/index.ts';

/** How a gym is held: `OccupiedStatus`. */
export const GymOccupiedStatus = { Neutral: 0, Npc: 1, Player: 2 } as const;
export const GymType = { Normal: 1, Senior: 2, Elite: 3, Champion: 4 } as const;
/** By the `Camp` of a gym's row. */
const HELD_AT_FIRST: Partial<Record<number, number>> = { 1: GymOccupiedStatus.Npc, 2: GymOccupiedStatus.Neutral };
/** `Recievetype` of a task that another one must come before. */
const FINISHED_FIRST = 2;
/** `Level_group` of a land's last task and of the one beyond all lands. */
const CHAMPION = 3;
const WORLD_CHAMPION = 4;
/** Settings that hold the highest level of a tier's gyms, by tier. */
const HIGHEST = ['', 'normalGymMaxLevel', 'seniorGymMaxLevel', 'eliteGymMaxLevel', 'kingGymMaxLevel'];
const HIGHEST_OF_ALL = 9;
/** Of a defender's drive, in percent. Berries can bring more. */
export const FULL_DRIVE = 100;

export const gymRow = (gym: number) => GetGymCoordinatesTable().Get_gymID(gym)?.[0];
/** How a gym is held while nobody has changed it; -1 for a row that doesn't say it. */
export const statusAtFirst = ({ Camp }: Pick<GymCoordinatesConfig, 'Camp'>): number => HELD_AT_FIRST[Camp] ?? -1;
export const gymSetting = (key: string): number | undefined => GetGymConfigTable().Get_key(key)?.[0]?.Value;
/** Of the gyms of a tier, 1 to 4. */
export const highestLevel = (tier: number): number => gymSetting(HIGHEST[tier] ?? '') ?? HIGHEST_OF_ALL;

/** The camp of a player or gym, 1 to 3; 0 without one. Its number holds the land too. */
export const colourOf = (camp: number): number => Math.max(0, Math.floor(camp / 10));

/** All lands in the order in which they join the world of a land's players, that land first. */
export const landsFrom = (land: number): readonly number[] => GetGymMapsTable().Get(land)?.TaskSort ?? [];
export const landName = (land: number): string => GetGymMapsTable().Get(land)?.MapName ?? '';
/** How many lands are one now, from the groups that have merged. */
export const mergeStage = (merged: readonly number[] | undefined): 1 | 2 | 4 | 8 => {
  const count = merged?.length ?? 0;
  return count <= 1 ? 1 : count === 2 || count === 4 ? count : 8;
};

const tasks = (): readonly TaskConfig[] => GetTaskTable().Get_type(TaskType.道馆) ?? [];
export const landTasks = (land: number): readonly TaskConfig[] => tasks().filter((task) => task.Sub_type === land);
export const championTask = (land: number): TaskConfig | undefined => tasks().find((task) => task.Sub_type === land && task.Level_group === CHAMPION);
export const worldChampionTask = (): TaskConfig | undefined => tasks().find((task) => task.Level_group === WORLD_CHAMPION);
/** The gym whose leader a task wants beaten. */
export const gymOfTask = (task: TaskConfig): number => task.Completepar[1] ?? 0;
export const taskOfGym = (gym: number): TaskConfig | undefined => tasks().find((task) => gymOfTask(task) === gym);
/** Tasks that must be finished before this one can be. */
export const tasksBefore = (task: TaskConfig): number[] => task.Recievetype.flatMap((kind, i) => (kind === FINISHED_FIRST ? (task.Recievepar[i] ?? []) : []));
