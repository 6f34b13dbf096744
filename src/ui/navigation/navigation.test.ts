/*
 * Checks where routes lead the player and when windows open, wait, hide or close, using the real
 * window code on sample data. Chosen windows and all scene changes only leave an entry in
 * `visited`, which the tests compare with the expected places. Time passes only through
 * `passTime`, except where a test waits for files. Windows are closed around each test, but some
 * spies, such as those on `GoTo` and `Send`, are never restored by the tests themselves.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { S2C_NoticePlayerCompareFight, type S2C_ReqCompareFight } from '@proto';
import { TaskConditionType as Task } from '@/config/task-conditions.ts';
import { battleStage, catchRoom, data, guide, idlePlay } from '@/data/index.ts';
import { logoutCallbacks } from '@/framework/higher-layers.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { ItemId, ItemSourceName } from '@/framework/ids.ts';
import { LayerName } from '@/framework/constants.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { QuickPage } from '@/framework/scenes/quick-page.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { registerScene } from '@/framework/scenes/scene-registry.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetId } from '@/net/net-regist.ts';
import type { Handler } from '@/platform/handler.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { parts, uiRoot } from '@/platform/ui/index.ts';
import { formatAnnouncement } from '../common/announcement.ts';
import { UI_通用_获取途径 } from '../common/get-ways.ts';
import { UI_通用_规则说明 } from '../common/rules.ts';
import { BaseUI } from '../windows/base-ui.ts';
import { sampleWorld } from '../fixture.ts';
import { closeAllUI, getUI, showUI, showUIWithQueue } from '../functions.ts';
import { init } from '../init.ts';
import { UI_弹框 } from '../notices/dialog.ts';
import { UI_好友_交互提示 } from '../notices/requests.ts';
import { UI_滚动提示 } from '../notices/tips.ts';
import { closeWindow, getFramedPopups, getWindow, isWindowShown, registerWindows } from '../windows/registry.ts';
import { UIMgr } from '../UIMgr.ts';
import { UIQueueName } from '../windows/ui-queues.ts';
import { Win } from '../windows/win.ts';
import { autoPopups } from './auto-popups.ts';
import { showBattle, restoreAfterBattle, hideDuringBattle } from './fight.ts';
import { type Interruption, mustWait } from './interruptions.ts';
import { getSourceRoute, getTaskRoute } from './route-registry.ts';
import { openWindow } from './navigate.ts';

const ui = UIMgr.getInstance();
/**
 * One entry per opened window or scene change: the name or scene key, followed by the arguments.
 */
const visited: unknown[][] = [];

/** Registers a window that only records that it was opened. */
function registerFakeWindow(name: string): void {
  registerWindows({
    [name]: class extends Win('过场/等待菊花', BaseUI) {
      override onShow(...args: unknown[]): void {
        visited.push([name, ...args]);
      }
    },
  });
}

beforeAll(async () => {
  await sampleWorld('comm', 'item');
  init();
  for (const name of ['UI_好友_主界面', 'UI_商店_主界面', 'UI_扭蛋机_主界面', 'UI_背包_物品详情', 'UI_背包_MEGA石合成', 'UI_背包_觉醒材料', 'UI_战斗_玩法']) registerFakeWindow(name);
  // A bare class with the right key is enough for `goTo` to find the scene, because nothing is
  // really entered.
  for (const key of ['HomeScene', 'CatchScene', 'BattleScene', 'BagScene', 'GymScene']) registerScene(class extends BaseScene { static override readonly key = key; });
  // As no scene is entered, a test that needs the player to be somewhere must mock
  // `checkIsEqualScene` or `enteredSceneKey`.
  vi.spyOn(SceneMgr.getInstance(), 'GoTo').mockImplementation((scene, ...args) => void visited.push([scene.key, ...args]));
});
beforeEach(() => {
  closeAllUI(true);
  // Emptied in place, because the fake windows and the `GoTo` mock write to this same array.
  visited.length = 0;
});
// Runs even if a test fails halfway, so that a battle shown there can't hide the windows of the
// next test.
afterEach(() => {
  closeAllUI(true);
  restoreAfterBattle();
});

