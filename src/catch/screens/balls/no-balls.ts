import { LayerName, UIMgr, Win } from '@/ui/index.ts';

/** A throw without a ball: the way to new ones. */
export class UI_弹窗_精灵球不足 extends Win('通用/通用_弹框精灵球不足') {
  override layerName = LayerName.PopUp;

  override onAwake(): void {
    super.onAwake();
    for (const button of [this.ui.btn_yes, this.ui.btn_go]) {
      button.onClick(this, () => {
        this.closeWin();
        UIMgr.getInstance().open精灵球市场();
      });
    }
  }
}
