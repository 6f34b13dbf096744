import type { FriendBaseInfo, Player } from '@proto';
import { parts, UIComponent } from '@/platform/ui/index.ts';

/** A message in the private chat, with the portrait of the player who wrote it. */
export class VT_私聊_聊天框 extends UIComponent {
  private readonly ui = parts(this, '私聊/私聊_好友对话框');
  private maxBubbleWidth = 0;

  override constructFromXML(): void {
    super.constructFromXML();
    this.maxBubbleWidth = this.ui.bubble.width;
  }

  /** `friend` is null for players who are no longer friends. They have no portrait. */
  initFriend(friend: FriendBaseInfo | null, text: string): void {
    this.ui.head.RefreshByFriendInfo(friend);
    this.showMessage(text, false);
  }
  initMine(me: Player, text: string): void {
    this.ui.head.RefreshByNetPlayer(me);
    this.showMessage(text, true);
  }
  private showMessage(text: string, isMine: boolean): void {
    const { bubble } = this.ui, { txt_words: words } = parts(bubble), edges = 2 * words.x, end = bubble.x + bubble.width;
    bubble.width = this.maxBubbleWidth;
    words.text = text;
    bubble.setSize(Math.min(this.maxBubbleWidth, words.textWidth + 1 + edges), words.height + 2 * words.y);
    if (isMine) bubble.x = end - bubble.width;
    this.fitHeight();
  }

  showTime(shown: boolean, time: string): void {
    this.ui.txt_time.text = time;
    this.ui.ctrl.time.setPage(shown ? 'shown' : 'hidden');
    this.fitHeight();
  }
  private fitHeight(): void {
    const { head, bubble } = this.ui;
    this.height = Math.max(head.y + head.actualHeight, bubble.y + bubble.height);
  }
}
