import { PetPropertyIndex } from '@/config/enums.ts';
import { getPetGoodScoreByRarity, getPetGrouthMax } from '@/config/queries/pets/growth.ts';
import type { BagPet } from '@/data/index.ts';
import { parts, type UILabel, type UIList } from '@/platform/ui/index.ts';
import { initBarOfCom } from '@/ui/presenters/stats.ts';

/** Whether all aptitudes have reached their maximum, so that no fusion can raise them. */
export const hasBestAptitude = (pet: BagPet): boolean => pet.getPropertyArr01(PetPropertyIndex.growth).every((value) => value >= (getPetGrouthMax(pet.rarity) ?? 0));

/** Shows a pet's aptitude for each stat, beside the present value of the stat. */
export function showAptitude(list: UIList<UILabel>, pet: BagPet): void {
  const most = getPetGrouthMax(pet.rarity) ?? 0, good = getPetGoodScoreByRarity(pet.rarity) ?? Infinity;
  const stats = pet.getPropertyArr01(PetPropertyIndex.level);
  pet.getPropertyArr01(PetPropertyIndex.growth).forEach((value, i) => {
    const row = list.getChildAt(i)!;
    initBarOfCom(row, value, stats[i] ?? 0, most);
    parts(row, '背包/背包_资质条').ctrl.good.setPage(value >= good);
  });
}
