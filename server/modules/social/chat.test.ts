/*
 * Checks the chat handlers through a connected visitor, and the camp channel by calling `speak`
 * directly. The tests share one world, its clock and the player's saved talks, so each starts from
 * what the previous ones left behind.
 */
import { expect, test, vi } from 'vitest';
import { C2S_Chat, C2S_ClearChatHistoryNew, S2C_Chat, S2C_ClearChatHistoryNew, type S2C_SyncChatInfo } from '@proto';
import { ChatChannel } from '@/data/enums.ts';
import { isOnline, getBots } from '../../people/people.ts';
import { enterNewWorld } from '../../test-world.ts';
import { speak } from './chat.ts';

const { server, visitor, me } = await enterNewWorld('talker');

const say = async (Channel: number, Text: string, PlayerId = '') => (await visitor.request(C2S_Chat.create({ Channel, Text, PlayerId }), S2C_Chat)).Code === 1;
const getTalks = () => me.getSaved('chat', () => ({ talks: [] as S2C_SyncChatInfo[] })).talks;

test("players can't send chat lines too quickly, to system channels, or with empty or forbidden text", async () => {
  // The text '你好' is accepted further down, so the first four cases fail because of their channel
  // alone. Refused lines don't start the cooldown, which is why the next line can be sent at once.
  for (const [channel, text] of [[ChatChannel.system, '你好'], [ChatChannel.marquee, '你好'], [99, '你好'], [-1, '你好'], [0, ' '], [0, '长'.repeat(500)], [0, '我是管理员']] as const) {
    expect([channel, text, await say(channel, text)]).toEqual([channel, text, false]);
  }
  expect([await say(ChatChannel.fullService, '你好'), await say(ChatChannel.fullService, '你好')]).toEqual([true, false]);
  server.world.jump(10);
  expect(await say(ChatChannel.fullService, '又是我')).toBe(true);
  // If the clock is set back, players don't have to wait until it has caught up.
  server.world.state.ahead -= 3_600_000;
  // The last line now lies almost an hour in the future, so a check for "less than five seconds
  // since then" alone would refuse this one.
  expect(await say(ChatChannel.fullService, '还是我')).toBe(true);
});

test('an online bot replies to a private message, and its reply counts as new until it is read', async () => {
  const other = getBots(server.world).find(isOnline);
  expect([await say(ChatChannel.private, '在吗', me.id), await say(ChatChannel.private, '在吗', '0'), await say(ChatChannel.private, '在吗', other!.id)]).toEqual([false, false, true]);
  // Ten seconds cover the bot's delay of four and also take the first private line out of the
  // five-second window, so that five more fit below.
  server.world.jump(10);
  const read = () => getTalks().map((line) => [line.PlayerId, line.IsNew]);
  expect(read()).toEqual([[me.id, false], [other!.id, true]]);
  await visitor.request(C2S_ClearChatHistoryNew.create({ PlayerId: [other!.id] }), S2C_ClearChatHistoryNew);
  expect(read()).toEqual([[me.id, false], [other!.id, false]]);
  const flood = [];
  // The sixth line finds five of the player's own lines within the window and is refused; the
  // bot's replies don't count.
  for (let i = 0; i < 6; i++) flood.push(await say(ChatChannel.private, '在吗', other!.id));
  expect(flood).toEqual([true, true, true, true, true, false]);
});

test("the camp's channel reaches all members of the camp, whatever their land", () => {
  const [ally, enemy] = getBots(server.world), push = vi.spyOn(me, 'push');
  for (const [who, camp] of [[me, 11], [ally!, 12], [enemy!, 21]] as const) who.player.Camp = camp;
  for (const who of [ally!, enemy!]) speak(who, ChatChannel.camp, '守好道馆');
  expect(push.mock.calls.map(([line]) => (line as S2C_SyncChatInfo).PlayerId)).toEqual([ally!.id]);
});
