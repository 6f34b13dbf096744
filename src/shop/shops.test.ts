import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { S2C_Shop_Query, ShopItem } from '@proto';
import { playerState } from '@/config/above.ts';
import { ShopType } from '@/config/enums.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { playServer } from '@/net/fixture.ts';
import { NetId } from '@/net/net-regist.ts';
import { tickTimers } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { closeAllUI, showUI } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { UI_商店_购买 } from './goods/buy.ts';
import { init as initGoods } from './goods/init.ts';
import { UI_神秘商店_主界面 } from './goods/mystery.ts';
import { init as initStores } from './stores/init.ts';
import { UI_商店_主界面 } from './stores/window.ts';

const GOLD_FOR_CRYSTALS = 11001, CRYSTAL = 2;
beforeAll(async () => {
  await sampleWorld('comm', 'item', 'shop', 'shenmi');
  for (const init of [initShared, initGoods, initStores]) init();
});
afterEach(() => closeAllUI(true));

test('who gets more money while he buys can spend it at once', () => {
  const purse = vi.spyOn(playerState, 'itemAmount').mockReturnValue(0);
  const { ui } = showUI(UI_商店_购买, ShopItem.create({ ShopId: GOLD_FOR_CRYSTALS })), colors = () => [ui.label_single, ui.label_total].map((label) => parts(label).ctrl.textColor.selectedPage);
  expect(colors()).toEqual(['红', '红']);
  purse.mockReturnValue(40);
  ListenerMgr.inst.event(GameEventType.Bag_item, CRYSTAL);
  expect(colors()).toEqual(['白', '白']);
  ui.chooser.onMax();
  expect(ui.chooser.value).toBe(10);
});

test.each([['shop', () => showUI(UI_商店_主界面, ShopType.友好商店)], ['pedlar', () => showUI(UI_神秘商店_主界面)]])("an open %s gets the new day's goods", (_, open) => {
  let now = 1000;
  vi.spyOn(GameTimeMgr.getInstance(), 'secondTime', 'get').mockImplementation(() => now);
  const asked: number[] = [];
  playServer(({ ShopType: kind }, answer) => {
    asked.push(now);
    const goods = S2C_Shop_Query.create({ Code: 1, ShopType: kind, RefreshTime: 1060 + 86_400 * (asked.length - 1) });
    ListenerMgr.inst.event(`NetIn:${NetId.S2C_Shop_Query}`, goods);
    answer(goods);
  });
  open();
  for (; now < 1100; now++) tickTimers(1000);
  expect(asked).toEqual([1000, expect.closeTo(1062, -1)]);
});
