/*
 * Plays the catch as a timed sequence. `onShow` puts up the animation of the pet, 875 ms later
 * `absorb` replaces it with the 3D effect of the ball, and after another 1100 ms the window closes
 * and the room manager shows the success. That makes 1975 ms in all.
 */
import { getCatchEffectUrl } from '../../room/throws/effects.ts';
import { CatchRoomMgr } from '@/catch/room/manager.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { ItemId } from '@/framework/ids.ts';
import { UrlConst } from '@/framework/url-const.ts';
import type { Embedded3D } from '@/platform/scene3d/index.ts';
import { systemTimer } from '@/platform/timer.ts';
import { type GifPet, QoViTool, setPetGif2Loader } from '@/ui/figures/index.ts';
import { Win } from '@/ui/index.ts';

const ABSORB_DELAY_MS = 875;
const CLOSE_DELAY_MS = 1100;

/** Shows how the master ball catches the pet that the player has chosen. */
export class UI_捕捉_大师球动画界面 extends Win('捕捉动图/捕捉动图_大师球捕捉动画') {
  override dependencies = ['comm', 'item'];
  private pet: GifPet | null = null;
  private effect: Embedded3D | null = null;

  override onShow(pet: number): void {
    const { ui } = this;
    this.view!.center();
    ui.ctrl.play.setPage(1);
    ui.bg.makeFullScreen();
    ui.bg.setScale(1.5, 1.5);
    // Release the animation of an earlier showing before its reference is overwritten.
    this.pet?.disponse();
    this.pet = setPetGif2Loader(ui.loader_pet, pet, 1.2);
    systemTimer.once(ABSORB_DELAY_MS, this, () => this.absorb(pet));
  }
  private absorb(pet: number): void {
    AudioMgr.inst.playSound(UrlConst.Audio_精灵球正在吸收精灵);
    this.effect = QoViTool.add3dToCom(this.ui.layer_3d, getCatchEffectUrl(ItemId.大师球));
    this.pet?.disponse();
    systemTimer.once(CLOSE_DELAY_MS, this, () => {
      this.closeWin();
      CatchRoomMgr.getInstance().showCatchSuccess(pet);
    });
  }

  override onDestroy(): void {
    super.onDestroy();
    // The effect is still null if the window is closed before `absorb` has run.
    QoViTool.garbageScene(this.effect);
    this.effect = null;
  }
}
