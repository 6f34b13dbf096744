import { getAwakeRow } from '@/config/queries/pets/pet-costs.ts';
import type { BagPet } from '@/data/index.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { setPetAwakeName } from '@/ui/presenters/awakening.ts';
import { seStarListForAwake } from '@/ui/presenters/stars.ts';

/** Shows what a pet is called at an awakening level, and how many stars it can have there. */
export class Head_觉醒 extends UIComponent {
  private readonly ui = parts(this, '背包/背包_觉醒等级');

  refresh(pet: BagPet, level: number, stars: number): void {
    const row = getAwakeRow(pet.rarity, level);
    if (!row) return;
    setPetAwakeName(this.ui.name, pet.id, level);
    seStarListForAwake(this.ui.star, row.StarLimited, false, stars);
  }
}
