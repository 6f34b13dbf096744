/*
 * Shows the selected pet's present stats beside those planned in the server's answer, with a
 * heading for the present and the next level. If no pet is selected, nothing is filled in.
 */
import type { S2C_Awake } from '@proto';
import { PetPropertyIndex } from '@/config/enums.ts';
import { serializeBaseProperty } from '@/config/queries/pets/pets.ts';
import { BagMgr } from '@/data/index.ts';
import { Win } from '@/ui/index.ts';
import { MAX_AWAKE_LEVEL } from './awake-rules.ts';
import { showAwakeStats } from './awake-stats.ts';

/** Compares the pet now and after its next awakening. */
export class UI_背包_觉醒说明 extends Win('背包/背包_觉醒说明') {
  override onShow({ PlanBaseProperty }: S2C_Awake): void {
    const pet = BagMgr.getInstance().PetSelected, { left, right, list_prop } = this.ui;
    if (!pet) return;
    const { AwakeLevel, Star } = pet.info;
    showAwakeStats(list_prop, pet.getPropertyArr01(PetPropertyIndex.level), serializeBaseProperty(PlanBaseProperty ?? {}));
    left.refresh(pet, AwakeLevel, Star);
    // Capped at the last level: level 7 is compared with 8, but 19 with 19. The stars are the same
    // on both sides.
    right.refresh(pet, Math.min(MAX_AWAKE_LEVEL, AwakeLevel + 1), Star);
  }
}
