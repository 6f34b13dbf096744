/*
 * Registers the windows for viewing, editing and ordering several teams, binds their row classes
 * to the list items, and sets up the battle series.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows } from '@/ui/index.ts';
import { registerSeries } from '../series.ts';
import { UI_阵容多组 } from './editor.ts';
import { UI_阵容多组挑战, UI_阵容多组预览 } from './preview.ts';
import { UI_阵容多组对手 } from './rival.ts';
import { VT_通用_阵容多组, VT_通用_阵容多组对手, VT_通用_阵容多组小 } from './rows.ts';

/**
 * The keys matter: `openWindow` is called elsewhere with names such as `UI_阵容多组预览`.
 */
const windows = { UI_阵容多组, UI_阵容多组对手, UI_阵容多组预览, UI_阵容多组挑战 };
const components = {
  '通用/listitem_阵容多组': VT_通用_阵容多组,
  '通用/listitem_阵容多组对手': VT_通用_阵容多组对手,
  '通用/listitem_阵容多组小': VT_通用_阵容多组小,
} as const;
/**
 * The types are derived from the two objects above, so a new entry there is typed as well.
 */
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  registerWindows(windows);
  bindComponents(components);
  registerSeries();
}
