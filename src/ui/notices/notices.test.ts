/*
 * Drives tips, dialogs, reward lists, flying rewards and player requests through their windows.
 * The tests click buttons, advance time with `passTime` and then read the open windows or the
 * recorded calls, so the order of clicks and waits is part of what they check. Windows outlive a
 * single test, which is why they are closed before each one.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { FriendBaseInfo, RewardItem, S2C_NoticePlayerCompareFight } from '@proto';
import { data, DuelStatus, FriendStatusFlag } from '@/data/index.ts';
import { logoutCallbacks } from '@/framework/higher-layers.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { parts, type UIComponent, type UILabel, UIObject, uiRoot } from '@/platform/ui/index.ts';
import { sampleWorld } from '../fixture.ts';
import { closeAllUI, closeUI, getUI, showUI } from '../functions.ts';
import { init } from '../init.ts';
import { UI_切换场景加载 } from '../loading/scene-loading.ts';
import { UIMgr } from '../UIMgr.ts';
import { uiList } from '../windows/window-files.ts';
import { UI_好友_交互提示 } from './requests.ts';
import { UI_通用_获得物品动效 } from './reward-flight.ts';
import { UI_通用_滚动获得物品 } from './reward-list.ts';
import { UI_滚动提示 } from './tips.ts';

const ui = UIMgr.getInstance();
const gold = (ItemNum: number) => [RewardItem.create({ ItemId: 1, ItemNum })];

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'petsprites');
  init();
});
beforeEach(() => closeAllUI(true));

test('ten tips in one frame can all be read: each comes once, stays for a second and none covers another', () => {
  for (let i = 0; i < 10; i++) ui.showListTip(`tip ${i}`);
  const read = new Map<string, number>();
  while (getUI(UI_滚动提示)) {
    const { view } = getUI(UI_滚动提示)!;
    // The window has five row slots, and only the visible ones count as being read.
    const rows = [0, 1, 2, 3, 4].map((i) => view!.getChild(`item${i}`) as UILabel).filter((row) => row.visible);
    const tops = rows.map((row) => row.y).sort((a, b) => a - b);
    // One pixel of overlap is tolerated.
    for (let i = 1; i < tops.length; i++) expect(tops[i]! - tops[i - 1]!).toBeGreaterThanOrEqual(rows[0]!.height - 1);
    // Each step credits a visible tip with 40 ms, so passing the 1000 ms limit below takes at
    // least 26 steps (1040 ms). The map keeps the order in which the tips first appeared.
    for (const row of rows) read.set(row.title, (read.get(row.title) ?? 0) + 40);
    passTime(40);
  }
  expect([...read.keys()]).toEqual(Array.from({ length: 10 }, (_, i) => `tip ${i}`));
  expect(Math.min(...read.values())).toBeGreaterThan(1000);
});

test("the second tap of a double tap doesn't close the dialog that the first one has opened", () => {
  const { block, view } = ui.showPopupTipWindow2Btn('question', 'text', null, () => {});
  const isOpen = () => uiList.some((window) => window.view === view);
  block!.click();
  expect(isOpen()).toBe(true);
  // The first click came with no time passed since opening and was ignored; after 300 ms a click
  // counts.
  passTime(300);
  block!.click();
  passTime(40);
  expect(isOpen()).toBe(false);
});

test('a second reward list waits for the first, as does one that is opened when a list closes, and each calls its caller back', () => {
  const done: string[] = [];
  ui.showRewardItemsPopup(gold(1), () => done.push('first'));
  ui.showRewardItemsPopup(gold(2), () => {
    done.push('second');
    ui.showRewardItemsPopup(gold(3), () => done.push('third'));
  });
  // Looks the list up anew on each call, since a different one may be open by then.
  const confirm = () => parts(getUI(UI_通用_滚动获得物品)!.view, '通用/通用_滚动获得物品').confirm.click();
  // No time has passed since the list opened, so this click must have no effect.
  confirm();
  expect(done).toEqual([]);
  for (const expected of [['first'], ['first', 'second'], ['first', 'second', 'third']]) {
    passTime(300);
    confirm();
    expect(done).toEqual(expected);
  }
  expect(getUI(UI_通用_滚动获得物品)).toBeNull();
});

test('rewards that arrive together are shown one after the other', () => {
  const shown = vi.spyOn(UI_通用_滚动获得物品.prototype, 'onShow'), lists = [1, 2, 3].map(gold);
  for (const list of lists) ui.showRewardItemsPopup(list);
  for (const shownCount of [1, 2, 3]) {
    // From the second round on, no time has passed since the click that closed the previous list,
    // so the next one must open at once.
    expect(shown.mock.calls.map(([list]) => list)).toEqual(lists.slice(0, shownCount));
    passTime(300);
    parts(getUI(UI_通用_滚动获得物品)!.view, '通用/通用_滚动获得物品').confirm.click();
  }
  expect(getUI(UI_通用_滚动获得物品)).toBeNull();
});

test('rewards not yet confirmed are shown again after a scene change, and dropped at logout', () => {
  // The spy remembers its last call even after the list has closed, so `seen` first checks that a
  // list is open.
  const shown = vi.spyOn(UI_通用_滚动获得物品.prototype, 'onShow'), lists = [1, 2, 3].map(gold), seen = () => (getUI(UI_通用_滚动获得物品) ? shown.mock.lastCall![0] : null);
  for (const list of lists) ui.showRewardItemsPopup(list);
  closeAllUI();
  passTime(300);
  expect(seen()).toBe(lists[0]);
  closeAllUI(true);
  for (const drop of logoutCallbacks) drop();
  // Gives a list that was wrongly kept the same 300 ms in which the first one came back above.
  passTime(300);
  expect(seen()).toBeNull();
});

test('rewards that arrive while a scene loads are shown after its arrival, which closes all windows', () => {
  showUI(UI_切换场景加载);
  ui.showRewardItemsPopup(gold(1));
  closeAllUI();
  expect(getUI(UI_通用_滚动获得物品)).toBeNull();
  closeUI(UI_切换场景加载);
  passTime(2000);
  // This lookup is itself the check: without an open list it throws.
  parts(getUI(UI_通用_滚动获得物品)!.view, '通用/通用_滚动获得物品').confirm.click();
});

test('rewards fly to their counter as at most fourteen icons, and the counter pulses', () => {
  const coins = new UIObject();
  coins.setSize(40, 40);
  uiRoot.addChild(coins);
  // Stands in for the counter that the icons fly to and that pulses when they arrive.
  Object.assign(ui, { icon_gold: coins, icon_gold_scale: 1 });
  ui.PlayUIRewardItemFly(300, 600, 1, 20);
  const flight = getUI(UI_通用_获得物品动效)!.view as UIComponent;
  // 60 steps of 16 ms make 960 ms, after which the 14 icons must exist. The next 960 ms are
  // sampled step by step, because the pulse is over by the end and the scale is back at 1.
  for (let i = 0; i < 60; i++) passTime(16);
  expect(flight.numChildren).toBe(14);
  let smallest = 1;
  for (let i = 0; i < 60; i++) {
    passTime(16);
    smallest = Math.min(smallest, coins.scaleX);
  }
  expect(smallest).toBeLessThan(0.95);
  passTime(2000);
  expect(uiList).toEqual([]);
  expect(coins.scaleX).toBe(1);
  coins.dispose();
});

test('a dialog calls back for its two answers but not its close button, and several can be open at once', () => {
  const answers: string[] = [];
  // The cancel callback comes before the yes callback in the argument list.
  const ask = (name: string) => ui.showPopupTipWindow2Btn('?', name, () => answers.push(`${name} no`), () => answers.push(`${name} yes`));
  const [a, b, c] = [ask('a'), ask('b'), ask('c')];
  a.btn_confirm.click();
  b.btn_cancel.click();
  c.btn_close!.click();
  passTime(20);
  expect(answers).toEqual(['a yes', 'b no']);
  expect(uiList).toEqual([]);
});

test('a scene change refuses open duel requests, except the accepted one, and removes them from the list', () => {
  const sent: [player: string, status: number][] = [], answers: (() => void)[] = [];
  mockServer(({ PlayerId, Status }, answer) => {
    sent.push([PlayerId, Status]);
    // Answers are held back, so the window closes while the accepted duel is still unanswered.
    // That is when it could be refused by mistake.
    answers.push(answer);
  });
  const duels = ['1', '2'].map((PlayerId) => S2C_NoticePlayerCompareFight.create({ PlayerId, LeftTime: 10 })), friend = FriendBaseInfo.create({ PlayerId: '3', OfflineTime: 30 });
  const { commonRequests } = data().requestData;
  // The window gets this very array, so what it removes is gone from the player's state too.
  commonRequests.push(...duels, friend);
  parts(showUI(UI_好友_交互提示, commonRequests).ui.list.children[0]!, '通用/listitem_通用_聊天玩家交互提示条').yes.click();
  closeAllUI();
  // Answering may send another request, so the loop runs until no answer is left.
  while (answers.length) answers.shift()!();
  expect(sent).toEqual([['1', DuelStatus.accepts], ['2', DuelStatus.refuses]]);
  expect(commonRequests).toEqual([friend]);
});

test('requests that arrive while a scene loads are still there when it is entered, but the time of a duel runs on', () => {
  const loads = vi.spyOn(SceneMgr.prototype, 'isLoading', 'get').mockReturnValue(true);
  const duel = S2C_NoticePlayerCompareFight.create({ LeftTime: 10 }), friend = FriendBaseInfo.create({ OfflineTime: 30 });
  showUI(UI_切换场景加载);
  showUI(UI_好友_交互提示, [duel, friend]);
  passTime(4000);
  closeAllUI();
  // The duel loses one second when shown and four in the 4000 ms: 10 - 1 - 4 = 5. The friend
  // request stays at 30 because the loading window covers it.
  expect([getUI(UI_好友_交互提示)!.ui.list.numItems, duel.LeftTime, friend.OfflineTime]).toEqual([2, 5, 30]);
  loads.mockRestore();
  closeUI(UI_切换场景加载);
  // The window updates its protection against `closeAllUI` once a second, so it needs one more
  // tick after loading ends.
  passTime(1000);
  closeAllUI();
  expect(getUI(UI_好友_交互提示)).toBeNull();
});

test('a duel request is shown at once, even if many friend requests are waiting', () => {
  const friends = ['1', '2', '3'].map((PlayerName) => FriendBaseInfo.create({ PlayerName, OfflineTime: 30 }));
  const { list } = showUI(UI_好友_交互提示, [...friends, S2C_NoticePlayerCompareFight.create({ PlayerName: 'duel', LeftTime: 10 })]).ui;
  // The duel takes one of the three places and the first two friend requests the others; the rows
  // still follow the order of arrival.
  expect(list.children.map((row) => parts(row, '通用/listitem_通用_聊天玩家交互提示条').txt_playerName.text)).toEqual(['1', '2', 'duel']);
});

test('a friend request waits until the window whose close button it would cover is closed', () => {
  const { list } = showUI(UI_好友_交互提示, [FriendBaseInfo.create({ PlayerName: 'friend', OfflineTime: 30 })]).ui;
  const window = ui.showPopupTipWindow2Btn('question', 'text', null, () => {});
  // Twice the 30 seconds of the request, which would have expired if its time ran on while it
  // waits.
  passTime(60_000);
  expect(list.children).toHaveLength(0);
  window.closeWin();
  passTime(1000);
  expect(list.children).toHaveLength(1);
});

test('the two buttons of a friend request accept and reject it', () => {
  const flags: number[] = [];
  mockServer(({ Flag }, answer) => {
    flags.push(Flag);
    answer();
  });
  // Both buttons are fetched before the first click, so the second click doesn't depend on the row
  // still being listed.
  const { yes02, no } = parts(showUI(UI_好友_交互提示, [FriendBaseInfo.create({ OfflineTime: 30 })]).ui.list.children[0]!, '通用/listitem_通用_聊天玩家交互提示条');
  for (const button of [yes02, no]) button.click();
  expect(flags).toEqual([FriendStatusFlag.Accept, FriendStatusFlag.Reject]);
});
