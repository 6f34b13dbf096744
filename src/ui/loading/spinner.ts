import { LayerName } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/copyright.ts';
import { BaseUI } from '../base-ui.ts';
import { Win } from '../win.ts';

/** Turns while an answer or a window's files are awaited. Opened through `_showWait`. */
export class UI_等待菊花 extends Win('过场/等待菊花', BaseUI) {
  override layerName = LayerName.Loading;

  override onAwake(): void {
    CopyrightMgr.getInstance().uiCopyright(this.ui.wheel);
  }
}
