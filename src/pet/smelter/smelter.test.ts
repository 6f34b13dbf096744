/*
 * Plays a choice of fragments, a refusal, a success and a try with an empty furnace against a mock
 * server, with simulated time.
 */
import { beforeAll, expect, test } from 'vitest';
import { Item, S2C_ItemList } from '@proto';
import { data } from '@/data/index.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { getUI, showUI } from '@/ui/index.ts';
import { init as initWindows } from '@/ui/init.ts';
import { init } from './init.ts';
import { UI_熔炼机_主界面 } from './main.ts';
import { UI_熔炼机_碎片选择 } from './picker.ts';

const sent: object[] = [];
beforeAll(async () => {
  await sampleWorld('comm', 'item', 'ronglian');
  initWindows();
  init();
  mockServer((request, answer) => {
    sent.push({ ...request });
    // The first request is refused, later ones succeed.
    answer({ Code: sent.length > 1 ? 1 : -40 });
  });
});
const giveFragments = (Count: number) => data().bagData.InitItems(S2C_ItemList.create({ BagItemList: [Item.create({ Id: 301001, Guid: 'f', Count })] }));

test('fragments chosen twice are smelted once, with the amount that the player has now', () => {
  const { ui } = showUI(UI_熔炼机_主界面);
  const choose = (count: number) => {
    ui.btn_add.click();
    // The count changes while the picker is open, so the picker has to read the bag again.
    giveFragments(count);
    const { ctrl, btn_all, btn_ok } = getUI(UI_熔炼机_碎片选择)!.ui;
    ctrl.rarity.selectedIndex = 2;
    // In the second round the stack is already selected from the furnace, and a click would
    // deselect it.
    if (!btn_all.selected) btn_all.click();
    btn_ok.click();
  };
  choose(6);
  choose(9);
  // After a refusal the fragments still lie in the furnace, after a success they don't.
  for (const times of [1, 2, 2]) {
    ui.btn_go.click();
    // Goes past the delay of 3000 ms. In the third round the furnace is empty, so the number of
    // requests stays at 2.
    passTime(3100);
    expect(sent).toHaveLength(times);
  }
  expect(sent[1]).toMatchObject({ UseItemIdList: [301001], UseItemNumList: [9] });
});
