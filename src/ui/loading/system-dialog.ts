import { LayerName } from '@/framework/constants.ts';
import { BaseUI } from '../windows/base-ui.ts';
import { closeUI, showUI } from '../functions.ts';
import { Win } from '../windows/win.ts';

/** A dialog that needs only the loading package. There is one at a time: a new one replaces it. */
export class UI_系统弹框 extends Win('过场/弹窗', BaseUI) {
  override layerName = LayerName.SceneLoading;
  override mDontDestroyAtCloseAll = true;
  private callback: (() => void) | null = null;

  static Show(title: string, text: string, twoButtons: boolean, onConfirm: (() => void) | null = null): void {
    showUI(UI_系统弹框, title, text, twoButtons, onConfirm);
  }

  override onAwake(): void {
    this.ui.btn_cancel.onClick(this, () => closeUI(UI_系统弹框));
    this.ui.btn_confirm.onClick(this, this.confirm);
  }

  override onShow(title: string, text: string, twoButtons: boolean, onConfirm: (() => void) | null): void {
    const { ui } = this;
    ui.title.text = title;
    ui.tip.text = text;
    ui.ctrl.btn.setPage(twoButtons ? 'two' : 'one');
    this.callback = onConfirm;
  }

  private confirm(): void {
    const { callback } = this;
    // First closed, so that the callback can open the next dialog.
    closeUI(UI_系统弹框);
    callback?.();
  }
}
