/*
 * Checks the windows of the catching contest, from waiting room to match and result, along with
 * pending requests and the daily reward. `push` plays messages from the server, `mockServer`
 * records or answers what the client sends, and `passSeconds` moves the timers on. Windows and the
 * list of sent requests are cleared before each test, but the data behind `data()` is shared, so
 * tests set up the room or contest data they need.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import {
  CatchRoomPlayerInfo, FriendBaseInfo, Item, type MessageName, S2C_CatchContestInfo, S2C_ContestCatchEnd, S2C_EnterCatchRoom, S2C_EnterWaitingRoom, S2C_FirstWin, S2C_KickCatchRoom, S2C_LeaveWaitingRoom, S2C_NoticePlayerCompareFight, S2C_SyncWaitingRoomPlayerInfo,
  S2C_WaitingRoom_Countdown, S2C_WaitingRoom_Invite_Receive, SimplePlayerInfo,
} from '@proto';
import { CatchRoomMgr } from '@/catch/room/manager.ts';
import { CatchPkData } from '@/data/catch/contest-data.ts';
import { CatchRoomType, data, FirstWinType } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { isAwaited } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { mockServer } from '@/net/fixture.ts';
import { NetId } from '@/net/net-regist.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { parts, UIGraph } from '@/platform/ui/index.ts';
import { S2C_ReconnectCatchRoom as rejoin } from '@/systems/rejoin.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { closeAllUI, getUI, showUI, UIMgr } from '@/ui/index.ts';
import { init as initWindows } from '@/ui/init.ts';
import { UI_好友_交互提示 } from '@/ui/notices/requests.ts';
import { UI_捉宠_主界面新 } from './hub.ts';
import { init } from './init.ts';
import { UI_捉宠_房间界面 } from './match.ts';
import { UI_捉宠_结算 } from './settlement.ts';
import { UI_捉宠_匹配新 } from './waiting-room.ts';

const sent: string[] = [], tip = vi.fn();
beforeAll(async () => {
  await sampleWorld('comm', 'item', 'petsprites', 'CatchPK');
  initWindows();
  init();
  UIMgr.add({ showListTip: tip });
  vi.spyOn(console, 'log').mockReturnValue();
  mockServer((_request, _answer, name) => sent.push(name));
  vi.spyOn(data().playerData, 'id', 'get').mockReturnValue('me');
});
beforeEach(() => {
  closeAllUI(true);
  sent.length = 0;
});
/**
 * Handlers listen for event names made of `NetIn:` and the id of the message, so this reaches them
 * without a connection.
 */
const push = (name: MessageName, message: object) => ListenerMgr.inst.event(`NetIn:${NetId[name]}`, message);
/**
 * Carries one ball of each of two kinds, so that a single throw uses up a kind.
 */
const player = (PlayerId: string, CatchScore = 0) => CatchRoomPlayerInfo.create({ PlayerId, PlayerName: PlayerId, CatchScore, GiveBall: [201001, 201002].map((Id) => Item.create({ Id, Count: 1 })) });
/**
 * Goes in steps of 100 ms instead of one jump, so that timers started by other timers get their
 * turn too; 3.2 seconds are 32 steps.
 */
const passSeconds = (n: number) => {
  for (let i = 0; i < n * 10; i++) passTime(100);
};

test('a player who joins while the waiting room loads is shown, and the exit works after a failed start', () => {
  const answer = S2C_EnterWaitingRoom.create({ Code: 1, MaxPlayerNum: 10, PlayerList: [player('me')] });
  push('S2C_EnterWaitingRoom', answer);
  // Arrives before the window exists, while `answer` still lists one player: the '2/10' below must
  // come from the stored data.
  push('S2C_SyncWaitingRoomPlayerInfo', S2C_SyncWaitingRoomPlayerInfo.create({ Status: 0, PlayerInfo: player('other') }));
  const { view, ui } = showUI(UI_捉宠_匹配新, answer);
  expect([ui.txt_count.shownText, ui.btn_start.visible, ui.list_reward.children.length]).toEqual(['2/10', true, 2]);

  // Returns what takes a tap on the exit button. It must never be something behind the window.
  const getTapped = () => view!.hitTest(ui.btn_exit.x + 9, ui.btn_exit.y + 9);
  push('S2C_WaitingRoom_Countdown', S2C_WaitingRoom_Countdown.create());
  // A graph covers the window during the countdown and takes the taps meant for the exit; the
  // failed entry below must remove it.
  expect([getTapped() instanceof UIGraph, ui.txt_countdown.text]).toEqual([true, '3']);
  passSeconds(3.2);
  expect(ui.txt_countdown.text).toBe('0');
  push('S2C_EnterCatchRoom', S2C_EnterCatchRoom.create({ Code: 1000 }));
  expect([getTapped() === ui.btn_exit, ui.ctrl.state.selectedIndex]).toEqual([true, 0]);
  // This time no answer follows the countdown. The cover has to go by itself within 14 seconds, or
  // the player would be stuck.
  push('S2C_WaitingRoom_Countdown', S2C_WaitingRoom_Countdown.create());
  passSeconds(14);
  expect(getTapped() === ui.btn_exit).toBe(true);
  ui.btn_exit.click();
  passSeconds(1);
  // Some servers never answer this request: waiting for an answer would end in a disconnect.
  expect([sent.filter((name) => name === 'C2S_LeaveWaitingRoom').length, isAwaited(S2C_LeaveWaitingRoom)]).toEqual([1, false]);
});

