import type { Task } from '@proto';
import { TaskType } from '@/config/enums.ts';
import { getTaskInfo } from '@/config/queries/modes/modes.ts';
import { data } from '@/data/index.ts';

/** Returns the exams of the trainer's certificates, claimed ones first, and the level of the certificate that the player works on (0 without exams). */
export function getExams(): { exams: Task[]; certificate: number } {
  const exams = data().taskData.getAllTasksByType(TaskType.训练师).sort((a, b) => b.Status - a.Status || a.Id - b.Id);
  return { exams, certificate: getTaskInfo(exams.at(-1)?.Id ?? 0)?.Sub_type ?? 0 };
}
