import type { BagPet } from '@/data/index.ts';
import { type LineUp, getTeamPets } from './own-team.ts';

/** Result of `togglePet`: the pet was added, it was removed, or the team is full. */
export type ToggleResult = 'in' | 'out' | 'full';

/** Removes the pet if it is in the team; otherwise adds it to the first free slot. `unlocked`: whether each slot is unlocked. */
export function togglePet(team: LineUp, pet: BagPet, unlocked: readonly boolean[]): ToggleResult {
  const at = team.findIndex((other) => other?.guidS === pet.guidS);
  if (at >= 0) {
    team[at] = null;
    return 'out';
  }
  if (getTeamPets(team).length >= unlocked.filter(Boolean).length) return 'full';
  const locked = unlocked.indexOf(false), end = locked < 0 ? unlocked.length : locked;
  const free = team.findIndex((other, i) => !other && i < end);
  if (free >= 0) team[free] = pet;
  else team.push(pet);
  return 'in';
}
