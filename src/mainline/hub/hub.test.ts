/*
 * Tests the main window and its map windows against sample config and a mock server, without real
 * time or loading. Before each test, the team is put on the level `FIRST`, with no trainer beaten
 * and 40 of an item in the idle chest, and the window is opened. A test then changes the progress,
 * clicks real buttons and moves the clock with `passTime`. It checks the window's pages, the
 * shared `data()` and the names of the requests sent. `refused` decides for each request whether
 * the server agrees, refuses or stays silent.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Player, S2C_MainBattleData, S2C_Task_Info, Task } from '@proto';
import { TaskType } from '@/config/enums.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { creatRewardItem } from '@/config/queries/items.ts';
import { GetTaskTable } from '@/config/tables/index.ts';
import { battleExit, BattleType, data, TaskStatus } from '@/data/index.ts';
import { init as initData } from '@/data/init.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { windows } from '@/framework/higher-layers.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { loader } from '@/platform/load/loader.ts';
import { getTimerCount } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { closeUI, showUI, UIMgr } from '@/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { init as initUi } from '@/ui/init.ts';
import { init } from './init.ts';
import { LevelState } from './level-row.ts';
import { UI_战斗_地图关卡 } from './map-windows.ts';
import { UI_战斗_主界面 } from './window.ts';

const [FIRST, SECOND] = [900102, 900103];
const TRAINERS = 3;
/** Value in `refused` for a request that gets no answer. */
const LOST = 0;
let window: UI_战斗_主界面;
/** Error codes that the server answers with. Key: the request's name. */
let refused: Record<string, number> = {};
let requestNames: string[] = [];

beforeAll(async () => {
  for (const method of ['log', 'warn'] as const) vi.spyOn(console, method).mockImplementation(() => {});
  await sampleWorld('comm', 'item', 'petsprites', 'battle', 'effect');
  // The window's own `init` registers the windows and components, without which `showUI` couldn't
  // build them.
  for (const begin of [initData, initUi, init]) begin();
});
beforeEach(() => {
  requestNames = [];
  refused = {};
  mockServer((_, answer, name) => {
    requestNames.push(name);
    // A request that isn't listed in `refused` gets code 1, which counts as success here. `LOST`
    // has to be tested by itself, since `??` would let its 0 through as a code.
    if (refused[name] !== LOST) answer({ Code: refused[name] ?? 1, BoxReward: [creatRewardItem(1, 50)] });
  });
  // The effects of the small fight picture never load.
  vi.spyOn(loader, 'create3d').mockReturnValue(new Promise(() => {}));
  SceneMgr.getInstance().setCurrentScene(SceneId.battle);
  data().playerData.info.Player = Player.create({ Id: 'me', Name: '小满' });
  // The progress must be there before the window opens, because its first drawing reads it.
  setProgress(FIRST, FIRST, 0);
  window = showUI(UI_战斗_主界面);
});
afterEach(() => {
  closeUI(UI_战斗_主界面);
  // The data goes after the window, which still reads it while open.
  data().disponse();
  vi.restoreAllMocks();
});

function setProgress(at: number, furthest: number, npc: number): void {
  // Trainers count only on the furthest level. If the team idles on an earlier one, its own
  // trainer index is 0, whatever `npc` says.
  data().hangupData.initData(S2C_MainBattleData.create({ CurBattleMaxLevelId: furthest, CurBattleMaxNpcIndex: npc, CurHangupLevelId: at, CurHangupNpcIndex: at === furthest ? npc : 0, HangupBoxReward: [creatRewardItem(1, 40)] }));
}
function shownOffer(): string {
  // A change of the data reaches the window with the next frame, so one frame has to pass before
  // the page is read.
  passTime(16);
  return window.ui.ctrl.hangupState.selectedPage;
}

