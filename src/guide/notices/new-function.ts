/*
 * Shows which features have opened, and runs the caller's callback when the window is destroyed,
 * by a tap or otherwise. The scheduler continues with its guides in that callback.
 */
import { LayerName } from '@/framework/constants.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { BaseWin02, closeUIInstance, Win } from '@/ui/index.ts';

/** Announces features that have just opened. */
export class UI_通用_开启新功能 extends Win('通用/通用_引导_解锁新功能弹窗', BaseWin02, { loader: UrlConst.BigPic_新功能 }) {
  override layerName = LayerName.SceneLoading;
  override mDontDestroyAtCloseAll = true;
  private onDone: (() => void) | null = null;

  override onShow(guides: readonly number[], done: () => void): void {
    console.log('开启新功能%o', guides);
    this.onDone = done;
    this.ui.com.initOpen(guides);
    this.ui.com.onClick(this, () => closeUIInstance(this));
    this.ui.party.play({});
  }
  override onDestroy(): void {
    super.onDestroy();
    const { onDone: done } = this;
    // Emptied before the call, so that the callback can't run twice.
    this.onDone = null;
    done?.();
  }
}
