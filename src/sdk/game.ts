import type { InstancesOf } from '@/platform/ui/index.ts';
import { registerWindows } from '@/ui/index.ts';
import { UI_通用_广告弹窗 } from './windows/ad-offer.ts';
import { UI_绑定手机 } from './windows/bind-phone.ts';

const windows = { UI_通用_广告弹窗, UI_绑定手机 };
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
}

/** Registers the windows for ads and for binding a phone number. The bridges themselves exist from the start (`init.ts`). */
export const init = (): void => registerWindows(windows);
