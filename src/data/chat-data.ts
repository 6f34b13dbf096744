/*
 * Keeps a separate list of chat lines for each channel and tells listeners when a line is added.
 * Messages carry a channel number, which `nameOf` turns into the key of `ChatChannel`; that key is
 * also the name of the field holding the list. History replaces a whole list, while single lines
 * are appended to it.
 */
import type { FriendBaseInfo, S2C_HistoryChatInfo, S2C_SyncChatInfo } from '@proto';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ChatChannel, ChatPageType } from './enums.ts';

type Channel = keyof typeof ChatChannel;
const MOST_LINES = 100;
/** After a reconnect the last lines may come twice. */
const isSame = (a: S2C_SyncChatInfo, b: S2C_SyncChatInfo) => a.SendTime === b.SendTime && a.PlayerId === b.PlayerId && a.AcceptPlayerId === b.AcceptPlayerId && a.Text === b.Text;
const nameOf = (channel: number) => (Object.keys(ChatChannel) as Channel[]).find((name) => ChatChannel[name] === channel);

/** Chat lines by channel, oldest first, and the partners of private talks. */
export class ChatData implements Record<Channel, S2C_SyncChatInfo[]> {
  fullService: S2C_SyncChatInfo[] = [];
  currentService: S2C_SyncChatInfo[] = [];
  camp: S2C_SyncChatInfo[] = [];
  recruit: S2C_SyncChatInfo[] = [];
  catch: S2C_SyncChatInfo[] = [];
  private: S2C_SyncChatInfo[] = [];
  system: S2C_SyncChatInfo[] = [];
  marquee: S2C_SyncChatInfo[] = [];
  privateChat_friendsInfo: FriendBaseInfo[] = [];
  cur_friend: FriendBaseInfo | null = null;

  /** `toEnd` asks the chat list to scroll to the new line. */
  pushChat(line: S2C_SyncChatInfo, toEnd = false): void {
    const list = this.getChannelData(line.Channel);
    if (!list) return console.log('未知的聊天类型', line.Channel);
    // Lines without a `SendTime` skip this check, so equal ones can both stay.
    if (line.SendTime && list.some((old) => isSame(old, line))) return;
    // The oldest line makes room first, so a list of 100 is still 100 after the push.
    if (list.length >= MOST_LINES) list.shift();
    list.push(line);
    // Private lines have their own event, which carries the line itself and ignores `toEnd`.
    if (line.Channel === ChatChannel.private) ListenerMgr.inst.event(GameEventType.PriveteChatChange, line);
    else ListenerMgr.inst.event(GameEventType.ChatDataChange, [ChatPageType.Chat, line.Channel, toEnd]);
  }
  initHistoryData({ Channel, ChatList }: S2C_HistoryChatInfo): void {
    const name = nameOf(Channel);
    // The message's array becomes the list without a copy, so later pushes change it too. No event
    // is sent here.
    if (name) this[name] = ChatList;
    else console.log('未知的聊天频道', Channel);
  }

  getChannelData(channel: number): S2C_SyncChatInfo[] | null {
    const name = nameOf(channel);
    return name ? this[name] : null;
  }
  /** Both directions of one conversation. */
  getChatsByFriendId(id: string): S2C_SyncChatInfo[] {
    return this.private.filter((line) => line.PlayerId === id || line.AcceptPlayerId === id);
  }
  getNewRecordNum(lines: readonly S2C_SyncChatInfo[]): number {
    return lines.filter((line) => line.IsNew).length;
  }
}
