import { TaskType } from '../../enums.ts';
import { GetGymConfigTable, GetGymCoordinatesTable, GetGymMapsTable, GetTaskTable, type GymCoordinatesConfig, type TaskConfig } from '../../tables/index.ts';

/** Who holds a gym: `OccupiedStatus` of the messages. */
export const GymOccupiedStatus = { Neutral: 0, Npc: 1, Player: 2 } as const;
export const GymType = { Normal: 1, Senior: 2, Elite: 3, Champion: 4 } as const;
/** Status of a gym that no player has taken yet, by the `Camp` of its row. */
const INITIAL_STATUS: Partial<Record<number, number>> = { 1: GymOccupiedStatus.Npc, 2: GymOccupiedStatus.Neutral };
/** Value of `Recievetype` that means: another task must be finished first. */
const PREREQUISITE_TYPE = 2;
/** `Level_group` of the last task of a land. */
const CHAMPION_TASK_GROUP = 3;
/** `Level_group` of the last task of all lands. */
const WORLD_CHAMPION_TASK_GROUP = 4;
/** Names of the settings with the highest gym level, by tier (`GymType`). */
const MAX_LEVEL_KEYS = ['', 'normalGymMaxLevel', 'seniorGymMaxLevel', 'eliteGymMaxLevel', 'kingGymMaxLevel'];
const DEFAULT_MAX_LEVEL = 9;
/** Full drive of a gym's defender, in percent. The lower its drive, the lower its stats. Berries can raise drive above this value. */
export const FULL_DRIVE_PERCENT = 100;

export const getGymRow = (gym: number) => GetGymCoordinatesTable().Get_gymID(gym)?.[0];
/** Status of a gym that no player has taken yet; -1 when its row doesn't say it. */
export const getInitialStatus = ({ Camp }: Pick<GymCoordinatesConfig, 'Camp'>): number => INITIAL_STATUS[Camp] ?? -1;
export const getGymSetting = (key: string): number | undefined => GetGymConfigTable().Get_key(key)?.[0]?.Value;
/** The drive up to which berries work: full drive if all defenders are fed at once, more for a single one. */
export const getDriveLimit = (feedsAll: boolean): number => (feedsAll ? FULL_DRIVE_PERCENT : (getGymSetting('kivaronDriveOverflowMax') ?? 0));
/** Number of berries that raise a defender's drive to the limit. */
export const countBerries = (drive: number, limit: number): number => Math.max(0, Math.ceil((limit - drive) / (getGymSetting('berryPlusDrive') ?? Infinity)));
/** Highest level of the gyms of a tier (`GymType`). */
export const getMaxGymLevel = (tier: number): number => getGymSetting(MAX_LEVEL_KEYS[tier] ?? '') ?? DEFAULT_MAX_LEVEL;

/** Colour of a camp id, from 1 to 3; 0 without a camp. The last digit of the id is the land. */
export const getCampColour = (camp: number): number => Math.max(0, Math.floor(camp / 10));

/** All lands in the order in which they merge with `land`, which comes first. */
export const getLandMergeOrder = (land: number): readonly number[] => GetGymMapsTable().Get(land)?.TaskSort ?? [];
export const getLandName = (land: number): string => GetGymMapsTable().Get(land)?.MapName ?? '';
/** Number of lands that form one world now, from the server's list of merged lands. */
export const getMergedLandCount = (merged: readonly number[] | undefined): 1 | 2 | 4 | 8 => {
  const count = merged?.length ?? 0;
  return count <= 1 ? 1 : count === 2 || count === 4 ? count : 8;
};

const getGymTasks = (): readonly TaskConfig[] => GetTaskTable().Get_type(TaskType.道馆) ?? [];
export const getLandTasks = (land: number): readonly TaskConfig[] => getGymTasks().filter((task) => task.Sub_type === land);
export const getChampionTask = (land: number): TaskConfig | undefined => getGymTasks().find((task) => task.Sub_type === land && task.Level_group === CHAMPION_TASK_GROUP);
export const getWorldChampionTask = (): TaskConfig | undefined => getGymTasks().find((task) => task.Level_group === WORLD_CHAMPION_TASK_GROUP);
/** The gym whose leader a task asks the player to beat. */
export const getTaskGym = (task: TaskConfig): number => task.Completepar[1] ?? 0;
export const getGymTask = (gym: number): TaskConfig | undefined => getGymTasks().find((task) => getTaskGym(task) === gym);
/** Tasks that must be finished before this one can be. */
export const getPrerequisiteTasks = (task: TaskConfig): number[] => task.Recievetype.flatMap((kind, i) => (kind === PREREQUISITE_TYPE ? (task.Recievepar[i] ?? []) : []));
