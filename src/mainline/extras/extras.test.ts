/*
 * Tests the idle-earnings, certificate and road-event windows against a mocked server, mostly by
 * clicking real buttons and reading what is shown or sent. All tests share one sample world, the
 * `data()` singleton and the window manager, and nothing resets these in between. Each test
 * therefore sets the data it needs and closes windows that would disturb it. Time moves through
 * `passTime`, and `vi.waitFor` covers windows that open asynchronously.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { BackActCommItem, EventData, S2C_OfflineFixReward, Task } from '@proto';
import { TaskType } from '@/config/enums.ts';
import { creatRewardItem } from '@/config/queries/items.ts';
import { GetMainBattleEventTable, GetTaskTable, type MainBattleEventConfig } from '@/config/tables/index.ts';
import { ActBackType, data, idlePlay, MainBattleEventResult, TaskStatus } from '@/data/index.ts';
import { GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { windows } from '@/framework/higher-layers.ts';
import { current } from '@/framework/host/bridge.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { parts } from '@/platform/ui/index.ts';
import { featureHooks } from '@/ui/higher-layers.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { wirePlayer } from '@/startup/player-wiring.ts';
import { closeAllUI, getUI, getWindow, isWindowShown, showUI, UIMgr } from '@/ui/index.ts';
import { init as initWindows } from '@/ui/init.ts';
import { UI_弹框 } from '@/ui/notices/dialog.ts';
import { getIncomeBonusText, getCertificateSign, UI_战斗_训练师证_主界面 } from './certificate.ts';
import { readParam } from '../param.ts';
import { UI_战斗_通关奖励 } from '../passes/gifts.ts';
import { OnSendChatEvent } from '../walk/idle-event.ts';
import { getChoices, HANDS, isWinningHand, UI_战斗_事件_猜拳 } from './event-windows.ts';
import { init } from './init.ts';
import { UI_战斗_事件_玩家 } from './meeting.ts';
import { toHoursAndMinutes, UI_战斗_离线挂机奖励 } from './offline.ts';

beforeAll(() => sampleWorld('comm', 'item', 'battle'));

test('time away is shown in whole hours and minutes, never as 60 minutes', () => {
  // Seconds are rounded up to whole minutes before they are split: 3599 become 60 minutes and so
  // 1:0, 7201 become 121 minutes and so 2:1.
  expect([3599, 3600, 7200, 7201, 1860].map(toHoursAndMinutes).map(({ hour, min }) => `${hour}:${min}`)).toEqual(['1:0', '1:0', '2:0', '2:1', '0:31']);
});

test('after a night offline the earnings window opens on reconnect, and idle fights stop meanwhile', async () => {
  // The spy must exist before the reconnect event that triggers the call.
  const stopped = vi.spyOn(idlePlay, 'stopEncounters');
  initWindows();
  init();
  featureHooks.canGuide = () => true;
  // 28,800 seconds are 8 hours.
  data().hangupData.offlineFixReward = S2C_OfflineFixReward.create({ OfflineTime: 28_800 });
  ListenerMgr.inst.event(ListenerType.Net_Reconnect_Succ);
  await vi.waitFor(() => expect(isWindowShown('UI_战斗_离线挂机奖励')).toBe(true));
  expect(stopped).toHaveBeenCalledOnce();
  // The player leaves the game for one more hour.
  data().hangupData.offlineFixReward = S2C_OfflineFixReward.create({ OfflineTime: 32_400 });
  // The window is already open, so this reconnect has to update its text from 8 to 9 hours.
  ListenerMgr.inst.event(ListenerType.Net_Reconnect_Succ);
  passTime(16);
  expect(getWindow('UI_战斗_离线挂机奖励')!.ui.txt_time.shownText).toContain('9');
  // If the connection breaks before the server has given the earnings, the window stays open so that they can be claimed again.
  mockServer(() => {});
  // The server above never answers, so this claim is still pending when the connection breaks.
  getWindow('UI_战斗_离线挂机奖励')!.ui.btn_vip.click();
  ListenerMgr.inst.event(ListenerType.Net_DisConnect, ['', 0]);
  ListenerMgr.inst.event(ListenerType.Net_Reconnect_Succ);
  expect(isWindowShown('UI_战斗_离线挂机奖励')).toBe(true);
});

test('declining the ad claims the offline earnings without doubling them', () => {
  const sent: string[] = [], { hangupData } = data();
  // Records the name of each request and then answers with an empty response.
  mockServer((_, answer, name) => (sent.push(name), answer()));
  hangupData.offlineFixReward = S2C_OfflineFixReward.create({ OfflineTime: 3600 });
  showUI(UI_战斗_离线挂机奖励).ui.btn_ok.click();
  // The first button only brings up a dialog with the offer of an ad. Cancelling it is what sends
  // the claim.
  getUI(UI_弹框)!.btn_cancel.click();
  // Comparing the whole list also proves that no second request was sent.
  expect(sent).toEqual(['C2S_GetOfflineFixReward']);
});

test('offline earnings whose window was closed by a change of scene are shown again, unless the player has claimed them', () => {
  const { hangupData } = data();
  mockServer(() => {});
  // Reports to the caller that the ad wasn't watched to the end.
  vi.spyOn(current.bridge, 'ShowVideoAd').mockImplementation((done) => done(false));
  // Three ways to leave the window: without a tap, after an aborted ad and after a claim that the
  // server hasn't answered.
  const comesBack = [null, 'btn_ad', 'btn_vip'].map((tapped) => {
    hangupData.offlineFixReward = S2C_OfflineFixReward.create({ OfflineTime: 3600 });
    const { ui } = showUI(UI_战斗_离线挂机奖励);
    if (tapped) ui[tapped as 'btn_ad'].click();
    closeAllUI();
    // Returns whether the window opens again. A claim that was merely sent already prevents it.
    return UIMgr.getInstance().open离线挂机奖励弹窗();
  });
  // The ad was closed early, so it hasn't claimed anything.
  expect(comesBack).toEqual([true, true, false]);
});

test('unclaimed gifts for passed levels are listed before claimed ones', () => {
  // The claimed gift comes first in the response, so the expected order can only result from
  // sorting.
  const ActType = ActBackType.Act_Back_Type_通关奖励, gift = (Isget: number, Condition: number) => BackActCommItem.create({ Isget, Condition, Items: [creatRewardItem(2, 50)] });
  mockServer((_, answer, name) => name === 'C2S_BackActCommGetInfo' && answer({ ActType, Items: [gift(1, 900101), gift(0, 900102)] }));
  const TAKEN = 2;
  // Reads the rows from top to bottom: the first isn't taken, the second is.
  expect(showUI(UI_战斗_通关奖励).ui.list_item.children.map((row) => parts(row).ctrl.state.selectedIndex === TAKEN)).toEqual([false, true]);
});

test('a trainer certificate lists its bonuses and leaves out those of zero', () => {
  const text = (Param2: string, Param1 = 0) => getIncomeBonusText(BackActCommItem.create({ Param1, Param2 }));
  // The second text has 0% for item 1 and therefore yields only the line for item 2.
  expect([text('1|5'), text('1|0|2|8'), text('1|5|2|8', 10)]).toEqual(['挂机金币产量提升5%', '挂机水晶产量提升8%', '挂机金币产量提升5%\n挂机水晶产量提升8%\n挂机掉落产量提升10%']);
  // Covers both ends of the signs: 9 is the last digit, 15 the last character, and 16 has none.
  expect([9, 10, 12, 15, 16].map(getCertificateSign)).toEqual(['9', '十', '铂', '王', undefined]);
});

test("tapping a certificate's gift that can't be claimed yet shows the reason", () => {
  const tip = vi.spyOn(windows, 'showTip').mockReturnValue(), [exam] = GetTaskTable().Get_type(TaskType.训练师)!, ActType = ActBackType.Act_Back_Type_训练师证;
  // A single exam is enough for a current level above 0, without which the window would select no
  // certificate and show no gift.
  data().taskData.allTasks = [Task.create({ Id: exam!.Id, Status: TaskStatus.未完成 })];
  // `Progress` 1 makes the gift look ready, but the server refuses every claim.
  mockServer((_, answer, name) => answer(name === 'C2S_BackActCommGetInfo' ? { ActType, Items: [{ Condition: 1, Progress: 1, Items: [creatRewardItem(2, 50)] }] } : { Code: ErrorCode.Err_NoComplete }));
  parts(showUI(UI_战斗_训练师证_主界面).ui.com_reward).list_reward.children[0]!.click();
  // The window has also tried to claim the gift by itself on opening. One tip means that this
  // attempt stayed silent and only the tap gave a reason.
  expect(tip).toHaveBeenCalledOnce();
});

test('of two certificates earned at once, the gift of the second waits until the first has been celebrated', async () => {
  // Both gifts are ready from the start, as if two certificates had been finished together.
  const ActType = ActBackType.Act_Back_Type_训练师证, gifts = [0, 1].map((Idx) => BackActCommItem.create({ Idx, Condition: 1, Progress: 1 }));
  mockServer(({ Idx }, answer, name) => {
    // Keeps the claim, as a real server would. Otherwise the reload would offer the first gift
    // again.
    if (name === 'C2S_BackActCommGetAward') gifts[Idx]!.Isget = 1;
    answer(name === 'C2S_BackActCommGetInfo' ? { ActType, Items: gifts } : { Items: [creatRewardItem(2, 50)] });
  });
  // Closes the certificate window of the previous test, since an open one remembers which gifts it
  // has already tried.
  closeAllUI();
  showUI(UI_战斗_训练师证_主界面);
  // The reward popup comes first in the result, the celebration second.
  const isShown = () => ['UI_通用_滚动获得物品', 'UI_特效_获得证书'].map(isWindowShown);
  passTime(300);
  getWindow('UI_通用_滚动获得物品')!.ui.confirm.click();
  await vi.waitFor(() => expect(isWindowShown('UI_特效_获得证书')).toBe(true));
  passTime(300);
  // The second gift's popup must not cover the celebration, even after 300 ms.
  expect(isShown()).toEqual([false, true]);
  getWindow('UI_特效_获得证书')!.closeWin();
  passTime(300);
  // Closing the celebration lets the waiting popup of the second gift appear.
  expect(isShown()).toEqual([true, false]);
  getWindow('UI_通用_滚动获得物品')!.ui.confirm.click();
});

test("each kind of main-line event offers its own options, and a missing option doesn't renumber the others", () => {
  // Fills the columns that a case leaves out with empty lists, and joins option number and text so
  // that both are compared at once.
  const offers = (row: Partial<MainBattleEventConfig>) => getChoices(EventData.create(), { ChooseDesc: [], Param1: [], Param2: [], Param3: [], ...row } as unknown as MainBattleEventConfig).map(({ option, text }) => `${option}${text}`);
  // `Param2` is empty, yet the item of `Param3` keeps option 2.
  expect(offers({ EventType: 5, Param1: [1, 30], Param3: [2, 5] })).toEqual(['0金币x30', '2水晶x5']);
  expect(offers({ EventType: 10, ChooseDesc: ['给钱'] })).toEqual(['0给钱']);
  // The third text isn't offered for this kind.
  expect(offers({ EventType: 3, ChooseDesc: ['迎战', '绕开', '？'] })).toEqual(['0迎战', '1绕开']);
  // A kind without choices offers no buttons even if its row has a text.
  expect(offers({ EventType: 1, ChooseDesc: ['打开'] })).toEqual([]);
});

test("a main-line event stays open if the player can't pay for the answer, and ends once it is accepted", () => {
  const { hangupData } = data(), event = EventData.create({ InstanceEventId: 5, EventId: 1 }), row = GetMainBattleEventTable().Get(1)!;
  hangupData.events = [event];
  // Pairs of a response code and the number of events left after it. The refusal has to come
  // first, because the accepted answer removes the event.
  for (const [Code, left] of [[-101, 1], [1, 0]] as const) {
    mockServer((_, answer) => answer({ Code }));
    OnSendChatEvent(event, 0, row);
    expect(hangupData.events).toHaveLength(left);
  }
});

test('the fight of a main-line event has complete records, even if its JSON text leaves out empty fields', () => {
  // Any row will do whose results include a fight.
  const row = GetMainBattleEventTable().all().find(({ Result }) => Result.includes(MainBattleEventResult.战斗))!, { battleData } = data();
  // The pet lacks `Skills` and `CurActionPoint`, and the second player has no fields at all.
  mockServer((_, answer) => answer({ Param: JSON.stringify([{ PlayerId: '1', PetList: [{ PetData: { ConfigId: 1 }, BattleBaseProperty: { Hp: 9 } }] }, {}]) }));
  vi.spyOn(idlePlay, 'isHere').mockReturnValue(true);
  // The position of the fight in `Result` is the option that leads to it.
  OnSendChatEvent(EventData.create(), row.Result.indexOf(MainBattleEventResult.战斗), row);
  // One pet is expected, as the second player has none, with an empty list and 0 in place of the
  // missing fields.
  expect(battleData.getAllPet().map(({ info }) => [info.Skills, info.CurActionPoint])).toEqual([[[], 0]]);
  // Ends the fight so that the following tests don't start within a battle.
  battleData.ExitCurrentBattleForce(false);
});

test('an event that the player has answered is over even if a battle closes its window before the response', () => {
  // The infinite end time keeps the event from expiring during the test.
  const { hangupData } = data(), event = EventData.create({ EventId: 3, EventEndTime: Infinity, Param: '{}' });
  for (const answer of [() => showUI(UI_战斗_事件_玩家, event).ui.btn_continue.click(), () => showUI(UI_战斗_事件_猜拳, event).ui.btn_bu.click()]) {
    let respond = () => {};
    // Holds the response back until `respond` is called, so that the battle can start in between.
    mockServer((_, send) => (respond = send));
    hangupData.events = [event];
    answer();
    // The value 1 makes the event windows close; other values leave them open.
    ListenerMgr.inst.event(GameEventType.BattleStarted, 1);
    passTime(16);
    respond();
    // The event is gone although its window no longer existed when the response came.
    expect(hangupData.events).toEqual([]);
  }
});

test('players who were met together are announced one after the other, and again if a change of scene has closed the window', async () => {
  // `Param` is JSON text about the player who was met; the name in it identifies the announcement.
  const { hangupData } = data(), meet = (Id: number) => EventData.create({ InstanceEventId: Id, EventId: 3, EventEndTime: Infinity, Param: JSON.stringify({ Id, Name: `player ${Id}` }) });
  mockServer((_, answer) => answer());
  wirePlayer();
  hangupData.events = [];
  // Both events arrive in one message, so the second has to wait for its turn.
  hangupData.addNewEvent({ NewEventData: [meet(1), meet(2)] });
  const getAnnounced = () => parts(getWindow('UI_随机玩家连线')!.view, '通用/通用_随机玩家连线');
  // Each entry names the expected player and the way to leave the window. Closing everything
  // doesn't answer the event, so player 1 is expected twice; only the pass button moves on to
  // player 2.
  for (const [name, leave] of [['player 1', () => closeAllUI()], ['player 1', () => getAnnounced().btn_pass.click()], ['player 2', () => getAnnounced().btn_pass.click()]] as const) {
    await vi.waitFor(() => {
      // Game time advances with every retry, since the announcement may need several steps to
      // appear.
      passTime(50);
      expect(parts(getAnnounced().playerIcon).txt_playerName.text).toBe(name);
    });
    leave();
  }
  expect(hangupData.events).toEqual([]);
});

test('paper beats rock, scissors paper, rock scissors; an equal hand loses', () => {
  const { rock, scissors, paper } = HANDS;
  expect([[paper, rock], [scissors, paper], [rock, scissors]].every(([own, other]) => isWinningHand(own!, other!))).toBe(true);
  // A draw and two defeats must all count as lost.
  expect([[rock, rock], [rock, paper], [scissors, rock]].some(([own, other]) => isWinningHand(own!, other!))).toBe(false);
});

test("event parameters that can't be parsed count as empty", () => {
  // Replaced by an empty function, which keeps the expected errors out of the test output.
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  // Valid JSON of the wrong shape also gives the fallback: '{}' becomes [] where a list is wanted.
  expect([readParam('{"Id":"1"}', {}), readParam('{', {}), readParam('{}', []), readParam('', [])]).toEqual([{ Id: '1' }, {}, [], []]);
  // Four inputs are read, but only two of them log an error.
  expect(log).toHaveBeenCalledTimes(2);
});
