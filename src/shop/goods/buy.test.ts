/*
 * Checks that an open buy dialog recalculates its price colours and its purchase limit when the
 * player's money changes, without being opened again.
 */
import { expect, test, vi } from 'vitest';
import { ShopItem } from '@proto';
import { playerState } from '@/config/above.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { parts } from '@/platform/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { showUI } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { UI_商店_购买 } from './buy.ts';
import { init } from './init.ts';

const GOLD_FOR_CRYSTALS = 11001, CRYSTAL = 2;

test('who gets more money while he buys can spend it at once', async () => {
  await sampleWorld('comm', 'item');
  initShared();
  init();
  const purse = vi.spyOn(playerState, 'itemAmount').mockReturnValue(0);
  const { ui } = showUI(UI_商店_购买, ShopItem.create({ ShopId: GOLD_FOR_CRYSTALS })), colors = () => [ui.label_single, ui.label_total].map((label) => parts(label).ctrl.textColor.selectedPage);
  expect(colors()).toEqual(['红', '红']);
  purse.mockReturnValue(40);
  // Changing the mocked amount notifies nobody, so the dialog redraws only because of this event.
  ListenerMgr.inst.event(GameEventType.Bag_item, CRYSTAL);
  expect(colors()).toEqual(['白', '白']);
  // The maximum must come from the purse of 40, not from the empty one at opening.
  ui.chooser.onMax();
  expect(ui.chooser.value).toBe(10);
});
