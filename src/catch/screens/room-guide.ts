import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { storage } from '@/platform/storage.ts';
import { BaseUI, closeUIInstance, Win } from '@/ui/index.ts';

/** "hide" when the player doesn't want to see the guide again. */
export const GUIDE_KEY = 'Catch_guide', HIDE = 'hide';

/** How to catch, for those who are in a room for the first time. */
export class UI_捕捉_引导界面 extends Win('捕捉/捕捉_引导', BaseUI) {
  override onAwake(): void {
    CopyrightMgr.getInstance().uiCopyright(this.view);
    const { btn_comfirm, layer_touch } = this.ui;
    for (const end of [btn_comfirm, layer_touch]) end.onClick(this, this.done);
  }
  private done(): void {
    storage.set(GUIDE_KEY, this.ui.btn_toggle.selected ? HIDE : 'show');
    closeUIInstance(this);
  }
}
