/*
 * Hands two picture addresses to the window's base class, and closes the window on a tap on either
 * `btn_close` or `block`.
 */
import { UrlConst } from '@/framework/url-const.ts';
import { BaseUI } from '../windows/base-ui.ts';
import { closeUIInstance } from '../functions.ts';
import { Win } from '../windows/win.ts';

/** Shows which elemental type is strong against which. */
export class UI_通用_精灵属性克制关系 extends Win('通用/通用_精灵属性克制关系', BaseUI, { loader_1: UrlConst.BigPic_属性克制1, loader_2: UrlConst.BigPic_属性克制2 }) {
  override onAwake(): void {
    const { btn_close, block } = this.ui;
    for (const part of [btn_close, block]) part.onClick(this, () => closeUIInstance(this));
  }
}
