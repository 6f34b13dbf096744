/*
 * Tests the bag's grid, partly alone and partly inside its windows, against sample data and a
 * mocked server. `receive` puts items into the bag as a server message would and then lets time
 * pass, because the grid postpones its updates. Most checks read the entries, cells and red dots
 * that result. Before each test the player's data is reset and a new grid is placed.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Item, Pet, S2C_ItemList } from '@proto';
import { getEquipLvUpPerCost } from '@/config/queries/pets/equipment.ts';
import { getVipPrivilege } from '@/config/queries/vip.ts';
import { markItemSeen } from '@/data/bag/mark-seen.ts';
import { data } from '@/data/index.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ItemId, PlayerVariableId } from '@/framework/ids.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { parts, type UIButton, type UIList } from '@/platform/ui/index.ts';
import { VT_背包_装备 } from '@/ui/cells/equipment-cell.ts';
import { place, sampleWorld } from '@/ui/fixture.ts';
import { showUI } from '@/ui/index.ts';
import { init as initWindows } from '@/ui/init.ts';
import { init } from './init.ts';
import type { Extension_道具列表 } from './item-grid.ts';
import { UI_背包_MEGA石合成 } from './mega-stones.ts';
import { UI_背包_主界面 } from './screen.ts';

/**
 * The grid's page index is the kind of item minus 1. The bag window numbers its pages differently:
 * its `FRAGMENT_TAB` 5 opens the page that the grid counts as 4.
 */
const [PROP_PAGE, EQUIPMENT_PAGE, FRAGMENT_PAGE, GIFT_PAGE, FRAGMENT_TAB] = [1, 3, 4, 5, 5];
const [PET_PIECE, MACHINE_PIECE, MEGA_PIECE, TICKET_PIECE, GIFT, FIRST_STONE] = [301001, 306001, 303019, 204101, 602003, 201101];
let grid: Extension_道具列表;

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'bag');
  initWindows();
  init();
});
beforeEach(() => {
  data().disponse();
  grid = place('通用/通用_道具列表对象');
});

/**
 * Keeps counting across tests, so default guids don't repeat. Fields of an item override the
 * defaults, so a test can set its own `Guid` or `Count`.
 */
let guids = 0;
const receive = (...items: Partial<Item>[]) => {
  data().bagData.InitItems(S2C_ItemList.create({ BagItemList: items.map((item) => Item.create({ Guid: `${++guids}`, Count: 1, ...item })) }));
  // The grid collects changes with `callLater`. Without this wait, the checks would still see the
  // old list.
  passTime(20);
};
const ids = () => grid.data_selectGroup.map(({ id }) => id);
const list = () => grid.getChild('list_item')!;

test('fragments are grouped into tabs by what they make, and the list stays below the tabs', () => {
  // Measured before the fragments page opens, because its tabs move and shrink the list.
  const { y, height } = list();
  grid.ctrl_propType.selectedIndex = FRAGMENT_PAGE;
  receive({ Id: PET_PIECE }, { Id: MACHINE_PIECE }, { Id: MEGA_PIECE }, { Id: TICKET_PIECE });
  // Tab 0 shows all four fragments, and the other three tabs one each. `TICKET_PIECE` lands in tab
  // 5 because the grid names its id 204101 explicitly.
  const shown = [0, 1, 3, 5].map((tab) => {
    grid.ctrl_subType.selectedIndex = tab;
    return ids().length;
  });
  expect(shown).toEqual([data().bagData.piecesData.length, 1, 1, 1]);
  // Three more updates of the same page: the tab must stay at 5, and the 72 pixels must be applied
  // once, not added up.
  for (let i = 0; i < 3; i++) receive({ Id: PET_PIECE });
  expect([grid.ctrl_subType.selectedIndex, list().y, list().height]).toEqual([5, y + 72, height - 72]);
  grid.ctrl_propType.selectedIndex = EQUIPMENT_PAGE;
  expect([list().y, list().height]).toEqual([y, height]);
});

test('each page opens where the player has left it, even if the page before was scrolled to its end', () => {
  // Gives 90 entries to each of the two pages, 18 rows of five, so that both can scroll.
  receive(...Array.from({ length: 90 }, () => [{ Id: 201001 }, { Id: PET_PIECE }]).flat());
  const { scroll } = list() as UIList;
  for (const [page, place] of [[PROP_PAGE, 0.5], [FRAGMENT_PAGE, 1]] as const) {
    grid.ctrl_propType.selectedIndex = page;
    // Moving the list makes the grid save the position under the current page.
    scroll!.fractionY = place;
  }
  grid.ctrl_propType.selectedIndex = PROP_PAGE;
  expect(scroll!.fractionY).toBeCloseTo(0.5);
});

test('a list that the player has flung goes on when a fight in the background brings an item', () => {
  grid.ctrl_propType.selectedIndex = PROP_PAGE;
  receive(...Array.from({ length: 90 }, () => ({ Id: 201001 })));
  const scroll = (list() as UIList).scroll!;
  scroll.grab();
  scroll.drag(0, -100, 20);
  scroll.release();
  receive({ Id: 201002 });
  // Read after the new item has refilled the list, so only a fling that is still moving can
  // increase it.
  const { posY } = scroll;
  passTime(50);
  expect(scroll.posY).toBeGreaterThan(posY);
});

