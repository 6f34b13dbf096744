import { battleHud } from '@/data/index.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, getUI, registerWindows } from '@/ui/index.ts';
import { Extension_战斗_精灵信息 } from './pet-panel.ts';
import { UI_战斗_玩法 } from './window.ts';

const windows = { UI_战斗_玩法 };
const components = { '战斗/战斗_精灵信息': Extension_战斗_精灵信息 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  registerWindows(windows);
  bindComponents(components);
  // Ignore calls while the window is closed: its instance is kept, and the weather also changes during battles in the background.
  const shown = () => (UI_战斗_玩法.isActive ? getUI(UI_战斗_玩法) : null);
  Object.assign(battleHud, {
    showSkyInfo: (weather) => shown()?.showSkyInfo(weather),
    closeSkyInfo: () => shown()?.closeSkyInfo(),
  } satisfies typeof battleHud);
}
