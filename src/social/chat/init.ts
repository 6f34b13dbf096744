/*
 * Ties the chat's component classes to their UI resources, using one map for both the runtime
 * binding and the `UiClasses` types.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents } from '@/ui/index.ts';
import { VT_聊天 } from './line.ts';
import { Extension_底部聊天部件 } from './strip.ts';

const components = {
  '通用/通用_聊天系统部件': Extension_底部聊天部件,
  '通用/通用_聊天对象': VT_聊天,
  '通用/通用_聊天预览': VT_聊天,
} as const;
declare module '@/platform/ui/files/views.ts' {
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  bindComponents(components);
}
