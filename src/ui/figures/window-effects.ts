import { UrlConst } from '@/framework/url-const.ts';
import { loader } from '@/platform/load/loader.ts';
import type { Embedded3D } from '@/platform/scene3d/index.ts';
import type { UIObject } from '@/platform/ui/index.ts';
import { QoViTool } from './QoViTool.ts';

/** 3D effects over one component of a window. Each is created once and then replayed; all of them end with the component. */
export class WindowEffects {
  private scenes = new Map<string, Embedded3D>();

  constructor(private readonly component: UIObject | null) {}

  async play(name: string): Promise<void> {
    const { component: com, scenes } = this, url = UrlConst.getPrefabEffectUIEffect(name);
    const existing = scenes.get(name);
    if (existing) {
      existing.active = false;
      existing.active = true;
      // `scenes` has been replaced if the effects were cleared while this one loaded.
    } else if (com && (await loader.create3d([url])) && !com.isDisposed && scenes === this.scenes && !scenes.has(name)) scenes.set(name, QoViTool.add3dToCom(com, url));
  }
  clear(): void {
    for (const scene of this.scenes.values()) QoViTool.garbageScene(scene);
    this.scenes = new Map();
  }
}
