/*
 * Tests the private chat through its real window, with a mock in place of the server. `says` puts
 * incoming messages straight into `chatData`, while outgoing ones end up in `requests`, where
 * their answers wait until a test releases them. Windows are registered once, but the player, the
 * friend and the talk are set up again before each test. `passTime` moves the stage on, so that
 * scrolling can finish before the checks.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { FriendBaseInfo, Player, S2C_HistoryChatInfo, S2C_SyncChatInfo } from '@proto';
import { ChatChannel, data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { parts } from '@/platform/ui/index.ts';
import { receive, sampleWorld } from '@/ui/fixture.ts';
import { getUI, showUI } from '@/ui/index.ts';
import { init as initWindows } from '@/ui/init.ts';
import { changeFriend } from '@/ui/friend-actions.ts';
import { init as initFriends } from '../friends/init.ts';
import { UI_好友_左菜单栏弹框 } from '../friends/quick-menu.ts';
import { init } from './init.ts';
import { UI_私聊_主界面 } from './window.ts';

const chat = () => data().chatData;
/**
 * Messages without a given time all get 1000, so no gap between them makes a row show its time.
 */
const says = (PlayerId: string, Text: string, SendTime = 1000) => chat().pushChat(S2C_SyncChatInfo.create({ Channel: ChatChannel.private, PlayerId, AcceptPlayerId: 'me', Text, SendTime, IsNew: true }));
/**
 * `answers` holds callbacks, so a test can act between a request and its response.
 */
const requests = { sent: [] as Record<string, unknown>[], answers: [] as (() => void)[] };

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'chat', 'friend');
  for (const start of [initWindows, initFriends, init]) start();
});
beforeEach(() => {
  // Clears what the last test left before the friend and the talk are added.
  data().disponse();
  // The name contains markup, so that a test can check that the title receives it unchanged.
  const { playerData, friendData } = data(), friend = FriendBaseInfo.create({ PlayerId: '7', PlayerName: '[b]阿澈' });
  playerData.info.Player = Player.create({ Id: 'me' });
  friendData.addFriendList([friend]);
  chat().addFriend2Chat(friend);
  requests.sent = [];
  mockServer((request, answer, is) => {
    // Only chat requests wait for the test. Others are answered at once.
    if (is.includes('C2S_Chat')) {
      requests.sent.push(request as Record<string, unknown>);
      requests.answers.push(() => answer({ Code: 1 }));
    } else answer({ Code: 1 });
  });
});

function open() {
  showUI(UI_私聊_主界面);
  passTime(500);
  return parts(getUI(UI_私聊_主界面)!.view, '私聊/私聊_聊天界面');
}

test('a private chat scrolls to new lines, or counts them while the player has scrolled up', () => {
  // Enough lines to make the list scroll. Otherwise its start and its end would be the same
  // position.
  for (let i = 0; i < 40; i++) says('7', String(i), i * 100);
  const ui = open(), { scroll } = ui.list_chat;
  says('7', '还在吗');
  passTime(1000);
  // A `fractionY` of 1 is the end of the list. The count is 0 because reaching the end marks the
  // partner's messages as read.
  expect([scroll!.fractionY, ui.ctrl.showNewTip.selectedPage, chat().getNewRecordNum(chat().private)]).toEqual([1, 'false', 0]);
  // Away from the end, `onMessage` no longer follows and shows the counter instead.
  scroll!.posY = 0;
  // Friends may send the same word twice within a second.
  says('7', '在');
  says('7', '在');
  expect([scroll!.posY, ui.label_newMsg.titleText!.shownText]).toEqual([0, '2 条新消息']);
  // The click starts a scroll. The messages count as read only when it ends, hence the second of
  // waiting.
  ui.label_newMsg.click();
  passTime(1000);
  expect([ui.ctrl.showNewTip.selectedPage, ui.ctrl.showRedCircle.selectedPage]).toEqual(['false', 'false']);
  // Player 9 isn't the partner, so the message adds no line here but lights the red dot.
  receive(() => says('9', '你好'));
  expect(ui.ctrl.showRedCircle.selectedPage).toBe('true');
});

test('a private chat stays at its end when its last message gets a time, three minutes later', () => {
  // Stops the clock at the time at which the messages are sent, so the last row starts without a
  // time.
  const now = vi.spyOn(GameTimeMgr.getInstance(), 'secondTime', 'get').mockReturnValue(1000);
  for (let i = 0; i < 40; i++) says('7', String(i));
  const { scroll } = open().list_chat, before = scroll!.maxY;
  // 1180 - 1000 is 180 seconds, just enough for the last row to show its time and grow.
  receive(() => now.mockReturnValue(1180));
  // Restored before the check, so that a failing `expect` doesn't leave the clock mocked for later
  // tests.
  now.mockRestore();
  expect([scroll!.maxY > before, scroll!.fractionY]).toEqual([true, 1]);
});

test('a second tap on send before the response sends nothing, and text typed meanwhile stays', () => {
  const { input, send } = parts(open().com_send);
  // The spaces around the text must reach the server unchanged.
  input.text = ' 你好 ';
  send.click();
  send.click();
  // Now the field differs from the text that was sent, so the response must not empty it.
  input.text = '还有';
  requests.answers.pop()!();
  expect([requests.sent.map((one) => one.Text), input.text, chat().private.at(-1)!.Text]).toEqual([[' 你好 '], '还有', ' 你好 ']);
  // This time nothing is typed before the response, so the field is emptied.
  send.click();
  requests.answers.pop()!();
  expect(input.text).toBe('');
});

test("deleting another talk doesn't change the friend that the open chat window writes to", () => {
  const other = FriendBaseInfo.create({ PlayerId: '8', PlayerName: '小月' });
  data().friendData.addFriendList([other]);
  chat().addFriend2Chat(other);
  const ui = open(), { input, send } = parts(ui.com_send), menu = showUI(UI_好友_左菜单栏弹框).ui;
  menu.ctrl.state.setPage('delete');
  // Deletes a talk from the menu while the chat window stays open. The next message must still go
  // to player 7.
  parts(menu.list.children[1]!, '好友/VT_好友').btn_del.click();
  passTime(20);
  input.text = '你好';
  send.click();
  expect([ui.frame.title, requests.sent]).toMatchObject(['[b]阿澈', [{ PlayerId: '7' }]]);
  // A friend who has sent a new message comes first in the menu.
  receive(() => says('8', '在吗'));
  parts(menu.list.children[0]!, '好友/VT_好友').btn_open.click();
  expect(chat().cur_friend).toBe(other);
});

test('blocking a stranger removes the red dot of their unread message', () => {
  says('9', '便宜金币');
  // Keeps the earlier state too, because a dot that was never lit would also be off at the end.
  const { ctrl } = open(), before = ctrl.showRedCircle.selectedPage;
  receive(() => changeFriend(FriendBaseInfo.create({ PlayerId: '9' }), 'Block'));
  expect([before, ctrl.showRedCircle.selectedPage]).toEqual(['true', 'false']);
});

test("a message that its receiver hasn't read yet shows its sender no red dot", () => {
  // The line is new, but the player wrote it. `hasUnread` must look at the sender as well as at
  // `IsNew`.
  const line = S2C_SyncChatInfo.create({ Channel: ChatChannel.private, PlayerId: 'me', AcceptPlayerId: '7', IsNew: true });
  chat().initHistoryData(S2C_HistoryChatInfo.create({ Channel: ChatChannel.private, ChatList: [line] }));
  expect(chat().hasUnread()).toBe(false);
});
