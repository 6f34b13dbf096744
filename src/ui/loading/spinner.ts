import { LayerName } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { parts } from '@/platform/ui/index.ts';
import { BaseUI } from '../windows/base-ui.ts';

/**
 * Shown while the game waits for an answer or for a window's files. Opened through `_showWait`.
 * It doesn't extend `Win`, because the window manager imports it and `Win` imports the window manager.
 */
export class UI_等待菊花 extends BaseUI {
  override resName = 'loading';
  override packageName = '过场';
  override componentName = '等待菊花';
  override layerName = LayerName.Loading;

  override onAwake(): void {
    CopyrightMgr.getInstance().uiCopyright(parts(this.view, '过场/等待菊花').wheel);
  }
}
