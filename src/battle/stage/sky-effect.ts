import { LoadGruopInfo } from '@/framework/load-group.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { Handler } from '@/platform/handler.ts';
import { loadPrefab, type Node3D } from '@/platform/scene3d/index.ts';

/** The weather of the battle scene: one effect at a time. */
export class skyEffect {
  skyEffectOb: Node3D | null = null;
  private loadGroup: LoadGruopInfo | null = null;

  constructor(private readonly place: () => Node3D | null) {}

  LoadEffect(effectName: string): void {
    this.disponse();
    const url = UrlConst.getSkillEffectUrl(effectName);
    const group = (this.loadGroup = new LoadGruopInfo().add3d(url, 'sprite', true));
    group.onCompletion(Handler.create(this, () => {
      const effect = this.place() && loadPrefab(url);
      if (effect) this.skyEffectOb = this.place()!.add(effect);
    })).start();
  }
  DestoryEffect(): void {
    if (!this.skyEffectOb) return;
    console.log('销毁天气特效');
    this.skyEffectOb.destroy();
    this.skyEffectOb = null;
  }
  disponse(): void {
    this.loadGroup?.stop();
    this.loadGroup = null;
    this.DestoryEffect();
  }
}