test('a contest uses its own balls, selects the next kind when one runs out, and ranks players by points', () => {
  const { roomData, catchPkData } = data(), room = CatchRoomMgr.getInstance();
  roomData.init(S2C_EnterCatchRoom.create({ RoomType: CatchRoomType.捉宠pk, Catcher: [player('me'), player('other'), player('third')] }), 0);
  const { ui } = showUI(UI_捉宠_房间界面), thrown = vi.spyOn(room, 'throwBallByMousePos').mockReturnValue();
  const names = () => parts(ui.com_rank).list.children.map((row) => row.title);
  // Players with equal points keep their order: third leads with 5, then come me and other with 0.
  catchPkData.updatePlayerScore('third', 5);
  expect(names()).toEqual(['third', 'me', 'other']);
  roomData.throwBallCallBack!();
  ListenerMgr.inst.event(GameEventType.CatchRoom_fire, 201001);
  expect(parts(ui.btn_changeBall).num.text).toBe('');
  // The one ball of 201001 is gone. The first tap shows the tip and selects 201002, the second
  // throws; with the earlier throw that makes two.
  for (let taps = 0; taps < 2; taps++) roomData.throwBallCallBack!();
  expect([thrown.mock.calls.length, tip.mock.calls, room.selectedBallInfo]).toEqual([2, [['精灵球不足']], 201002]);
});

test('the result of a contest is shown even if it arrives after the room has closed; without a result the player leaves', () => {
  const leave = vi.spyOn(CatchRoomMgr.getInstance(), 'onClickLeaveCatchRoom').mockReturnValue();
  data().roomData.init(S2C_EnterCatchRoom.create({ RoomType: CatchRoomType.捉宠pk, Catcher: [player('me')] }), 0);
  // Opens the room, lets the server close it and waits one second, so that a result sent
  // afterwards comes late.
  const closeRoom = () => {
    showUI(UI_捉宠_房间界面);
    push('S2C_KickCatchRoom', S2C_KickCatchRoom.create());
    passSeconds(1);
  };
  closeRoom();
  push('S2C_ContestCatchEnd', S2C_ContestCatchEnd.create({ Rank: 1 }));
  passSeconds(5);
  expect([!!getUI(UI_捉宠_结算), leave.mock.calls.length]).toEqual([true, 0]);
  closeAllUI(true);
  // No result follows this time, so the player has to leave. The spy counts both halves of the
  // test, and the first must have added nothing.
  closeRoom();
  passSeconds(5);
  expect(leave).toHaveBeenCalledOnce();
});

test('a player who may not join a contest because another one keeps their seat is asked whether to return there', () => {
  const askPlayer = vi.spyOn(rejoin, 'askPlayer').mockReturnValue();
  // Refuses every request with the code for a player who is still in a catch room.
  mockServer((_, answer) => answer({ Code: ErrorCode.Err_Catch_In_Catch_Room }));
  CatchRoomMgr.getInstance().enterPKWaitingRoom(CatchPkData.CatchPkMapId, 0);
  expect(askPlayer).toHaveBeenCalled();
});

test('each pending request has its own countdown and disappears when it ends', () => {
  const requests = [
    S2C_NoticePlayerCompareFight.create({ PlayerId: '1', LeftTime: 10 }), S2C_WaitingRoom_Invite_Receive.create({ MapId: 1, InvitePlayer: SimplePlayerInfo.create({ CreateTime: 6 }) }),
    FriendBaseInfo.create({ PlayerId: '3', OfflineTime: 30 }),
  ];
  // The window removes ended requests from this very array. After 6.2 seconds the one with 6 is
  // gone, after 11.2 the one with 10, and after 31.2 the one with 30, which closes the window.
  showUI(UI_好友_交互提示, requests);
  passSeconds(6.2);
  expect(requests).toHaveLength(2);
  passSeconds(5);
  expect(requests).toMatchObject([{ PlayerId: '3' }]);
  passSeconds(20);
  expect(getUI(UI_好友_交互提示)).toBeNull();
});

test('the reward box for the first win of the day is marked as taken after it was claimed', () => {
  data().firstWinData.updateFirstWinData(S2C_FirstWin.create({ Type: FirstWinType.捕虫大会, Status: 1 }));
  mockServer((_, answer, name) => name === 'C2S_FirstWin_GetReward' && answer());
  const { btn_box } = showUI(UI_捉宠_主界面新).ui, { isGet } = parts(btn_box).ctrl;
  expect(isGet.selectedPage).toBe('won');
  btn_box.click();
  passSeconds(0.1);
  expect(isGet.selectedPage).toBe('got');
});

test('opening hours show minutes with two digits', () => {
  // Both ends of the displayed range come from this value: hour 12 and minute 5, which has to
  // appear as 05.
  vi.spyOn(CatchPkData, 'getConfig').mockReturnValue({ Id: 0, Key: '', Value: [12, 5, 0] });
  data().catchPkData.ContestInfo = S2C_CatchContestInfo.create();
  expect(parts(showUI(UI_捉宠_主界面新).ui.season).txt_time.text).toContain('12:05-12:05');
});
