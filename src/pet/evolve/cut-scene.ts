import { AudioMgr } from '@/framework/audio.ts';
import { LayerName } from '@/framework/constants.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import type { UIComponent, UIObject } from '@/platform/ui/index.ts';
import { type GifPet, setPetGif2Loader } from '@/ui/figures/index.ts';
import { BaseWin } from '@/ui/index.ts';

/**
 * A great moment that takes the whole screen and can't be closed before its end. Its clock runs from the opening: when a
 * picture or an effect fails to load, the player gets out all the same.
 */
export class CutScene extends BaseWin {
  override layerName: LayerName = LayerName.PopUp;
  override defaultSize = false;
  protected pets: GifPet[] = [];

  /** Neither frame nor zoom. */
  override onAwake(): void {
    this.fitScreen();
  }
  protected after(ms: number, fn: () => void): void {
    gameTimer.once(ms, this, fn);
  }
  protected stopClock(): void {
    clearTimers(this);
  }
  protected showPet(place: UIComponent, species: number, scale: number): GifPet {
    const pet = setPetGif2Loader(place, species, scale);
    this.pets.push(pet);
    return pet;
  }
  protected closesOn(area: UIObject): void {
    area.clearClick();
    area.onClick(this, () => this.closeWin());
  }
  override onDestroy(): void {
    super.onDestroy();
    AudioMgr.inst.stopSound();
  }
}
