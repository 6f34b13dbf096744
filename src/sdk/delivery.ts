import type { S2C_BuyWareSuccess } from '@proto';
import { onLogout } from '@/framework/above.ts';
import { ListenerMgr } from '@/framework/events.ts';
import type { BuyReply, PaidHandler } from '@/framework/host/bridge.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetId } from '@/net/net-regist.ts';

/** Orders that the current player waits for. Cleared at the logout, so that the next account on this device isn't notified of them. */
const awaited = new Set<BuyReply>();
onLogout.push(() => {
  for (const order of awaited) ListenerMgr.inst.offAllCaller(order);
  awaited.clear();
});

/** Calls `paid` when the game server delivers an order that was paid outside of the game. Windows then stop offering the goods, so that nobody pays twice. */
export function onDelivery(order: BuyReply, paid: PaidHandler): void {
  awaited.add(order);
  NetMgr.getInstance().Listen(NetId.S2C_BuyWareSuccess, order, ({ OrderId }: S2C_BuyWareSuccess) => {
    if (OrderId !== order.OrderId) return;
    ListenerMgr.inst.offAllCaller(order);
    awaited.delete(order);
    paid(order);
  });
}
