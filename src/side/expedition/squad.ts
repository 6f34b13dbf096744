import type { BagPet } from '@/data/index.ts';
import { PetListMode } from '@/ui/cells/pet-list.ts';
import { Win } from '@/ui/index.ts';

/** All pets of the expedition, with the health that they have left. */
export class UI_远征_队伍状态 extends Win('远征/远征_队伍状态') {
  override onShow(pets: BagPet[]): void {
    const { bag } = this.ui;
    bag.init(PetListMode.自定义, null, null, pets, true);
    bag.onClassifyChange();
  }
}
