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
  Object.assign(battleHud, {
    showSkyInfo: (weather) => getUI(UI_战斗_玩法)?.showSkyInfo(weather),
    closeSkyInfo: () => getUI(UI_战斗_玩法)?.closeSkyInfo(),
  } satisfies typeof battleHud);
}
