/*
 * Makes the friends windows, their row classes and their red points known to the UI framework when
 * init is called. The red points are passed as functions that read the friend data when they run,
 * so nothing is counted at registration.
 */
import { data } from '@/data/index.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, RedPointConst, registerRedPoints, registerWindows } from '@/ui/index.ts';
import { UI_好友_选择协战精灵 } from './chooser.ts';
import { UI_好友_左菜单栏弹框, VT_好友 } from './quick-menu.ts';
import { VT_好友_我的好友, VT_好友_查找用户, VT_好友_申请用户 } from './rows.ts';
import { UI_好友_主界面 } from './window.ts';

const windows = { UI_好友_主界面, UI_好友_选择协战精灵, UI_好友_左菜单栏弹框 };
const components = {
  '好友/listitem_好友_我的好友信息': VT_好友_我的好友,
  '好友/listitem_好友_查找用户': VT_好友_查找用户,
  '好友/listitem_好友_申请用户': VT_好友_申请用户,
  '好友/VT_好友': VT_好友,
} as const;
/**
 * The types come from the two objects above, so an entry added there is known to typed lookups as
 * well.
 */
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

const getFriendData = () => data().friendData;
/**
 * Status 1 is a flower that waits to be collected; collectFlower sets it to 2, which lowers this
 * count.
 */
const countFlowers = () => getFriendData().friends.filter((friend) => friend.PendGetFlowerStatus === 1).length;
const countRequests = () => getFriendData().friendRequests.length;

export function init(): void {
  bindComponents(components);
  registerWindows(windows);
  registerRedPoints({ [RedPointConst.FRIEND_GET]: countFlowers, [RedPointConst.FRIEND_REQUEST]: countRequests, [RedPointConst.FRIEND]: () => countFlowers() + countRequests() });
}
