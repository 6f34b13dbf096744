import { ResMgr } from '@/framework/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { BaseUI } from '../base-ui.ts';
import { closeUIInstance } from '../functions.ts';
import { Win } from '../win.ts';

const PICTURES = [UrlConst.BigPic_属性克制1, UrlConst.BigPic_属性克制2] as const;

/** Which type is strong against which. */
export class UI_通用_精灵属性克制关系 extends Win('通用/通用_精灵属性克制关系', BaseUI) {
  override onAwake(): void {
    const { loader_1, loader_2, btn_close, block } = this.ui;
    [loader_1.url, loader_2.url] = PICTURES;
    for (const part of [btn_close, block]) part.onClick(this, () => closeUIInstance(this));
  }
  override onDestroy(): void {
    for (const url of PICTURES) ResMgr.getInstance().clearBigTexture(url);
  }
}
