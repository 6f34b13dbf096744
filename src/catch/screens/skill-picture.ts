import { UrlConst } from '@/framework/url-const.ts';
import { systemTimer } from '@/platform/timer.ts';
import { BaseUI, closeUIInstance, Win } from '@/ui/index.ts';

/** Picture that covers the room while a skill is active. */
export class UI_捕捉_全屏技能效果界面 extends Win('捕捉/捕捉_全屏技能效果', BaseUI) {
  override onShow(ms: number, _skill: number): void {
    this.ui.icon.url = UrlConst.BigPic_捕捉技能_冰冻;
    systemTimer.once(ms, this, () => closeUIInstance(this));
  }
}
