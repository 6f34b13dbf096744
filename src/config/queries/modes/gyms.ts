import { TaskType } from '../../enums.ts';
import { GetGymConfigTable, GetGymCoordinatesTable, GetGymMapsTable, GetTaskTable, type GymCoordinatesConfig, type TaskConfig } from '../../tables/index.ts';

/** Who holds a gym: `OccupiedStatus` of the messages. */
export const GymOccupiedStatus = { Neutral: 0, Npc: 1, Player: 2 } as const;
export const GymType = { Normal: 1, Senior: 2, Elite: 3, Champion: 4 } as const;
/** Status of a gym that no player has taken yet, by the `Camp` of its row. */
const HELD_AT_FIRST: Partial<Record<number, number>> = { 1: GymOccupiedStatus.Npc, 2: GymOccupiedStatus.Neutral };
/** `Recievetype` of the condition that another task must be finished first. */
const FINISHED_FIRST = 2;
/** `Level_group` of the last task of a land, and of the last task of all lands. */
const CHAMPION = 3;
const WORLD_CHAMPION = 4;
/** Names of the settings with the highest gym level, by tier (`GymType`). */
const HIGHEST = ['', 'normalGymMaxLevel', 'seniorGymMaxLevel', 'eliteGymMaxLevel', 'kingGymMaxLevel'];
const HIGHEST_OF_ALL = 9;
/** Full drive of a gym's defender, in percent. The lower its drive, the lower its stats. Berries can raise drive above this value. */
export const FULL_DRIVE = 100;

export const gymRow = (gym: number) => GetGymCoordinatesTable().Get_gymID(gym)?.[0];
/** Status of a gym that no player has taken yet; -1 when its row doesn't say it. */
export const statusAtFirst = ({ Camp }: Pick<GymCoordinatesConfig, 'Camp'>): number => HELD_AT_FIRST[Camp] ?? -1;
export const gymSetting = (key: string): number | undefined => GetGymConfigTable().Get_key(key)?.[0]?.Value;
/** Highest level of the gyms of a tier (`GymType`). */
export const highestLevel = (tier: number): number => gymSetting(HIGHEST[tier] ?? '') ?? HIGHEST_OF_ALL;

/** Colour of a camp id, from 1 to 3; 0 without a camp. The last digit of the id is the land. */
export const colourOf = (camp: number): number => Math.max(0, Math.floor(camp / 10));

/** All lands in the order in which they merge with `land`, which comes first. */
export const landsFrom = (land: number): readonly number[] => GetGymMapsTable().Get(land)?.TaskSort ?? [];
export const landName = (land: number): string => GetGymMapsTable().Get(land)?.MapName ?? '';
/** Number of lands that form one world now, from the server's list of merged lands. */
export const mergeStage = (merged: readonly number[] | undefined): 1 | 2 | 4 | 8 => {
  const count = merged?.length ?? 0;
  return count <= 1 ? 1 : count === 2 || count === 4 ? count : 8;
};

const tasks = (): readonly TaskConfig[] => GetTaskTable().Get_type(TaskType.道馆) ?? [];
export const landTasks = (land: number): readonly TaskConfig[] => tasks().filter((task) => task.Sub_type === land);
export const championTask = (land: number): TaskConfig | undefined => tasks().find((task) => task.Sub_type === land && task.Level_group === CHAMPION);
export const worldChampionTask = (): TaskConfig | undefined => tasks().find((task) => task.Level_group === WORLD_CHAMPION);
/** The gym whose leader a task asks the player to beat. */
export const gymOfTask = (task: TaskConfig): number => task.Completepar[1] ?? 0;
export const taskOfGym = (gym: number): TaskConfig | undefined => tasks().find((task) => gymOfTask(task) === gym);
/** Tasks that must be finished before this one can be. */
export const tasksBefore = (task: TaskConfig): number[] => task.Recievetype.flatMap((kind, i) => (kind === FINISHED_FIRST ? (task.Recievepar[i] ?? []) : []));
