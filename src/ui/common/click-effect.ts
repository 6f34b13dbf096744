/*
 * Moves a single clip to each tapped point and plays it there, so a new tap during playback takes
 * the clip away from the previous place.
 */
import { LayerName } from '@/framework/constants.ts';
import { stage, type StagePointer } from '@/platform/stage/stage.ts';
import { BaseUI } from '../windows/base-ui.ts';
import { Win } from '../windows/win.ts';

/** A short sparkle wherever the player taps. */
export class UI_点击特效 extends Win('通用/通用_点击特效', BaseUI) {
  override dependencies = ['effect'];
  override layerName = LayerName.SceneLoading;
  override mDontDestroyAtCloseAll = true;

  override onAwake(): void {
    // Keeps this window from taking the taps meant for what lies beneath it.
    this.view!.touchable = false;
    stage.on('click', this, this.play);
  }
  private play({ x, y }: StagePointer): void {
    const { clip } = this.ui;
    const at = this.view!.stageToLocal(x, y);
    clip.setXY(at.x, at.y);
    clip.visible = true;
    // Plays once from frame 0, then hides the clip.
    clip.setPlaySettings(0, -1, 1, -1, () => (clip.visible = false));
    clip.playing = true;
  }
}
