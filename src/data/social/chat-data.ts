import { C2S_Chat, C2S_ClearChatHistoryNew, type FriendBaseInfo, S2C_Chat, type S2C_HistoryChatInfo, S2C_SyncChatInfo } from '@proto';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { ChatChannel, ChatPageType } from '../enums.ts';
import { gameData } from '../root.ts';

type Channel = keyof typeof ChatChannel;
const MAX_CHAT_LINES = 100;
/** Whether two public lines are the same. After a reconnect the server repeats public lines that the client already has. */
const isSameMessage = (a: S2C_SyncChatInfo, b: S2C_SyncChatInfo) => a.SendTime === b.SendTime && a.PlayerId === b.PlayerId && a.Text === b.Text;
/** Whether the player has to read the line. A server may also mark the player's own lines as new, until their receiver has read them. */
const isUnread = (line: S2C_SyncChatInfo) => line.IsNew && line.PlayerId !== gameData().playerData.id;
const isUnreadFromFriend = (line: S2C_SyncChatInfo) => isUnread(line) && !!gameData().friendData.getFriendInfoById(line.PlayerId);
const getChannelName = (channel: number) => (Object.keys(ChatChannel) as Channel[]).find((name) => ChatChannel[name] === channel);

/** Chat lines by channel, oldest first, and the partners of private talks. */
export class ChatData implements Record<Channel, S2C_SyncChatInfo[]> {
  /** If two private lines lie at least this many seconds apart, the later one shows its time. */
  static readonly ChatInterver = 180;
  fullService: S2C_SyncChatInfo[] = [];
  currentService: S2C_SyncChatInfo[] = [];
  camp: S2C_SyncChatInfo[] = [];
  recruit: S2C_SyncChatInfo[] = [];
  catch: S2C_SyncChatInfo[] = [];
  private: S2C_SyncChatInfo[] = [];
  system: S2C_SyncChatInfo[] = [];
  marquee: S2C_SyncChatInfo[] = [];
  /** Partners of the open private talks. They needn't be friends. */
  privateChat_friendsInfo: FriendBaseInfo[] = [];
  cur_friend: FriendBaseInfo | null = null;

  /** `toEnd` asks the chat list to scroll to the new line. */
  pushChat(line: S2C_SyncChatInfo, toEnd = false): void {
    const list = this.getChannelData(line.Channel), isPrivate = line.Channel === ChatChannel.private;
    if (!list) return console.log('未知的聊天类型', line.Channel);
    // Private lines aren't repeated, and a player may send the same text twice within a second.
    if (!isPrivate && line.SendTime && list.some((old) => isSameMessage(old, line))) return;
    if (list.length >= MAX_CHAT_LINES) list.shift();
    list.push(line);
    if (isPrivate) ListenerMgr.inst.event(GameEventType.PriveteChatChange, line);
    else ListenerMgr.inst.event(GameEventType.ChatDataChange, [ChatPageType.Chat, line.Channel, toEnd]);
  }
  initHistoryData({ Channel, ChatList }: S2C_HistoryChatInfo): void {
    const name = getChannelName(Channel);
    if (name) this[name] = ChatList;
    else console.log('未知的聊天频道', Channel);
  }

  getChannelData(channel: number): S2C_SyncChatInfo[] | null {
    const name = getChannelName(channel);
    return name ? this[name] : null;
  }
  /** Returns the lines of a private talk in both directions. */
  getChatsByFriendId(id: string): S2C_SyncChatInfo[] {
    return this.private.filter((line) => line.PlayerId === id || line.AcceptPlayerId === id);
  }
  getNewRecordNum(lines: readonly S2C_SyncChatInfo[]): number {
    return lines.filter(isUnread).length;
  }

  // --- private talks ---

  /** Opens the private talk with a friend. Returns all partners if the friend is new among them, otherwise undefined. */
  addFriend2Chat(friend: FriendBaseInfo): FriendBaseInfo[] | undefined {
    const { privateChat_friendsInfo: partners } = this;
    this.cur_friend = friend;
    if (partners.some(({ PlayerId }) => PlayerId === friend.PlayerId)) return undefined;
    partners.push(friend);
    return partners;
  }
  /** Closes the private talk with a friend and opens the last one that remains. Returns its index, or -1 if there is none. */
  removeFriendFromChat({ PlayerId }: FriendBaseInfo): number {
    this.privateChat_friendsInfo = this.privateChat_friendsInfo.filter((partner) => partner.PlayerId !== PlayerId);
    this.cur_friend = this.privateChat_friendsInfo.at(-1) ?? null;
    // An open chat window has to show who gets the next message.
    ListenerMgr.inst.event(ListenerType.StateChange);
    return this.privateChat_friendsInfo.length - 1;
  }
  send2Friend(AcceptPlayerId: string, Text: string, done?: () => void): void {
    if (!AcceptPlayerId) return console.log('玩家id为空');
    const Channel = ChatChannel.private;
    ask(this, C2S_Chat.create({ Channel, PlayerId: AcceptPlayerId, Text }), S2C_Chat, () => {
      this.pushChat(S2C_SyncChatInfo.create({ Channel, PlayerId: gameData().playerData.id, Text, SendTime: GameTimeMgr.getInstance().secondTime, AcceptPlayerId }));
      done?.();
    }, { spinner: false });
  }
  /** Marks the lines that a player has sent as read. Doesn't wait for a response, because not all servers send one. */
  readRecord(id: string): void {
    for (const line of this.private) if (line.PlayerId === id) line.IsNew = false;
    ListenerMgr.inst.event(ListenerType.StateChange);
    NetMgr.getInstance().Send(C2S_ClearChatHistoryNew.create({ PlayerId: [id] }));
  }
  /** Whether there are private lines that the player hasn't read, except those of one player. */
  hasUnread(except?: string): boolean {
    return this.private.some((line) => isUnread(line) && line.PlayerId !== except);
  }
  /** Whether a friend with whom no private talk is open has sent lines that the player hasn't read. */
  get RedState(): boolean {
    return this.private.some((line) => isUnreadFromFriend(line) && !this.privateChat_friendsInfo.some(({ PlayerId }) => PlayerId === line.PlayerId));
  }
  /** Whether a friend has sent lines that the player hasn't read. */
  get IsShowRedPoint(): boolean {
    return this.private.some(isUnreadFromFriend);
  }
}
