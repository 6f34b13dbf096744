import { S2C_HistoryChatInfo, S2C_SyncChatInfo } from '@proto';
import { SensorMgr } from '@/config/sensor-mgr.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ChatChannel } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { isOnline, neighbours } from '../../people/people.ts';
import { REPLIES, SMALL_TALK } from '../../people/small-talk.ts';
import type { World } from '../../world.ts';
import { ties } from './friends.ts';
import { count } from '../../character/tasks.ts';

const NO_WORDS = 1904;
const MOST_LINES = 50;
const MOST_LETTERS = 100;
const PAUSE_SECONDS = 5;
/** Private lines that a player may send within `PAUSE_SECONDS`. */
const MOST_QUICK = 5;
const TALK_MS = 45_000;
/** Number of latest lines that bots don't repeat. */
const RECENT = 15;
const REPLY_MS = 4000;

const said = (world: World) => world.part('chat', (): { lines: S2C_SyncChatInfo[] } => ({ lines: [] }));
const mine = (me: Character) => me.part('chat', () => ({ spoke: 0, talks: [] as S2C_SyncChatInfo[] }));

function keep(list: S2C_SyncChatInfo[], line: S2C_SyncChatInfo): void {
  list.push(line);
  if (list.length > MOST_LINES) list.shift();
}

function lineOf(who: Character, Channel: number, Text: string): S2C_SyncChatInfo {
  const { Id: PlayerId, Name: PlayerName, Icon: PlayerIcon, Sex: PlayerSex, Level: PlayerLevel, VipLevel: PlayerVipLevel, HeadBorderId: PlayerHeadBorderId, RealSvrId } = who.player;
  return S2C_SyncChatInfo.create({ Channel, Text, SendTime: who.world.second, PlayerId, PlayerName, PlayerIcon, PlayerSex, PlayerLevel, PlayerVipLevel, PlayerHeadBorderId, RealSvrId });
}

/** Whether a player sees a line. Some channels are only for the speaker's server or camp, and blocked players are never seen. */
function hears(me: Character, { Channel, PlayerId }: S2C_SyncChatInfo): boolean {
  if (ties(me).blocked.includes(PlayerId)) return false;
  const speaker = me.world.character(PlayerId)?.player;
  if (Channel === ChatChannel.currentService) return speaker?.RealSvrId === me.player.RealSvrId;
  return Channel !== ChatChannel.camp || (!!speaker?.Camp && speaker.Camp === me.player.Camp);
}
/** Sends a line to everybody who can see the channel. `template` is for invitations, whose text is the number of a room or team. */
export function speak(who: Character, channel: number, text: string, template: Pick<Partial<S2C_SyncChatInfo>, 'MessageConfigId' | 'ChannelType'> = {}): void {
  const line = Object.assign(lineOf(who, channel, text), template);
  keep(said(who.world).lines, line);
  for (const one of who.world.online.values()) if (one !== who && hears(one, line)) one.push(line);
}

function whisper(from: Character, to: Character, text: string): void {
  const line = { ...lineOf(from, ChatChannel.private, text), AcceptPlayerId: to.id };
  keep(mine(from).talks, { ...line });
  // A player who has blocked the sender gets no message, and the sender doesn't notice.
  if (ties(to).blocked.includes(from.id)) return;
  const heard = S2C_SyncChatInfo.create({ ...line, IsNew: true });
  keep(mine(to).talks, heard);
  to.push(heard);
}

function chatter(world: World): void {
  const who = world.draw(neighbours(world).filter(isOnline)), old = said(world).lines.slice(-RECENT).map((line) => line.Text);
  if (who) speak(who, ChatChannel.fullService, world.pick(SMALL_TALK.filter((text) => !old.includes(text))));
}
export function start(world: World): void {
  world.every(TALK_MS, () => world.online.size && chatter(world));
}

export function load(me: Character): void {
  const { lines } = said(me.world);
  if (!lines.length) for (let i = 0; i < 3; i++) chatter(me.world);
  const heard = [...lines.filter((line) => hears(me, line)), ...mine(me).talks];
  for (const Channel of new Set(heard.map((line) => line.Channel))) {
    me.push(S2C_HistoryChatInfo.create({ Channel, ChatList: heard.filter((line) => line.Channel === Channel) }));
  }
}

/** Sends the latest lines after a reconnect; clients skip those that they have. Saved lines are plain objects and must become messages first. */
export function resume(me: Character): void {
  for (const line of said(me.world).lines) if (hears(me, line)) me.push(S2C_SyncChatInfo.create(line));
}

export const handlers: Handlers = {
  C2S_Chat(me, { Channel, PlayerId, Text }) {
    const chat = mine(me), { world } = me;
    if (!Text.trim()) return NO_WORDS;
    if (Text.length > MOST_LETTERS) return ErrorCode.Err_Param;
    if (Channel === ChatChannel.private) {
      const other = world.character(PlayerId);
      if (!other || other === me) return ErrorCode.Err_NoPlayer;
      if (chat.talks.filter((line) => line.PlayerId === me.id && world.isWithin(PAUSE_SECONDS, line.SendTime)).length >= MOST_QUICK) return ErrorCode.Err_CD;
      whisper(me, other, Text);
      if (!other.isPlayer && isOnline(other)) world.after(REPLY_MS, () => whisper(other, me, world.pick(REPLIES)));
      return;
    }
    if (Channel < ChatChannel.fullService || Channel > ChatChannel.catch || !SensorMgr.getInstance().IsValid(Text)) return ErrorCode.Err_Param;
    if (world.isWithin(PAUSE_SECONDS, chat.spoke)) return ErrorCode.Err_Max_Time;
    chat.spoke = world.second;
    speak(me, Channel, Text);
    count(me, TaskConditionType.世界聊天频道发言x次);
  },
  C2S_ClearChatHistoryNew(me, { PlayerId: ids }) {
    for (const line of mine(me).talks) if (ids.includes(line.PlayerId)) line.IsNew = false;
  },
};
