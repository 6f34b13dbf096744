import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import type { SceneView } from '@/platform/scene3d/index.ts';

let kept: { name: string; view: SceneView } | null = null;

/** The map of the last visit, taken off the stage: coming back to it takes no time. */
export const keptMap = {
  keep(name: string, view: SceneView): void {
    view.hide();
    kept = { name, view };
  },
  /** Null when it is another map, which goes. */
  take(name: string): SceneView | null {
    const last = kept;
    kept = null;
    if (last?.name === name) return last.view;
    last?.view.destroy();
    return null;
  },
  /** The next visit loads the map anew. */
  free(name = kept?.name): void {
    kept?.view.destroy();
    kept = null;
    if (name) ResMgr.getInstance().pops([UrlConst.getSceneUrl(name), `res/plf/${name}.texture.zip`, `res/plf/${name}.plfb.zip`], true);
  },
};
