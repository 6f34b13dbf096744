import { type C2S_RequestBuyWare, type RewardItem, S2C_BuyWareSuccess } from '@proto';
import { type Tovani_rechargeConfig, GetTovani_rechargeTable } from '@/config/index.ts';
import { RechargeType } from '@/config/enums.ts';
import { getRechargeInfo } from '@/config/queries/wares.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import type { World } from '../../world.ts';

/** Sells wares that contain more than crystals. */
interface Seller {
  /** Returns what the order contains, an error code to refuse it, or undefined if the ware isn't this seller's. */
  getGoods(me: Character, order: C2S_RequestBuyWare): Stack[] | number | undefined;
  /** Called when the order is paid and the player has the goods: notifies the client. */
  onSold(me: Character, order: C2S_RequestBuyWare, goods: RewardItem[]): void;
}
export const sellers: Record<string, Seller> = {};

interface Order {
  id: string;
  asked: C2S_RequestBuyWare;
  seller: string;
  goods: Stack[];
  isPaid: boolean;
}
interface PurchaseState {
  orders: Order[];
  /** Key: `Wares_id`. Number of purchases. */
  bought: Record<string, number>;
  /** All money ever spent, in yuan. */
  total: number;
}
const getPurchases = (me: Character) => me.getSaved('orders', (): PurchaseState => ({ orders: [], bought: {}, total: 0 }));
export const getTotalSpent = (me: Character): number => getPurchases(me).total;

/** Most orders that are kept for each player, paid or not. */
const MAX_ORDERS = 50;

/**
 * How orders are paid. `AT_ONCE`: without real money. `HOST`: in the host app, and the client reports the payment.
 * `SERVICE`: through customer service, which the command `paid` simulates.
 */
const PaymentRoute = { AT_ONCE: 0, HOST: 1, SERVICE: 2 } as const;
const getPaymentSettings = (world: World) => world.getSaved('payment', () => ({ route: PaymentRoute.AT_ONCE as number }));

/** Returns 1 if the next purchase of this ware still brings the bonus crystals for a first purchase, otherwise 0. */
const getBonusPurchasesLeft = (me: Character, ware: Tovani_rechargeConfig) => (ware.Crystal_first && !getPurchases(me).bought[ware.Wares_id] ? 1 : 0);

function findSeller(me: Character, asked: C2S_RequestBuyWare, ware: Tovani_rechargeConfig): Pick<Order, 'seller' | 'goods'> | number {
  for (const [seller, { getGoods: sell }] of Object.entries(sellers)) {
    const goods = sell(me, asked);
    if (goods !== undefined) return typeof goods === 'number' ? goods : { seller, goods };
  }
  return ware.Recharge_type === RechargeType.充值商品 ? { seller: '', goods: [] } : ErrorCode.Err_Item_Not_For_Sell;
}

/** Delivers a paid order, but only once, because a payment may be reported several times. */
function deliver(me: Character, order: Order): void {
  const ware = getRechargeInfo(order.asked.WaresId);
  if (order.isPaid || !ware) return;
  order.isPaid = true;
  const own = getPurchases(me), PayStatus = own.total ? 0 : 1, crystals = ware.Crystal + getBonusPurchasesLeft(me, ware) * ware.Crystal_first;
  own.bought[ware.Wares_id] = (own.bought[ware.Wares_id] ?? 0) + 1;
  own.total += ware.Rmb;
  give(me, [[ItemId.VIP经验, ware.Vip_exp]]);
  const ItemList = give(me, [[ItemId.水晶, crystals], ...ware.Ex_reward_id.map((id, i): Stack => [id, ware.Ex_reward_num[i] ?? 0])]);
  me.push(S2C_BuyWareSuccess.create({ ItemList, Monetary: ware.Rmb, PayStatus, OrderId: order.id, WaresId: ware.Wares_id }));
  if (order.seller) sellers[order.seller]?.onSold(me, order.asked, give(me, order.goods));
  for (const module of me.world.modules) module.paid?.(me, ware);
}

export const handlers: Handlers = {
  C2S_RequestWaresList(me, { PlatformType }) {
    const wares = GetTovani_rechargeTable().all().filter(({ Platforms }) => Platforms.includes(PlatformType));
    return { List: wares.map((ware) => ({ WaresId: ware.Wares_id, Count: getBonusPurchasesLeft(me, ware) })) };
  },
  C2S_RequestBuyWare(me, asked) {
    const ware = getRechargeInfo(asked.WaresId);
    if (!ware?.Platforms.includes(asked.PlatformType)) return ErrorCode.Err_Param;
    const sale = findSeller(me, asked, ware);
    if (typeof sale === 'number') return sale;
    const own = getPurchases(me), order: Order = { id: me.world.newId(), asked, ...sale, isPaid: false }, { route } = getPaymentSettings(me.world);
    own.orders = [...own.orders, order].slice(-MAX_ORDERS);
    if (route === PaymentRoute.AT_ONCE) deliver(me, order);
    return { WaresId: asked.WaresId, OrderId: order.id, IsOpenWXPay: route };
  },
  C2S_WXPaySuccess(me, { OrderId, WaresId }) {
    const order = getPurchases(me).orders.find(({ id, asked }) => id === OrderId && asked.WaresId === WaresId);
    if (!order || (!order.isPaid && getPaymentSettings(me.world).route !== PaymentRoute.HOST)) return ErrorCode.Err_RechargeCheck;
    deliver(me, order);
  },
};

export const commands: Commands = {
  /** Sets how orders are paid: one of the values of `PaymentRoute`. */
  payment(me, route) {
    getPaymentSettings(me.world).route = Number(route);
  },
  /** Simulates that the player's last order has been paid. */
  paid(me) {
    const order = getPurchases(me).orders.at(-1);
    if (order) deliver(me, order);
  },
};
