import { S2C_HistoryChatInfo, S2C_SyncChatInfo } from '@proto';
import { getCampColour } from '@/config/queries/modes/gyms.ts';
import { SensorMgr } from '@/config/sensor-mgr.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ChatChannel } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { isOnline, getBots } from '../../people/people.ts';
import { BOT_REPLIES, BOT_CHAT_LINES } from '../../people/small-talk.ts';
import type { World } from '../../world.ts';
import { getSocialState } from './friends.ts';
import { count } from '../../character/tasks.ts';

const EMPTY_TEXT_ERROR = 1904;
const MAX_LINES = 50;
const MAX_TEXT_LENGTH = 100;
const CHAT_COOLDOWN_SECONDS = 5;
/** Private lines that a player may send within `CHAT_COOLDOWN_SECONDS`. */
const MAX_PRIVATE_LINES = 5;
const BOT_CHAT_INTERVAL_MS = 45_000;
/** Number of latest lines that bots don't repeat. */
const RECENT_LINE_COUNT = 15;
const BOT_REPLY_DELAY_MS = 4000;

const getPublicChat = (world: World) => world.getSaved('chat', (): { lines: S2C_SyncChatInfo[] } => ({ lines: [] }));
const getPlayerChat = (me: Character) => me.getSaved('chat', () => ({ spoke: 0, talks: [] as S2C_SyncChatInfo[] }));

function appendLine(list: S2C_SyncChatInfo[], line: S2C_SyncChatInfo): void {
  list.push(line);
  if (list.length > MAX_LINES) list.shift();
}

function lineOf(who: Character, Channel: number, Text: string): S2C_SyncChatInfo {
  const { Id: PlayerId, Name: PlayerName, Icon: PlayerIcon, Sex: PlayerSex, Level: PlayerLevel, VipLevel: PlayerVipLevel, HeadBorderId: PlayerHeadBorderId, RealSvrId } = who.player;
  return S2C_SyncChatInfo.create({ Channel, Text, SendTime: who.world.second, PlayerId, PlayerName, PlayerIcon, PlayerSex, PlayerLevel, PlayerVipLevel, PlayerHeadBorderId, RealSvrId });
}

/** Whether a player sees a line. Some channels are only for the speaker's server or camp, and blocked players are never seen. */
function canSeeLine(me: Character, { Channel, PlayerId }: S2C_SyncChatInfo): boolean {
  if (getSocialState(me).blocked.includes(PlayerId)) return false;
  const speaker = me.world.character(PlayerId)?.player;
  if (Channel === ChatChannel.currentService) return speaker?.RealSvrId === me.player.RealSvrId;
  const camp = getCampColour(speaker?.Camp ?? 0);
  return Channel !== ChatChannel.camp || (camp > 0 && camp === getCampColour(me.player.Camp));
}
/** Sends a line to everybody else who can see it. `template` is for invitations, whose text is the number of a room or team. */
export function speak(who: Character, channel: number, text: string, template: Pick<Partial<S2C_SyncChatInfo>, 'MessageConfigId' | 'ChannelType'> = {}): void {
  const line = Object.assign(lineOf(who, channel, text), template);
  appendLine(getPublicChat(who.world).lines, line);
  for (const one of who.world.online.values()) if (one !== who && canSeeLine(one, line)) one.push(line);
}

function whisper(from: Character, to: Character, text: string): void {
  const line = { ...lineOf(from, ChatChannel.private, text), AcceptPlayerId: to.id };
  appendLine(getPlayerChat(from).talks, { ...line });
  // A player who has blocked the sender gets no message, and the sender doesn't notice.
  if (getSocialState(to).blocked.includes(from.id)) return;
  const received = S2C_SyncChatInfo.create({ ...line, IsNew: true });
  appendLine(getPlayerChat(to).talks, received);
  to.push(received);
}

/** What the city of the review edition lacks, which the app stores' reviewers see. */
const UNREVIEWED_TOPICS = /扭蛋|捕虫大会/;
function sendBotLine(world: World): void {
  const who = world.draw(getBots(world).filter(isOnline)), old = getPublicChat(world).lines.slice(-RECENT_LINE_COUNT).map((line) => line.Text);
  const fits = (text: string) => !old.includes(text) && !(world.state.review && UNREVIEWED_TOPICS.test(text));
  if (who) speak(who, ChatChannel.fullService, world.pick(BOT_CHAT_LINES.filter(fits)));
}
export function start(world: World): void {
  world.every(BOT_CHAT_INTERVAL_MS, () => world.online.size && sendBotLine(world));
}

export function load(me: Character): void {
  const { lines } = getPublicChat(me.world);
  if (!lines.length) for (let i = 0; i < 3; i++) sendBotLine(me.world);
  const visibleLines = [...lines.filter((line) => canSeeLine(me, line)), ...getPlayerChat(me).talks];
  for (const Channel of new Set(visibleLines.map((line) => line.Channel))) {
    me.push(S2C_HistoryChatInfo.create({ Channel, ChatList: visibleLines.filter((line) => line.Channel === Channel) }));
  }
}

/** Sends the latest lines after a reconnect; clients skip those that they have. Saved lines are plain objects and must become messages first. */
export function resume(me: Character): void {
  for (const line of getPublicChat(me.world).lines) if (canSeeLine(me, line)) me.push(S2C_SyncChatInfo.create(line));
}

export const handlers: Handlers = {
  C2S_Chat(me, { Channel, PlayerId, Text }) {
    const chat = getPlayerChat(me), { world } = me;
    if (!Text.trim()) return EMPTY_TEXT_ERROR;
    if (Text.length > MAX_TEXT_LENGTH) return ErrorCode.Err_Param;
    if (Channel === ChatChannel.private) {
      const other = world.character(PlayerId);
      if (!other || other === me) return ErrorCode.Err_NoPlayer;
      if (chat.talks.filter((line) => line.PlayerId === me.id && world.isWithin(CHAT_COOLDOWN_SECONDS, line.SendTime)).length >= MAX_PRIVATE_LINES) return ErrorCode.Err_CD;
      whisper(me, other, Text);
      if (!other.isPlayer && isOnline(other)) world.after(BOT_REPLY_DELAY_MS, () => whisper(other, me, world.pick(BOT_REPLIES)));
      return;
    }
    if (Channel < ChatChannel.fullService || Channel > ChatChannel.catch || !SensorMgr.getInstance().IsValid(Text)) return ErrorCode.Err_Param;
    if (world.isWithin(CHAT_COOLDOWN_SECONDS, chat.spoke)) return ErrorCode.Err_Max_Time;
    chat.spoke = world.second;
    speak(me, Channel, Text);
    count(me, TaskConditionType.世界聊天频道发言x次);
  },
  C2S_ClearChatHistoryNew(me, { PlayerId: ids }) {
    for (const line of getPlayerChat(me).talks) if (ids.includes(line.PlayerId)) line.IsNew = false;
  },
};
