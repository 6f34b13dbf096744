import { expect, test, vi } from 'vitest';
import { Player, S2C_PushGiftInfo } from '@proto';
import { data } from '@/data/index.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { closeAllUI, getUI } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { comingPopups } from '@/ui/roads/after-guide.ts';
import { init } from './init.ts';
import { UI_新特惠礼包_主界面 } from './pushed.ts';

test('an offer comes by itself once, and not after its end; the city hears that it was seen', async () => {
  await sampleWorld('comm', 'item', 'activity');
  initShared();
  init();
  data().playerData.info.Player = Player.create({ Id: 'me' });
  const offers = data().pushGiftData, refreshed = vi.fn();
  offers.addData(S2C_PushGiftInfo.create({ PushId: 1 }));
  offers.initData([]);
  expect(comingPopups.open推送礼包()).toBe(false);
  offers.addData(S2C_PushGiftInfo.create({ PushId: 2 }));
  expect(comingPopups.open推送礼包()).toBe(true);
  await vi.waitFor(() => expect(getUI(UI_新特惠礼包_主界面)).toBeTruthy());
  ListenerMgr.inst.on(ListenerType.RefreshActBtn, refreshed, refreshed);
  closeAllUI(true);
  expect(refreshed).toHaveBeenCalledOnce();
  expect(comingPopups.open推送礼包()).toBe(false);
});
