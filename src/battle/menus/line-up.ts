import type { BagPet } from '@/data/index.ts';
import { type LineUp, petsIn } from './own-strip.ts';

/** What the player may still do with the team that he puts together. */
export type Added = 'in' | 'out' | 'full';

/** A tap on a pet: out of the team when it is in it, else to the first free open place. */
export function toggle(team: LineUp, pet: BagPet, open: readonly boolean[]): Added {
  const at = team.findIndex((other) => other?.guidS === pet.guidS);
  if (at >= 0) {
    team[at] = null;
    return 'out';
  }
  if (petsIn(team).length >= open.filter(Boolean).length) return 'full';
  const locked = open.indexOf(false), end = locked < 0 ? open.length : locked;
  const free = team.findIndex((other, i) => !other && i < end);
  if (free >= 0) team[free] = pet;
  else team.push(pet);
  return 'in';
}
