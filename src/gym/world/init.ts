/*
 * One call to `init` registers the gym world's scene and windows, ties two red points to the same
 * check of the gym data, and puts two functions into `featureHooks`.
 */
import { registerScene } from '@/framework/scenes/scene-registry.ts';
import { data } from '@/data/index.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { featureHooks } from '@/ui/higher-layers.ts';
import { RedPointConst, registerRedPoints, registerWindows } from '@/ui/index.ts';
import { UI_道馆_选择阵营 } from './camp-choice.ts';
import { UI_道馆_电影镜头 } from './curtain.ts';
import { enter, loadGymWorld } from './enter.ts';
import { UI_道馆_主界面 } from './hud.ts';
import { GymScene } from './scene.ts';

const windows = { UI_道馆_主界面, UI_道馆_选择阵营, UI_道馆_电影镜头 };
/**
 * Derives the types from `windows`, so a window added to that object is typed under the same key
 * without a second list.
 */
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
}

export function init(): void {
  registerScene(GymScene);
  registerWindows(windows);
  const hasNewRecords = () => data().gymData.hasRedPoint;
  registerRedPoints({ [RedPointConst.GYM_MY]: hasNewRecords, [RedPointConst.GYM_MY_CAMP]: hasNewRecords });
  Object.assign(featureHooks, { loadGymWorld, enterGyms: enter });
}
