import { expect, test, vi } from 'vitest';
import { Player, S2C_PushGiftInfo } from '@proto';
import { data } from '@/data/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { closeAllUI, getUI } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { comingPopups } from '@/ui/roads/after-guide.ts';
import { init } from './init.ts';
import { UI_新特惠礼包_主界面 } from './pushed.ts';

test('an offer comes by itself once', async () => {
  await sampleWorld('comm', 'item', 'activity');
  initShared();
  init();
  data().playerData.info.Player = Player.create({ Id: 'me' });
  Object.assign(data().pushGiftData, { data: [S2C_PushGiftInfo.create({ PushId: 1 })], hasNewData: true });
  expect(comingPopups.open推送礼包()).toBe(true);
  await vi.waitFor(() => expect(getUI(UI_新特惠礼包_主界面)).toBeTruthy());
  closeAllUI(true);
  expect(comingPopups.open推送礼包()).toBe(false);
});
