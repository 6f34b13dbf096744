import { addDueRefills } from '../../character/refills.ts';
import type { World } from '../../world.ts';

/** Updates the ticket refills after every request, because any request may have used up a ticket. */
export { addDueRefills as load, addDueRefills as afterRequest } from '../../character/refills.ts';

export function start(world: World): void {
  world.every(1000, () => world.online.forEach(addDueRefills));
}
