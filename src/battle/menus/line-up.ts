import type { BagPet } from '@/data/index.ts';
import { type LineUp, getTeamPets } from './own-strip.ts';

/** Result of `toggle`: the pet was added, it was removed, or the team is full. */
export type ToggleResult = 'in' | 'out' | 'full';

/** Removes the pet if it is in the team; otherwise adds it to the first free slot. `open`: whether each slot is unlocked. */
export function toggle(team: LineUp, pet: BagPet, open: readonly boolean[]): ToggleResult {
  const at = team.findIndex((other) => other?.guidS === pet.guidS);
  if (at >= 0) {
    team[at] = null;
    return 'out';
  }
  if (getTeamPets(team).length >= open.filter(Boolean).length) return 'full';
  const locked = open.indexOf(false), end = locked < 0 ? open.length : locked;
  const free = team.findIndex((other, i) => !other && i < end);
  if (free >= 0) team[free] = pet;
  else team.push(pet);
  return 'in';
}
