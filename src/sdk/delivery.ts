import type { S2C_BuyWareSuccess } from '@proto';
import { ListenerMgr } from '@/framework/events.ts';
import { logoutCallbacks } from '@/framework/higher-layers.ts';
import type { BuyReply, PaymentHandler } from '@/framework/host/bridge.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetId } from '@/net/net-regist.ts';

/** Orders that the current player waits for. Cleared at the logout, so that the next account on this device isn't notified of them. */
const pendingOrders = new Set<BuyReply>();
logoutCallbacks.push(() => {
  for (const order of pendingOrders) ListenerMgr.inst.offAllCaller(order);
  pendingOrders.clear();
});

/** Calls `paid` when the game server delivers an order that was paid outside of the game. Windows then stop offering the goods, so that nobody pays twice. */
export function listenForDelivery(order: BuyReply, paid: PaymentHandler): void {
  pendingOrders.add(order);
  NetMgr.getInstance().Listen(NetId.S2C_BuyWareSuccess, order, ({ OrderId }: S2C_BuyWareSuccess) => {
    if (OrderId !== order.OrderId) return;
    ListenerMgr.inst.offAllCaller(order);
    pendingOrders.delete(order);
    paid(order);
  });
}
