import { onLogout } from '@/framework/above.ts';
import { registerScene } from '@/framework/scenes/scene-registry.ts';
import type { Made } from '@/platform/ui/index.ts';
import { registerWindows } from '@/ui/index.ts';
import { HomeScene } from './home-scene.ts';
import { UI_主城_主界面 } from './main-window.ts';

const windows = { UI_主城_主界面 };
declare module '@/ui/windows/registry.ts' {
  interface Windows extends Made<typeof windows> {}
}

export function init(): void {
  registerScene(HomeScene);
  registerWindows(windows);
  onLogout.push(() => HomeScene.getInstance()?.freeScene());
}
