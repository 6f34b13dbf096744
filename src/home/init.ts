import { onLogout } from '@/framework/above.ts';
import { registerScene } from '@/framework/scene-registry.ts';
import { registerWindow } from '@/ui/index.ts';
import { HomeScene } from './home-scene.ts';
import { UI_主城_主界面 } from './main-window.ts';

declare module '@/ui/registry.ts' {
  interface Windows {
    UI_主城_主界面: UI_主城_主界面;
  }
}

export function init(): void {
  registerScene(HomeScene);
  registerWindow(UI_主城_主界面);
  onLogout.push(() => HomeScene.getInstance()?.freeScene());
}
