import { registerScene } from '@/framework/scene-registry.ts';
import type { Made } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows } from '@/ui/index.ts';
import { UI_捕捉_主界面 } from './main-window.ts';
import { VT_捕捉_精灵 } from './pet-cell.ts';
import { registerCatchDots } from './red-points.ts';
import { CatchScene } from './scene.ts';

const windows = { UI_捕捉_主界面 };
const components = { '通用/捕捉_列表_块状子物体': VT_捕捉_精灵, '捕捉/捕捉_列表_普通长条状子物体': VT_捕捉_精灵 } as const;
declare module '@/ui/registry.ts' {
  interface Windows extends Made<typeof windows> {}
}
declare module '@/platform/ui/views.ts' {
  interface UiClasses extends Made<typeof components> {}
}

export function init(): void {
  registerScene(CatchScene);
  registerWindows(windows);
  bindComponents(components);
  registerCatchDots();
}
