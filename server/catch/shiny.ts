import { S2C_ShinyUpChange, ShinyPetUp } from '@proto';
import { shinyForm } from '@/config/queries/items.ts';
import type { Room } from './room.ts';

/** So many catches of a species by players lift its level in the room. */
const CATCHES = [3, 6, 10];

/** How many times more often a species comes in its shiny form. */
export const shinyFactor = ({ shinyUps }: Room, species: number): number => 1 + 2 * (shinyUps.find((up) => up.PetId === species)?.UpLevel ?? 0);

export function countCatch(room: Room, species: number): void {
  const caught = (room.caught.get(species) ?? 0) + 1, level = CATCHES.indexOf(caught) + 1;
  room.caught.set(species, caught);
  if (!level || !shinyForm(species)) return;
  const UpInfo = ShinyPetUp.create({ PetId: species, UpLevel: level });
  room.shinyUps = [...room.shinyUps.filter((up) => up.PetId !== species), UpInfo];
  room.tell(S2C_ShinyUpChange.create({ UpInfo }));
}
