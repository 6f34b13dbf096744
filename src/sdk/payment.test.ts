/*
 * Follows purchases from the order given to the host up to the `paid` callback. `buy` starts a
 * payment and captures that order, whose `success` a test calls to play a completed payment. The
 * mocked server holds back its answers to the reports until `answer` releases them, so tests can
 * refuse, delay or lose them. Unconfirmed orders lie in the device's storage, and `passTime` skips
 * the delay before they are reported again.
 */
import { join } from 'node:path';
import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { Player, S2C_BuyWareSuccess } from '@proto';
import { readTablesFrom } from '@/config/read-tables.ts';
import { GetTovani_rechargeTable } from '@/config/tables/shop.ts';
import { data } from '@/data/index.ts';
import type { HostObject } from '@/framework/host/bridge.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { mockServer } from '@/net/fixture.ts';
import { NetId } from '@/net/net-regist.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { storage } from '@/platform/storage.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { AppSdk } from './app-sdk.ts';
import { payByHost, payByCustomerService, reportPayments } from './mini-pay.ts';

/** Ids of the orders that were reported to the game server. */
let reportedOrders: string[] = [];
/** Functions that answer the reports, in the same order. */
let answers: ((Code: number) => void)[] = [];
/**
 * Answers the oldest report still waiting, and throws if there is none.
 */
const answer = (Code: number) => answers.shift()!(Code);
/**
 * Payments remember the id of their player, so changing it decides which orders may be reported.
 * An empty id plays the logged-out state.
 */
const logIn = (Id: string) => (data().playerData.info.Player = Player.create({ Id }));

beforeAll(() => {
  readTablesFrom(join(import.meta.dirname, '../../build/world/res/config_data'));
  // Needed if another test of this process has registered the handler that shows delivered goods.
  UIMgr.add({ showRewardItemsPopup: () => null });
});
beforeEach(() => {
  [reportedOrders, answers] = [[], []];
  logIn('me');
  mockServer(({ OrderId }, reply, name) => {
    // After the reconnect, requests of other tests in this process arrive here as well.
    if (name !== 'C2S_WXPaySuccess') return;
    reportedOrders.push(OrderId);
    answers.push((Code) => reply({ Code }));
  });
});

const goods = () => GetTovani_rechargeTable().all()[0]!;
/**
 * Both payment functions call `open` before they return, so `order` is already filled in the
 * result.
 */
const buy = (pay: typeof payByHost, OrderId = 'o1') => {
  const paid = vi.fn(), WaresId = goods().Wares_id, reply = { OrderId, WaresId, Ext: 'e' };
  let order: HostObject = {};
  pay((given) => (order = given), { WaresId }, paid, reply);
  return { paid, reply, order };
};

it('paid orders are reported to the game server until it confirms each, even after a reconnect', () => {
  const [one, two] = [buy(payByHost, 'one'), buy(payByHost, 'two')];
  expect(one.order).toMatchObject({ mode: 'game', env: 0, buyQuantity: goods().Rmb });
  // Opening the payment reports nothing, since only the host's `success` proves that it was paid.
  expect(reportedOrders).toEqual([]);
  one.order.success();
  two.order.success();
  // The first report fails with a network error. Then the connection is lost before the second one is answered.
  answer(ErrorCode.Err_NetWork_Error);
  ListenerMgr.inst.event(ListenerType.Net_DisConnect, ['', null]);
  expect([one, two].map(({ paid }) => paid.mock.calls)).toEqual([[], []]);
  // Drops the answer function of the lost connection, so that `answer` reaches the reports
  // repeated after the reconnect.
  answers = [];
  ListenerMgr.inst.event(ListenerType.Net_Reconnect_Succ);
  answer(ErrorCode.Sucess);
  answer(ErrorCode.Sucess);
  expect([one, two].map(({ paid }) => paid.mock.calls)).toEqual([[[one.reply]], [[two.reply]]]);
  // Confirmed orders have left the storage, so this adds no fifth report to the four.
  reportPayments();
  passTime(10_000);
  expect(reportedOrders).toEqual(['one', 'two', 'one', 'two']);
});

it('a paid order that was refused or not confirmed is reported again when the same player is back', () => {
  // Valid JSON that isn't a list must be read as no orders.
  storage.set('paidOrders', '{"rubbish":[]}');
  const refused = buy(payByHost, 'refused'), left = buy(payByHost, 'left');
  refused.order.success();
  answer(ErrorCode.Err_RechargeCheck);
  logIn('');
  // Paid while 'me' is logged out: the order is stored, but not reported yet.
  left.order.success();
  const comeBack = (id: string) => {
    [reportedOrders, answers] = [[], []];
    logIn(id);
    reportPayments();
    passTime(10_000);
    while (answers.length) answer(ErrorCode.Sucess);
    return reportedOrders;
  };
  // Another player reports nothing, 'me' reports both orders, and a second return finds them
  // confirmed and gone.
  expect([comeBack('another'), comeBack('me'), comeBack('me')]).toEqual([[], ['refused', 'left'], []]);
  // Repeated reports carry no callback, so `paid` isn't called even after the confirmation.
  expect([refused, left].map(({ paid }) => paid.mock.calls)).toEqual([[], []]);
});

it('a purchase through customer service or the app shell counts only when the server delivers the goods', () => {
  const { paid, order, reply } = buy(payByCustomerService);
  // The price is sent in hundredths, so 6 becomes 600.
  expect(JSON.parse(order.sessionFrom)).toMatchObject({ pid: reply.WaresId, price: goods().Rmb * 100, params: 'e' });
  const shop = vi.fn();
  // The copy matters: listeners are removed by their order object, so with a shared one the end of
  // one wait would also remove the other's listener.
  new AppSdk().appPay({ WaresId: reply.WaresId }, shop, { ...reply });
  const deliver = (OrderId: string) => ListenerMgr.inst.event(`NetIn:${NetId.S2C_BuyWareSuccess}`, S2C_BuyWareSuccess.create({ OrderId }));
  deliver('another');
  expect([paid, shop].map((callback) => callback.mock.calls.length)).toEqual([0, 0]);
  deliver('o1');
  // The first delivery removed both listeners, so a repeated message must not count twice.
  deliver('o1');
  expect([paid, shop].map((callback) => callback.mock.calls.length)).toEqual([1, 1]);
});
