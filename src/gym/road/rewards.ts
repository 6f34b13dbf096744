import { landTasks } from '@/config/queries/modes/gyms.ts';
import { data, TaskStatus } from '@/data/index.ts';

/** A task of the land is done and hasn't been paid. */
export const paysNow = (land: number): boolean => landTasks(land).some(({ Id }) => data().taskData.getTaskById(Id)?.Status === TaskStatus.完成未领奖);
