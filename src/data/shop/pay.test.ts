/*
 * Checks which payment method of the host `PayMgr` calls once the server has answered an order.
 * The bridge and the network are mocked, so each case feeds in the server's answer by hand.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { S2C_ResponseBuyWare } from '@proto';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { current, SDKBase } from '@/framework/host/bridge.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import type { Handler } from '@/platform/handler.ts';
import { PayMgr } from './pay.ts';

const pays = { appPay: vi.fn(), requestMidasPayment: vi.fn(() => 0), openCustomerServiceConversation: vi.fn() };
let answer: Handler;
beforeEach(() => {
  current.bridge = Object.assign(new SDKBase(), pays);
  // The mocks are shared by all cases, so calls left from an earlier one would spoil the counts.
  for (const pay of Object.values(pays)) pay.mockClear();
  const net = NetMgr.getInstance();
  vi.spyOn(net, 'isConnect').mockReturnValue(true);
  // Keeps the handler of the latest request for the test to answer, and returns true as if the
  // message had been sent.
  vi.spyOn(net, 'Send').mockImplementation((_message, _type, handler) => !!(answer = handler!));
});

it.each([
  ['the app shell', 500, 0, 'appPay'],
  ["the host's payment", 3, 1, 'requestMidasPayment'],
  ['customer service', 3, 2, 'openCustomerServiceConversation'],
  ['nobody', 3, 0, null],
] as const)('an accepted order is passed for payment to %s, a refused one to nobody', (_, channel, IsOpenWXPay, payer) => {
  vi.spyOn(CopyrightMgr.getInstance(), 'getExtension').mockReturnValue(String(channel));
  const paid = vi.fn();
  for (const Code of [-65, 1]) {
    PayMgr.getInstance().purchase('w', paid);
    answer.runWith(S2C_ResponseBuyWare.create({ Code, WaresId: 'w', OrderId: 'o', IsOpenWXPay }));
  }
  expect(Object.entries(pays).flatMap(([name, pay]) => pay.mock.calls.map(() => name))).toEqual(payer ? [payer] : []);
  // The mocked payments never report back, so `paid` runs only where no payer is chosen and
  // `PayMgr` calls it directly.
  expect(paid).toHaveBeenCalledTimes(payer ? 0 : 1);
});
