/*
 * Makes the treasure dungeon known to the interface: its row component, its two windows and its
 * red point. The declared interfaces derive from the same objects that `init` registers, so names
 * and types stay in step.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, RedPointConst, registerRedPoints, registerWindows } from '@/ui/index.ts';
import { UI_露波的宝藏_主界面 } from './hub.ts';
import { List_露波的宝藏_副本item } from './row.ts';
import { stageKinds, getVisitsLeft } from './stages.ts';
import { UI_露波的宝藏_副本界面 } from './window.ts';

const windows = { UI_露波的宝藏_主界面, UI_露波的宝藏_副本界面 };
const components = { '露波的宝藏/露波的宝藏_副本item': List_露波的宝藏_副本item } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  registerWindows(windows);
  // Visits are summed over the kinds, so 0, 2 and 0 left light the point.
  registerRedPoints({ [RedPointConst.MAIN_CITY_TITLE_LUBO]: () => stageKinds.reduce((sum, { kind }) => sum + getVisitsLeft(kind), 0) > 0 });
}
