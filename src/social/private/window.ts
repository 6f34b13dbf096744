import { type FriendBaseInfo, S2C_Chat, type S2C_SyncChatInfo } from '@proto';
import { ChatData } from '@/data/social/chat-data.ts';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType } from '@/framework/events.ts';
import { Helper } from '@/framework/helper.ts';
import { isAwaited } from '@/net/ask.ts';
import { parts } from '@/platform/ui/index.ts';
import { openWindow, UIMgr, Win } from '@/ui/index.ts';
import type { VT_私聊_聊天框 } from './bubble.ts';

const FRIEND_ROW_URL = 'ui://私聊/私聊_好友对话框';
const OWN_ROW_URL = 'ui://私聊/私聊_玩家对话框';
/** Height of the window while no partner is chosen. */
const HEIGHT_WITHOUT_PARTNER = 480;
const MENU = 'UI_好友_左菜单栏弹框';

/** Private chat with `chatData.cur_friend`. To choose the partner, set it before opening the window. */
export class UI_私聊_主界面 extends Win('私聊/私聊_聊天界面') {
  private lines: readonly S2C_SyncChatInfo[] = [];
  /** Null until the window has been drawn. */
  private shownPartnerId: string | null = null;

  private get data(): ChatData {
    return data().chatData;
  }
  private get partner(): FriendBaseInfo | null {
    const { cur_friend } = this.data;
    return cur_friend && (data().friendData.getFriendBaseInfoById(cur_friend.PlayerId) ?? cur_friend);
  }
  private isMine({ PlayerId }: S2C_SyncChatInfo): boolean {
    return PlayerId === data().playerData.id;
  }

  /** The height doesn't depend on the number of messages, so that the input field keeps its place. Without a partner there is no input field. */
  protected override get contentHeight(): number {
    return this.partner ? this.view!.sourceHeight : HEIGHT_WITHOUT_PARTNER;
  }
  override onAwake(): void {
    super.onAwake();
    const { ui } = this, { send, input } = parts(ui.com_send), { list_chat: list } = ui;
    list.setItemProvider(this, (i) => (this.isMine(this.lines[i]!) ? OWN_ROW_URL : FRIEND_ROW_URL));
    list.setItemRenderer(this, this.fillRow);
    list.setVirtual();
    // `onRowsMeasured` fits a window's height to its rows. This window has a fixed height, and without the callback the text of an empty list is centred.
    list.onRowsMeasured = null;
    list.scroll!.onScrollEnd(this, this.onScrollEnd);
    send.onClick(this, this.send);
    input.on('submit', this, this.send);
    ui.label_newMsg.onClick(this, this.scrollToEnd);
    ui.label_chat.onClick(this, this.openQuickMenu);
    CopyrightMgr.getInstance().uiCopyright(ui.label_chat);
    this.listen(GameEventType.PriveteChatChange, this.onMessage);
  }
  override onShow(): void {
    this.shownPartnerId = null;
    this.follow(this.draw);
  }
  private showEnd(): void {
    this.fitScreen();
    this.ui.list_chat.scroll!.scrollToBottom();
    this.onScrollEnd();
  }
  private draw(): void {
    const { partner, ui } = this, id = partner?.PlayerId ?? '', isNew = id !== this.shownPartnerId;
    this.shownPartnerId = id;
    ui.ctrl.showRedCircle.setPage(this.data.hasUnread(id));
    ui.frame.title = partner?.PlayerName ?? '私聊';
    ui.list_chat.emptyText = partner ? '打个招呼，聊聊你的精灵吧' : '先在好友列表里选一位，再打个招呼吧';
    ui.label_online.visible = ui.com_send.visible = !!partner;
    parts(ui.label_online).ctrl.online.setPage(!!partner?.IsOnline);
    const scroll = ui.list_chat.scroll!, isAtEnd = scroll.posY === scroll.maxY;
    this.refresh();
    if (isNew) this.showEnd();
    // The last message has grown if three minutes have passed, because it shows its time then.
    else if (isAtEnd) scroll.scrollToBottom();
  }

  private refresh(): void {
    const { partner } = this;
    this.lines = partner ? this.data.getChatsByFriendId(partner.PlayerId) : [];
    this.ui.list_chat.numItems = this.lines.length;
  }
  private fillRow(i: number, row: VT_私聊_聊天框): void {
    const { lines } = this, line = lines[i]!, { playerData, friendData } = data();
    if (this.isMine(line)) row.initMine(playerData.info.Player!, line.Text);
    else row.initFriend(friendData.getFriendBaseInfoById(line.PlayerId), line.Text);
    line.IsNew = false;
    const isLater = (second: number, than: number) => second - than >= ChatData.ChatInterver, isLast = i === lines.length - 1;
    const showsTime = (i > 0 && isLater(line.SendTime, lines[i - 1]!.SendTime)) || (isLast && isLater(GameTimeMgr.getInstance().secondTime, line.SendTime));
    row.showTime(showsTime, Helper.timeToStrMin(line.SendTime));
  }

  private onMessage(line: S2C_SyncChatInfo): void {
    const { partner, ui } = this, isMine = this.isMine(line);
    if (!isMine && line.PlayerId !== partner?.PlayerId) return;
    // Also follows during a fling: its end marks all messages as read, so the player would never notice one that lies below.
    const scroll = ui.list_chat.scroll!, follows = isMine || scroll.isMoving || scroll.posY >= scroll.maxY - 1;
    this.refresh();
    if (follows) return this.scrollToEnd();
    ui.label_newMsg.setVars({ count: this.data.getNewRecordNum(this.lines) });
    ui.ctrl.showNewTip.setPage(true);
  }
  private scrollToEnd(): void {
    const scroll = this.ui.list_chat.scroll!;
    scroll.scrollToBottom(true);
    // If the list doesn't have to move, `onScrollEnd` isn't called.
    if (!scroll.isMoving) this.onScrollEnd();
  }
  /** Called when the list has stopped scrolling. Marks the partner's messages as read. */
  private onScrollEnd(): void {
    this.ui.ctrl.showNewTip.setPage(false);
    if (this.partner) this.data.readRecord(this.partner.PlayerId);
  }

  private send(): void {
    const { partner, data } = this, { input } = parts(this.ui.com_send), { text } = input;
    if (!partner || isAwaited(S2C_Chat)) return;
    data.send2Friend(partner.PlayerId, text, () => {
      if (!input.isDisposed && input.text === text) input.text = '';
    });
  }

  /** Opens the friends' menu, or the card of a player who has written but isn't a friend, because the menu shows only friends. */
  private openQuickMenu(): void {
    const { friendData } = data();
    const stranger = this.data.private.findLast((line) => line.IsNew && !this.isMine(line) && !friendData.getFriendInfoById(line.PlayerId));
    if (stranger) UIMgr.getInstance().OpenOtherPlayerInfoWindow(stranger.PlayerId, stranger.RealSvrId);
    else openWindow(MENU);
  }
}
