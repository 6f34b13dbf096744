/*
 * Registers the five profile windows and adds their types to `Windows`. The two windows for
 * portraits and frames share a queue, and the other three are given none here.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { registerWindows, UIQueueName } from '@/ui/index.ts';
import { 玩家信息_更换头像, 玩家信息_更换头像框 } from './portraits.ts';
import { 玩家信息_使用改名卡 } from './rename.ts';
import { 玩家信息_兑换码, 玩家信息_设置 } from './settings.ts';

const windows = { 玩家信息_使用改名卡, 玩家信息_更换头像, 玩家信息_更换头像框, 玩家信息_设置, 玩家信息_兑换码 };
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
}

export function init(): void {
  registerWindows(windows, { 玩家信息_更换头像: UIQueueName.玩家信息, 玩家信息_更换头像框: UIQueueName.玩家信息 });
}
