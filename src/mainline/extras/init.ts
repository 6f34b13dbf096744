import type { Made } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows } from '@/ui/index.ts';
import { UI_战斗_训练师证_主界面, UI_特效_获得证书, VT_战斗_星级特权 } from './certificate.ts';
import { UI_战斗_离线挂机奖励 } from './offline.ts';
import { UI_战斗_通关奖励_排行榜, UI_战斗_通关奖励_排行榜奖励 } from './pass-rank.ts';
import { UI_战斗_通关奖励 } from './pass-reward.ts';
import { UI_战斗_快速战斗 } from './quick-fight.ts';
import { Extension_战斗主线任务奖励, VT_战斗_任务描述 } from './task-box.ts';

const windows = {
  UI_战斗_快速战斗, UI_战斗_离线挂机奖励, UI_战斗_通关奖励, UI_战斗_通关奖励_排行榜, UI_战斗_通关奖励_排行榜奖励, UI_战斗_训练师证_主界面, UI_特效_获得证书,
};
const components = {
  '战斗/listitem_星级特权': VT_战斗_星级特权,
  '战斗/战斗_通关奖励小窗口': Extension_战斗主线任务奖励,
  '战斗/战斗_任务描述格子': VT_战斗_任务描述,
} as const;
declare module '@/ui/registry.ts' {
  interface Windows extends Made<typeof windows> {}
}
declare module '@/platform/ui/views.ts' {
  interface UiClasses extends Made<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  registerWindows(windows);
}
