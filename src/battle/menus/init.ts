/*
 * Connects the battle windows and pet team components with the UI system, both at run time and in
 * the type system. `init` passes one table to `registerWindows` and the other to `bindComponents`.
 * The same tables feed the merged interfaces below, so a new entry is registered and typed in one
 * step.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents } from '@/ui/windows/components.ts';
import { registerWindows } from '@/ui/index.ts';
import { Extension_出战阵容道馆上阵, Extension_出战阵容道馆挑战, Extension_出战阵容道馆训练, VT_阵容_上阵格子 } from './gym-teams.ts';
import { UI_选择好友协战精灵, VT_选择好友协战精灵 } from './help-chooser.ts';
import { Extension_出战阵容带协战 } from './team-with-helper.ts';
import { Extension_出战阵容玩法敌方 } from './team-display.ts';
import { Extension_出战阵容 } from './own-team.ts';
import { UI_挑战阵容, UI_挑战阵容2 } from './previews.ts';
import { UI_战斗_结算 } from './settlement.ts';
import { UI_我的阵容协战, UI_我的阵容防守 } from './team-editor.ts';

const windows = { UI_战斗_结算, UI_我的阵容防守, UI_我的阵容协战, UI_选择好友协战精灵, UI_挑战阵容, UI_挑战阵容2 };
const components = {
  '通用/通用_精灵出战阵容': Extension_出战阵容,
  '通用/通用_精灵出战阵容协战': Extension_出战阵容带协战,
  '通用/通用_精灵出战阵容2': Extension_出战阵容玩法敌方,
  '通用/通用_精灵出战阵容3': Extension_出战阵容玩法敌方,
  '通用/通用_精灵出战阵容4': Extension_出战阵容玩法敌方,
  '通用/通用_精灵出战阵容5': Extension_出战阵容玩法敌方,
  '通用/com_阵容上阵位置': VT_阵容_上阵格子,
  '通用/通用_精灵出战阵容道馆1': Extension_出战阵容道馆训练,
  '通用/通用_精灵出战阵容道馆': Extension_出战阵容道馆挑战,
  '通用/通用_精灵出战阵容道馆上阵': Extension_出战阵容道馆上阵,
  '通用/VT_选择好友协战精灵': VT_选择好友协战精灵,
} as const;
/**
 * The table keys become the keys of the merged interfaces, so renaming an entry here also changes
 * which names type-check elsewhere.
 */
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  registerWindows(windows);
  bindComponents(components);
}
