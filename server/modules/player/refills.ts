import { settleRefills } from '../../character/refills.ts';
import type { World } from '../../world.ts';

/** Any request may have paid with a ticket. */
export { settleRefills as load, settleRefills as after } from '../../character/refills.ts';

export function start(world: World): void {
  world.every(1000, () => world.online.forEach(settleRefills));
}
