/*
 * Runs the presenters on components placed from the sample packages and reads back what these
 * show: pictures, texts, controller pages and visibility. The setup must finish first, because it
 * fills `row` and replaces the lookup of owned items. The star cases share that one row and each
 * redraws it. The price test changes the shared `ownedAmounts`, so later tests see item 2 as owned
 * too.
 */
import { beforeAll, expect, test } from 'vitest';
import { playerState } from '@/config/higher-layers.ts';
import { getSKillInfo } from '@/config/queries/pets/skills.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { UIButton, UIComponent, type UIList, type UIProgressBar, type UIText } from '@/platform/ui/index.ts';
import { place, sampleWorld } from '../fixture.ts';
import { init } from '../init.ts';
import { setBtnStyle01, setConsumeBtn, setListBtnStyle } from './costs.ts';
import { initEquipmentInfo, initEquipmentVT } from './equipment.ts';
import { child, getChildList } from './children.ts';
import { setPlayerHUD } from './labels.ts';
import { setPetCharacter } from './pets.ts';
import { setSKillUI } from './skills.ts';
import { seStarListForAwake, setEquipStarList, setStartList, setStartListMini } from './stars.ts';
import { initBarOfCom, initLvStarCom } from './stats.ts';

let row: UIList;
const ownedAmounts: Record<number, number> = { 1: 100 };
beforeAll(async () => {
  await sampleWorld('comm', 'item');
  init();
  // Prices are checked against the table above, which a test can change while it runs. An id that
  // isn't listed counts as 0 owned.
  playerState.itemAmount = (id) => ownedAmounts[id] ?? 0;
  row = place<UIComponent>('通用/通用_星级上限').getChild('list_start6') as UIList;
});
const textOf = (host: UIComponent, name: string) => (child(host, name) as UIText).shownText;

/**
 * Short names for the last part of a picture's address. A trailing minus marks an empty star, a
 * single letter a small one.
 */
const pictures = { 星级_盈: 'gold', '星级-盈': 'gold', 星级_盈_紫: 'purple', 星级_红: 'red', '星级-亏': 'empty', 星级_黄_空: 'gold-', 星级_紫_空: 'purple-', 星级_红_空: 'red-', 星级_盈_小: 'g', 星级_盈_小_紫: 'p', 星级_亏_小: 'g-', 星级_紫_空_小: 'p-' };
/**
 * Sums up the row as runs: two purple stars and two purple outlines become '2 purple 2 purple-'.
 * The lookahead makes a repeat end at a space or at the end of the text; without it 'gold' would
 * also match the beginning of 'gold-'.
 */
const drawn = () => row.children.map((star) => pictures[star.address.split('/').at(-1) as keyof typeof pictures]).join(' ').replace(/(\S+)(?: \1(?= |$))*/g, (run, star: string) => `${run.split(' ').length} ${star}`);

// A tier has 6 stars. 8 stars are 2 in purple, and 6 - 2 = 4 empty ones follow. 1e9 is capped at
// 18, and its negative number of empty stars becomes 0. A length of 12 gives 12 % 12 = 0, so no
// empty ones. For a limit of 10 the purple tier has 10 - 6 = 4 places: 8 fills two of them, while
// 5 doesn't reach the tier and leaves all four empty.
test.each<[string, () => void]>([
  ['4 gold 2 empty', () => setStartList(row, 4)],
  ['6 gold', () => setStartList(row, 6)],
  ['2 purple 4 empty', () => setStartList(row, 8)],
  ['1 red 5 empty', () => setStartList(row, 13)],
  ['18 red', () => setStartList(row, 1e9)],
  ['2 gold', () => setStartList(row, 2, 12)],
  ['2 purple 2 purple-', () => seStarListForAwake(row, 10, false, 8)],
  ['4 purple-', () => seStarListForAwake(row, 10, false, 5)],
  ['3 gold 2 empty', () => seStarListForAwake(row, 5, true, 3)],
  ['6 p', () => setStartListMini(row, 12)],
  ['3 p-', () => setEquipStarList(row, 9)],
  ['2 g', () => setEquipStarList(row, 2, false)],
])('the row of stars shows %s', (expected, show) => {
  show();
  expect(drawn()).toBe(expected);
});

