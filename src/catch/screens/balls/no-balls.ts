import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { LayerName, UIMgr, Win } from '@/ui/index.ts';

/** Shown when the player throws without having a ball of the chosen kind. Its buttons lead to the ball market. */
export class UI_弹窗_精灵球不足 extends Win('通用/通用_弹框精灵球不足') {
  override layerName = LayerName.PopUp;

  override onAwake(): void {
    super.onAwake();
    const { frame, btn_yes, btn_go } = this.ui, review = CopyrightMgr.getInstance();
    review.uiCopyright(this.view);
    if (review.isCopyright) [frame.title, btn_go.title] = ['石头用完了', '石头集市 ›'];
    for (const button of [btn_yes, btn_go]) {
      button.onClick(this, () => {
        this.closeWin();
        UIMgr.getInstance().open精灵球市场();
      });
    }
  }
}
