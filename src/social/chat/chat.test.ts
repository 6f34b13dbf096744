/*
 * Tests the stored chat lines and the chat strip that shows them. The mock server records requests
 * in `sent` and answers with `code`, so a test can make sending fail by changing that one
 * variable. `open` places a strip and opens its chat page, and time is then moved by hand to run
 * countdowns and scrolling. The wait after a message is shared by all strips and isn't part of the
 * data that `beforeEach` resets, so the sending test lets it run out before it ends.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { FriendBaseInfo, Player, S2C_HistoryChatInfo, S2C_SyncChatInfo } from '@proto';
import { ChatChannel, ChatPageType, data } from '@/data/index.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { parts } from '@/platform/ui/index.ts';
import { place, sampleWorld } from '@/ui/fixture.ts';
import { UIMgr } from '@/ui/index.ts';
import { init as initWindows } from '@/ui/init.ts';
import { init } from './init.ts';
import type { VT_聊天 } from './line.ts';
import type { Extension_底部聊天部件 } from './strip.ts';

/**
 * Looks up the data on each call instead of keeping it, since it is disposed of before each test.
 */
const chat = () => data().chatData;
const line = (fields: Partial<S2C_SyncChatInfo>) => S2C_SyncChatInfo.create({ PlayerId: '7', PlayerName: '阿澈', Text: '你好', ...fields });
let sent: Record<string, unknown>[] = [];
/**
 * The result code of the next answers: 1 lets a request succeed, and the sending test uses -1 to
 * make it fail.
 */
let code = 1;

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'task');
  initWindows();
  init();
});
beforeEach(() => {
  sent = [];
  code = 1;
  // The data is cleared before the player is set, or the player would be lost again.
  data().disponse();
  data().playerData.info.Player = Player.create({ Id: 'me', Name: '小满' });
  mockServer((request, answer, is) => {
    sent.push({ ...request, is });
    answer({ Code: code });
  });
});

afterEach(() => vi.restoreAllMocks());

function open(): { strip: Extension_底部聊天部件; ui: ReturnType<typeof partsOf> } {
  const strip = place<Extension_底部聊天部件>('通用/通用_聊天系统部件');
  strip.open(ChatPageType.Chat);
  passTime(500);
  return { strip, ui: partsOf(strip) };
}
const partsOf = (strip: Extension_底部聊天部件) => parts(strip, '通用/通用_聊天系统部件');

test('a channel keeps its latest 100 lines or a longer history, and private talks can be added and removed', () => {
  // Line '0' is pushed out by the 101st line, so the oldest one left is '1'.
  for (let i = 0; i < 101; i++) chat().pushChat(line({ Text: String(i) }));
  expect([chat().fullService.length, chat().fullService[0]!.Text]).toEqual([100, '1']);
  // A history of 150 lines raises the limit for this channel: one more line drops the oldest and
  // the length stays 150.
  chat().initHistoryData(S2C_HistoryChatInfo.create({ Channel: ChatChannel.camp, ChatList: Array.from({ length: 150 }, () => line({})) }));
  chat().pushChat(line({ Channel: ChatChannel.camp }));
  expect(chat().camp).toHaveLength(150);

  const [first, second, stranger] = ['1', '2', '3'].map((PlayerId) => FriendBaseInfo.create({ PlayerId })) as [FriendBaseInfo, FriendBaseInfo, FriendBaseInfo];
  chat().pushChat(line({ Channel: ChatChannel.private, PlayerId: '1', AcceptPlayerId: 'me', IsNew: true }));
  // The list that opens for new lines shows only friends.
  expect(chat().RedState).toBe(false);
  data().friendData.addFriendList([first]);
  expect(chat().RedState).toBe(true);
  // Adding a friend returns the list of talks, first with one entry and then with two. Adding the
  // first friend again returns nothing, but makes that friend the current one.
  expect([chat().addFriend2Chat(first)?.length, chat().addFriend2Chat(second)?.length, chat().addFriend2Chat(first)]).toEqual([1, 2, undefined]);
  expect([chat().RedState, chat().cur_friend]).toEqual([false, first]);
  // Removing someone without a talk changes nothing. The two real removals lower the result to 0
  // and then to -1, when no current friend is left.
  expect([chat().removeFriendFromChat(stranger), chat().removeFriendFromChat(second), chat().removeFriendFromChat(first), chat().cur_friend]).toEqual([1, 0, -1, null]);
});