test('in the review edition a lacking item shows a tip or its description, but no ways to get it', () => {
  const review = vi.spyOn(CopyrightMgr.getInstance(), 'isCopyright', 'get').mockReturnValue(true);
  // Nobody has fewer than 0 coins, so the first cost is met and the second, with 1 needed and none
  // owned, is the one reported.
  ui.showGetWayByCost([{ id: ItemId.金币, num: 0 }, { id: ItemId.扭蛋币, num: 1 }]);
  // With 0 needed the item can't be lacking, which leads to the details instead of the tip.
  ui.open获取途径(ItemId.金币, 0);
  // Restored before the assertions, so that a failure doesn't leave the other tests in the review
  // edition.
  review.mockRestore();
  expect(visited.map(([name]) => name)).toEqual(['UI_背包_物品详情']);
  expect(getUI(UI_通用_获取途径)).toBeNull();
  expect(getUI(UI_滚动提示)!.ui.item0.title).toBe('扭蛋币不足');
});

test('every source of items and every kind of task except one has a route that leads somewhere', () => {
  const lost = Object.values(Task).filter((kind) => !getTaskRoute(kind));
  // An exact list: a new kind of task without a route fails here, and so does a route for the
  // exception.
  expect(lost).toEqual([Task.完成指定数量任务类型分组的任务]);
  expect(Object.keys(ItemSourceName).filter((name) => !getSourceRoute(name))).toEqual([]);
});

// The second column is the whole entry in `visited`, arguments included. The 4 is the page that
// `ShopType.爬塔商店` passes to the shop window.
test.each([
  [Task.挂机击杀x波怪, ['BattleScene']],
  [Task.野外成功捕捉x只精灵, ['CatchScene']],
  [Task.收好友花x次, ['UI_好友_主界面']],
  [Task.拥有x件x稀有度装备, ['UI_商店_主界面', 4]],
  [Task.扭x次x类型, ['UI_扭蛋机_主界面']],
])('a task of kind %i leads to %j', (kind, place) => {
  getTaskRoute(kind)!();
  expect(visited).toEqual([place]);
});

// The three items take the three ways out of `showCrafting`: ordinary pieces, mega stone pieces
// and lower awakening stones.
test.each([[302011, 'UI_背包_物品详情'], [201102, 'UI_背包_MEGA石合成'], [206002, 'UI_背包_觉醒材料']])('the route for crafting item %i opens %s, even if the player has no pieces of it', (itemId, place) => {
  // Every scene now counts as the current one, so the route crafts at once instead of travelling.
  // The bag window itself isn't open, which also covers the case without it.
  const inBag = vi.spyOn(SceneMgr.getInstance(), 'checkIsEqualScene').mockReturnValue(true);
  getSourceRoute('合成')!({ itemId, param: 0 });
  expect(visited.map(([window]) => window)).toEqual([place]);
  inBag.mockRestore();
});

test('the route to a locked feature leads nowhere, and the player reads why', () => {
  const check = vi.spyOn(guide, 'checkIsMeetLimit').mockReturnValue(false);
  const led = [Task.x场爬塔战斗, Task.播种x次, Task.寻宝队派遣x次, Task.pvp联赛挑战x次].map((kind) => getTaskRoute(kind)!());
  // Map 0 is within the player's reach, so the radar route gets past its map check and asks for
  // the lock like the others.
  expect([...led, getSourceRoute('转传说出没')!({ itemId: 0, param: 0 })]).not.toContain(true);
  // Five routes, five checks, each with the argument that asks for a tip.
  expect([visited, check.mock.calls.map(([, , showTip]) => showTip)]).toEqual([[], [true, true, true, true, true]]);
  check.mockRestore();
});

test("opening a window that doesn't exist yet shows a notice and changes no scene", () => {
  // The window's name is checked before the journey, otherwise the player would arrive in the city
  // for nothing.
  ui.openAsyncUi('HomeScene', 'UI_还没有的窗口', null);
  expect(getUI(UI_滚动提示)!.getChild('item0')!.text).toBe('还在准备中，敬请期待！');
  expect(visited).toEqual([]);
});

