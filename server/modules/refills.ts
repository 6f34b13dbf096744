import { settleRefills } from '../refills.ts';
import type { World } from '../world.ts';

/** Any request may have paid with a ticket. */
export { settleRefills as load, settleRefills as after } from '../refills.ts';

export function start(world: World): void {
  world.every(1000, () => world.online.forEach(settleRefills));
}