test('equipment shows a red dot as soon as the player has the materials for its next level, until the player has looked at it', () => {
  grid.ctrl_propType.selectedIndex = EQUIPMENT_PAGE;
  receive({ Id: 401001, Level: 1, Star: 1 });
  const isRed = () => (list() as UIList).children[0].getController('red').selectedIndex, before = isRed();
  // These materials belong to other pages, so the grid redraws its cells without refilling the
  // list. The cost is that of reaching level 2 from level 1.
  receive(...getEquipLvUpPerCost(2, 401001)!.map(({ id, num }) => ({ Id: id, Count: num })));
  const withMaterials = isRed();
  // The click selects the entry, and `onClearRedPointState` then remembers its guid. Both steps
  // are needed, because the method works on the selected row.
  (list() as UIList).children[0].click();
  grid.onClearRedPointState();
  // Every fight in the background brings gold.
  receive({ Id: ItemId.金币, Guid: '1' });
  // The materials are still there at the end, so the last 0 shows that the remembered guid
  // outlasts a redraw.
  expect([before, withMaterials, isRed()]).toEqual([0, 1, 0]);
});

test("worn equipment can't be selected, and what arrives or leaves meanwhile doesn't change the selection", () => {
  grid.ctrl_propType.selectedIndex = EQUIPMENT_PAGE;
  receive({ Id: 401001, Level: 3 }, { Id: 401001, Level: 2, UsePetId: '77' }, { Id: 401005, Level: 1 });
  expect(grid.data_selectGroup.map((e) => 'level' in e && e.level)).toEqual([1, 3, 2]);
  grid.selectedMode = true;
  // Switching the mode changes only the list. The cells learn of it when they are drawn again.
  grid.refresh();
  const cells = (list() as unknown as { children: UIButton[] }).children;
  expect(cells.map((cell) => cell instanceof VT_背包_装备 && cell.touchable)).toEqual([true, true, false]);
  cells[1]!.click();
  // Keeps the entry itself, since its row may change with the next items.
  const [, selected] = grid.data_selectGroup;
  receive({ Id: 201001 });
  // One piece of equipment arrives and, with a count of 0, another one leaves. Row numbers can
  // shift, so the grid has to find the selection again by guid.
  receive({ Id: 401002 }, { Id: 401005, Guid: grid.data_selectGroup[0]!.guidS, Count: 0 });
  expect([grid.isSingle, grid.getSelectedItems()]).toEqual([false, [selected]]);
});

test('an item loses its red dot once the player has looked at it', () => {
  // Some servers set no `Code` in this answer.
  mockServer((request, answer) => answer({ ...request, Code: 0 }));
  grid.ctrl_propType.selectedIndex = GIFT_PAGE;
  receive({ Id: GIFT, IsNew: 1, Guid: 'gift' });
  const isRed = () => (list() as unknown as { children: UIButton[] }).children[0]!.getController('red')!.selectedIndex, listener = vi.fn();
  ListenerMgr.inst.on(GameEventType.Bag_item, listener, listener);
  const before = isRed();
  markItemSeen(ItemClassify.OTHER, 'gift');
  passTime(20);
  // Exactly one event is expected, carrying the item's id, which lets the grid tell whether its
  // own page is affected.
  expect([before, isRed(), listener.mock.calls]).toEqual([1, 0, [[GIFT]]]);
});

test('fragments that suffice for a pet show a red dot until the player has looked at them', () => {
  mockServer((request, answer) => answer(request));
  const window = showUI(UI_背包_主界面), { list_item } = parts(window.com_propList, '通用/通用_道具列表对象');
  window.setSelectedPage(FRAGMENT_TAB);
  receive({ Id: PET_PIECE, Count: 999, IsNew: 1, Guid: 'pieces' });
  const isRed = () => list_item.children[0]!.getController('red')!.selectedIndex, before = isRed();
  list_item.children[0]!.click();
  // The details window calls this when it has opened.
  markItemSeen(ItemClassify.PIECES, 'pieces');
  passTime(20);
  expect([before, isRed()]).toEqual([1, 0]);
});

test('the mega stone window makes the stone that the player has selected, not the one it opened with', () => {
  const made: object[] = [];
  // Records a copy of each request and never answers, so the test sees just what the window sends.
  mockServer((request) => void made.push({ ...request }));
  const { list_item, btn_merge } = showUI(UI_背包_MEGA石合成, FIRST_STONE).ui;
  list_item.children[1]!.click();
  btn_merge.click();
  expect(made).toMatchObject([{ MergeItemId: FIRST_STONE + 1 }]);
});

test('the capacity of the open bag is right even if the server sends it after its answer', () => {
  const { com_petSpace } = showUI(UI_背包_主界面).ui;
  data().playerData.s2c_variable.set(PlayerVariableId.背包格数 + ItemClassify.PET, 250);
  // The variable is set directly and only then announced, as when it arrives separately from an
  // answer.
  ListenerMgr.inst.event(GameEventType.VariableChange);
  passTime(16);
  expect(parts(com_petSpace).text_capacity.text).toBe('0/250');
});

test('pets can be reset only until the daily limit is reached', () => {
  const sentRequests: string[] = [], { bagData, playerData } = data();
  mockServer((_, __, name) => void sentRequests.push(name));
  for (const Guid of ['1', '2']) bagData.insertPet(Pet.create({ Guid, ConfigId: 101005, Rarity: 3, Level: 9, IsReset: true }));
  const { ui } = showUI(UI_背包_主界面), tries = getVipPrivilege('PetReset');
  // The order matters because `sentRequests` is never emptied. The used-up limit comes first and
  // must send nothing; with one try left, the preview request must appear. The other way round,
  // the first request would still be found in the second check.
  const previews = [tries, tries - 1].map((used) => {
    playerData.s2c_variable.set(PlayerVariableId.重置精灵次数, used);
    ui.btn_reset.click();
    ui.list_pets.list_pets.children[0]!.click();
    ui.btn_reset_preview.click();
    return sentRequests.includes('C2S_ResetPetPreview');
  });
  expect(previews).toEqual([false, true]);
});
