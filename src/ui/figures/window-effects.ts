import { UrlConst } from '@/framework/url-const.ts';
import { loader } from '@/platform/load/loader.ts';
import type { Embedded3D } from '@/platform/scene3d/index.ts';
import type { UIObject } from '@/platform/ui/index.ts';
import { QoViTool } from './QoViTool.ts';

/** 3D effects over one component of a window. Each is created once and then replayed; all of them end with the component. */
export class Effects {
  private readonly scenes = new Map<string, Embedded3D>();

  constructor(private readonly place: UIObject | null) {}

  async play(name: string): Promise<void> {
    const { place, scenes } = this, url = UrlConst.getPrefabEffectUIEffect(name);
    const known = scenes.get(name);
    if (known) {
      known.active = false;
      known.active = true;
    } else if (place && (await loader.create3d([url])) && !place.isDisposed && !scenes.has(name)) scenes.set(name, QoViTool.add3dToCom(place, url));
  }
  clear(): void {
    for (const scene of this.scenes.values()) QoViTool.garbageScene(scene);
    this.scenes.clear();
  }
}
