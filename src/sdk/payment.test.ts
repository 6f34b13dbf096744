import { join } from 'node:path';
import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { Player, S2C_BuyWareSuccess, S2C_WXPaySuccess } from '@proto';
import { readTablesFrom } from '@/config/node.ts';
import { GetTovani_rechargeTable } from '@/config/tables/shop.ts';
import { GameDataMgr } from '@/data/index.ts';
import { onLogout } from '@/framework/above.ts';
import type { HostObject } from '@/framework/host/bridge.ts';
import { ListenerMgr } from '@/framework/events.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetId } from '@/net/net-regist.ts';
import type { Handler } from '@/platform/handler.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { AppSdk } from './app-sdk.ts';
import { payByHost, payByService, tellPayments } from './mini-pay.ts';

/** What waits for the game server's word. */
let asked: Handler[] = [];
const answer = (Code: number) => asked.shift()!.runWith(S2C_WXPaySuccess.create({ Code }));

beforeAll(() => {
  readTablesFrom(join(import.meta.dirname, '../../build/world/res/config_data'));
  GameDataMgr.getInstance();
  // Another test of this process may have begun to listen to deliveries.
  UIMgr.add({ showRewardItemsPopup: () => null });
  const net = NetMgr.getInstance();
  net.isKeyReady = true;
  vi.spyOn(net, 'isConnect').mockReturnValue(true);
  vi.spyOn(net, 'Send').mockImplementation((_message, _type, handler) => !!asked.push(handler!));
});
beforeEach(() => void (asked = []));

const goods = () => GetTovani_rechargeTable().all()[0]!;
const buy = (pay: typeof payByHost) => {
  const paid = vi.fn(), WaresId = goods().Wares_id, reply = { OrderId: 'o1', WaresId, Ext: 'e' };
  let order: HostObject = {};
  pay((given) => (order = given), { WaresId }, paid, reply);
  return { paid, reply, order };
};

it('a paid order is told until the game server confirms it, and counts once', () => {
  const { paid, order, reply } = buy(payByHost);
  expect(order).toMatchObject({ mode: 'game', env: 0, buyQuantity: goods().Rmb });
  expect(asked).toHaveLength(0);
  order.success();
  answer(ErrorCode.Err_NetWork_Error);
  expect(paid).not.toHaveBeenCalled();
  // The link has dropped with the second one unanswered.
  passTime(20_000);
  expect(asked).toHaveLength(2);
  answer(ErrorCode.Sucess);
  answer(ErrorCode.Sucess);
  passTime(30_000);
  expect(paid.mock.calls).toEqual([[reply]]);
  expect(asked).toHaveLength(0);
});

it('an order that the server refuses is not bought; one that a logout has left unconfirmed is told when the player is back', () => {
  const refused = buy(payByHost), left = buy(payByHost);
  refused.order.success();
  answer(ErrorCode.Err_Param);
  left.order.success();
  for (const drop of onLogout) drop();
  answer(ErrorCode.Sucess);
  passTime(20_000);
  expect([refused.paid.mock.calls.length, left.paid.mock.calls.length, asked.length]).toEqual([0, 0, 0]);
  const { info } = GameDataMgr.getInstance().playerData, comeBack = (Id: string) => {
    info.Player = Player.create({ Id });
    tellPayments();
    tellPayments();
    passTime(10_000);
    return asked.length;
  };
  expect([comeBack('another'), comeBack('')]).toEqual([0, 1]);
  answer(ErrorCode.Sucess);
  expect(comeBack('')).toBe(0);
});

it('neither a chat with customer service nor the payment of an app shell is a purchase: the delivery is', () => {
  const { paid, order, reply } = buy(payByService);
  expect(JSON.parse(order.sessionFrom)).toMatchObject({ pid: reply.WaresId, price: goods().Rmb * 100, params: 'e' });
  order.success();
  const shop = vi.fn();
  new AppSdk().appPay({ WaresId: reply.WaresId }, shop, { ...reply });
  const deliver = (OrderId: string) => ListenerMgr.inst.event(`NetIn:${NetId.S2C_BuyWareSuccess}`, S2C_BuyWareSuccess.create({ OrderId }));
  deliver('another');
  expect([paid, shop].map((heard) => heard.mock.calls.length)).toEqual([0, 0]);
  deliver('o1');
  deliver('o1');
  expect([paid, shop].map((heard) => heard.mock.calls.length)).toEqual([1, 1]);
});
