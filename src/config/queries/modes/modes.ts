/*
 * Looks up the rows and settings behind tasks and play modes, by id, by key or by type. Functions
 * that use `Get` return one row, the total rewards return a list, and the settings return just the
 * `Value` of the first row with that key. The treasure-hunt code takes `getTreasureInfo` from here
 * to work out a task's duration.
 */
import { TaskType } from '../../enums.ts';
import { GetAchievementTotalRewardsTable, GetExpeditionWarTable, GetLegionConfigTable, GetPvpScoresectionTable, GetRolemodeTable, GetSkyTowerConfigTable, GetTaskTable, GetTeamUpConfigTable, GetTreasureTasksTable } from '../../tables/index.ts';

export const getTaskInfo = (task: number) => GetTaskTable().Get(task);
/** Rows of the reward boxes for a number of finished tasks of a kind. */
const getTotalRewards = (type: number) => GetAchievementTotalRewardsTable().Get_taskType(type);
export const getAchievementTotalRewards = () => getTotalRewards(TaskType.成就);
export const getDailyTaskTotalReward = () => getTotalRewards(TaskType.日常);
export const getWeeklyTaskTotalReward = () => getTotalRewards(TaskType.周常);
export const getPvpTaskTotalReward = () => getTotalRewards(TaskType.竞技场);
export const getTreasureInfo = (task: number) => GetTreasureTasksTable().Get(task);
export const getExpeditionWarInfo = (id: number) => GetExpeditionWarTable().Get(id);
export const getTeamUpConfig = (key: string) => GetTeamUpConfigTable().Get_key(key)?.[0]?.Value;
/**
 * An unknown key gives undefined here, so the caller has to choose the default.
 */
export const getLegionConfig = (key: string) => GetLegionConfigTable().Get_key(key)?.[0]?.Value;
/**
 * Unlike the two settings functions above, this falls back to 0, so a missing key can't be told
 * from a setting of 0.
 */
export const getTowerSetting = (key: string): number => GetSkyTowerConfigTable().Get_key(key)?.[0]?.Value ?? 0;
export const GetPvpScoresectionCfg = (id: number) => GetPvpScoresectionTable().Get(id);
/** Row of the figure ("model") that players of a sex have. */
export const getRoleMode = (sex: number) => GetRolemodeTable().Get_sex(sex)?.[0];
