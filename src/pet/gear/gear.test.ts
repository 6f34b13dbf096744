/*
 * Drives the real windows against a mock server whose answers the tests release by hand. Each
 * request goes into `sent` and its answer function into `pendingAnswers`, so a test can change the
 * bag or close a window between the two. Pieces come from `receive`, and `passTime` moves the
 * timers on.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Item, S2C_ItemList } from '@proto';
import { getEquipStatTexts } from '@/config/queries/pets/equipment.ts';
import { BagMgr, data } from '@/data/index.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { stage } from '@/platform/stage/stage.ts';
import { storage } from '@/platform/storage.ts';
import { parts } from '@/platform/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { closeAllUI, getUI, showUI } from '@/ui/index.ts';
import { init as initWindows } from '@/ui/init.ts';
import { init as initGrow } from '../grow/init.ts';
import { UI_通用_每日警告 } from './daily-warning.ts';
import { UI_背包_装备锻造_新 } from './forge.ts';
import { init } from './init.ts';
import { UI_背包_装备升品选择 } from './materials.ts';
import { findPiece } from './wear.ts';

const [BRACELET, SHIELD] = [401001, 401002];
const pendingAnswers: ((Code: number) => void)[] = [];
const sent: object[] = [];

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'bag');
  for (const start of [initWindows, initGrow, init]) start();
  mockServer((request, answer) => {
    sent.push(request);
    // The answer carries just a code, 1 for success. The bag changes only when a test calls
    // `receive`.
    pendingAnswers.push((Code) => answer({ Code }));
  });
});
beforeEach(() => {
  closeAllUI(true);
  // Answers what the previous test left open, after its windows have closed and before the data is
  // reset.
  while (pendingAnswers.length) pendingAnswers.shift()!(1);
  data().disponse();
  // The key that silences the warning is `quality_` plus the player's id, which is 0 here. Left in
  // place, it would suppress the warning in later tests.
  storage.remove('quality_0');
  sent.length = 0;
});

/**
 * A second call for the same guid starts from these defaults again, not from the fields given
 * before.
 */
function receive(Guid: string, fields: Partial<Item> = {}): void {
  data().bagData.InitItems(S2C_ItemList.create({ BagItemList: [Item.create({ Id: BRACELET, Guid, Count: 1, Level: 1, Quality: 1, ...fields })] }));
}

// Also checks that level 0 gives the same texts as level 1.
test('equipment with a quality bonus of 10 % shows 110 health instead of 100', () => {
  // The bracelet gives 100 health at level 16, and its second quality 10 % more.
  expect([getEquipStatTexts(BRACELET, 16)[1], getEquipStatTexts(BRACELET, 16, 2)[1], getEquipStatTexts(BRACELET, 0)]).toEqual(['血量+100', '血量+110', getEquipStatTexts(BRACELET, 1)]);
});

test('the forge offers levels up to the cap, then a star, and nothing at the end', () => {
  receive('a');
  const window = showUI(UI_背包_装备锻造_新, 'a');
  for (const [fields, page] of [[{ Level: 9 }, 0], [{ Level: 10 }, 1], [{ Level: 10, Star: 1 }, 0], [{ Level: 200, Star: 12 }, 2]] as const) {
    receive('a', fields);
    window.refreshUI();
    // `fields` stands on both sides so that a failure names the case.
    expect([fields, window.ui.ctrl.ctrl_page.selectedIndex]).toEqual([fields, page]);
  }
  const forge = () => {
    receive('a', { Level: 9 });
    window.ui.btn_forgeOnce.click();
  };
  forge();
  // The new level is in the bag before the answer arrives. The next press refreshes the window
  // first, finds the star page, and must send nothing.
  receive('a', { Level: 10 });
  pendingAnswers.shift()!(1);
  // During the effect the window still shows level 9.
  window.ui.btn_forgeOnce.click();
  expect(pendingAnswers).toEqual([]);
  forge();
  // The answer to a request that was sent before closing must not bring the window back.
  window.closeWin();
  passTime(10);
  pendingAnswers.shift()!(1);
  passTime(2000);
  expect(window.view).toBeNull();
});

