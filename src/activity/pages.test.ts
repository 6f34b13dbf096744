/*
 * Opens the activity windows with a mocked server and checks what they show after taps, answers,
 * events and passing time. The sample tables and the window registrations are set up once for all
 * tests. A test that needs particular answers calls `mockServer` before it opens the window,
 * because opening already sends requests. Many handlers act as a small server with a memory, such
 * as a list of claimed gifts, so that a repeated request returns the new state.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { Item, S2C_BackActCommStatus, S2C_RedPoint } from '@proto';
import { RechargeType } from '@/config/enums.ts';
import { ActBackType as Act, data, guide } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ItemId, PlayerVariableId } from '@/framework/ids.ts';
import { current } from '@/framework/host/bridge.ts';
import { NetId } from '@/net/net-regist.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { parts } from '@/platform/ui/index.ts';
import { receive, sampleWorld } from '@/ui/fixture.ts';
import { BaseUI, closeAllUI, closeUIInstance, findWindow, getUI, registerWindows, showUI, UIMgr, Win } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { UI_弹框 } from '@/ui/notices/dialog.ts';
import { UI_特权卡_主界面 } from './cards.ts';
import { UI_嘉年华_主界面 } from './carnival.ts';
import { UI_活动中心_主界面 } from './center.ts';
import { init } from './init.ts';
import { UI_每月签到_主界面 } from './month.ts';
import { UI_一元购_主界面, UI_开服礼包_主界面, UI_成长基金_主界面 } from './offers.ts';
import { UI_在线奖励_主界面 } from './online.ts';
import { ActPop, UI_通用_活动_开服狂欢 } from './popup.ts';
import { UI_7天签到_主界面 } from './week.ts';
import { UI_命运之轮_主界面 } from './wheel.ts';

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'activity');
  initShared();
  init();
});
// Windows, player data and spies outlive a single test. An open window or a mocked clock left
// behind would change the results of the next one.
afterEach(() => {
  closeAllUI(true);
  data().disponse();
  vi.restoreAllMocks();
});
const setNumber = (id: number, value: number) => data().playerData.s2c_variable.set(id, value);
const reward = [{ ItemId: 1, ItemNum: 1 }];

test("after a refused spin the wheel's start button can be tapped again", () => {
  UIMgr.add({ showErrorCode() {} });
  // Only the spin is refused. The wheel's other requests get an empty answer, so the window still
  // opens.
  mockServer((_, answer, name) => answer(name === 'C2S_LuckyLottery' ? { Code: -20 } : {}));
  const { btn_start } = showUI(UI_命运之轮_主界面).ui;
  btn_start.click();
  expect(btn_start.touchable).toBe(true);
});

test('the prize of a spin is shown once, when the wheel has stopped', () => {
  let popups = 0;
  UIMgr.add({ showRewardItemsPopup: () => void popups++ });
  mockServer((_, answer, name) => answer(name === 'C2S_LuckyLottery' ? { RewardIdx: 1, RewardList: reward } : {}));
  showUI(UI_命运之轮_主界面).ui.btn_start.click();
  // The tap alone must not reveal the prize, since the wheel is still turning.
  expect(popups).toBe(0);
  passTime(3000, 50);
  // Closing the window after the wheel has stopped must not show the prize a second time, so the
  // count has to stay at 1.
  closeAllUI(true);
  expect(popups).toBe(1);
});

test('an ad brings one more spin, even if the activity list changes or the page closes while it plays', async () => {
  const type = Act.Act_Back_Type_命运之轮;
  data().activity.states = [S2C_BackActCommStatus.create({ ActType: type })];
  // The list changes while the ad is playing, and time passes so that the activity centre can
  // react before the ad reports that it was watched.
  const playAd = vi.spyOn(current.bridge, 'ShowVideoAd').mockImplementation((done) => {
    ListenerMgr.inst.event(GameEventType.Act_StatusListUpdate);
    passTime(20);
    done(true);
  });
  // The server's own count of spins. A claim adds one, and the answers carry the count in `Param`,
  // from which the page takes its text.
  let spins = 2;
  mockServer(({ ActType }, answer, name) => {
    if (name === 'C2S_BackActCommGetAward') spins++;
    answer({ ActType, Param: String(spins), Items: [{ Condition: 3 }] });
  });
  showUI(UI_活动中心_主界面, type);
  const { btn_watch, txt_left_count } = (await vi.waitUntil(() => getUI(UI_命运之轮_主界面))).ui, before = txt_left_count.shownText;
  btn_watch.click();
  passTime(20);
  // Compares only the first number in each text, so the wording around it may change.
  expect([before, txt_left_count.shownText].map((text) => text.match(/\d+/)?.[0])).toEqual(['2', '3']);
  playAd.mockImplementation((done) => {
    closeAllUI(true);
    done(true);
  });
  btn_watch.click();
  // Two at the start and one for each ad. The second ad closed all windows before it ended, so the
  // claim must not depend on an open page.
  expect(spins).toBe(4);
});

test('the open page of the activity centre requests its gifts once when the activity list changes', async () => {
  const type = Act.Act_Back_Type_嘉年华, asked: number[] = [], pending: (() => void)[] = [];
  data().activity.states = [S2C_BackActCommStatus.create({ ActType: type })];
  // Answers are held back in `pending`, so that the test decides when they arrive.
  mockServer(({ ActType }, answer) => {
    asked.push(ActType);
    pending.push(() => answer({ ActType }));
  });
  const answerAll = () => {
    // Checks the length anew each time, because an answer may cause a further request, which lands
    // in the same queue.
    while (pending.length) pending.shift()!();
  };
  showUI(UI_活动中心_主界面, type);
  await vi.waitUntil(() => getUI(UI_嘉年华_主界面));
  answerAll();
  // Forgets the requests made by opening, so that only those caused by the changes are counted.
  asked.length = 0;
  // Servers may announce several changes one by one.
  for (let changes = 0; changes < 2; changes++) ListenerMgr.inst.event(GameEventType.Act_StatusListUpdate);
  passTime(20);
  answerAll();
  // Two changes lead to one request for each of the page's two types, not to four requests in all.
  expect(asked).toEqual([type, Act.Act_Back_Type_嘉年华礼包]);
});

test('a new red dot shows in the open activity centre, even at an entry that was already opened', () => {
  const types = [Act.Act_Back_Type_等级礼包, Act.Act_Back_Type_每月签到];
  data().activity.states = types.map((ActType) => S2C_BackActCommStatus.create({ ActType }));
  const [first, second] = showUI(UI_活动中心_主界面).ui.list.children;
  // Opens the second entry and then the first. The second has thus been opened before but isn't
  // the current one when its red point arrives.
  for (const entry of [second, first]) entry!.click();
  for (const Index of types) {
    const point = S2C_RedPoint.create({ Index, Value: 1 });
    data().activity.updateRedPoint(point);
    ListenerMgr.inst.event(`NetIn:${NetId.S2C_RedPoint}`, point);
  }
  passTime(16);
  expect(parts(parts(second!).redPoint).ctrl.ctrl_show.selectedPage).toBe('true');
});

test('claiming a gift of an earlier carnival day keeps that day selected', () => {
  const type = Act.Act_Back_Type_嘉年华, { secondTime } = GameTimeMgr.getInstance();
  // The activity began two days ago, so today is its third day and index 2 is selected at first.
  data().activity.states = [S2C_BackActCommStatus.create({ ActType: type, StartTime: secondTime - 2 * 86_400, EndTime: secondTime + 86_400 })];
  mockServer((request, answer) => answer({ ActType: request.ActType, Items: [1, 2, 3].map((Condition, Idx) => ({ Idx, Condition, Progress: 1, Items: reward })) }));
  const { list_day, list } = showUI(UI_嘉年华_主界面, type).ui;
  expect(list_day.selectedIndex).toBe(2);
  list_day.children[0]!.click();
  parts(list.children[0]!, '活动/listitem_每日登陆').btn_get.click();
  // The claim makes the page draw its gifts again. That must not move the selection back to today.
  expect(list_day.selectedIndex).toBe(0);
});

test('the monthly sign-in box for three days opens after the third sign-in', () => {
  // The first `signed` days are claimed: with 2, these are the entries with `Idx` 0 and 1.
  const days = (signed: number) => Array.from({ length: 30 }, (_, Idx) => ({ Idx, Condition: Idx + 1, Isget: Idx < signed ? 1 : 0, Items: reward }));
  const boxAfter = (signed: number) => {
    // `Idx` 30 follows the 30 days, so the window treats this entry as a box, and `Condition` 3
    // asks for three signed days.
    mockServer((_, answer) => answer({ ActType: Act.Act_Back_Type_每月签到, Param: '2', Items: [...days(signed), { Idx: 30, Condition: 3, Items: reward }] }));
    return parts(showUI(UI_每月签到_主界面, Act.Act_Back_Type_每月签到).ui.list_box.children[0]!).ctrl.state.selectedIndex;
  };
  // Two signed days are fewer than 3 and give page 0; three are enough and give page 1.
  expect([2, 3].map(boxAfter)).toEqual([0, 1]);
});

test("in the open seven-day sign-in window, the next day's gift becomes available at midnight", () => {
  // One minute before midnight in local time. The spy replaces the getter, so the clock stands
  // still until the test moves it.
  const clock = vi.spyOn(GameTimeMgr.prototype, 'ServerTime', 'get').mockReturnValue(new Date(2026, 5, 10, 23, 59).getTime());
  const at = GameTimeMgr.getInstance().secondTime, taken: number[] = [];
  mockServer((request, answer, name) => {
    if (name === 'C2S_BackActCommGetAward') taken.push(request.Idx);
    // Once a gift has been claimed, `Progress` holds the time of that claim in seconds, from which
    // the window can tell whether a new day has begun.
    answer({ ActType: Act.Act_Back_Type_7天签到, Items: [0, 1, 2].map((Idx) => ({ Idx, Condition: Idx + 1, Isget: taken.includes(Idx) ? 1 : 0, Progress: taken.length ? at : 0, Items: reward })) });
  });
  const { list } = showUI(UI_7天签到_主界面).ui, states = () => list.children.map((row) => parts(row, '活动/listitem_7天签到').ctrl.isGet.selectedIndex);
  list.children[0]!.click();
  const evening = states();
  // 120 seconds after 23:59 is 00:01 on the next day.
  clock.mockReturnValue((at + 120) * 1000);
  ListenerMgr.inst.event(GameEventType.Act_StatusListUpdate);
  passTime(20);
  // In the evening the first gift is taken and the second still waits. After midnight only the
  // second changes, to page 1, and the third still waits.
  expect([evening, states()]).toEqual([[2, 0, 0], [2, 1, 0]]);
});

test('a privilege card that arrives after its purchase was confirmed is no longer for sale', () => {
  const { ctrl } = parts(showUI(UI_特权卡_主界面).ui.whole), before = ctrl.isGet.selectedIndex;
  // The variable that marks the card is set only now, while the window is already open, so the
  // window has to react to the incoming data.
  receive(() => setNumber(PlayerVariableId.永久卡标识, 1));
  expect([before, ctrl.isGet.selectedIndex]).toEqual([0, 1]);
});

test('the one-yuan pack is no longer for sale when the server has delivered it, after it has confirmed the purchase', () => {
  let Isget = 0;
  // This server doesn't name the activity in its answer.
  mockServer((_, answer) => answer({ Items: [{ Isget, Items: reward }] }));
  const { btn_buy } = showUI(UI_一元购_主界面, Act.Act_Back_Type_一元购).ui;
  btn_buy.click();
  // Until here a request would still return the pack as unsold. The event announces the delivery
  // and makes the window request its gifts again.
  Isget = 1;
  ListenerMgr.inst.event(`NetIn:${NetId.S2C_BackActCommGetAward}`);
  passTime(16);
  expect(btn_buy.visible).toBe(false);
});

test('the online gift window shows a countdown only while the next gift has to be waited for', () => {
  // `Progress` 0 is a gift that can be claimed at once, and 5 is one that needs five more seconds.
  const countdowns = [0, 5].map((Progress) => {
    mockServer(({ ActType }, answer) => answer({ ActType, Items: [{ Condition: 1, Progress, Items: reward }] }));
    return showUI(UI_在线奖励_主界面).ui.time.text;
  });
  expect(countdowns).toEqual(['', '00:05']);
});

test('the daily greeting waits for a guide that begins before its answer, and asks for nothing until another window has closed', () => {
  // The largest signed 32-bit number as the end time, so the activity is still running whenever
  // the test is run.
  data().activity.states = [S2C_BackActCommStatus.create({ ActType: Act.Act_back_Type_AD, EndTime: 2 ** 31 - 1 })];
  // The registration lasts beyond this test. The next one finds the window by the same name.
  registerWindows({ UI_主城_主界面: class extends Win('过场/等待菊花', BaseUI) { override dontDestroyWhenClose = true; } });
  showUI(findWindow('UI_主城_主界面')!);
  const isGuiding = vi.spyOn(guide, 'isGuiding').mockReturnValue(false), pop = new ActPop();
  mockServer(({ ActType }, answer) => {
    // The guide begins exactly between the request and its answer, so a check made only before the
    // request would miss it.
    isGuiding.mockReturnValue(true);
    answer({ ActType });
  });
  // The greeting was started but no window opened, and its name is still in the list, so it can be
  // shown later.
  expect([pop.showNext(), getUI(UI_通用_活动_开服狂欢), pop.list_name.length]).toEqual([true, null, 1]);
  const asked = vi.fn(({ ActType }, answer) => answer({ ActType }));
  mockServer(asked);
  isGuiding.mockReturnValue(false);
  const other = showUI(UI_在线奖励_主界面);
  // Forgets the request that the other window made for itself. What is counted from here on
  // belongs to the greeting.
  asked.mockClear();
  expect(pop.showNext()).toBe(false);
  closeUIInstance(other);
  passTime(200, 20);
  expect(asked).toHaveBeenCalledOnce();
});

test("the daily greeting doesn't pop up again once its box has been ticked", () => {
  data().activity.states = [S2C_BackActCommStatus.create({ ActType: Act.Act_back_Type_AD, EndTime: 2 ** 31 - 1 })];
  // The first round closes the greeting without a tick and expects it again. The second ticks the
  // box and expects it to stay away.
  const comesAgain = [false, true].map((ticks) => {
    const greeting = showUI(UI_通用_活动_开服狂欢);
    if (ticks) greeting.ui.show.click();
    closeAllUI(true);
    showUI(findWindow('UI_主城_主界面')!);
    // A new `ActPop` has its own list, so the result can only come from what the tick has left
    // behind.
    return new ActPop().showNext();
  });
  expect(comesAgain).toEqual([true, false]);
});

// Each row opens one window and returns two functions: one that reads whether the gift is taken,
// as 0 or 1, and one that taps. `open` runs inside the test, after the server has been mocked.
test.each<[what: string, open: () => [taken: () => unknown, take: () => void]]>([
  ['an online gift', () => {
    const { list } = showUI(UI_在线奖励_主界面).ui;
    return [() => parts(list.children[0]!).ctrl.isGet.selectedIndex, () => list.children[0]!.click()];
  }],
  ['the gift for many carnival tasks', () => {
    const { list_task_count: list } = showUI(UI_嘉年华_主界面, Act.Act_Back_Type_嘉年华).ui;
    // Page 2 means taken here, while page 1 has another meaning. The comparison turns this into
    // the 0 or 1 that the shared check expects.
    return [() => Number(parts(list.children[0]!, '活动/活动_嘉年华累计任务_listitem').ctrl.isGet.selectedIndex === 2), () => list.children[0]!.click()];
  }],
  ['the opening gift', () => {
    const { ctrl, btn_get } = showUI(UI_开服礼包_主界面, Act.Act_Back_Type_开服礼包).ui;
    return [() => ctrl.isGet.selectedIndex, () => btn_get.click()];
  }],
  ['the fund', () => {
    // Gives the player enough crystals for the fund. Without them, `buy` would end before the
    // confirmation that the tap below needs.
    data().bagData.InitItems({ BagItemList: [Item.create({ Id: ItemId.水晶, Guid: '2', Count: 9999 })] });
    const { ctrl, btn_buy } = showUI(UI_成长基金_主界面, Act.Act_Back_Type_成长基金).ui;
    return [() => ctrl.isGet.selectedIndex, () => {
      btn_buy.click();
      getUI(UI_弹框)!.btn_confirm.click();
    }];
  }],
  ["a week card's crystals", () => {
    // The card stays valid for nine more seconds, so its crystals can be claimed.
    setNumber(PlayerVariableId.月卡周卡时间戳, GameTimeMgr.getInstance().secondTime + 9);
    const { ctrl, btn_get } = parts(showUI(UI_特权卡_主界面).ui.week);
    return [() => Number(ctrl.isGet.selectedIndex === 2), () => btn_get.click()];
  }],
])('the open window shows %s as taken right after the tap', (_, open) => {
  const taken: number[] = [];
  mockServer((request, answer, name) => {
    if (name === 'C2S_BackActCommGetAward') taken.push(request.ActType);
    if (name === 'C2S_BuyKivaInvestment') taken.push(Act.Act_Back_Type_成长基金);
    if (request.CardType === RechargeType.普通月卡) setNumber(PlayerVariableId.月卡周卡上次领取时间, GameTimeMgr.getInstance().secondTime);
    // For the online gift, `Progress` is the time still to wait and must be 0. For the others, 1
    // meets the condition of 1.
    answer({ ActType: request.ActType, Items: [{ Idx: 0, Condition: 1, Progress: request.ActType === Act.Act_Back_Type_OnlineAward ? 0 : 1, Isget: taken.includes(request.ActType) ? 1 : 0, Items: reward }] });
  });
  const [isTaken, take] = open(), before = isTaken();
  take();
  passTime(16);
  expect([before, isTaken()]).toEqual([0, 1]);
});

test('the opening gift is offered only once, even if a change of scene closes its window before the answer', () => {
  const type = Act.Act_Back_Type_开服礼包, { activity } = data();
  activity.states = [S2C_BackActCommStatus.create({ ActType: type })];
  mockServer((_, answer, name) => {
    if (name === 'C2S_BackActCommGetInfo') return answer({ ActType: type, Items: [{ Items: reward }] });
    // Closes the windows after the claim was sent but before its answer, as a change of scene
    // would.
    closeAllUI(true);
    answer();
  });
  showUI(UI_开服礼包_主界面, type).ui.btn_get.click();
  // The activity has left the list although its window was already gone, so nothing can offer the
  // gift again.
  expect(activity.states).toEqual([]);
});