test('a button without a price is gray; a covered price lights its red dot, even if covered only later', () => {
  const button = place<UIButton>('通用/通用_按钮_带消耗');
  // Looked up anew at each call, so that every step sees the dot's present page.
  const dot = () => (child(button, 'redPoint') as UIComponent).getController('show')!.selectedPage;
  setListBtnStyle(button, [{ id: 1, num: 100 }], true);
  expect([button.grayed, dot()]).toEqual([false, 'true']);
  // Item 1 is covered exactly, 100 of 100, but one uncovered price is enough to put out the dot.
  setListBtnStyle(button, [{ id: 1, num: 100 }, { id: 2, num: 1 }], true);
  const colours = () => getChildList(button, 'list')!.children.map((item) => (item as UIComponent).getController('ctrl_color')!.selectedIndex);
  expect([colours(), dot()]).toEqual([[0, 1], 'false']);
  ownedAmounts[2] = 1;
  // The button isn't filled again here: the event alone has to bring the new amount to the colours
  // and the dot.
  ListenerMgr.inst.event(GameEventType.Bag_item, 2);
  expect([colours(), dot()]).toEqual([[0, 0], 'true']);
  setListBtnStyle(button, [], true);
  expect([button.grayed, dot()]).toEqual([true, 'false']);
});

test('components without their optional parts can be filled without an error', () => {
  // A button made without a package has no children, so each lookup of a part finds nothing. Apart
  // from the two answers about the price, the test passes if no call throws.
  const bare = new UIButton();
  expect([setBtnStyle01(bare, 100, 1), setBtnStyle01(bare, 101, 1)]).toEqual([true, false]);
  setListBtnStyle(bare, [{ id: 1, num: 1 }], true);
  setConsumeBtn(bare, 1, 2, 1);
  setSKillUI(bare, getSKillInfo(103021)!);
  setPetCharacter(bare, 4);
  initEquipmentVT(bare, 3, 8, 1, 401001);
  initEquipmentInfo(bare, 401001, 0, 1);
  initLvStarCom(3, 6, bare, [1, 2, 3, 4, 5, 6]);
});

test("a pet's nature lists the stats it changes, or says that it changes none", () => {
  const panel = place<UIComponent>('通用/通用_性格面板');
  const list = getChildList(panel, 'list_character')!;
  setPetCharacter(panel, 4);
  // The stats come in the order of the presenter's table, and those with a change of 0% are left
  // out.
  expect(list.children.map((item) => `${textOf(item as UIComponent, 'text_name')}${textOf(item as UIComponent, 'text_num')}`)).toEqual(['物攻+10%', '物防-10%']);
  // Reuses the panel that has just listed two stats, so the list must really be hidden again.
  setPetCharacter(panel, 1);
  expect([list.visible, child(panel, 'noAdvantage')!.visible]).toEqual([false, true]);
});

test('long names are cut between characters, and a bar at 0 is drawn completely empty', () => {
  const plate = place<UIComponent>('通用/通用_名字牌');
  // Six Chinese characters just fit into 12. The fox takes two UTF-16 units: a cut by units could
  // leave half of it behind, so it has to go as a whole.
  for (const [name, shown] of [['晚风和海月亮', '晚风和海月亮'], ['晚风和海上月亮', '晚风和海上月...'], ['abcdefghijk🦊', 'abcdefghijk...']]) {
    setPlayerHUD(name!, 7, plate);
    expect(textOf(plate, 'txt_name')).toBe(shown);
  }
  const com = place<UIComponent>('通用/通用_进度与说明');
  initBarOfCom(com, 0, '', 10);
  expect((child(com, 'bar') as UIProgressBar).value).toBe(-1);
});
