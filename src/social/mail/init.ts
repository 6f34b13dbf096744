/*
 * Registers the mailbox window, its row class and the red point for mail when init is called.
 */
import { data } from '@/data/index.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, RedPointConst, registerRedPoints, registerWindows } from '@/ui/index.ts';
import { UI_邮箱_主界面, VT_邮箱_邮箱标签 } from './window.ts';

const windows = { UI_邮箱_主界面 };
const components = { '邮箱/邮箱_VT_邮箱标签': VT_邮箱_邮箱标签 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  registerWindows(windows);
  // Counts mails that are unread or still hold something to claim, so reading alone may not clear
  // it.
  registerRedPoints({ [RedPointConst.MAIL]: () => data().emailData.getUnreadAndUngetMailList().length });
}
