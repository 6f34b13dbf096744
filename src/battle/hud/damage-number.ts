/*
 * Shows a floating damage number, or a mark or word when there is no damage, and hides itself
 * after its animation. The owner sets `callback` to learn when the number has faded and the
 * instance can be used again.
 */
import { EFFECT_HIT_STATUS_效果拔群, HitStatus } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { LayerName } from '@/framework/constants.ts';
import { BaseUI, Win } from '@/ui/index.ts';

const Mark = { none: 0, strong: 1, critical: 2 } as const;
const WHITE_FONT = 'ui://战斗/font_战斗_白', RED_FONT = 'ui://战斗/font_战斗_红';

/** Damage number over a pet, or a text such as "MISS" instead of a number. Instances are reused. */
export class UI_战斗_伤害数字 extends Win('战斗/label_战斗伤害', BaseUI) {
  override layerName = LayerName.Scene3D;
  override isFullScreen = false;
  /** Runs once, when the number has faded. */
  callback: (() => void) | null = null;

  override onAwake(): void {
    // Lets taps pass through to what lies beneath the number.
    this.view!.touchable = false;
  }

  initHurtNum(value: number, hit: number = HitStatus.正常, effect = 0): void {
    const { title, ctrl, trans } = this.ui;
    // Marks apply only without damage, and this one wins over the critical mark.
    const strong = !value && effect === EFFECT_HIT_STATUS_效果拔群;
    this.view!.visible = true;
    ctrl.spec.setPage(strong ? Mark.strong : !value && hit === HitStatus.暴击 ? Mark.critical : Mark.none);
    // A value of 25 gives "-25", white for a normal hit and red for another; 0 leaves the font
    // empty for words.
    title.font = value <= 0 ? '' : hit === HitStatus.正常 ? WHITE_FONT : RED_FONT;
    title.text = value > 0 ? `-${value}` : strong ? '' : getHitText(hit);
    trans.出现.play(() => this.onFaded());
  }
  private onFaded(): void {
    // The view may be gone by the time the animation ends.
    if (!this.view) return;
    this.view.visible = false;
    const { callback } = this;
    // Cleared before the call, so that a callback set during it isn't wiped out.
    this.callback = null;
    callback?.();
  }
}

function getHitText(hit: number): string {
  if (hit === HitStatus.MISS) return 'MISS';
  return hit === HitStatus.免疫 ? ConfigHelper.getClientTip('免疫') : '';
}
