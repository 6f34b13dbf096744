import type { S2C_BuyWareSuccess } from '@proto';
import { onLogout } from '@/framework/above.ts';
import { ListenerMgr } from '@/framework/events.ts';
import type { BuyReply, PaidHandler } from '@/framework/host/bridge.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetId } from '@/net/net-regist.ts';

/** Of the player who is here; another account must not hear of them. */
const awaited = new Set<BuyReply>();
onLogout.push(() => {
  for (const order of awaited) ListenerMgr.inst.offAllCaller(order);
  awaited.clear();
});

/** What is paid for outside of the game is bought when the game server delivers it: windows that still offer it would be paid twice. */
export function onDelivery(order: BuyReply, paid: PaidHandler): void {
  awaited.add(order);
  NetMgr.getInstance().Listen(NetId.S2C_BuyWareSuccess, order, ({ OrderId }: S2C_BuyWareSuccess) => {
    if (OrderId !== order.OrderId) return;
    ListenerMgr.inst.offAllCaller(order);
    awaited.delete(order);
    paid(order);
  });
}
