/*
 * Makes the city's scene, window and red point known to the framework, and has the 3D scene freed
 * at logout.
 */
import { logoutCallbacks } from '@/framework/higher-layers.ts';
import { registerScene } from '@/framework/scenes/scene-registry.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { RedPointConst, registerRedPoints, registerWindows } from '@/ui/index.ts';
import { HomeScene } from './home-scene.ts';
import { UI_主城_主界面 } from './main-window.ts';
import { isCityRed } from './red-point.ts';

const windows = { UI_主城_主界面 };
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
}

export function init(): void {
  registerScene(HomeScene);
  registerWindows(windows);
  registerRedPoints({ [RedPointConst.MAIN_CITY]: isCityRed });
  // Looks the city up at logout, not now, and does nothing if it was never created.
  logoutCallbacks.push(() => HomeScene.getInstance()?.freeScene());
}
