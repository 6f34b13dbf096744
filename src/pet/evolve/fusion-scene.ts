/*
 * Plays the effect of a fusion and then shows how far the aptitudes rose. `onShow` stores the
 * result and starts a timer. Either the timer or the skip button leads to `reveal`, which shows
 * the outcome and lets a tap close the window.
 */
import type { BagPet } from '@/data/index.ts';
import { getPetGifId } from '@/config/queries/pets/pets.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { WindowEffects } from '@/ui/figures/window-effects.ts';
import { CutScene } from './cut-scene.ts';

const REVEAL_DELAY_MS = 5000;
const PET_SCALE = 3;

/** Cut-scene of a fusion: an effect whirls around the pet, then its new aptitude is shown. */
export class UI_背包_精灵融合特效 extends Win('背包/背包_精灵融合特效', CutScene) {
  /**
   * Gain for each stat, in the order of the rows in the list.
   */
  private gains: readonly number[] = [];
  private code = 0;
  private rarity = 0;

  override onAwake(): void {
    super.onAwake();
    this.ui.loader_bg.url = UrlConst.BigPic_融合背景;
    this.ui.skip.onClick(this, this.reveal);
  }
  override onShow(pet: BagPet, gains: readonly number[], code: number): void {
    Object.assign(this, { gains, code, rarity: pet.rarity });
    void new WindowEffects(this.ui.effect).play('UI_beijing_luoxuan');
    this.showPet(this.ui.loader_pet, getPetGifId(pet), PET_SCALE);
    this.runAfter(REVEAL_DELAY_MS, this.reveal);
  }

  private reveal(): void {
    // A fusion can be answered with success and still raise nothing. That is shown as a failure
    // too.
    const { ui, gains, code } = this, isBetter = code === ErrorCode.Sucess && gains.some((gain) => gain > 0);
    // After a skip the timer is still running and would reveal the result a second time.
    this.stopTimers();
    ui.skip.visible = ui.txt_skip.visible = false;
    ui.loader_title.url = isBetter ? UrlConst.BigPic_融合成功 : UrlConst.BigPic_融合失败;
    ui.list_baseOfLv.visible = ui.tip.visible = true;
    ui.list_baseOfLv.children.forEach((row, i) => (row.getChild('text_add')!.text = isBetter && gains[i] ? `+${gains[i]}` : '[color=#999999]+0[/color]'));
    ui.trans.anim.play();
    ui.party.visible = isBetter;
    if (isBetter) ui.party.play({ title: ui.loader_title, cells: ui.list_baseOfLv.children, rarity: this.rarity, sound: UrlConst.Audio_精灵升星 });
    // An error code is reported on top of the failure picture.
    if (code !== ErrorCode.Sucess) UIMgr.getInstance().showErrorCode(code);
    this.closeOnTap(ui.effect);
  }

  override onDestroy(): void {
    super.onDestroy();
    // Releases the big pictures, including the result picture that wasn't shown.
    for (const picture of [UrlConst.BigPic_融合背景, UrlConst.BigPic_融合成功, UrlConst.BigPic_融合失败]) ResMgr.getInstance().clearBigTexture(picture);
  }
}
