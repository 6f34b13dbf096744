import { LayerName } from '@/framework/constants.ts';
import { stage, type StagePointer } from '@/platform/stage.ts';
import { parts } from '@/platform/ui/index.ts';
import { BaseUI } from '../base-ui.ts';

/** A short sparkle wherever the player taps. */
export class UI_点击特效 extends BaseUI {
  static override readonly key = 'UI_点击特效';
  override resName = 'comm';
  override dependencies = ['effect'];
  override packageName = '通用';
  override componentName = '通用_点击特效';
  override layerName = LayerName.SceneLoading;
  override mDontDestroyAtCloseAll = true;

  override onAwake(): void {
    this.view!.touchable = false;
    stage.on('click', this, this.play);
  }
  private play({ x, y }: StagePointer): void {
    const { clip } = parts(this.view, '通用/通用_点击特效');
    const at = this.view!.stageToLocal(x, y);
    clip.setXY(at.x, at.y);
    clip.visible = true;
    clip.setPlaySettings(0, -1, 1, -1, () => (clip.visible = false));
    clip.playing = true;
  }
}
