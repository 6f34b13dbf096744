import type { Made } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows } from '@/ui/index.ts';
import { VT_通用_排名 } from './badge.ts';
import { VT_排行榜_我的排名2, VT_排行榜_竞技场 } from './rows.ts';
import { UI_通用_排行榜竞技场 } from './window.ts';

const windows = { UI_通用_排行榜竞技场 };
const components = { '通用/label_排名': VT_通用_排名, '通用/listitem_排行榜竞技场': VT_排行榜_竞技场, '通用/listitem_通用_排行榜我的排名2': VT_排行榜_我的排名2 } as const;
declare module '@/ui/registry.ts' {
  interface Windows extends Made<typeof windows> {}
}
declare module '@/platform/ui/views.ts' {
  interface UiClasses extends Made<typeof components> {}
}

export function init(): void {
  registerWindows(windows);
  bindComponents(components);
}
