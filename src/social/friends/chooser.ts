/*
 * Window with the player's pets, where a tap marks one pet and the save button sends it to the
 * server. The choice lives in `chosenGuid`, which stays empty until the first tap.
 */
import { C2S_SetHelpPet, S2C_SetHelpPet } from '@proto';
import { data } from '@/data/index.ts';
import { LayerName } from '@/framework/constants.ts';
import { ask } from '@/net/ask.ts';
import { PetListMode } from '@/ui/cells/pet-list.ts';
import { Win } from '@/ui/index.ts';

/** Lets the player choose the pet that friends can borrow. */
export class UI_好友_选择协战精灵 extends Win('好友/好友_选择协战精灵') {
  override layerName = LayerName.Fixed;
  private chosenGuid = '';

  override onAwake(): void {
    super.onAwake();
    const { list_pets: list, save } = this.ui;
    // The spread passes a new array, so reordering it can't disturb the player's own.
    list.init(PetListMode.自定义, ({ guidS }) => this.choose(guidS), null, [...data().bagData.petsData]);
    list.refresh();
    save.onClick(this, this.save);
  }
  private choose(guid: string): void {
    const { list_pets: list } = this.ui;
    this.chosenGuid = guid;
    list.selectPetGuids = [guid];
    list.list_pets.refresh();
  }
  private save(): void {
    const { chosenGuid: PetGuid } = this;
    // Saving before any pet was tapped sends nothing.
    if (!PetGuid) return;
    ask(this, C2S_SetHelpPet.create({ PetGuid }), S2C_SetHelpPet, () => this.closeWin(), { keep: () => data().helpPetData.lendPet(PetGuid) });
  }
}
