/*
 * Fills one row with the player behind a request and connects its buttons. Each kind of request
 * has its own entry method, which hands the record that describes the player to `init`; there
 * `readPlayer` turns the different records into one shape. The countdown and the answer handlers
 * are set separately by the owner of the row.
 */
import type { FriendBaseInfo, S2C_NoticePlayerCompareFight, S2C_WaitingRoom_Invite_Receive } from '@proto';
import { UrlConst } from '@/framework/url-const.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { type PlayerRecord, readPlayer } from '../heads/player.ts';

/** A request of another player, with buttons to accept and to refuse it. */
export class VT_好友_交互提示 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_通用_聊天玩家交互提示条');

  initByPvpRequese(request: S2C_NoticePlayerCompareFight): void {
    this.init(request, 'pvp');
  }
  initByCatchPkRequese({ InvitePlayer }: S2C_WaitingRoom_Invite_Receive): void {
    // An invitation nests its player one level deeper than the other two kinds, and `InvitePlayer`
    // must be set.
    this.init(InvitePlayer!, 'pk');
  }
  initByFriendRequest(request: FriendBaseInfo): void {
    this.init(request, 'friend');
  }
  private init(record: PlayerRecord, kind: 'pvp' | 'pk' | 'friend'): void {
    const { icon, lv, vip, txt_playerName, loader_title, ctrl } = this.ui, player = readPlayer(record);
    loader_title.url = UrlConst.BigPic_随机玩家连线;
    icon.init(player.icon, player.frame, player.sex);
    txt_playerName.text = player.name;
    lv.title = String(player.level);
    vip.title = String(player.vip);
    vip.visible = player.vip > 0;
    ctrl.titleType.setPage(kind);
  }

  /** Shows on the button how many seconds are left for an answer. */
  showTime(time: number): void {
    this.ui.yes.setVars({ time });
  }
  setAnswerHandlers(yes: () => void, no: () => void): void {
    // Both accept buttons get the same handler, though only `yes` displays the countdown.
    for (const button of [this.ui.yes, this.ui.yes02]) button.setClick(yes);
    this.ui.no.setClick(no);
  }
}
