import { settleRefills } from '../../character/refills.ts';
import type { World } from '../../world.ts';

/** Checked after every request, because any of them may have used up a ticket. */
export { settleRefills as load, settleRefills as after } from '../../character/refills.ts';

export function start(world: World): void {
  world.every(1000, () => world.online.forEach(settleRefills));
}
