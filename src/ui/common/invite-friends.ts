/*
 * Shows friends in a virtual list and hands the chosen one to a callback. `onShow` stores its
 * arguments in fields, and `refresh` reads them to fill the rows. Who counts as invited isn't
 * stored here: `getInvited` is asked again for each friend, so a new refresh shows the caller's
 * current state.
 */
import type { FriendBaseInfo } from '@proto';
import { data, InviteStyle } from '@/data/index.ts';
import { showUI } from '../functions.ts';
import { Win } from '../windows/win.ts';

type InviteCallback = (friend: FriendBaseInfo) => void;
type InvitedFriends = readonly Pick<FriendBaseInfo, 'PlayerId'>[];

/** Lists friends whom the player can invite to a contest or to a private chat. */
export class UI_通用_邀请好友 extends Win('通用/通用_邀请好友') {
  /**
   * Read at the moment of the tap, so a caller can still change it after `Show`.
   */
  closeWinAfterInvited = true;
  /**
   * Read while a row is being filled, so a change shows only once the rows are filled again.
   */
  style_canInvitedOffLine = true;
  private invite: InviteCallback = () => {};
  private getInvited: () => InvitedFriends = () => [];
  private style: InviteStyle = InviteStyle.default;
  /** The friends to choose from; null for all friends that the player has at the moment. */
  private listedFriends: readonly FriendBaseInfo[] | null = null;
  private onInviteAll: ((friends: FriendBaseInfo[]) => void) | null = null;

  private get friends(): readonly FriendBaseInfo[] {
    return this.listedFriends ?? data().friendData.sortedFriends;
  }

  static Show(invite: InviteCallback, getInvited: () => InvitedFriends, style: InviteStyle = InviteStyle.default, friends?: readonly FriendBaseInfo[]): UI_通用_邀请好友 {
    return showUI(UI_通用_邀请好友, invite, getInvited, style, friends);
  }

  override onAwake(): void {
    super.onAwake();
    this.ui.list.setVirtual();
    this.ui.btn_oneClick.onClick(this, () => {
      // Friends who are offline are left out here even if `style_canInvitedOffLine` lets the
      // player invite them one by one.
      this.onInviteAll?.(this.friends.filter((friend) => friend.IsOnline && !this.isInvited(friend)));
      this.closeWin();
    });
  }
  override onShow(invite: InviteCallback, getInvited: () => InvitedFriends, style: InviteStyle = InviteStyle.default, listedFriends: readonly FriendBaseInfo[] | null = null): void {
    // Must come before `refresh`, which reads these fields.
    Object.assign(this, { invite, getInvited, style, listedFriends });
    this.follow(this.refresh);
    data().friendData.getFriendIsCatchData();
  }
  /** Shows the button that invites all friends who are online. */
  showOneClick(onInviteAll: (friends: FriendBaseInfo[]) => void): void {
    this.onInviteAll = onInviteAll;
    this.ui.ctrl.oneClick.setPage(true);
  }

  refresh(): void {
    const { chatData } = data();
    this.ui.list.fill(this.friends, (row, friend, i) => {
      const isChat = this.style === InviteStyle.chat;
      // Must come before `row.add` is used: the row picks one of its two invite buttons by the
      // colour set here.
      if (isChat) row.setStyle('私聊', '已在列表', 'blue');
      row.setNewMsgLabel(isChat ? chatData.getNewRecordNum(chatData.getChatsByFriendId(friend.PlayerId)) : 0);
      row.setBgColor(i);
      row.init(friend, !this.isInvited(friend));
      // The inner assignment decides whether the button can be tapped, and `grayed` gets the
      // opposite. For an offline friend with `style_canInvitedOffLine` false, `touchable` becomes
      // false and `grayed` true.
      row.add.grayed = !(row.add.touchable = this.style_canInvitedOffLine || !!friend.IsOnline);
      row.add.setClick(() => {
        this.invite(friend);
        if (this.closeWinAfterInvited) this.closeWin();
      });
    });
  }
  private isInvited({ PlayerId }: FriendBaseInfo): boolean {
    return this.getInvited().some((other) => other.PlayerId === PlayerId);
  }
}
