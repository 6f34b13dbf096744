import { battleHud } from '@/data/index.ts';
import type { Made } from '@/platform/ui/index.ts';
import { getUI, registerWindows } from '@/ui/index.ts';
import { UI_战斗_玩法 } from './window.ts';

const windows = { UI_战斗_玩法 };
declare module '@/ui/registry.ts' {
  interface Windows extends Made<typeof windows> {}
}

export function init(): void {
  registerWindows(windows);
  // The window is kept when it closes; a battle that nobody sees has weather too.
  const shown = () => (UI_战斗_玩法.isActive ? getUI(UI_战斗_玩法) : null);
  Object.assign(battleHud, {
    showSkyInfo: (weather) => shown()?.showSkyInfo(weather),
    closeSkyInfo: () => shown()?.closeSkyInfo(),
  } satisfies typeof battleHud);
}
