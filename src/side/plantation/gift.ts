/*
 * Lets the player send the chosen seed to friends and shows how many gifts are left today. Both
 * the counter and the mark on each row come from `SendSeedToFriend` in the player's garden record,
 * so a gift has to be entered there to show up.
 */
import { C2S_SendFriendSeed, type FriendBaseInfo, S2C_SendFriendSeed } from '@proto';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getName } from '@/config/queries/items.ts';
import { data } from '@/data/index.ts';
import { ask } from '@/net/ask.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { Win } from '@/ui/index.ts';

export class VT_种植园_赠与好友 extends UIComponent {
  private readonly ui = parts(this, '种植园/VT_赠与好友');

  init(friend: FriendBaseInfo, row: number, isGiven: boolean, onGive: () => void): void {
    const { playerIcon, ctrl, btn } = this.ui;
    playerIcon.RefreshByFriendInfo(friend);
    ctrl.state.setPage(isGiven ? 1 : 0);
    ctrl.bgColor.setPage(row % 2 ? 0 : 1);
    btn.setClick(onGive);
  }
}

/** Gives a seed to friends, one per friend and day. */
export class UI_种植园_赠与好友 extends Win('种植园/种植园_赠与好友') {
  private seedId = 0;

  override onAwake(): void {
    super.onAwake();
    this.ui.list.setVirtual();
  }
  override onShow(seed: number): void {
    this.seedId = seed;
    this.ui.item.icon = getIconUrlById(seed);
    this.ui.item.title = `${getName(seed)}x1`;
    data().farmData.getMyDatas();
    this.follow(this.draw);
  }
  private draw(): void {
    const { farmData, friendData } = data(), given = farmData.data?.SendSeedToFriend ?? [];
    // Before the record has come, nobody counts as given. With a limit of 5 and two friends in the
    // list, 3 is shown.
    this.ui.sendNum.setVars({ num: farmData.sendMax - given.length });
    this.ui.list.fill(friendData.sortedFriends, (row, friend, i) => row.init(friend, i, given.includes(friend.PlayerId), () => this.give(friend.PlayerId)));
  }
  private give(FriendId: string): void {
    // Enters the friend in the local record, which lowers the counter and marks the row without
    // fetching the record again.
    ask(this, C2S_SendFriendSeed.create({ FriendId, SeedId: this.seedId }), S2C_SendFriendSeed, undefined, { keep: () => data().farmData.data?.SendSeedToFriend.push(FriendId) });
  }
}
