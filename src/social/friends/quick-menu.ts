import type { FriendBaseInfo } from '@proto';
import { data } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType } from '@/framework/events.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { BaseUI, closeUIInstance, getWindow, openWindow, showRedPoint, UIMgr, Win } from '@/ui/index.ts';

const State = { empty: 0, list: 1, delete: 2 };

/** A friend to talk to. */
export class VT_好友 extends UIComponent {
  private readonly ui = parts(this, '好友/VT_好友');

  init(friend: FriendBaseInfo, deletes: boolean): void {
    this.ui.player.RefreshByFriendInfo(friend);
    this.ui.ctrl.mode.turn(deletes ? 'delete' : 'open');
  }
  showRedCircle(on: boolean): void {
    showRedPoint(this, on);
  }
  onTap(open: () => void, remove: () => void): void {
    this.ui.btn_open.setClick(open);
    this.ui.btn_del.setClick(remove);
  }
}

interface Talk {
  friend: FriendBaseInfo;
  news: number;
  /** Of its last line; 0 without any. */
  time: number;
}
/** Who has written first; then those who are there; then the latest talks. */
function compare(a: Talk, b: Talk): number {
  if (a.news || b.news) return b.news - a.news;
  const there = Number(!!b.friend.IsOnline) - Number(!!a.friend.IsOnline);
  return there || (a.time || b.time ? b.time - a.time : b.friend.PlayerLevel - a.friend.PlayerLevel);
}

/** Friends at the edge of the screen, for a talk by one tap. */
export class UI_好友_左菜单栏弹框 extends Win('好友/好友_左菜单栏弹框', BaseUI) {
  override onAwake(): void {
    const { ui } = this;
    CopyrightMgr.getInstance().uiCopyright(this.view);
    ui.ctrl.state.onChange(this, this.refresh);
    ui.btn_clear.onClick(this, this.clear);
    ui.btn_list.onClick(this, () => openWindow('UI_好友_主界面'));
    ui.com_touchLayer.onClick(this, () => ui.trans.tween_hideCom.play(() => closeUIInstance(this)));
    for (const event of [GameEventType.FriendListUpdate, GameEventType.FriendCatchStateUpdate, GameEventType.PriveteChatChange]) this.listen(event, () => this.refresh());
  }
  override onShow(): void {
    this.ui.ctrl.state.turn(data().friendData.friends.length ? State.list : State.empty);
    this.refresh();
    data().friendData.getFriendIsCatchData();
  }

  refresh(): void {
    const { friendData, chatData } = data(), deletes = this.ui.ctrl.state.selectedIndex === State.delete;
    const talks = friendData.friends.map((friend): Talk => {
      const lines = chatData.getChatsByFriendId(friend.PlayerId);
      return { friend, news: chatData.getNewRecordNum(lines), time: lines.at(-1)?.SendTime ?? 0 };
    });
    this.ui.list.fill(talks.sort(compare), (row, { friend, news }) => {
      row.init(friend, deletes);
      row.showRedCircle(news > 0);
      row.onTap(() => UIMgr.getInstance().chatWith(friend), () => {
        this.remove([friend]);
        this.refresh();
      });
    });
  }
  private clear(): void {
    this.remove(data().friendData.friends);
    this.ui.list.numItems = 0;
  }
  /** The talk that lies open below goes on with somebody else: words for one would reach the other. */
  private remove(friends: readonly FriendBaseInfo[]): void {
    for (const friend of friends) data().chatData.removeFriendFromChat(friend);
    getWindow('UI_私聊_主界面')?.onShow();
  }
}
