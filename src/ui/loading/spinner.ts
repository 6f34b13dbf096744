import { LayerName } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/copyright.ts';
import { BaseUI } from '../base-ui.ts';

/** Turns while an answer or a window's files are awaited. Opened through `_showWait`. */
export class UI_等待菊花 extends BaseUI {
  static override readonly key = 'UI_等待菊花';
  override resName = 'loading';
  override packageName = '过场';
  override componentName = '等待菊花';
  override layerName = LayerName.Loading;

  override onAwake(): void {
    CopyrightMgr.getInstance().uiCopyright(this.view);
  }
}
