import { LayerName } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { parts } from '@/platform/ui/index.ts';
import { BaseUI } from '../windows/base-ui.ts';

/** Turns while an answer or a window's files are awaited. Opened through `_showWait`, by the window manager itself: `Win` stands above that. */
export class UI_等待菊花 extends BaseUI {
  override resName = 'loading';
  override packageName = '过场';
  override componentName = '等待菊花';
  override layerName = LayerName.Loading;

  override onAwake(): void {
    CopyrightMgr.getInstance().uiCopyright(parts(this.view, '过场/等待菊花').wheel);
  }
}
