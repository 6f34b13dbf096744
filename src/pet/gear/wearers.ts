/*
 * Lets the player pick a pet from a list and asks the server to put one given piece of equipment
 * on it. `onShow` stores the piece and fills the list; the button then combines that piece with
 * the list's selection, and the window closes through the request's callback.
 */
import { getEquipment2Pet } from '@/config/queries/pets/equipment.ts';
import { isShinyPet } from '@/config/queries/pets/pets.ts';
import { data, type Equipment } from '@/data/index.ts';
import { PetListMode } from '@/ui/cells/pet-list.ts';
import { Win } from '@/ui/index.ts';
import { showRefusal } from '@/ui/windows/window-animations.ts';
import { equipPiece } from './wear.ts';

/** The player selects the pet that shall wear a piece of equipment. */
export class UI_背包_道具_装备 extends Win('背包/背包_道具_装备') {
  override dependencies = ['item'];
  private equipment: Equipment;

  override onAwake(): void {
    super.onAwake();
    this.ui.btn_equip.onClick(this, () => {
      const { selectedInfo: pet } = this.ui.list_pets;
      if (!pet) return showRefusal(this.ui.btn_equip);
      equipPiece(this, pet.guidS, this.equipment.guidS, () => this.closeWin());
    });
  }
  override onShow(equipment: Equipment): void {
    const { list_pets: list, text_equip } = this.ui, wearers = getEquipment2Pet(equipment.id);
    this.equipment = equipment;
    text_equip.setVars({ equipmentName: equipment.name });
    // A missing or empty `wearers` puts no limit on the species, while a shiny piece still needs a
    // shiny pet.
    const pets = data().bagData.petsData.filter((pet) => (!wearers?.length || wearers.includes(pet.id)) && (!equipment.isShiny || isShinyPet(pet.info)));
    list.init(PetListMode.自定义, null, null, pets);
    list.list_pets.emptyText = '没有能戴它的精灵';
    list.selectedMode = false;
    list.style_showHighLightBox = true;
    list.refresh();
  }
}
