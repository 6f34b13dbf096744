/*
 * Shows players in the three kinds of rows that the friends window uses, each with the buttons
 * that fit the player's relation to the user. The window calls init whenever it fills a row; init
 * sets both the look and the tap handlers. Rows change no data themselves: flowers go through the
 * requests module, and relations through changeFriend.
 */
import type { FriendBaseInfo } from '@proto';
import { data } from '@/data/index.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { changeFriend } from '@/ui/friend-actions.ts';
import { collectFlower, sendFlower } from './requests.ts';

/** Row of a friend, with buttons to send and collect today's flowers. */
export class VT_好友_我的好友 extends UIComponent {
  private readonly ui = parts(this, '好友/listitem_好友_我的好友信息');

  init(friend: FriendBaseInfo, index: number): void {
    const { head, btn_get, btn_send, ctrl } = this.ui, { SentFlowerStatus: sent, PendGetFlowerStatus: got } = friend;
    head.RefreshByFriendInfo(friend);
    // Alternates two backgrounds: rows 0 and 2 get page 0, rows 1 and 3 get page 1.
    ctrl.bg.setPage(index % 2);
    // Status 0 means there is nothing from this friend and hides the button; 1 can be collected
    // and 2 has been.
    btn_get.visible = got > 0;
    parts(btn_get).ctrl.state.setPage(got === 2 ? '已收取' : '收取');
    parts(btn_send).ctrl.state.setPage(sent ? '已发送' : '发送');
    btn_get.setClick(() => collectFlower(friend));
    // Handlers are set on every init because a row can be given to another friend. The button
    // keeps its handler after sending; a second tap ends in sendFlower's own check.
    btn_send.setClick(() => sendFlower(friend));
  }
  setHeadHandler(open: (head: UIComponent) => void): void {
    this.ui.head.setClick(() => open(this.ui.head));
  }
}

/**
 * Page numbers of the row's state controller, so they must match the order of its pages.
 */
const State = { stranger: 0, asked: 1, friend: 2, blocked: 3 };

/** Row of a player who was searched for or is blocked. */
export class VT_好友_查找用户 extends UIComponent {
  private readonly ui = parts(this, '好友/listitem_好友_查找用户');

  init(who: FriendBaseInfo, isBlacklist: boolean): void {
    const { head, btn_add, btn_del, ctrl } = this.ui;
    head.RefreshByFriendInfo(who);
    // Rows of the blacklist skip the lookup, since their state is known from the list they are in.
    ctrl.state.setPage(isBlacklist ? State.blocked : getRelation(who.PlayerId));
    btn_add.setClick(() => changeFriend(who, 'Apply'));
    btn_del.setClick(() => changeFriend(who, 'Unblock'));
  }
}
function getRelation(id: string): number {
  const { friendData: me } = data();
  // The first match wins: a friend shows as a friend even if an earlier request to them is still
  // on record.
  if (me.getFriendInfoById(id)) return State.friend;
  if (me.getFriendBlackInfoById(id)) return State.blocked;
  return me.getFriendAppliedExist(id) ? State.asked : State.stranger;
}

/** Row of a player who wants to become a friend. */
export class VT_好友_申请用户 extends UIComponent {
  private readonly ui = parts(this, '好友/listitem_好友_申请用户');

  init(who: FriendBaseInfo): void {
    const { head, btn_yes, btn_no, btn_block } = this.ui;
    head.RefreshByFriendInfo(who);
    btn_yes.setClick(() => changeFriend(who, 'Accept'));
    btn_no.setClick(() => changeFriend(who, 'Reject'));
    btn_block.setClick(() => changeFriend(who, 'Block'));
  }
}
