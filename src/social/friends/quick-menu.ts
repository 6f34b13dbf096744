import type { FriendBaseInfo } from '@proto';
import { data } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { BaseUI, closeUIInstance, openWindow, showRedPoint, UIMgr, Win } from '@/ui/index.ts';

const State = { empty: 0, list: 1, delete: 2 };

/** A friend in the quick menu. A tap opens the private chat. */
export class VT_好友 extends UIComponent {
  private readonly ui = parts(this, '好友/VT_好友');

  init(friend: FriendBaseInfo, isDeleting: boolean): void {
    this.ui.player.RefreshByFriendInfo(friend);
    this.ui.ctrl.mode.setPage(isDeleting ? 'delete' : 'open');
  }
  showRedCircle(on: boolean): void {
    showRedPoint(this, on);
  }
  setButtonHandlers(open: () => void, remove: () => void): void {
    this.ui.btn_open.setClick(open);
    this.ui.btn_del.setClick(remove);
  }
}

interface Conversation {
  friend: FriendBaseInfo;
  unreadCount: number;
  /** Time of the last message; 0 if there is none. */
  time: number;
}
/** Friends with the most unread messages come first. The others: online friends first, then those with the latest message, then those with the highest level. */
function compareConversations(a: Conversation, b: Conversation): number {
  if (a.unreadCount || b.unreadCount) return b.unreadCount - a.unreadCount;
  const there = Number(!!b.friend.IsOnline) - Number(!!a.friend.IsOnline);
  return there || (a.time || b.time ? b.time - a.time : b.friend.PlayerLevel - a.friend.PlayerLevel);
}

/** List of friends at the edge of the screen. A tap on a friend opens the private chat. */
export class UI_好友_左菜单栏弹框 extends Win('好友/好友_左菜单栏弹框', BaseUI) {
  override onAwake(): void {
    const { ui } = this;
    CopyrightMgr.getInstance().uiCopyright(this.view);
    ui.ctrl.state.onChange(this, this.refresh);
    ui.btn_clear.onClick(this, this.clear);
    ui.btn_list.onClick(this, () => openWindow('UI_好友_主界面'));
    ui.com_touchLayer.onClick(this, () => ui.trans.tween_hideCom.play(() => closeUIInstance(this)));
  }
  override onShow(): void {
    this.ui.ctrl.state.setPage(data().friendData.friends.length ? State.list : State.empty);
    this.follow(this.refresh);
    data().friendData.getFriendIsCatchData();
  }

  private refresh(): void {
    const { friendData, chatData } = data(), isDeleting = this.ui.ctrl.state.selectedIndex === State.delete;
    const conversations = friendData.friends.map((friend): Conversation => {
      const lines = chatData.getChatsByFriendId(friend.PlayerId);
      return { friend, unreadCount: chatData.getNewRecordNum(lines), time: lines.at(-1)?.SendTime ?? 0 };
    });
    this.ui.list.fill(conversations.sort(compareConversations), (row, { friend, unreadCount }) => {
      row.init(friend, isDeleting);
      row.showRedCircle(unreadCount > 0);
      row.setButtonHandlers(() => UIMgr.getInstance().chatWith(friend), () => data().chatData.removeFriendFromChat(friend));
    });
  }
  private clear(): void {
    for (const friend of data().friendData.friends) data().chatData.removeFriendFromChat(friend);
    this.ui.ctrl.state.setPage(State.list);
  }
}