test('chat text is sent without spaces, and then the send button counts down before it works again', () => {
  // `other` is built before the message is sent, so it shows whether an older strip picks up the
  // shared wait.
  const other = open(), { strip, ui } = open();
  const send = (text: string) => {
    ui.txt_input.text = text;
    ui.btn_send.click();
  };
  // None of these three attempts may reach the server: the first is empty without its spaces, the
  // second contains forbidden words, and the third goes to the camp's channel without a camp.
  send('  ');
  send('我是管理员');
  // Players without a camp can't write in the camp's channel.
  ui.ctrl.ctrl_channel.selectedIndex = ChatChannel.camp;
  send('有人吗');
  ui.ctrl.ctrl_channel.selectedIndex = ChatChannel.fullService;
  expect(sent).toEqual([]);
  // Only white space is removed, so the brackets arrive unchanged.
  send('a [b]');
  expect(sent).toMatchObject([{ is: expect.stringContaining('C2S_Chat'), Channel: 0, Text: 'a[b]' }]);
  expect([ui.txt_input.text, ui.btn_send.title, ui.btn_send.touchable]).toEqual(['', '6s', false]);
  // The chat of another scene, which was built before.
  other.strip.onCtrlStateChange();
  expect([other.ui.btn_send.title, other.ui.btn_send.touchable]).toEqual(['6s', false]);
  other.strip.dispose();
  strip.onCtrlStateChange();
  passTime(2000);
  const left = ui.btn_send.title;
  // While the battle reports are open, the title of the send button stays as it was.
  strip.open(ChatPageType.BattleReports);
  passTime(3000);
  expect(ui.btn_send.title).toBe(left);
  strip.open(ChatPageType.Chat);
  passTime(6000);
  expect([ui.btn_send.title, ui.btn_send.touchable]).toEqual(['发送', true]);
  // A refused message must stay in the field so that the player can send it again, but the wait of
  // 6 seconds starts all the same.
  code = -1;
  send('再说一句');
  expect([ui.txt_input.text, ui.btn_send.title]).toEqual(['再说一句', '6s']);
  // The city hides the folded chat, and each scene hides the chats of the others.
  strip.visible = false;
  // Seven seconds are more than the wait of six, so the countdown must also run on a hidden strip.
  passTime(7000);
  expect(ui.btn_send.title).toBe('发送');
  strip.dispose();
});

test('opening the chat page that is already open keeps it open, and tapping its button folds it', () => {
  const { strip, ui } = open();
  strip.open(ChatPageType.Chat);
  expect(ui.ctrl.mainCtrl.selectedPage).toBe('opened');
  ui.btn_chat.click();
  expect(ui.ctrl.mainCtrl.selectedPage).toBe('folded');
  strip.dispose();
});

test('the chat list scrolls to new lines only if the player is at its end', () => {
  // Sixty lines are more than the list can show, so there is something to scroll.
  for (let i = 0; i < 60; i++) chat().pushChat(line({ Text: String(i) }));
  const { strip, ui } = open(), { scroll } = ui.list_item, say = () => {
    chat().pushChat(line({ Text: '新' }));
    passTime(500);
  };
  say();
  expect(scroll!.fractionY).toBe(1);
  scroll!.fractionY = 0.5;
  // Compares the position in pixels, because the fraction changes when a new line makes the
  // content longer.
  const { posY } = scroll!;
  say();
  expect(scroll!.posY).toBe(posY);
  // The folded strip shows just the newest line, in a row of its own.
  strip.fold();
  passTime(500);
  expect(parts(parts(ui.page_hide as unknown as VT_聊天, '通用/通用_聊天对象').bubble).txt_words.text).toBe('新');
  strip.dispose();
});

test.each([
  ['a team', 1001, 1, '42', [{ TeamId: '42' }]],
  ['a link of three parts', 1001, 1, '4_2', []],
])('a tapped chat invitation is followed only if its link is valid: %s', (_, MessageConfigId, ChannelType, Text, asked) => {
  // Replaces the opening of the arena, so that the test only counts the calls.
  const openArena = vi.spyOn(UIMgr.getInstance(), 'Open竞技场').mockImplementation(() => {});
  const row = place<VT_聊天>('通用/通用_聊天对象');
  row.initByChatInfo(line({ Channel: ChatChannel.recruit, MessageConfigId, ChannelType, Text }));
  const { txt_words } = parts(parts(row, '通用/通用_聊天对象').bubble);
  // Cuts the link out of the bubble's markup and emits it below, just as a tap on the text would.
  const link = /url=([^\]]+)/.exec(txt_words.text)![1];
  txt_words.emit('link', link);
  // The lengths must match too, so an empty list means that no request was sent. The underscore in
  // '4_2' splits the link into one part too many.
  expect(sent).toMatchObject(asked);
  expect(openArena).toHaveBeenCalledTimes(asked.length);
  row.dispose();
});

test('the event box can be opened only after the required number of events', () => {
  const { strip, ui } = open(), { s2c_variable } = data().playerData;
  strip.open(ChatPageType.Events);
  // The count is read after each tap: with 4 events nothing is sent, and with 5 the first request
  // goes out.
  const asked = [4, 5].map((done) => {
    s2c_variable.set(PlayerVariableId.lj_事件累计完成, done);
    ui.com_event.click();
    return sent.length;
  });
  expect(asked).toEqual([0, 1]);
  strip.dispose();
});
