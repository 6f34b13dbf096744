/*
 * Checks the amount chooser, cost line, tooltip and item list on placed components, reading back
 * their texts, pages and button states. The tests run in one sample world, and `ownedAmount`
 * replaces the player's amount of whatever item is asked for. It keeps its value from one test to
 * the next, so a test that depends on it must set it first.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { playerState } from '@/config/higher-layers.ts';
import { getDesc, getName } from '@/config/queries/items.ts';
import { Handler } from '@/platform/handler.ts';
import { parts, type UIButton, type UIComponent } from '@/platform/ui/index.ts';
import { place, sampleWorld } from '../fixture.ts';
import { init } from '../init.ts';
import type { Extension_选定数量 } from './chooser.ts';
import type { VT_通用_消耗物品 } from './cost-line.ts';
import type { Extension_自定义道具列表 } from './item-list.ts';
import type { Extension_toolTip } from './tooltip.ts';

let ownedAmount = 0;
beforeAll(async () => {
  await sampleWorld('comm', 'item');
  init();
  playerState.itemAmount = () => ownedAmount;
});

// With total 7 and step 2, the maximum is floor(7 / 2) * 2 = 6 and the count starts at 2; minus is
// off because 0 is less than one step. With total 3 and step 5, the maximum is 0, yet the count is
// 5.
test.each<[args: [total: number, start?: number, step?: number, step2?: number], max: number, value: number, enabled: string]>([
  [[7, 1, 2], 6, 2, '+ max'],
  [[0], 0, 0, ''],
  [[3, 1, 5], 0, 5, ''],
  [[5, 1, 1, 5], 5, 1, '+ max'],
  [[20, 12, 1, 5], 20, 12, '- + -- ++ max'],
  [[6, 9], 6, 9, '-'],
])('an amount chooser set up with %j allows up to %i and starts at %i', (args, max, value, enabled) => {
  const chooser = place<Extension_选定数量>('通用/通用_extension_选定数量');
  chooser.init(...args);
  const { btn_subtract, btn_add, btn_sub02, btn_add02, btn_max } = parts(chooser, '通用/通用_extension_选定数量');
  // The order of these keys must match the order of names in the table, because the names are
  // joined into one string.
  const on = Object.entries({ '-': btn_subtract, '+': btn_add, '--': btn_sub02, '++': btn_add02, max: btn_max }).filter(([, b]) => b.visible && b.touchable && !b.grayed);
  expect([chooser.max, chooser.value, on.map(([name]) => name).join(' ')]).toEqual([max, value, enabled]);
});

test("the amount chooser stays within its range and the player's money, whichever button is pressed", () => {
  const chooser = place<Extension_选定数量>('通用/通用_extension_选定数量');
  const counts: number[] = [];
  chooser.init(25, 1, 10);
  chooser.onValueChangeCallBack = Handler.create(null, (n: number) => counts.push(n), [], false);
  for (const press of [chooser.onAdd, chooser.onAdd, chooser.onSub, chooser.onSub, chooser.onMax]) press.call(chooser);
  // Total 25 with step 10 gives a maximum of 20. The second add and the second subtract change
  // nothing, but still report the count.
  expect(counts).toEqual([20, 20, 10, 10, 20]);
  ownedAmount = 35;
  Object.assign(chooser, { exchangeInfo: { CurrencyID: 2 }, param: 2 });
  chooser.init(100, 1, 10);
  chooser.onMax();
  // 35 / 2 = 17.5 affordable, rounded down to a step of 10.
  expect(chooser.value).toBe(10);
  // 50 cost 7.
  [ownedAmount, chooser.param] = [7, 7 / 50];
  // The step is still 10, so a quotient just below 50 would drop to 40 without the rounding
  // tolerance.
  chooser.onMax();
  expect(chooser.value).toBe(50);
});

test('a cost is marked while the player has too little, and unmarked when they have enough', () => {
  const line = place<VT_通用_消耗物品>('通用/通用_消耗道具');
  const shown = () => [line.titleText!.shownText, line.getController('style_showcost')!.selectedIndex, line.getController('showBlak')!.selectedIndex];
  line.initEquip(401001, 3, 2, 4, true);
  expect(shown()).toEqual(['2/3', 1, 1]);
  ownedAmount = 120_000;
  // Array elements are evaluated from left to right, so `init` has redrawn the line before `shown`
  // reads it.
  expect([line.init({ id: 1, num: 3 }), ...shown()]).toEqual([true, '120K/3', 0, 0]);
  ownedAmount = 2;
  // `init` sets `showBlak` to page 0 even if the cost isn't covered; only `initEquip` can set page
  // 1.
  expect([line.init({ id: 1, num: 3 }), ...shown()]).toEqual([false, '2/3', 1, 0]);
});

test('a tooltip describes an item, or a feature that is still to be unlocked', () => {
  const tip = place<Extension_toolTip>('通用/通用_默认ToolTips');
  const { name, desc, ctrl } = parts(tip, '通用/通用_默认ToolTips');
  const told = (title: string) => {
    tip.title = title;
    return [name.text, desc.text, ctrl.style.selectedIndex];
  };
  const candy = [getName(204007), getDesc(204007), 0];
  expect(told('204007')).toEqual(candy);
  expect(told('Function_通关后开启')).toEqual(['功能开放', '通关后开启', 1]);
  // The feature shown in between changed the texts and the page, so this also proves that an item
  // resets them.
  expect(told('get_204007')).toEqual(candy);
});

test('only the selected item of a list is framed, whether selected by code or by a tap', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const list = place<Extension_自定义道具列表>('通用/通用_自定义道具列表');
  let taps = 0;
  list.init([1, 2, 204007].map((id) => ({ id, count: 1 })), Handler.create(null, () => taps++, [], false));
  const framed = () => parts(list, '通用/通用_自定义道具列表').list.children.map((cell) => (cell as UIComponent).getController('showSelectedBox')!.selectedPage);
  expect(list.getSelectedInfo()).toBeNull();
  list.setSelectItemId(2);
  // No entry has this id, so the selection stays on item 2.
  list.setSelectItemId(99);
  expect([list.getSelectedInfo()?.id, framed()]).toEqual([2, ['false', 'true', 'false']]);
  (parts(list, '通用/通用_自定义道具列表').list.getChildAt(2) as UIButton).click();
  // One tap is counted: `setSelectItemId` doesn't run the callback.
  expect([taps, list.getSelectedInfo()?.id, framed()]).toEqual([1, 204007, ['false', 'false', 'true']]);
});