test('a window that is asked for while its scene loads replaces the one that was to open there', () => {
  // `checkIsEqualScene` is true while `enteredSceneKey` isn't `HomeScene` yet: the scene is on its
  // way. `openAsyncUi` therefore stores a handler, and `goTo` has nothing to do.
  const isCurrent = vi.spyOn(SceneMgr.getInstance(), 'checkIsEqualScene').mockReturnValue(true);
  for (const name of ['UI_好友_主界面', 'UI_扭蛋机_主界面']) ui.openAsyncUi('HomeScene', name, null);
  // Does what the city does on arrival. There is room for one handler, so the second request has
  // replaced the first.
  QuickPage.inst.callHomeSceneFirstHandler();
  expect(visited).toEqual([['UI_扭蛋机_主界面']]);
  isCurrent.mockRestore();
});

test("the duel dialog shows the name unformatted, and closes on the asked player's reply, after 20 seconds or when the scene changes, and doesn't open while one loads", () => {
  // Answers each request at once with code 1, so the dialog doesn't depend on a server.
  vi.spyOn(NetMgr.getInstance(), 'Send').mockImplementation((_message, type, answer) => {
    (answer as Handler).runWith((type as typeof S2C_ReqCompareFight).create({ Code: 1 }));
    return true;
  });
  const { requestData } = data();
  // Imitates the server's message that the given player has replied to the duel request.
  const notice = (PlayerId: string) => ListenerMgr.inst.event(`NetIn:${NetId.S2C_NoticePlayerCompareFight}`, S2C_NoticePlayerCompareFight.create({ PlayerId, Status: 2 }));

  // `$&` would insert the matched text if the name were used as a replacement pattern in
  // `String.replace`, and the tag would colour the text if it were read as markup.
  ui.Open切磋请求('7', '$&[color=red]');
  const dialog = getUI(UI_弹框)!;
  expect(dialog.btn_confirm.visible).toBe(false);
  expect(dialog.content.text).not.toContain('[color=red]');
  // The confirm button stays hidden at first; 1100 ms is enough for it to appear.
  passTime(1100);
  expect(dialog.btn_confirm.visible).toBe(true);
  // The reply of someone who wasn't asked must leave the dialog open.
  notice('8');
  expect(getUI(UI_弹框)).toBe(dialog);
  notice('7');
  expect(getUI(UI_弹框)).toBeNull();

  ui.Open切磋请求('9', '');
  expect(requestData.pvpCurrentPlayerId).toBe('9');
  // Slightly more than the 20 seconds, so that the timer has surely fired.
  passTime(20_100);
  expect(getUI(UI_弹框)).toBeNull();
  expect(requestData.pvpCurrentPlayerId).toBeNull();

  const loads = vi.spyOn(SceneMgr.getInstance(), 'isLoading', 'get').mockReturnValue(true);
  ui.Open切磋请求('9', '');
  // The id must stay empty too, or the player would count as waiting for a reply without a dialog.
  expect([getUI(UI_弹框), requestData.pvpCurrentPlayerId]).toEqual([null, null]);
  loads.mockRestore();

  ui.Open切磋请求('9', '');
  ListenerMgr.inst.event(ListenerType.SceneChange);
  expect(getUI(UI_弹框)).toBeNull();
  expect(requestData.pvpCurrentPlayerId).toBeNull();
});

test('a battle is shown even if another one was running at the last logout, but never over a catch room', () => {
  const enter = vi.spyOn(battleStage, 'Enter').mockReturnValue();
  // True for one call only: the first battle meets an open catch room, the later ones don't.
  vi.spyOn(catchRoom, 'isOpen').mockReturnValueOnce(true);
  showBattle();
  expect(enter).not.toHaveBeenCalled();
  // The first round ends with a logout and without `restoreAfterBattle`. The second shows a battle
  // again, which works only if the logout has dropped the state of the first.
  for (const logsOut of [true, false]) {
    openWindow('UI_好友_主界面');
    showBattle();
    if (logsOut) for (const drop of logoutCallbacks) drop();
  }
  // One for each round; the attempt over the catch room doesn't count.
  expect(enter).toHaveBeenCalledTimes(2);
});

test('a battle that begins while a scene loads is shown when the scene has been entered', () => {
  // `mockReset` drops the calls that earlier tests left on this spy, since the assertions below
  // count them.
  const enter = vi.spyOn(battleStage, 'Enter').mockReset().mockReturnValue(), loads = vi.spyOn(SceneMgr.getInstance(), 'isLoading', 'get').mockReturnValue(true);
  vi.spyOn(data().battleData, 'isBattleFighting', 'get').mockReturnValueOnce(true);
  showBattle();
  expect(enter).not.toHaveBeenCalled();
  loads.mockRestore();
  // What waits is checked every 40 ms and needs two free checks in a row, so 100 ms is enough for
  // both.
  passTime(100);
  expect(enter).toHaveBeenCalledOnce();
});

