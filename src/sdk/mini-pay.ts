import { C2S_WXPaySuccess, S2C_WXPaySuccess } from '@proto';
import { getRechargeInfo } from '@/config/queries/wares.ts';
import { gameData } from '@/data/root.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import type { BuyReply, BuyRequest, HostObject, PaymentHandler } from '@/framework/host/bridge.ts';
import { startSettings } from '@/framework/host/settings.ts';
import { getExchangeRage, getSandboxFlag } from '@/framework/host/switches.ts';
import { ask, type AskOptions, silentOptions } from '@/net/ask.ts';
import { storage } from '@/platform/storage.ts';
import { systemTimer } from '@/platform/timer.ts';
import { listenForDelivery } from './delivery.ts';
import { readJson } from './shell.ts';

const REPORT_DELAY_MS = 10_000;

const getGoods = ({ WaresId }: BuyRequest) => {
  const row = getRechargeInfo(WaresId);
  if (!row) console.error(`can't pay for ${WaresId}: it isn't in the table tovani_recharge`);
  return row;
};
const logResult = (what: string) => (answer: unknown) => console.log(what, answer);

/** An order that was paid in the host's own currency. */
interface Payment {
  player: string;
  OrderId: string;
  WaresId: string;
}
const getPlayerId = (): string => gameData().playerData.id;

/**
 * Storage key of the orders that are paid, but not yet confirmed by the game server. They are stored on the device, because the connection
 * may be lost or the host may end the program before the confirmation.
 */
const STORAGE_KEY = 'paidOrders';
const unconfirmedOrders = {
  get payments(): Payment[] {
    const payments = readJson<Payment[]>(storage.get(STORAGE_KEY));
    return Array.isArray(payments) ? payments.filter((payment) => payment?.OrderId) : [];
  },
  set payments(payments) {
    storage.set(STORAGE_KEY, JSON.stringify(payments));
  },
  report({ OrderId, WaresId }: Payment, confirmed?: () => void, options?: AskOptions): void {
    ask(this, C2S_WXPaySuccess.create({ OrderId, WaresId }), S2C_WXPaySuccess, () => {
      this.payments = this.payments.filter((payment) => payment.OrderId !== OrderId);
      confirmed?.();
    }, options);
  },
  /** Reports orders again that are still unconfirmed after a refusal or a logout. Shows no errors and no spinner, because the player isn't waiting. */
  reportAll(): void {
    for (const payment of this.payments) if (payment.player === getPlayerId()) this.report(payment, undefined, silentOptions);
  },
};

/** Reports unconfirmed orders after a delay, because entering the first scene after a login would close the window with the delivered goods. */
export const reportPayments = (): void => systemTimer.once(REPORT_DELAY_MS, unconfirmedOrders, unconfirmedOrders.reportAll);

/** Starts a payment in the host's own currency. `paid` is called when the game server has confirmed it. */
export function payByHost(open: (order: object) => void, request: BuyRequest, paid: PaymentHandler, reply: BuyReply): void {
  const goods = getGoods(request), payment = { player: getPlayerId(), OrderId: reply.OrderId, WaresId: request.WaresId };
  if (!goods) return;
  open({
    mode: 'game', currencyType: 'CNY', platform: 'android', offerId: startSettings.GAME_MINI?.offerId, zoneId: '1',
    env: getSandboxFlag() ? 1 : 0, buyQuantity: goods.Rmb * getExchangeRage(),
    success: () => {
      unconfirmedOrders.payments = [...unconfirmedOrders.payments, payment];
      if (payment.player === getPlayerId()) unconfirmedOrders.report(payment, () => paid(reply));
    },
    fail: logResult('payment failed'), complete: logResult('payment ended'),
  });
}

/** Starts a payment in a chat with customer service. `paid` is called when the game server delivers the goods. */
export function payByCustomerService(open: (chat: object) => void, request: BuyRequest, paid: PaymentHandler, reply: BuyReply): void {
  const goods = getGoods(request);
  if (!goods) return;
  const { appId, payImage, payCardImage } = startSettings.GAME_MINI ?? {};
  const sessionFrom = JSON.stringify({
    openid: gameData().playerData.info.Player?.WXOpenId ?? '', title: goods.Name, pid: request.WaresId, price: goods.Rmb * 100,
    desc: goods.Sdk_des, params: reply.Ext, appid: appId, img: payImage,
  });
  listenForDelivery(reply, paid);
  open({
    sessionFrom, showMessageCard: true, sendMessageTitle: ConfigHelper.getClientTip('充值'), sendMessagePath: '/pages/index/index', sendMessageImg: payCardImage,
    fail: logResult('customer service failed'), complete: logResult('customer service ended'),
  });
}

interface Device {
  loginRes: { open_id: string; app_id?: string };
  systemInfo: HostObject;
  networkType: string | undefined;
  sceneId: number;
  version: string;
}
interface PaymentDetails {
  amount: number;
  isFirstPay: boolean;
  order: string;
  payType: number;
}

/** Record of a payment for the server that collects statistics. It expects the fields in this order. */
export function createPaymentLog({ loginRes, systemInfo, networkType, sceneId, version }: Device, { amount, isFirstPay, order, payType }: PaymentDetails): object {
  const ext = {
    app_id: loginRes.app_id, type: 'pay', pay_amount: amount, is_first_pay: isFirstPay, uid: loginRes.open_id, net_type: networkType,
    user_ip: storage.get('player_ip') || null, device_type: systemInfo.platform === 'android' ? 3 : 2, device_brand: systemInfo.brand,
    device_model: systemInfo.model, scene: String(sceneId), order_code: order, pay_type: payType,
  };
  return { userLog: { v: version, ext } };
}
