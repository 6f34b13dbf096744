import { battleStage } from '@/data/index.ts';
import type { Made } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows } from '@/ui/index.ts';
import { Battle3D } from './battle-3d.ts';
import { Extension_战斗_精灵信息 } from './pet-panel.ts';
import { StagedPet } from './staged-pet.ts';
import { UI_战斗切换 } from './switch-window.ts';

const windows = { UI_战斗切换 };
const components = { '战斗/战斗_精灵信息': Extension_战斗_精灵信息 } as const;
declare module '@/ui/registry.ts' {
  interface Windows extends Made<typeof windows> {}
}
declare module '@/platform/ui/views.ts' {
  interface UiClasses extends Made<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  registerWindows(windows);
  Object.assign(battleStage, {
    Enter: () => Battle3D.Enter(),
    ShowDazhaoBg: (side) => Battle3D.inst?.ShowDazhaoBg(side),
    Dispose: (clearRes) => Battle3D.inst?.Dispose(clearRes),
    newPet: (info, side) => new StagedPet(info, side),
  } satisfies typeof battleStage);
}
