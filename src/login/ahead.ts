import { CommScene } from '@/framework/comm-scene.ts';
import { Handler } from '@/platform/handler.ts';
import { showUI } from '@/ui/index.ts';
import { findWindow } from '@/ui/registry.ts';

/** The main city comes while the player still reads, writes and chooses. What is there or on its way isn't asked for again. */
export function loadCityAhead(): void {
  const group = CommScene.getPreLoadAssetGroup();
  group.onCompletion(Handler.create(null, (ok: boolean) => {
    if (!ok) return;
    group.startAddUipkPackagesAfterDone();
    const effect = findWindow('UI_点击特效');
    if (effect) showUI(effect);
  })).start();
}
