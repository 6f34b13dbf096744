import { CommScene } from '@/framework/scenes/comm-scene.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { Handler } from '@/platform/handler.ts';
import { loader } from '@/platform/load/loader.ts';
import { stage } from '@/platform/stage/stage.ts';
import type { Picture } from '@/platform/stage/texture.ts';
import { showUI } from '@/ui/index.ts';
import { findWindowClass } from '@/ui/windows/registry.ts';

const FRAME_MS = 16;

/** Loads the main city while the player is still on the login page. Files that are loaded or being loaded aren't requested again. */
export function loadCityAhead(): void {
  const group = CommScene.getPreLoadAssetGroup();
  group.onCompletion(Handler.create(null, (ok: boolean) => {
    if (!ok) return;
    group.startAddUipkPackagesAfterDone();
    void uploadPictures([...group.addedUrls].filter((url) => /^res\/uipk\/.*\.png$/.test(url)));
    // Only fills the browser's cache.
    void loader.read(UrlConst.Audio_BGM_挂机行走, 'sound').catch(() => {});
    const effect = findWindowClass('UI_点击特效');
    if (effect) showUI(effect);
  })).start();
}

/** Uploads the pictures to the video card, one in each frame, so that the first frame of the game doesn't have to. */
async function uploadPictures(urls: readonly string[]): Promise<void> {
  for (const url of urls) {
    const picture = loader.get<Picture>(url);
    if (picture) stage.upload(picture);
    await new Promise((next) => setTimeout(next, FRAME_MS));
  }
}
