/*
 * Makes the guide's catch room and its two windows known to the registries of scenes and windows.
 * The same `windows` object gives the window names their types.
 */
import { registerScene } from '@/framework/scenes/scene-registry.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { registerWindows } from '@/ui/index.ts';
import { GuideCatchRoom } from './scene.ts';
import { UI_引导_辅助捕捉界面 } from './single-pet.ts';
import { UI_引导_辅助捕捉界面三选一 } from './starter-choice.ts';

const windows = { UI_引导_辅助捕捉界面, UI_引导_辅助捕捉界面三选一 };
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
}

export function init(): void {
  registerScene(GuideCatchRoom);
  registerWindows(windows);
}