test('a window whose files are still loading when a battle begins opens after the battle', async () => {
  // `configRes` names a file to load first, which keeps the window pending after `openWindow`.
  registerWindows({ UI_慢: class extends Win('过场/战斗切换', BaseUI) { override configRes = ['gashaponlucky']; } });
  vi.spyOn(battleStage, 'Enter').mockReturnValue();
  openWindow('UI_慢');
  expect(getWindow('UI_慢')).toBeNull();
  showBattle();
  await vi.waitFor(() => expect(getWindow('UI_慢')).toBeTruthy());
  // The window exists now, but it was created during the battle and must stay hidden until the
  // end.
  expect(isWindowShown('UI_慢')).toBe(false);
  restoreAfterBattle();
  expect(isWindowShown('UI_慢')).toBe(true);
});

// In the first case the battle's own window never opens, as while the battle still loads; in the
// second it opens as soon as the battle is entered.
test.each([['loads', ''], ['runs', 'UI_战斗_玩法']])('windows covered by a battle, or opened while it %s, are visible after it', (_, hud) => {
  const [before, during] = ['UI_好友_主界面', 'UI_扭蛋机_主界面'], seen = () => [before, during].map((name) => isWindowShown(name));
  vi.spyOn(battleStage, 'Enter').mockImplementation(() => void (hud && openWindow(hud)));
  openWindow(before);
  // Without a battle the function refuses and leaves the window visible.
  expect(hideDuringBattle(getWindow(before)!)).toBe(false);
  showBattle();
  openWindow(during);
  // The window from before the battle and the one opened during it are both hidden, though only
  // the second is passed to `hideDuringBattle` here.
  expect([hideDuringBattle(getWindow(during)!), seen()]).toEqual([true, [false, false]]);
  closeWindow(hud);
  restoreAfterBattle();
  expect(seen()).toEqual([true, true]);
});

// The values in `Text` are separated by `|`, and ids become names: 1 and 2 turn into the two
// currencies. With config id 0 the text is shown as it is. In the last row `String(null)` gives
// "null": there is nothing to announce.
test.each([
  [{ MessageConfigId: 2, Text: '小明|101005' }, '捕捉到了[color=#ffae00]焰尾蜥'],
  [{ MessageConfigId: 11, Text: '小明|1|2' }, '金币,水晶'],
  [{ MessageConfigId: 0, Text: '停机维护' }, '停机维护'],
  [{ MessageConfigId: 1003, Text: '7' }, 'null'],
])('the announcement %j is shown as "%s"', (message, text) => {
  expect(String(formatAnnouncement(message))).toContain(text);
});

test('special offers wait while a full-screen window covers the city, or the player fights', () => {
  const entered = vi.spyOn(SceneMgr.getInstance(), 'enteredSceneKey', 'get').mockReturnValue('HomeScene');
  SceneMgr.getInstance().setCurrentScene(SceneId.home);
  registerWindows({ UI_主城_主界面: class extends Win('过场/等待菊花', BaseUI) { override dontDestroyWhenClose = true; } });
  openWindow('UI_主城_主界面');
  // Full-screen windows hide the city. Special offers wait for its return.
  registerFakeWindow('UI_新特惠礼包_主界面');
  data().pushGiftData.hasNewData = true;
  const city = getWindow('UI_主城_主界面')!.view!;
  // Hiding the view does what a full-screen window does to the city: the window still exists but
  // no longer counts as shown.
  city.visible = false;
  expect(ui.openPopupWindowEndOfGuide()).toBe(false);
  city.visible = true;
  // A boss fight on the road begins, but its windows aren't open yet.
  const fights = [vi.spyOn(data().battleData, 'isBattleFighting', 'get').mockReturnValue(true), vi.spyOn(idlePlay, 'isHere').mockReturnValue(true)];
  expect(autoPopups.open推送礼包()).toBe(false);
  for (const fight of fights) fight.mockRestore();
  // When it is over, the offers open by themselves.
  passTime(100, 20);
  expect(visited).toContainEqual(['UI_新特惠礼包_主界面']);
  // When the next scene has loaded, all windows close.
  entered.mockReturnValue('');
  // An empty scene key stands for the time between two scenes, when a pop-up would be closed again
  // before the player sees it.
  expect(ui.openPopupWindowEndOfGuide()).toBe(false);
  entered.mockRestore();
});

