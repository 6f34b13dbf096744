import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { Handler } from '@/platform/handler.ts';
import { loadPrefab, type Node3D } from '@/platform/scene3d/index.ts';

/** The weather of the battle scene: one effect at a time. */
export class skyEffect {
  skyEffectOb: Node3D | null = null;
  private readonly loadGroup = new LoadGruopInfo();
  private wantedUrl = '';

  constructor(private readonly getParentNode: () => Node3D | null) {}

  LoadEffect(effectName: string): void {
    this.DestoryEffect();
    this.wantedUrl = UrlConst.getSkillEffectUrl(effectName);
    this.loadGroup.add3d(this.wantedUrl, 'sprite', true).onCompletion(Handler.create(this, this.show)).start();
  }
  private show(): void {
    const place = this.wantedUrl && !this.skyEffectOb ? this.getParentNode() : null, effect = place && loadPrefab(this.wantedUrl);
    if (effect) this.skyEffectOb = place.add(effect);
  }
  DestoryEffect(): void {
    if (!this.skyEffectOb) return;
    console.log('销毁天气特效');
    this.skyEffectOb.destroy();
    this.skyEffectOb = null;
  }
  /** Removes the effect. If it is still loading, the load goes on, so that the file is there the next time. */
  disponse(): void {
    this.wantedUrl = '';
    this.DestoryEffect();
  }
  /** Called when the scene is destroyed: also frees the loaded effects. */
  free(): void {
    this.disponse();
    // Wait for a running load to end first: otherwise its file would stay in memory.
    this.loadGroup.onCompletion(Handler.create(this, () => this.loadGroup.clearRes(true))).start();
  }
}