test.each([
  ['trainers are left', FIRST, FIRST, 1, 'normal', [1, TRAINERS]],
  ['the boss waits', FIRST, FIRST, TRAINERS, 'boss', [TRAINERS, TRAINERS]],
  ['the level is beaten', FIRST, SECOND, 0, 'next', [1, 1]],
] as const)('%s: the window offers what comes next', (_, at, furthest, npc, offer, [value, max]) => {
  // The cases rest on this number. With another count in the sample config, the second case would
  // no longer be the one where the boss waits.
  expect(getMainLevel(FIRST)!.NpcId).toHaveLength(TRAINERS);
  setProgress(at, furthest, npc);
  const { progress_level: bar } = window.ui, tip = vi.spyOn(UIMgr.getInstance(), 'showListTip');
  expect([shownOffer(), bar.value, bar.max]).toEqual([offer, value, max]);
  bar.click();
  // The tip names the waves left: 3 - 1 = 2 in the first case, and 0 in the other two.
  expect(tip).toHaveBeenCalledWith(expect.stringContaining(`击败${max - value}波敌人`));
});

test("the boss button calls the boss, and comes back if the current fight can't be left", () => {
  setProgress(FIRST, FIRST, TRAINERS);
  data().battleData.Init(BattleType.主线战斗, []);
  // The boss can be called only after the current fight has been left, so a refused exit must
  // leave the offer as it was.
  refused.C2S_ExitMainBattle = -40;
  window.ui.btn_boss.click();
  expect([shownOffer(), data().hangupData.isCurrentWannaBeatNpcIsBoss()]).toEqual(['boss', false]);
  refused = {};
  window.ui.btn_boss.click();
  // Once the boss is called, the page goes back to `normal`: the button has done its job, though
  // the boss isn't beaten yet.
  expect([shownOffer(), data().hangupData.isCurrentWannaBeatNpcIsBoss(), data().battleData.type]).toEqual(['normal', true, null]);
});

test('the small fight picture ends by itself after four seconds, unless it was stopped before', () => {
  const over = vi.spyOn(battleExit, 'OnBattleEndFromRecord').mockImplementation(() => {}), { battleData } = data(), timers = getTimerCount();
  const begin = () => {
    battleData.Init(BattleType.主线战斗, []);
    window.showFightTv();
  };
  begin();
  // The picture closes at 3700 ms and fades for 400 ms. It must still be there at 4000 ms, and be
  // gone with its one report at 4200 ms.
  passTime(4000, 50);
  expect([over.mock.calls.length, window.ui.zhandou_tv.visible]).toEqual([0, true]);
  passTime(200, 50);
  expect([over.mock.calls.length, window.ui.zhandou_tv.visible]).toEqual([1, false]);
  begin();
  passTime(100, 50);
  window.hideFightTv();
  // Well beyond the normal end: a timer that survived the stop would have reported a second fight
  // by now.
  passTime(6000, 50);
  expect(over).toHaveBeenCalledTimes(1);
  // The stopped picture may not leave its timers behind. One timer more than before is tolerated.
  expect(getTimerCount()).toBeLessThanOrEqual(timers + 1);
});