test.each(['挂机战斗', '转挂机战斗', '精灵放生', '道馆战斗'])('%s: a route to the current scene closes the windows over it, except requests waiting for a reply', (way) => {
  // True for every scene, so each route takes the player to be at its destination already.
  const there = vi.spyOn(SceneMgr.getInstance(), 'checkIsEqualScene').mockReturnValue(true);
  const cards = showUI(UI_好友_交互提示, [S2C_NoticePlayerCompareFight.create({ LeftTime: 10 })]);
  showUI(UI_通用_获取途径, ItemId.金币);
  // One window is opened without a queue and one in a queue, because a route has to close both
  // kinds.
  showUIWithQueue(UI_通用_规则说明, UIQueueName.商店, []);
  getSourceRoute(way)!({ itemId: ItemId.金币, param: 0 });
  // `??` yields null only if both windows are closed. The empty `visited` shows that no scene
  // change was started.
  expect([getUI(UI_通用_获取途径) ?? getUI(UI_通用_规则说明), getUI(UI_好友_交互提示), visited]).toEqual([null, cards, []]);
  there.mockRestore();
});

test('the ways to get an item lie above the tasks, which close unless the chosen way is locked', () => {
  // Locks whatever asks for an unlocked feature; the last way in the table isn't behind such a
  // lock.
  const check = vi.spyOn(guide, 'checkIsMeetLimit').mockReturnValue(false);
  const tasks = showUI(class extends Win('通用/通用_弹框') { override layerName = LayerName.Fixed; });
  // Positions of the ways in each item's list. They depend on the order of the sample data.
  const [QUICK_FIGHT, GYMS, ADVENTURE] = [1, 0, 0];
  for (const [item, way, isOpenAfter] of [[ItemId.金币, QUICK_FIGHT, true], [ItemId.道馆训练券, GYMS, true], [ItemId.金币, ADVENTURE, false]] as const) {
    const { go } = parts(showUI(UI_通用_获取途径, item).ui.list.children[way]!), { x, y } = go.localToStage(1, 1);
    // The hit test returns the topmost object at a point just inside the button, so it fails if
    // the tasks lie above it.
    expect(uiRoot.hitTest(x, y) === go).toBe(true);
    go.click();
    // The list of ways closes after each click. The tasks stay only if the route was locked, so
    // the player can choose something else.
    expect([getUI(UI_通用_获取途径), getFramedPopups().includes(tasks)]).toEqual([null, isOpenAfter]);
  }
  check.mockRestore();
});

test("a framed window's question mark shows the rules of its topic", () => {
  const explain = vi.spyOn(ui, 'openExplain').mockReturnValue(null);
  // The key returned here is what the question mark must pass on to `openExplain`.
  const window = showUI(class extends Win('通用/通用_弹框') { override getExplainKey = () => '天空之塔'; });
  window.btn_help!.click();
  expect(explain).toHaveBeenCalledWith('天空之塔');
});

test('what has waited opens in the order of importance as soon as the player is free, but not between two windows that follow each other', () => {
  const opened: string[] = [], loads = vi.spyOn(SceneMgr.getInstance(), 'isLoading', 'get').mockReturnValue(true);
  // The retry calls `open` again, so each name passes `mustWait` once more before it counts as
  // opened.
  const open = (name: Interruption) => void (mustWait(name, () => open(name)) || opened.push(name));
  // Asked for from the least important to the most important, so the expected order can only come
  // from `waitsFor`.
  for (const name of ['metPlayer', 'returnToCatchRoom', 'rewards'] as const) open(name);
  loads.mockReturnValue(false);
  // Long enough for one check, at 40 ms, which finds the player free. The next one, at 80 ms,
  // finds a scene loading and starts the count again.
  passTime(50);
  loads.mockReturnValue(true);
  passTime(50);
  expect(opened).toEqual([]);
  loads.mockRestore();
  // Two free checks in a row fit into this time, and the second one opens all three.
  passTime(100);
  expect(opened).toEqual(['rewards', 'returnToCatchRoom', 'metPlayer']);
});
