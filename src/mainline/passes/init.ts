/*
 * Registers the windows for pass gifts and rankings, and merges their types into `Windows` from
 * the same object, so names and types agree.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { registerWindows } from '@/ui/index.ts';
import { UI_战斗_通关奖励 } from './gifts.ts';
import { UI_战斗_通关奖励_排行榜, UI_战斗_通关奖励_排行榜奖励 } from './ranking.ts';

const windows = { UI_战斗_通关奖励, UI_战斗_通关奖励_排行榜, UI_战斗_通关奖励_排行榜奖励 };
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
}

export function init(): void {
  registerWindows(windows);
}
