/*
 * Tests offer windows against sample tables and a mocked server. One test checks when the
 * automatic popup opens, the other follows a purchase from the tap to the reload after payment.
 * `beforeAll` loads the tables before registering the shared and the offer UI.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { BackActCommItem, Player, S2C_PushGiftInfo } from '@proto';
import { data } from '@/data/index.ts';
import { mockServer } from '@/net/fixture.ts';
import { parts } from '@/platform/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { closeAllUI, getUI, showUI } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { autoPopups } from '@/ui/navigation/auto-popups.ts';
import { UI_新首充_主界面 } from './first.ts';
import { init } from './init.ts';
import { UI_直购礼包_主界面 } from './packs.ts';
import { UI_新特惠礼包_主界面 } from './personal-offers.ts';

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'activity');
  initShared();
  init();
});

test('a new offer pops up by itself once', async () => {
  data().playerData.info.Player = Player.create({ Id: 'me' });
  const offers = data().pushGiftData;
  // An offer that is gone before the popup check, by a full reset or by a single removal, must not
  // open a window.
  for (const end of [() => offers.initData([]), () => offers.removeData(1)]) {
    offers.addData(S2C_PushGiftInfo.create({ PushId: 1 }));
    end();
    expect(autoPopups.open推送礼包()).toBe(false);
  }
  offers.addData(S2C_PushGiftInfo.create({ PushId: 2 }));
  expect(autoPopups.open推送礼包()).toBe(true);
  await vi.waitFor(() => expect(getUI(UI_新特惠礼包_主界面)).toBeTruthy());
  closeAllUI(true);
  // Offer 2 is still in the list, but showing the window has reset `hasNewData`.
  expect(autoPopups.open推送礼包()).toBe(false);
});

const store = (ware: string) => `com.pellorin.${ware}`;
test.each([
  ['the crystals of a first recharge', { Condition: 30 }, store('jing_30'), () => showUI(UI_新首充_主界面).ui.btn_buy],
  ['a pack', { Param1: 1, Param2: store('zhi_6') }, store('zhi_6'), () => parts(showUI(UI_直购礼包_主界面).ui.list.children[0]!, '活动/listitem_直购礼包').btn_buy],
])('a tap on the buy button orders %s. After the payment the window loads what can still be bought, even if the player has opened it again meanwhile', (_, gift, ware, button) => {
  const asked: string[] = [];
  // Holds back the payment's reply until the test calls `pay`, so the window can be closed and
  // opened in between.
  let pay = () => {};
  mockServer((request, answer, name) => {
    // Payments are logged by ware id, other requests by name.
    asked.push(request.WaresId ?? name);
    const reply = () => answer({ ActType: request.ActType, Items: [BackActCommItem.create(gift)], List: ['jing_6', 'jing_30', 'jing_98'].map((one) => ({ WaresId: store(one), Count: 1 })) });
    if (request.WaresId) pay = reply;
    else reply();
  });
  button().click();
  closeAllUI(true);
  // Opens the window again.
  button();
  pay();
  // In order: first opening, payment, second opening, reload after payment. Ware list requests are
  // left out, because just one of the two windows sends them.
  expect(asked.filter((what) => what !== 'C2S_RequestWaresList')).toEqual(['C2S_BackActCommGetInfo', ware, 'C2S_BackActCommGetInfo', 'C2S_BackActCommGetInfo']);
});
