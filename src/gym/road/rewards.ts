import { getLandTasks } from '@/config/queries/modes/gyms.ts';
import { data, TaskStatus } from '@/data/index.ts';

/** Whether a finished task of the land has a reward that the player can claim. */
export const hasClaimableReward = (land: number): boolean => getLandTasks(land).some(({ Id }) => data().taskData.getTaskById(Id)?.Status === TaskStatus.完成未领奖);
