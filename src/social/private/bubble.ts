import type { FriendBaseInfo, Player } from '@proto';
import { parts, UIComponent } from '@/platform/ui/index.ts';

/** A message in the private chat, with the portrait of the player who wrote it. */
export class VT_私聊_聊天框 extends UIComponent {
  private readonly ui = parts(this, '私聊/私聊_好友对话框');
  private widest = 0;

  override constructFromXML(): void {
    super.constructFromXML();
    this.widest = this.ui.bubble.width;
  }

  /** `friend` is null for players who are no longer friends. They have no portrait. */
  initFriend(friend: FriendBaseInfo | null, text: string): void {
    this.ui.head.RefreshByFriendInfo(friend);
    this.write(text, false);
  }
  initMine(me: Player, text: string): void {
    this.ui.head.RefreshByNetPlayer(me);
    this.write(text, true);
  }
  private write(text: string, isMine: boolean): void {
    const { bubble } = this.ui, { txt_words: words } = parts(bubble), edges = 2 * words.x, end = bubble.x + bubble.width;
    bubble.width = this.widest;
    words.text = text;
    bubble.setSize(Math.min(this.widest, words.textWidth + 1 + edges), words.height + 2 * words.y);
    if (isMine) bubble.x = end - bubble.width;
    this.fit();
  }

  showTime(shown: boolean, time: string): void {
    this.ui.txt_time.text = time;
    this.ui.ctrl.time.turn(shown ? 'shown' : 'hidden');
    this.fit();
  }
  private fit(): void {
    const { head, bubble } = this.ui;
    this.height = Math.max(head.y + head.actualHeight, bubble.y + bubble.height);
  }
}
