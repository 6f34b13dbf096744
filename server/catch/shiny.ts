import { S2C_ShinyUpChange, ShinyPetUp } from '@proto';
import { getShinyForm } from '@/config/queries/items.ts';
import type { Room } from './room.ts';

/** Catches of a species in a room that are needed for each level of its shiny bonus. */
const CATCHES_PER_LEVEL = [3, 6, 10];

/** Returns how many times more often a species appears in its shiny form. */
export const shinyFactor = ({ shinyUps }: Room, species: number): number => 1 + 2 * (shinyUps.find((up) => up.PetId === species)?.UpLevel ?? 0);

export function countCatch(room: Room, species: number): void {
  const caught = (room.catchCounts.get(species) ?? 0) + 1, level = CATCHES_PER_LEVEL.indexOf(caught) + 1;
  room.catchCounts.set(species, caught);
  if (!level || !getShinyForm(species)) return;
  const UpInfo = ShinyPetUp.create({ PetId: species, UpLevel: level });
  room.shinyUps = [...room.shinyUps.filter((up) => up.PetId !== species), UpInfo];
  room.broadcast(S2C_ShinyUpChange.create({ UpInfo }));
}
