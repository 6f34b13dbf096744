import type { FriendBaseInfo } from '@proto';
import { Win } from '@/ui/index.ts';

/** Friends who have reached the same floor as the player. */
export class UI_通用_同层好友 extends Win('通用/通用_同层好友') {
  override onShow(friends: readonly FriendBaseInfo[]): void {
    this.ui.list.fill(friends, (head, friend) => head.RefreshByFriendInfo(friend));
  }
}
