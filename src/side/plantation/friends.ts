/*
 * Lists the friends' gardens with marks for ripe fruit and thirsty plants, and opens the chosen
 * one. The window asks for the data when shown and draws again when it changes or when the player
 * picks another filter.
 */
import type { FriendPlantation } from '@proto';
import { data } from '@/data/index.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { openWindow, Win } from '@/ui/index.ts';

/** Values of `Status`: the friend has ripe fruit, or plants that need water. */
const STATUS_RIPE = 1, STATUS_THIRSTY = 2;

export class VT_种植园_好友列表对象 extends UIComponent {
  private readonly ui = parts(this, '种植园/VT_好友种植园');

  init({ FriendId, Status }: FriendPlantation, row: number, onVisit: () => void): void {
    const { playerIcon, ctrl, btn } = this.ui;
    playerIcon.RefreshByFriendInfo(data().friendData.getFriendInfoById(FriendId));
    ctrl.canSteal.setPage(Status.includes(STATUS_RIPE) ? 1 : 0);
    ctrl.canWtering.setPage(Status.includes(STATUS_THIRSTY) ? 1 : 0);
    ctrl.bgColor.setPage(row % 2 ? 0 : 1);
    btn.setClick(onVisit);
  }
}

/** List of the friends whose gardens the player can visit. */
export class UI_种植园_好友种植园列表 extends Win('种植园/种植园_好友种植园列表') {
  override onAwake(): void {
    super.onAwake();
    this.ui.list.setVirtual();
    this.ui.ctrl.search.onChange(this, this.draw);
  }
  override onShow(): void {
    data().farmData.getFriendsData();
    this.follow(this.draw);
  }
  private draw(): void {
    // The ids are strings; comparing them as numbers puts '9' before '10'.
    const wanted = this.ui.ctrl.search.selectedIndex, all = data().farmData.friendsGrounds.sort((a, b) => Number(a.FriendId) - Number(b.FriendId));
    // The filter's page number doubles as the `Status` value: 0 shows all, 1 ripe, 2 thirsty.
    const shown = wanted ? all.filter(({ Status }) => Status.includes(wanted)) : all;
    // Hands over the filtered list, so next and last in the garden window stay within the same
    // selection.
    this.ui.list.fill(shown, (row, friend, i) => row.init(friend, i, () => openWindow('UI_种植园_好友种植园详情', shown, i)));
  }
}
