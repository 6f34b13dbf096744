/*
 * Makes the gym windows and components known to the UI system, once init is called. The same two
 * maps also feed the type declarations, so names and types can't drift apart.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows } from '@/ui/index.ts';
import { VT_道馆_产出 } from './earnings.ts';
import { UI_道馆_喂食 } from './feeding.ts';
import { VT_道馆_守军, VT_道馆_驻守者, VT_阵营_宠物, VT_阵营_宠物展示 } from './guards.ts';
import { VT_道馆_门牌 } from './head.ts';
import { UI_阵营_NPC, UI_阵营_中立, UI_阵营_敌方 } from './foreign-gyms.ts';
import { UI_阵营_己方 } from './own-camp-gym.ts';
import { UI_道馆_宠物 } from './pet.ts';

/**
 * Each key is the name that openWindow takes, as in openWindow('UI_道馆_喂食', gym).
 */
const windows = { UI_阵营_中立, UI_阵营_NPC, UI_阵营_己方, UI_阵营_敌方, UI_道馆_宠物, UI_道馆_喂食 };
const components = {
  '道馆/道馆_门牌': VT_道馆_门牌, '道馆/道馆_守军': VT_道馆_守军, '道馆/道馆_驻守者': VT_道馆_驻守者, '道馆/道馆_产出': VT_道馆_产出,
  '道馆/阵营宠物站台': VT_阵营_宠物, '道馆/阵营宠物列表': VT_阵营_宠物展示,
} as const;
/**
 * Merges into the shared interfaces, at type level only; the calls in init do the work at run
 * time.
 */
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  registerWindows(windows);
  bindComponents(components);
}