test('using worn equipment as material needs a confirmation, and each piece fills only one slot', () => {
  receive('a', { Quality: 8 });
  // `UsePetId` makes the piece count as worn, so selecting it has to ask first.
  receive('worn', { Star: 1, UsePetId: '7' });
  receive('free', { Star: 1 });
  receive('shield', { Id: SHIELD, Star: 1 });
  const { ui } = showUI(UI_背包_装备锻造_新, 'a');
  ui.ctrl.type.selectedIndex = 1;
  const offer = (demand: number) => {
    ui.list_cost.children[demand]!.click();
    return getUI(UI_背包_装备升品选择)!;
  };
  const chosen = () => BagMgr.getInstance().getAllSelectGuids(), warning = () => getUI(UI_通用_每日警告);
  // Unworn pieces are sorted to the front, hence this order.
  const copies = offer(0), [free, worn] = copies.ui.list.children;
  worn!.click();
  expect([chosen(), !!warning()]).toEqual([[], true]);
  warning()!.ui.btn_confirm.click();
  expect(chosen()).toEqual(['worn']);
  free!.click();
  // This cost takes one piece, so `free` pushes out `worn`.
  expect(chosen()).toEqual(['free']);
  // Ticks the toggle but closes the warning without confirming: that silences it, yet must not
  // select the piece.
  worn!.click();
  warning()!.ui.toggle.click();
  warning()!.closeWin();
  passTime(500);
  expect(chosen()).toEqual(['free']);
  worn!.click();
  expect([chosen(), warning()]).toEqual([['worn'], null]);
  copies.closeWin();
  passTime(500);
  // Closing the selection window has redrawn the costs, and page 0 means that enough pieces are
  // chosen.
  expect(parts(ui.list_cost.children[0]!, '背包/背包_升品材料').ctrl.showAdd.selectedIndex).toBe(0);
  // `worn` is taken by the first cost and `a` is the piece being upgraded, which leaves `free` and
  // `shield`.
  expect(offer(1).ui.list.numItems).toBe(2);
  expect(data().bagData.getItemByGuid('worn', ItemClassify.EQUIPMENT)).toBeTruthy();
});

test('a refused quality upgrade keeps the chosen materials, a successful one clears them', () => {
  receive('a', { Quality: 8 });
  receive('free', { Star: 1 });
  const { ui } = showUI(UI_背包_装备锻造_新, 'a'), { selfSelect } = BagMgr.getInstance();
  passTime(500);
  ui.ctrl.type.selectedIndex = 1;
  // Goes straight into the shared selection, without the selection window.
  selfSelect.push(findPiece('free')!);
  const raise = (code: number) => {
    ui.btn_quality.click();
    pendingAnswers.shift()!(code);
    return BagMgr.getInstance().getAllSelectGuids();
  };
  // The refusal is evaluated first, so the second upgrade still finds `free` selected.
  expect([raise(-40), raise(1)]).toEqual([['free'], []]);
  const demand = ui.list_cost.children[0]!, { x, y } = demand.localToStage(demand.width / 2, demand.height / 2);
  const isOffered = () => {
    // Real pointer input is used because the page blocks the list through `touchable` after a
    // success.
    for (const kind of ['down', 'up'] as const) stage.input.handlePointer(kind, x, y);
    return !!getUI(UI_背包_装备升品选择);
  };
  const early = isOffered();
  // Longer than the 500 ms after which the page refreshes and unlocks the list.
  passTime(600);
  expect([early, isOffered()]).toEqual([false, true]);
  // The selection window is still open here, and its closing callback refreshes a forge that is
  // closing too.
  const errors = vi.spyOn(console, 'error');
  closeAllUI();
  expect(errors).not.toHaveBeenCalled();
});
