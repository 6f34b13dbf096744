import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import type { SceneView } from '@/platform/scene3d/index.ts';

let cachedMap: { name: string; view: SceneView } | null = null;

/** Keeps the map of the last visit, hidden, so that coming back to it takes no time. */
export const mapCache = {
  keep(name: string, view: SceneView): void {
    view.hide();
    cachedMap = { name, view };
  },
  /** Returns the kept map if it has this name. Otherwise frees it and returns null. */
  take(name: string): SceneView | null {
    if (cachedMap?.name !== name) this.free();
    const view = cachedMap?.view ?? null;
    cachedMap = null;
    return view;
  },
  /** Destroys the kept map and frees the files of the map with this name. The next visit loads them again. */
  free(name = cachedMap?.name): void {
    cachedMap?.view.destroy();
    cachedMap = null;
    if (name) ResMgr.getInstance().pops([UrlConst.getSceneUrl(name), `res/plf/${name}.texture.zip`, `res/plf/${name}.plfb.zip`], true);
  },
};
