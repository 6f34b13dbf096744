import { registerWindow } from '@/ui/index.ts';
import { UI_通用_广告弹窗 } from './windows/ad-offer.ts';
import { UI_绑定手机 } from './windows/bind-phone.ts';

declare module '@/ui/registry.ts' {
  interface Windows {
    UI_通用_广告弹窗: UI_通用_广告弹窗;
    UI_绑定手机: UI_绑定手机;
  }
}

/** What of the host's services shows inside the game; the bridges themselves are there from the start. */
export function init(): void {
  registerWindow(UI_通用_广告弹窗, { loads: true });
  registerWindow(UI_绑定手机, { loads: true });
}