test('opening the idle chest empties it only when the server agrees, and keeps what arrives afterwards', () => {
  const { hangupData } = data(), closed: (() => void)[] = [];
  // Keeps the popup's closing callbacks instead of calling them, so the test decides when the
  // player closes the popup.
  vi.spyOn(UIMgr.getInstance(), 'showRewardItemsPopup').mockImplementation((_, done) => (closed.push(done!), null));
  const open = () => {
    window.ui.btn_treasureBox.click();
    passTime(1500, 50);
  };
  refused.C2S_GetMainBoxReward = LOST;
  open();
  // The first claim never gets its answer. Losing and regaining the connection must free the chest
  // for another claim, which is why two requests are expected below.
  ListenerMgr.inst.event(ListenerType.Net_DisConnect, ['', 0]);
  ListenerMgr.inst.event(ListenerType.Net_Reconnect_Succ);
  refused.C2S_GetMainBoxReward = -40;
  open();
  expect(requestNames.filter((name) => name === 'C2S_GetMainBoxReward')).toHaveLength(2);
  // Neither the lost nor the refused claim may take the 40 out of the chest.
  expect(hangupData.getRandRewardItems()).toMatchObject([{ ItemNum: 40 }]);
  refused = {};
  open();
  // This reward arrives while the popup of the successful claim is still open. Closing the popup
  // must not remove it along with the claimed ones.
  hangupData.addNewRandReward({ HangupBoxReward: [creatRewardItem(1, 7)] });
  closed[0]!();
  expect(hangupData.getRandRewardItems()).toMatchObject([{ ItemNum: 7 }]);
  hangupData.clearRandRewardItems();
  requestNames = [];
  // An empty chest sends no request.
  open();
  expect(requestNames).toEqual([]);
});

test('the idle chest is empty after a claim whose answer arrives when the player has left the road', () => {
  let answerLater = (): void => {};
  // Replaces the server of `beforeEach` by one that holds its answer back until `answerLater` is
  // called.
  mockServer((_, answer) => (answerLater = () => answer({ BoxReward: [creatRewardItem(1, 40)] })));
  const queued = vi.spyOn(windows, 'showRewards').mockReturnValue();
  window.ui.btn_treasureBox.click();
  passTime(1500, 50);
  closeUI(UI_战斗_主界面);
  answerLater();
  // With the window closed, the reward still has to be shown, so it goes through
  // `windows.showRewards` exactly once.
  expect([data().hangupData.hasRandRewardItem(), queued.mock.calls.length]).toEqual([false, 1]);
});

test('levels are unlocked up to the furthest one, and auto-fight needs a privilege card, but can be stopped without one', () => {
  setProgress(FIRST, 900103, 0);
  const { ui } = showUI(UI_战斗_地图关卡, 9001), { here, passed, locked } = LevelState;
  const states = () => ui.list_levels.children.slice(0, 4).map((row) => parts(row).ctrl.state.selectedIndex);
  // The second row is 900102, where the team is. 900103 is the furthest level and counts as
  // passed, and 900104 is locked.
  expect(states()).toEqual([passed, here, passed, locked]);
  setProgress(900103, 900103, 0);
  passTime(16);
  expect(states()).toEqual([passed, passed, here, locked]);
  window.ui.btn_auto.click();
  expect([window.ui.btn_auto.selected, data().battleData.isAutoPassRunning]).toEqual([false, false]);
  // Sets up a running auto-fight by hand, because without the card a click can't start one.
  window.ui.btn_auto.selected = true;
  data().battleData.StartAutoFight();
  window.ui.btn_auto.click();
  expect([window.ui.btn_auto.selected, data().battleData.isAutoPassRunning]).toEqual([false, false]);
});

test('tapping a finished guide task claims its reward', () => {
  const [row] = GetTaskTable().Get_type(TaskType.引导)!, { btn_finish, ctrl } = parts(window.ui.com_task);
  data().taskData.updateTaskData(S2C_Task_Info.create({ TaskList: [Task.create({ Id: row!.Id, Status: TaskStatus.完成未领奖 })] }));
  passTime(16);
  expect(ctrl.finish.selectedIndex).toBe(1);
  btn_finish.click();
  // Other requests may have been recorded since the window opened, so only the presence of this
  // one is checked.
  expect(requestNames).toEqual(expect.arrayContaining(['C2S_TaskReward']));
});

test('the buttons are back if a fight was shown here and has ended elsewhere', () => {
  // Leaves the window on its fight page, as if it was closed in the middle of a fight.
  window.view!.getController('isBattle')!.setPage(1);
  closeUI(UI_战斗_主界面);
  expect(showUI(UI_战斗_主界面).ui.menu.isShown).toBe(true);
});
