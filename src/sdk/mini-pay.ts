import { C2S_WXPaySuccess, S2C_WXPaySuccess } from '@proto';
import { GetTovani_rechargeTable } from '@/config/tables/shop.ts';
import { gameData } from '@/data/root.ts';
import { onLogout, windows } from '@/framework/above.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import type { BuyReply, BuyRequest, HostObject, PaidHandler } from '@/framework/host/bridge.ts';
import { startSettings } from '@/framework/host/settings.ts';
import { getExchangeRage, getSandboxFlag } from '@/framework/host/switches.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { Handler } from '@/platform/handler.ts';
import { storage } from '@/platform/storage.ts';
import { systemTimer } from '@/platform/timer.ts';
import { onDelivery } from './delivery.ts';
import { readJson } from './shell.ts';

const REPEAT_MS = 10_000;
/** Said by the link, or by a server that doesn't know the player again yet. */
const LATER: number[] = [ErrorCode.Err_NetWork_Error, ErrorCode.Err_NoLogin];

const goodsOf = ({ WaresId }: BuyRequest) => {
  const row = GetTovani_rechargeTable().Get_wares_id(WaresId)?.[0];
  if (!row) console.error(`no goods ${WaresId}`);
  return row;
};
const log = (what: string) => (answer: unknown) => console.log(what, answer);

/** Paid in the host's own currency, and not yet confirmed by the game server. */
interface Payment {
  player: string;
  OrderId: string;
  WaresId: string;
}
/** The device keeps them: while the player pays, the link may be lost for good, or the host may end the program. */
const KEPT = 'paidOrders';
const kept = (): Payment[] => readJson<Payment[]>(storage.get(KEPT)) ?? [];
const keep = (payments: Payment[]): void => storage.set(KEPT, JSON.stringify(payments));
const playerHere = (): string => gameData().playerData.id;

/** Payment in the host's own currency. Done when the game server has confirmed it. */
export function payByHost(open: (order: object) => void, request: BuyRequest, paid: PaidHandler, reply: BuyReply): void {
  const goods = goodsOf(request), payment = { player: playerHere(), OrderId: reply.OrderId, WaresId: request.WaresId };
  if (!goods) return;
  open({
    mode: 'game', currencyType: 'CNY', platform: 'android', offerId: startSettings.GAME_MINI?.offerId, zoneId: '1',
    env: getSandboxFlag() ? 1 : 0, buyQuantity: goods.Rmb * getExchangeRage(),
    success: () => {
      keep([...kept(), payment]);
      if (payment.player === playerHere()) new PaidOrder(payment, () => paid(reply));
    },
    fail: log('payment failed'), complete: log('payment ended'),
  });
}

/** Payment in a chat with customer service. Done when the game server delivers the goods. */
export function payByService(open: (chat: object) => void, request: BuyRequest, paid: PaidHandler, reply: BuyReply): void {
  const goods = goodsOf(request);
  if (!goods) return;
  const { appId, payImage, payCardImage } = startSettings.GAME_MINI ?? {};
  const sessionFrom = JSON.stringify({
    openid: gameData().playerData.info.Player?.WXOpenId ?? '', title: goods.Name, pid: request.WaresId, price: goods.Rmb * 100,
    desc: goods.Sdk_des, params: reply.Ext, appid: appId, img: payImage,
  });
  open({
    sessionFrom, showMessageCard: true, sendMessageTitle: ConfigHelper.getClientTip('充值'), sendMessagePath: '/pages/index/index', sendMessageImg: payCardImage,
    success: () => onDelivery(reply, paid), fail: log('customer service failed'), complete: log('customer service ended'),
  });
}

/** The player is back: what he has paid for still waits. */
export function tellPayments(): void {
  const told = [...unfinished].map(({ payment }) => payment.OrderId);
  for (const payment of kept()) if (payment.player === playerHere() && !told.includes(payment.OrderId)) new PaidOrder(payment);
}

/** Orders of the player who is here; another account must not hear of them. */
const unfinished = new Set<PaidOrder>();
onLogout.push(() => {
  for (const order of unfinished) systemTimer.clearAll(order);
  unfinished.clear();
});

/** Money has been taken: the game server is told until it answers. */
class PaidOrder {
  constructor(readonly payment: Payment, private readonly paid?: () => void) {
    unfinished.add(this);
    systemTimer.loop(REPEAT_MS, this, this.tell);
    // After a login the delivery waits for the first scene, which would close what it shows.
    if (paid) this.tell();
  }

  private tell(): void {
    const net = NetMgr.getInstance();
    if (!net.isConnect() || !net.isKeyReady) return;
    const { OrderId, WaresId } = this.payment;
    net.Send(C2S_WXPaySuccess.create({ OrderId, WaresId }), S2C_WXPaySuccess, Handler.create(this, this.answered));
  }

  private answered({ Code }: { Code: number }): void {
    if (LATER.includes(Code) || !unfinished.delete(this)) return;
    systemTimer.clearAll(this);
    keep(kept().filter(({ OrderId }) => OrderId !== this.payment.OrderId));
    if (Code === ErrorCode.Sucess) this.paid?.();
    else windows.showTip(ErrorCode.errMean(Code));
  }
}

interface Device {
  loginRes: { open_id: string; app_id?: string };
  systemInfo: HostObject;
  networkType: string | undefined;
  sceneId: number;
  version: string;
}
interface Paid {
  amount: number;
  isFirstPay: boolean;
  order: string;
  payType: number;
}

/** The record for the server that follows how players behave; the order of the fields is part of it. */
export function paymentLog({ loginRes, systemInfo, networkType, sceneId, version }: Device, { amount, isFirstPay, order, payType }: Paid): object {
  const ext = {
    app_id: loginRes.app_id, type: 'pay', pay_amount: amount, is_first_pay: isFirstPay, uid: loginRes.open_id, net_type: networkType,
    user_ip: storage.get('player_ip') || null, device_type: systemInfo.platform === 'android' ? 3 : 2, device_brand: systemInfo.brand,
    device_model: systemInfo.model, scene: String(sceneId), order_code: order, pay_type: payType,
  };
  return { userLog: { v: version, ext } };
}
