/*
 * Connects the offer windows and two pack rows to the UI: `init` binds the row classes to their
 * component paths, then registers the windows by class name.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows } from '@/ui/index.ts';
import { UI_新首充_主界面 } from './first.ts';
import { UI_自选礼包_主界面, UI_直购礼包_主界面 } from './packs.ts';
import { UI_新特惠礼包_主界面 } from './personal-offers.ts';
import { UI_私人定制 } from './picker.ts';
import { VT_直购礼包_listitem, VT_自选礼包_listitem } from './rows.ts';

const windows = { UI_自选礼包_主界面, UI_直购礼包_主界面, UI_私人定制, UI_新首充_主界面, UI_新特惠礼包_主界面 };
const components = { '活动/listitem_礼包': VT_自选礼包_listitem, '活动/listitem_直购礼包': VT_直购礼包_listitem } as const;
/**
 * Derives the types from the objects above, so an added entry is typed too.
 */
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  registerWindows(windows);
}
