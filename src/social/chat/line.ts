import type { S2C_SyncChatInfo } from '@proto';
import { getSystemMsg } from '@/config/queries/texts.ts';
import { ChatChannel, data } from '@/data/index.ts';
import { escapeMarkup, parts, UIComponent, type UIEvent } from '@/platform/ui/index.ts';
import { readPlayer } from '@/ui/heads/player.ts';
import { UIMgr } from '@/ui/index.ts';
import { acceptInvitation } from './invitations.ts';

const VIP_WIDTH = 42;
const NAME_GAP = 8;

/** Text of a chat line. An invitation is put into a template that contains its link; markup in what players write is escaped. */
function getLineText({ Channel, Text, MessageConfigId, ChannelType }: S2C_SyncChatInfo): string {
  const words = escapeMarkup(Text), row = Channel === ChatChannel.recruit ? getSystemMsg(MessageConfigId) : null;
  return (row ? row.Message.replace('%s', () => `${ChannelType}_${words}`) : words) || '.....';
}

/** A chat line with its speaker. Also shows the newest line while the chat is folded. */
export class VT_聊天 extends UIComponent {
  private readonly ui = parts(this, '通用/通用_聊天对象');
  private designedHeight = 0;
  /** The line that is shown. Lines of other players never change, so a row skips drawing the same one again. */
  private line: S2C_SyncChatInfo | null = null;
  /** Right edge of the speech bubble as designed. */
  private rightEdge = 0;

  override constructFromXML(): void {
    super.constructFromXML();
    const { bubble } = this.ui;
    this.designedHeight = this.height;
    this.rightEdge = bubble.x + bubble.width;
    parts(bubble).txt_words.on('link', this, ({ data }: UIEvent) => acceptInvitation(String(data)));
  }

  initByChatInfo(line: S2C_SyncChatInfo): void {
    const { head, lv, ctrl } = this.ui, isOwn = line.PlayerId === data().playerData.id, who = readPlayer(line);
    if (line === this.line && !isOwn) return;
    this.line = line;
    ctrl.ctrl_isMyself.setPage(isOwn);
    head.init(who.icon, who.frame, who.sex);
    head.setClick(isOwn ? null : () => UIMgr.getInstance().OpenOtherPlayerInfoWindow(line.PlayerId, line.RealSvrId));
    lv.title = String(who.level);
    lv.visible = who.level > 0;
    this.showMessage(who.name, who.vip, getLineText(line));
  }

  /** Places name, VIP badge and speech bubble one after the other. The bubble is as wide as its text, but ends at `rightEdge` at the latest. */
  private showMessage(name: string, vip: number, text: string): void {
    const { txt_name, vip: badge, bubble, ctrl } = this.ui, { txt_words: words } = parts(bubble), edges = bubble.width - words.width;
    txt_name.text = name;
    const after = txt_name.x + txt_name.width + NAME_GAP;
    badge.x = after;
    parts(badge).title.text = `V${vip}`;
    ctrl.ctrl_isVip.setPage(vip > 0);
    parts(bubble).ctrl.own.setPage(ctrl.ctrl_isMyself.selectedIndex);
    bubble.x = after + (vip > 0 ? VIP_WIDTH : 0);
    bubble.width = this.rightEdge - bubble.x;
    words.text = text;
    bubble.setSize(Math.min(bubble.width, words.textWidth + 1 + edges), words.height + 2 * words.y);
    this.height = Math.max(this.designedHeight, bubble.height + 2 * bubble.y);
  }
}
