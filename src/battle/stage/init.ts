/*
 * Fills the shared `battleStage` object with functions that lead to `Battle3D` and `StagedPet`, so
 * its callers needn't import either.
 */
import { battleStage } from '@/data/index.ts';
import { logoutCallbacks } from '@/framework/higher-layers.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { registerWindows } from '@/ui/index.ts';
import { Battle3D } from './battle-3d.ts';
import { StagedPet } from './staged-pet.ts';
import { UI_战斗切换 } from './switch-window.ts';

const windows = { UI_战斗切换 };
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
}

export function init(): void {
  registerWindows(windows);
  // `inst` is read at each call, not here: without a battle scene, everything except `Enter` and
  // `newPet` does nothing.
  Object.assign(battleStage, {
    Enter: () => Battle3D.Enter(),
    ShowDazhaoBg: (side) => Battle3D.inst?.ShowDazhaoBg(side),
    ShowSky(effect) {
      const sky = Battle3D.inst?.skillSkyApp;
      // An empty or missing name removes the current weather.
      if (effect) sky?.LoadEffect(effect);
      else sky?.disponse();
    },
    Dispose: (clearRes) => Battle3D.inst?.Dispose(clearRes),
    newPet: (info, side) => new StagedPet(info, side),
  } satisfies typeof battleStage);
  logoutCallbacks.push(() => Battle3D.inst?.Dispose());
}
