import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { storage } from '@/platform/storage.ts';
import { BaseUI, closeUIInstance, Win } from '@/ui/index.ts';

/** `GUIDE_KEY`: storage key. Its value is `LESSON_HIDDEN` if the player doesn't want to see the lesson again. */
export const GUIDE_KEY = 'Catch_guide', LESSON_HIDDEN = 'hide';

/** Lesson about throwing balls. It opens in each catch room until the player turns it off. */
export class UI_捕捉_引导界面 extends Win('捕捉/捕捉_引导', BaseUI) {
  override onAwake(): void {
    CopyrightMgr.getInstance().uiCopyright(this.view);
    const { btn_comfirm, layer_touch } = this.ui;
    for (const end of [btn_comfirm, layer_touch]) end.onClick(this, this.onConfirm);
  }
  private onConfirm(): void {
    storage.set(GUIDE_KEY, this.ui.btn_toggle.selected ? LESSON_HIDDEN : 'show');
    closeUIInstance(this);
  }
}
