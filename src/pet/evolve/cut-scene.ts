import { AudioMgr } from '@/framework/audio.ts';
import { LayerName } from '@/framework/constants.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import type { UIComponent, UIObject } from '@/platform/ui/index.ts';
import { type GifPet, setPetGif2Loader } from '@/ui/figures/index.ts';
import { BaseWin } from '@/ui/index.ts';

/**
 * Full-screen scene that can't be closed before its end. Its timers start when it opens, so it also ends if a picture
 * or an effect fails to load.
 */
export class CutScene extends BaseWin {
  override layerName: LayerName = LayerName.PopUp;
  override defaultSize = false;
  protected pets: GifPet[] = [];

  /** Skips the frame and the opening animation of `BaseWin`. */
  override onAwake(): void {
    this.fitScreen();
  }
  protected runAfter(ms: number, fn: () => void): void {
    gameTimer.once(ms, this, fn);
  }
  protected stopTimers(): void {
    clearTimers(this);
  }
  protected showPet(place: UIComponent, species: number, scale: number): GifPet {
    const pet = setPetGif2Loader(place, species, scale);
    this.pets.push(pet);
    return pet;
  }
  protected closeOnTap(area: UIObject): void {
    area.clearClick();
    area.onClick(this, () => this.closeWin());
  }
  override onDestroy(): void {
    super.onDestroy();
    AudioMgr.inst.stopSound();
  }
}
