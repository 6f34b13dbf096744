import type { FriendBaseInfo } from '@proto';
import { data, InviteStyle } from '@/data/index.ts';
import { GameEventType } from '@/framework/events.ts';
import { showUI } from '../functions.ts';
import { Win } from '../windows/win.ts';

type Invite = (friend: FriendBaseInfo) => void;
type Asked = readonly Pick<FriendBaseInfo, 'PlayerId'>[];

/** Lists friends whom the player can invite to a contest or to a private chat. */
export class UI_通用_邀请好友 extends Win('通用/通用_邀请好友') {
  closeWinAfterInvited = true;
  style_canInvitedOffLine = true;
  private invite: Invite = () => {};
  private invited: Asked = [];
  private style: InviteStyle = InviteStyle.default;
  private friends: readonly FriendBaseInfo[] = [];
  private inviteAll: ((friends: FriendBaseInfo[]) => void) | null = null;

  static Show(invite: Invite, invited: Asked, style: InviteStyle = InviteStyle.default, friends?: readonly FriendBaseInfo[]): UI_通用_邀请好友 {
    return showUI(UI_通用_邀请好友, invite, invited, style, friends);
  }

  override onAwake(): void {
    super.onAwake();
    this.ui.btn_oneClick.onClick(this, () => {
      this.inviteAll?.(this.friends.filter((friend) => friend.IsOnline && !this.isInvited(friend)));
      this.closeWin();
    });
    this.listen(GameEventType.FriendCatchStateUpdate, () => this.refresh(this.invited));
  }
  override onShow(invite: Invite, invited: Asked, style: InviteStyle = InviteStyle.default, friends: readonly FriendBaseInfo[] = data().friendData.inOrder): void {
    Object.assign(this, { invite, style, friends });
    this.refresh(invited);
    data().friendData.getFriendIsCatchData();
  }
  showOneClick(inviteAll: (friends: FriendBaseInfo[]) => void): void {
    this.inviteAll = inviteAll;
    this.ui.ctrl.oneClick.turn(true);
  }

  refresh(invited: Asked): void {
    this.invited = invited;
    const { chatData } = data();
    this.ui.list.fill(this.friends, (row, friend, i) => {
      const isChat = this.style === InviteStyle.chat;
      if (isChat) row.setStyle('私聊', '已在列表', 'blue');
      row.setNewMsgLabel(isChat ? chatData.getNewRecordNum(chatData.getChatsByFriendId(friend.PlayerId)) : 0);
      row.setBgColor(i);
      row.init(friend, !this.isInvited(friend));
      row.add.grayed = !(row.add.touchable = this.style_canInvitedOffLine || !!friend.IsOnline);
      row.add.setClick(() => {
        this.invite(friend);
        if (this.closeWinAfterInvited) this.closeWin();
      });
    });
  }
  private isInvited({ PlayerId }: FriendBaseInfo): boolean {
    return this.invited.some((other) => other.PlayerId === PlayerId);
  }
}
