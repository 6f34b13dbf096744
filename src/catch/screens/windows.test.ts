/*
 * Opens the real catch windows on sample data and checks how they behave over time: answers that
 * arrive after a window was closed, clocks that pass a limit, and state that survives reopening.
 * `mockServer` decides when a request is answered, a spy on `ServerTime` sets the date, and
 * `passTime` lets timers and animations run. The tests share one world, so most begin with
 * `closeAllUI(true)` and set the data they rely on.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { MapPetCatchStatus, S2C_BackActCommStatus, S2C_EnterCatchRoom, S2C_LegendPet, S2C_MainBattleData, S2C_NotifyExcellenceComeData } from '@proto';
import { CatchRoomMgr } from '@/catch/room/manager.ts';
import { GetLegendPetGroupTable, GetNormalPetGroupTable } from '@/config/tables/index.ts';
import { ActBackType, data, guide } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { parts } from '@/platform/ui/index.ts';
import { receive, sampleWorld } from '@/ui/fixture.ts';
import { closeAllUI, closeUI, showUI, UIMgr } from '@/ui/index.ts';
import { init as initUi } from '@/ui/init.ts';
import { UI_捕捉_超越来袭 } from './excellence/excellence.ts';
import { init } from './init.ts';
import { UI_捕捉_主界面 } from './main-window.ts';
import { UI_捕捉_探测弹框 } from './radar/radar.ts';

beforeAll(async () => {
  // The tables and packages have to be there before the windows are registered and the first one
  // is shown.
  await sampleWorld('comm', 'item', 'catch', 'petsprites');
  for (const begin of [initUi, init]) begin();
});

test('a legend found by the radar is kept even if the window was closed before the response arrived, and shown if it is open again', () => {
  const { catchSceneData } = data(), PetId = GetLegendPetGroupTable().all()[0]!.PetId;
  // Holds the answer back until the test calls `found`, so the window can be closed and opened
  // again while the search is still pending.
  let found = () => {};
  mockServer((_, answer, name) => {
    if (name === 'C2S_UpdateLegendPet') found = () => answer({ PetId, PetStartTime: GameTimeMgr.getInstance().secondTime });
    else answer();
  });
  const window = showUI(UI_捕捉_探测弹框);
  window.ui.btn_tosearch.click();
  window.closeWin();
  passTime(500);
  const { ctrl } = showUI(UI_捕捉_探测弹框).ui;
  found();
  expect(catchSceneData.getRadarSecondsLeft()).toBeGreaterThan(0);
  // Outlasts the 800 ms search animation and what plays after it, since only `refresh` sets the
  // page with the pet.
  passTime(3000);
  expect(ctrl.ctrl_searchState.selectedPage).toBe('有精灵');
});

test('a radar search refused for lack of a battery can be tried again, and opens no window after the radar was closed', () => {
  closeAllUI(true);
  const sent: string[] = [], showWaysToGet = vi.fn();
  // Replaced at each search request, so every call of `refuse` answers the latest one.
  let refuse = () => {};
  UIMgr.add({ open获取途径: showWaysToGet });
  mockServer((_, answer, name) => {
    sent.push(name);
    if (name === 'C2S_UpdateLegendPet') refuse = () => answer({ Code: -125 });
    else answer();
  });
  const window = showUI(UI_捕捉_探测弹框);
  // Drops the requests sent by opening the window, which leaves only the searches to compare.
  sent.length = 0;
  window.ui.btn_tosearch.click();
  refuse();
  // This click sends a request only because the refusal reset `isSearching`; otherwise `search`
  // would return at once and `sent` would hold one name.
  window.ui.btn_tosearch.click();
  window.closeWin();
  passTime(500);
  // The second refusal finds the radar closed, so the player gets a tip and `showWaysToGet` stays
  // at one call.
  refuse();
  expect(sent).toEqual(['C2S_UpdateLegendPet', 'C2S_UpdateLegendPet']);
  expect(showWaysToGet).toHaveBeenCalledOnce();
});

test('a legend leaves the map when its hour is over', () => {
  closeAllUI(true);
  const { catchSceneData } = data(), clock = GameTimeMgr.getInstance(), begins = clock.ServerTime;
  catchSceneData.setRadarPet(S2C_LegendPet.create({ PetId: GetLegendPetGroupTable().all()[0]!.PetId, PetStartTime: clock.secondTime }));
  catchSceneData.isGetRadarPet = true;
  const { btn_radar } = showUI(UI_捕捉_主界面).ui;
  expect(btn_radar.icon).not.toBe('');
  // 3,600,000 ms is exactly one hour, at which no seconds are left. The clock stands still from
  // here, so the icon can change only through a timer that looks at the time again.
  vi.spyOn(clock, 'ServerTime', 'get').mockReturnValue(begins + 3600_000);
  // A little more than one second, so a timer that ticks every second has run at least once.
  passTime(1100);
  expect(btn_radar.icon).toBe('');
});

test('the map lists the pets that appear by day, counts a catch that the server confirms late, and offers to go catching on unlocked lands', () => {
  closeAllUI(true);
  // The same rows supply the map's pets and the expected results, so the test doesn't depend on
  // particular species.
  const wild = GetNormalPetGroupTable().Get_group(1)!, { hangupData } = data();
  hangupData.info = S2C_MainBattleData.create({ CurBattleMaxLevelId: 900101, CurHangupLevelId: 900101 });
  data().catchSceneData.chooseMapId = 9001;
  data().allMapPetCatchStatusList = wild.map(({ Monsterid: PetId }) => MapPetCatchStatus.create({ MapId: 9001, PetId }));
  const { com_locationInfo, ctrl, list1_petllist } = showUI(UI_捕捉_主界面).ui, place = parts(com_locationInfo);
  // Index 1 is the page for the day: the list then has to hold just the pets whose
  // `DayProbability` is above 0, in the order of the table.
  place.ctrl.ctrl_time.selectedIndex = 1;
  expect(place.list0_petlist.children.map(({ tooltipText }) => Number(tooltipText))).toEqual(wild.filter((row) => row.DayProbability > 0).map((row) => row.Monsterid));
  // `recordCatch` is given no map, so the room the player is in has to say that the catch belongs
  // to 9001.
  data().roomData.roomInfo = S2C_EnterCatchRoom.create({ MapId: 9001 });
  receive(() => data().recordCatch(wild[0]!.Monsterid, 201001));
  // One species of the group has been caught by now. The total counts all its rows, including
  // those that don't appear by day.
  expect(place.text_num.shownText).toContain(`1/${wild.length}`);
  ctrl.catchctrl.selectedIndex = 1;
  // One touchable button is enough, since lands that are still locked may be in the list too.
  expect(list1_petllist.children.map((row) => row.getChild('btn_gocatch')!.touchable)).toContain(true);
});

test('the list of pets stays where it was when the player returns from a catch room', () => {
  closeAllUI(true);
  data().hangupData.info = S2C_MainBattleData.create({ CurBattleMaxLevelId: 900601 });
  const { ctrl, list1_petllist } = showUI(UI_捕捉_主界面).ui;
  ctrl.catchctrl.selectedIndex = 1;
  list1_petllist.scroll!.posY = 500;
  closeUI(UI_捕捉_主界面);
  showUI(UI_捕捉_主界面);
  expect(list1_petllist.scroll!.posY).toBe(500);
});

test('a guide finds the buttons of the catch map, whatever the player has left open there', () => {
  closeAllUI(true);
  data().catchSceneData.chooseMapId = 9001;
  const { btn_radar, ctrl } = showUI(UI_捕捉_主界面).ui;
  ctrl.catchctrl.selectedIndex = 1;
  closeUI(UI_捕捉_主界面);
  // Starts only after the window was closed on its other page, so it is the reopening that has to
  // bring the radar button back into view.
  vi.spyOn(guide, 'isGuiding').mockReturnValue(true);
  showUI(UI_捕捉_主界面);
  expect(btn_radar.isShown).toBe(true);
});

test('a player whom the server lets into a room of the excellence event enters it, even if the window was closed meanwhile', () => {
  closeAllUI(true);
  // The stub records the call and keeps the test from really entering a room.
  const enter = vi.spyOn(CatchRoomMgr.getInstance(), 'onS2C_EnterCatchRoom').mockReturnValue();
  let letIn = () => {};
  mockServer((_, answer, name) => {
    if (name === 'C2S_FastIntoExcellenceRoom') letIn = answer;
    else answer();
  });
  const window = showUI(UI_捕捉_超越来袭);
  window.ui.btn_start.click();
  window.closeWin();
  passTime(500);
  // The window has had 500 ms to close, so the entry can't depend on its still being open.
  letIn();
  expect(enter).toHaveBeenCalledOnce();
});

test("the open window of the excellence event shows the new day's pets after midnight", () => {
  closeAllUI(true);
  data().activity.details = [];
  // Months count from 0, so 5 is June: the clock moves from 2 June, 23:59 to 3 June, 00:01.
  const clock = vi.spyOn(GameTimeMgr.getInstance(), 'ServerTime', 'get').mockReturnValue(new Date(2026, 5, 2, 23, 59).getTime());
  mockServer((_, answer) => answer({ ActType: ActBackType.Act_Back_Type_超越来袭, Param: '1' }));
  const { list_item } = showUI(UI_捕捉_超越来袭).ui, names = () => list_item.children.map((row) => parts(row).txt_name.text), today = names();
  clock.mockReturnValue(new Date(2026, 5, 3, 0, 1).getTime());
  passTime(1100);
  // Without this check, the comparison below could fail or pass for lists that were never filled.
  expect(today).not.toEqual([]);
  expect(names()).not.toEqual(today);
});

test('the open window of the excellence event updates its numbers of pets when all pets of a map are caught, not after each catch', () => {
  closeAllUI(true);
  vi.spyOn(GameTimeMgr.getInstance(), 'ServerTime', 'get').mockReturnValue(new Date(2026, 5, 3, 0, 1).getTime());
  mockServer((_, answer) => answer({ ActType: ActBackType.Act_Back_Type_超越来袭, Param: '1' }));
  const { list_item } = showUI(UI_捕捉_超越来袭).ui;
  // Reports the pets left on map 9001, 9002 and so on, waits for a tick of the window and reads
  // the number shown in each row.
  const getNumbersAfter = (...left: number[]) => {
    data().catchSceneData.updateNotifyExcellenceComeData(S2C_NotifyExcellenceComeData.create({ List: left.map((RemainCount, i) => ({ MapId: 9001 + i, PetId: 101001 + i, RemainCount })) }));
    passTime(1100);
    return list_item.children.map((row) => Number(parts(row).txt_num.shownText.match(/\d+/)));
  };
  // Going from 3 to 2 leaves the old numbers on show. Once the second map drops to 0, its row goes
  // and the first catches up, so 2 remains.
  expect([getNumbersAfter(3, 1), getNumbersAfter(2, 1), getNumbersAfter(2, 0)]).toEqual([[3, 1], [3, 1], [2]]);
});

test('the open map shows the rare pets as soon as their event begins', () => {
  closeAllUI(true);
  const clock = vi.spyOn(GameTimeMgr.getInstance(), 'ServerTime', 'get').mockReturnValue(new Date(2026, 5, 2, 23, 59, 59).getTime());
  mockServer((_, answer) => answer({ ActType: ActBackType.Act_Back_Type_超越来袭, Param: '1' }));
  // The event has to be among the active ones and have pets left, as set in the next statement, so
  // that only the time still keeps it from the map.
  data().activity.setAllStates([S2C_BackActCommStatus.create({ ActType: ActBackType.Act_Back_Type_超越来袭 })]);
  data().catchSceneData.updateNotifyExcellenceComeData(S2C_NotifyExcellenceComeData.create({ List: [{ MapId: 9001, PetId: 101001, RemainCount: 1 }] }));
  const map = parts(showUI(UI_捕捉_主界面).ui.com_map, '通用/通用_地图容器').com_catchMap, { chaoyue } = parts(parts(map).btn_9001, '通用/btn_地图位置').ctrl;
  expect(chaoyue.selectedIndex).toBe(0);
  clock.mockReturnValue(new Date(2026, 5, 3).getTime());
  passTime(1100);
  expect(chaoyue.selectedIndex).toBe(1);
});
